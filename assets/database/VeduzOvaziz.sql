-- The tables of the local database, in MySQL's dialect as the clinic server's own tables are written.
-- The set-up turns them into SQLite's: only int(n) becomes a key that SQLite numbers itself, varchar(n)
-- keeps a text like +2.50 as it is, and KEY clauses are dropped (indexes come with the migrations).
-- Times are local texts, YYYY-MM-DD HH:MM:SS. In results 999 stands for no value.

-- Examinations

CREATE TABLE kd_peoplecheckarg (
  id int(11) NOT NULL AUTO_INCREMENT,
  tjpicsize int(11), leftposmirror int(11), leftnegmirror int(11), rightposmirror int(11),
  rightnegmirror int(11), tjchecktime int(11),
  rhpicsize int(11), speed int(11), rhpictype int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peoplecheckhis (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11),
  adjust_check int(11), simultaneousvision_check int(11), fusion_check int(11), stereopsis_check int(11),
  nra_pra_check int(11),
  exam_leftperiod int(11), exam_rightperiod int(11), exam_eyesperiod int(11),
  exam_leftposcorrectnum int(11), exam_leftnegcorrectnum int(11), exam_rightposcorrectnum int(11),
  exam_rightnegcorrectnum int(11), exam_eyesposcorrectnum int(11), exam_eyesnegcorrectnum int(11),
  exam_tongshishi int(11), exam_rh_fucou int(11), exam_rh_divide int(11), exam_stere int(11),
  exam_leftnra int(11), exam_leftpra int(11), exam_rightnra int(11), exam_rightpra int(11),
  createtime datetime,
  exam_nra int(11), exam_pra int(11),
  exam_leftSightParam int(11), exam_rightSightParam int(11), exam_eyeSightParam int(11),
  LeftPosAveResTime int(11), LeftNegAveResTime int(11), RightPosAveResTime int(11),
  RightNegAveResTime int(11), BothPosAveResTime int(11), BothNegAveResTime int(11),
  eyepos_check int(11), levelpos varchar(50), verticalpos varchar(50),
  rightsort int(11), leftsort int(11), eyesort int(11),
  exam_nrapic int(11), exam_prapic int(11), rhpictype int(11), adjusttime int(11),
  is_horizontal int(11), is_vertical int(11), nra_pra_picsize int(11),
  exam_rh_restorefucou int(11), exam_rh_restoredivide int(11),
  exam_rh_fuzzyfucou int(11), exam_rh_fuzzydivide int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- What each sub-check starts with, by its number 0 to 14; every patient gets a copy.
CREATE TABLE kdvex_peoplecheckargnormal (
  checktype int(11), arg varchar(255),
  leftpicsize int(11), rightpicsize int(11), bothpicsize int(11),
  checktime int(11), isload int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckarg (
  peopleid int(11), checktype int(11), arg varchar(255),
  leftpicsize int(11), rightpicsize int(11), bothpicsize int(11),
  checktime int(11), isload int(11), createtime datetime
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- One examination; its id is the checkindex of the results. The lists hold check numbers: planned, taken,
-- passed.
CREATE TABLE kdvex_peoplecheckhis (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11),
  sortarg varchar(255), realsortarg varchar(255), temparg varchar(255),
  isload int(11), createtime datetime,
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckvision (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  `left` varchar(50), `right` varchar(50), `both` varchar(50)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplechecknrapra (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  checktype int(11),
  result varchar(50), `right` varchar(50), `left` varchar(50),
  picsize int(11), rightpicsize int(11), leftpicsize int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckbcc (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  result varchar(50)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckadjust (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  `left` int(11), `right` int(11), eyes int(11),
  leftpos int(11), leftneg int(11), rightpos int(11), rightneg int(11), eyespos int(11), eyesneg int(11),
  leftpostime varchar(50), leftnegtime varchar(50), rightpostime varchar(50), rightnegtime varchar(50),
  bothpostime varchar(50), bothnegtime varchar(50),
  rightpicsize int(11), leftpicsize int(11), eyepicsize int(11),
  checktime int(11), isload int(11), sort varchar(255)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckamp (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  `left` varchar(50), `right` varchar(50), eyes varchar(50), sort varchar(255),
  rightpicsize int(11), leftpicsize int(11), eyepicsize int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckworth (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  result int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckeyepos (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  horizontal varchar(255), vertical varchar(255), sort varchar(255)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckaca (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  horizontal varchar(255), result varchar(50)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- A cvgblur of "-" says that there was no blur point.
CREATE TABLE kdvex_peoplecheckfusion (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  sepblur int(11), sepbreak int(11), seprecovery int(11),
  cvgblur int(11), cvgbreak int(11), cvgrecovery int(11), sort int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckstereopsis (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  result int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckpolyacid (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  result int(11), divide varchar(50), converge varchar(50)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplechecktitmus (
  checkindex int(11), peopleid int(11), userid int(11), mac varchar(50), createtime datetime,
  flyresult varchar(50), animalresult varchar(50), squareresult varchar(50)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peoplecheckrds (
  checkindex int(11), result int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- Results of tests outside the devices: a flag and the values for each, every value followed by ";".
CREATE TABLE kd_manualentry (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11), createtime datetime,
  hirschbeng int(11), covertest int(11), dlp int(11), nlp int(11), aca int(11), bcc int(11),
  nrapra int(11), amp int(11), senadjustment int(11), npc int(11), rifr int(11), crfr int(11),
  worth4 int(11),
  hirschbengarg varchar(255), covertestarg varchar(255), dlparg varchar(255), nlparg varchar(255),
  acaarg varchar(255), bccarg varchar(255), nrapraarg varchar(255), amparg varchar(255),
  senadjustmentarg varchar(255), npcarg varchar(255), rifrarg varchar(255), crfrarg varchar(255),
  worth4arg varchar(255),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- Training. The plan, its history (state 1: taken out of the plan) and the snapshot that a training works
-- through (sumtime 0: done).

CREATE TABLE kdvex_peopletrain (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11),
  createtime datetime DEFAULT (datetime('now','localtime')),
  updatetime datetime DEFAULT (datetime('now','localtime')),
  sort int(11) DEFAULT 0, traintype int(11), sumtime int(11), eyeNMT int(11), picsize int(11),
  sightingmarktype int(11),
  lefteyepositive int(11), lefteyenegative int(11), righteyepositive int(11), righteyenegative int(11),
  tj_responsetime int(11), tj_locksightingmarksize int(11), tj_lockglass int(11),
  tss_stimulatebackground int(11), tss_alternateflashingtime int(11),
  fusiontype int(11), speed int(11), levelpos varchar(50), verticalpos varchar(50),
  fusiondivide int(11), fusionconverge int(11), stere int(11), isflash int(11), inhibitionarg int(11),
  stepspan int(11), negpicsize int(11), picsizetype int(11), fusiontraintype int(11),
  gameid int(11), mactype int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peopletrainhis (
  createtime datetime DEFAULT (datetime('now','localtime')),
  peopleid int(11), state int(11) DEFAULT 0,
  sort int(11) DEFAULT 0, traintype int(11), sumtime int(11), eyeNMT int(11), picsize int(11),
  sightingmarktype int(11),
  lefteyepositive int(11), lefteyenegative int(11), righteyepositive int(11), righteyenegative int(11),
  tj_responsetime int(11), tj_locksightingmarksize int(11), tj_lockglass int(11),
  tss_stimulatebackground int(11), tss_alternateflashingtime int(11),
  fusiontype int(11), speed int(11), levelpos varchar(50), verticalpos varchar(50),
  fusiondivide int(11), fusionconverge int(11), stere int(11), isflash int(11), inhibitionarg int(11),
  stepspan int(11), negpicsize int(11), picsizetype int(11), fusiontraintype int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peopletrainold (
  peopleid int(11), createtime datetime, updatetime datetime,
  sort int(11), traintype int(11), sumtime int(11), eyeNMT int(11), picsize int(11),
  sightingmarktype int(11),
  lefteyepositive int(11), lefteyenegative int(11), righteyepositive int(11), righteyenegative int(11),
  tj_responsetime int(11), tj_locksightingmarksize int(11), tj_lockglass int(11),
  tss_stimulatebackground int(11), tss_alternateflashingtime int(11),
  fusiontype int(11), speed int(11), levelpos varchar(50), verticalpos varchar(50),
  fusiondivide int(11), fusionconverge int(11), stere int(11), isflash int(11), inhibitionarg int(11),
  stepspan int(11), negpicsize int(11), picsizetype int(11), fusiontraintype int(11),
  sumplaytime int(11), playtime int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- Every result that a device reported. Here traintype is the device's game type, not the plan's item code.
CREATE TABLE kdvex_peopletrainlist (
  peopleid int(11), createtime datetime,
  traintype int(11), traintime int(11), sumtime int(11), accuracy varchar(50),
  correctcount int(11), wrongcount int(11), totalcount int(11), averageperiod int(11), picsize int(11),
  leftposmirror int(11), leftnegmirror int(11), rightposmirror int(11), rightnegmirror int(11),
  exam_tongshishi int(11), exam_rh_fucou int(11), exam_rh_divide int(11), exam_stere int(11),
  score int(11), EyeNMT int(11), sightingmarktype int(11),
  tj_responsetime int(11), tj_locksightingmarksize int(11), tj_lockglass int(11),
  stimulatebackground int(11), alternateflashingtime int(11),
  fusiontype int(11), speed int(11), levelpos varchar(50), verticalpos varchar(50),
  fusiondivide int(11), fusionconverge int(11), stere int(11), isflash int(11), inhibitionarg int(11),
  stepspan int(11), picsizetype int(11), fusiontraintype int(11), gameid int(11),
  poripicsize int(11), noripicsize int(11), npicsize int(11),
  poscorrectcount int(11), postotalcount int(11), posaccuracy varchar(50),
  negcorrectcount int(11), negtotalcount int(11), negaccuracy varchar(50),
  relax varchar(255), nervous varchar(255), mactype int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_peopledaytrainlist (
  userid int(11), peopleid int(11), createtime date, playtime int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_gameinfo (
  gameid int(11), name varchar(50), type int(11)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peopletrain (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11), createtime datetime, updatetime datetime,
  sort int(11), traintype int(11), sumtime int(11), eyeNMT int(11), picsize int(11),
  sightingmarktype int(11),
  lefteyepositive int(11), lefteyenegative int(11), righteyepositive int(11), righteyenegative int(11),
  tj_responsetime int(11), tj_locksightingmarksize int(11), tj_lockglass int(11),
  tss_stimulatebackground int(11), tss_alternateflashingtime int(11),
  fusiontype int(11), speed int(11), levelpos varchar(50), verticalpos varchar(50),
  fusiondivide int(11), fusionconverge int(11), stere int(11), isflash int(11), inhibitionarg int(11),
  stepspan int(11), negpicsize int(11), picsizetype int(11) DEFAULT 1, fusiontraintype int(11),
  gameid int(11), mactype int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peopletrainhis (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11),
  adjust int(11), adjusttime int(11), scieropia int(11), scieropiatime int(11),
  tongshishi int(11), tongshishitime int(11), ronghe int(11), ronghetime int(11),
  litishi int(11), litishitime int(11),
  createtime datetime,
  sort int(11), traintype int(11), sumtime int(11), eyeNMT int(11), picsize int(11),
  sightingmarktype int(11),
  lefteyepositive int(11), lefteyenegative int(11), righteyepositive int(11), righteyenegative int(11),
  tj_responsetime int(11), tj_locksightingmarksize int(11), state int(11), tj_lockglass int(11),
  tss_stimulatebackground int(11), tss_alternateflashingtime int(11),
  fusiontype int(11), speed int(11), levelpos varchar(50), verticalpos varchar(50),
  fusiondivide int(11), fusionconverge int(11), stere int(11), isflash int(11), inhibitionarg int(11),
  stepspan int(11), negpicsize int(11), picsizetype int(11), fusiontraintype int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_gameinfo (
  id int(11) NOT NULL AUTO_INCREMENT,
  gameid int(11), name varchar(50), type int(11), createtime datetime, back varchar(255),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- Patients. All clinics share a patient's row; a relation with state 1 lists the patient in one clinic.

CREATE TABLE kd_people (
  peopleid int(11) NOT NULL AUTO_INCREMENT,
  telphone varchar(50), trainnum int(11), realname varchar(50), sex varchar(10), birthday datetime,
  lrighteye varchar(50), llefteye varchar(50), jrighteye varchar(50), jlefteye varchar(50),
  ldc varchar(50), lds varchar(50), lquguang varchar(50), rquguang varchar(50),
  rdc varchar(50), rds varchar(50),
  exam_tongshishi int(11), exam_horizontal varchar(50), exam_vertical varchar(50),
  exam_rh_fucou int(11), exam_rh_divide int(11), exam_stere int(11),
  createtime datetime, updatetime datetime,
  trainstatus int(11), jawdis int(11), pupillarydis int(11), checkdays int(11), checkstatus int(11),
  adjust_check int(11), simultaneousvision_check int(11), fusion_check int(11), stereopsis_check int(11),
  nra_pra_check int(11), comtimees int(11),
  exam_leftSightParam int(11), exam_rightSightParam int(11), exam_eyeSightParam int(11),
  dominanteye int(11), eyepos_check int(11), levelpos varchar(50), verticalpos varchar(50),
  rightsort int(11), leftsort int(11), eyesort int(11),
  fusiondivide int(11), fusionconverge int(11), stere int(11), openid varchar(255),
  isflash int(11), inhibitionarg int(11),
  adjusttime int(11), is_horizontal int(11), is_vertical int(11), nra_pra_picsize int(11),
  intervalbreaktime int(11), hospitalcode varchar(50), lasttraintime datetime, sort varchar(255),
  trainstatuspro int(11) DEFAULT 0, checkstatuspro int(11) DEFAULT 0, pupillarydispro int(11),
  is_lockscheme int(11) DEFAULT 0,
  PRIMARY KEY (peopleid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peoplearg (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11),
  adjust int(11), adjusttime int(11), scieropia int(11), scieropiatime int(11),
  tongshishi int(11), tongshishitime int(11), ronghe int(11), ronghetime int(11),
  litishi int(11), litishitime int(11),
  pupillarydis tinyint(4), jawdis tinyint(4), lefteye tinyint(4), righteye tinyint(4),
  ResponseTime tinyint(4), LeftEyeJZ int(11), RightEyeJZ int(11),
  fuse tinyint(4), fusionsize tinyint(4), glassindexl tinyint(4), glassindexr tinyint(4),
  esizeindexl tinyint(4), esizeindexr tinyint(4),
  checkday int(11), afterimage int(11), afterimageTime int(11), watch int(11), watchTime int(11),
  saccade int(11), saccadeTime int(11), follow int(11), followTime int(11),
  lensRead int(11), lensReadTime int(11), pupillarydispro int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peoplearghis (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11),
  epicsize tinyint(4), jawdis tinyint(4), pupillarydis tinyint(4), lefteye tinyint(4), righteye tinyint(4),
  fuse tinyint(4), fusionsize tinyint(4), createtime datetime,
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peopleclinicalhis (
  peopleid int(11), telphone varchar(50), realname varchar(50), sex varchar(10), birthday datetime,
  lrighteye varchar(50), llefteye varchar(50), jrighteye varchar(50), jlefteye varchar(50),
  ldc varchar(50), lds varchar(50), lquguang varchar(50), rquguang varchar(50),
  rdc varchar(50), rds varchar(50),
  exam_tongshishi int(11), exam_horizontal double, exam_vertical double,
  exam_rh_fucou int(11), exam_rh_divide int(11), exam_stere int(11),
  createtime datetime,
  id int(11) NOT NULL AUTO_INCREMENT,
  jawdis int(11), pupillarydis int(11), pupillarydispro int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peoplerelation (
  id int(11) NOT NULL AUTO_INCREMENT,
  userid int(11), peopleid int(11), createtime datetime,
  trainnum int(11) DEFAULT 0, comtimees int(11) DEFAULT 0, state int(11) DEFAULT 1, ho_id int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peoplerechargelist (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11), createtime datetime, paynum int(11), userid int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_peopleeyelist (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11), createtime datetime, eyeside int(11), optotypesize int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- Operators, clinics and devices

CREATE TABLE kd_users (
  userid int(11) NOT NULL AUTO_INCREMENT,
  account varchar(50), password varchar(255), oldpassword varchar(255),
  PRIMARY KEY (userid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- userstat 0: may log in.
CREATE TABLE kd_users_msg (
  userid int(11) NOT NULL,
  realname varchar(50), telphone varchar(50), ho_id int(11), ho_name varchar(255),
  logintime datetime, leavetime datetime, lastloginip varchar(50), faceid int(11),
  updateversion varchar(50), updatetime datetime, userstat int(11), usertype int(11),
  voicecontrol int(11), keyboardcontrol int(11), voicespeed int(11),
  manualentry int(11), is_msg int(11), fuzzypoint int(11),
  isSuggest int(11) DEFAULT 1, printref int(11) DEFAULT 1, printfontsize int(11) DEFAULT 15,
  PRIMARY KEY (userid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_hospital (
  ho_id int(11) NOT NULL AUTO_INCREMENT,
  ho_name varchar(255), ho_areaId varchar(50), Ho_manager_sn varchar(50), Ho_agent_id int(11),
  Ho_bindtime datetime,
  PRIMARY KEY (ho_id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_loginlog (
  id int(11) NOT NULL AUTO_INCREMENT,
  userid int(11), logintime datetime, leavetime datetime, ip varchar(50), deviceInf varchar(4000),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_apparatus (
  apparatusid int(11) NOT NULL AUTO_INCREMENT,
  name varchar(50), mac varchar(50),
  PRIMARY KEY (apparatusid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_apparatusrelation (
  id int(11) NOT NULL AUTO_INCREMENT,
  userid int(11), apparatusid int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_comm_sms (
  codeid int(11) NOT NULL AUTO_INCREMENT,
  userid int(11), mobile varchar(50), sendcontent varchar(4000), smsip varchar(50),
  addtime datetime, sendtime datetime, smsstatus int(11), code varchar(50),
  PRIMARY KEY (codeid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kd_msg (
  id int(11) NOT NULL AUTO_INCREMENT,
  msg varchar(4000), createtime datetime, state int(11), endtime datetime,
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- Check templates. state 0: in use, 1: deleted, 2: being created.

CREATE TABLE kdvex_usertemplate (
  id int(11) NOT NULL AUTO_INCREMENT,
  userid int(11), templatename varchar(255), templatesort int(11),
  createtime datetime, updatetime datetime, state int(11),
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE kdvex_usertemplatelist (
  userid int(11), checkid int(11), checktype int(11), is_selected int(11), sort int(11),
  createtime datetime
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

-- What still has to reach the clinic server: requests answered here, requests without an answer, changes.
-- And the sign of the last training result that each device has told.

CREATE TABLE cached_delayUSend_request (
  id int(11) NOT NULL AUTO_INCREMENT,
  peopleid int(11), protocol int(11), request_data text, tcp_index int(11), create_time datetime,
  status int(11) DEFAULT 0,
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE cached_noback_request (
  id int(11) NOT NULL AUTO_INCREMENT,
  protocol int(11), request_data text, tcp_index int(11), create_time datetime,
  status int(11) DEFAULT 0,
  PRIMARY KEY (id)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE last_training_result (
  mac varchar(64) NOT NULL, sign varchar(64),
  PRIMARY KEY (mac)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE work_operators (
  peopleid int(11) NOT NULL, userid int(11), is_over int(11) DEFAULT 0,
  comtimees int(11) DEFAULT -1, is_paused int(11) DEFAULT 0,
  PRIMARY KEY (peopleid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE owed_ends (
  peopleid int(11) NOT NULL, userid int(11), kind int(11), mac varchar(64),
  PRIMARY KEY (peopleid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;

CREATE TABLE sync_operations (
  table_name varchar(255), op_type int(11), data_json text, row_condition text, created_at datetime,
  sync_status int(11), sync_time datetime, error_msg text
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;
