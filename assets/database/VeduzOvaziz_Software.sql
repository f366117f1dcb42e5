-- What a new database begins with. A table's rows stand in one statement: the set-up fills only empty tables.

INSERT INTO kd_hospital (ho_id, ho_name) VALUES (1, '本地门诊');

INSERT INTO kd_peoplecheckarg
  (tjpicsize, leftposmirror, leftnegmirror, rightposmirror, rightnegmirror, tjchecktime, rhpicsize, speed,
   rhpictype)
VALUES (2, 3, 3, 3, 3, 60, 2, 1, 0);

-- arg is a set of bits (1, 2 and 3 switch on the first, second and third choice of the check), or for the
-- checks 5 and 6 the order of the eyes: 0 left, 1 right, 2 both.
INSERT INTO kdvex_peoplecheckargnormal
  (checktype, arg, leftpicsize, rightpicsize, bothpicsize, checktime, isload)
VALUES
  (0, '', 2, 2, 2, 0, 0),
  (1, '6', 0, 0, 0, 0, 0),
  (2, '8', 2, 2, 2, 0, 0),
  (3, '', 0, 0, 0, 0, 0),
  (4, '8', 2, 2, 2, 0, 0),
  (5, '0,1,2', 2, 2, 2, 60, 1),
  (6, '0,1,2', 2, 2, 2, 0, 0),
  (7, '', 0, 0, 0, 0, 0),
  (8, '6', 0, 0, 0, 0, 0),
  (9, '', 0, 0, 0, 0, 0),
  (10, '2', 2, 2, 2, 0, 0),
  (11, '2', 0, 0, 0, 0, 0),
  (12, '2', 0, 0, 0, 0, 0),
  (13, '14', 0, 0, 0, 0, 0),
  (14, '', 0, 0, 0, 0, 0);

-- The games by kind of training; 0 where a kind is one game. Without a game a kind can't be trained.
INSERT INTO kdvex_gameinfo (gameid, name, type) VALUES
  (0, '调节训练', 1),
  (1, '老鼠吃饼干', 1),
  (2, '套圈', 1),
  (3, '射击打靶', 1),
  (4, '购物', 1),
  (6, '拆弹专家', 1),
  (7, '方块', 1),
  (8, '多E视标(简单)', 1),
  (9, '多E视标(困难)', 1),
  (1001, '同时视训练', 2),
  (1002, '红蓝脱抑制', 2),
  (1003, '图片搜索', 2),
  (2001, '融合训练', 3),
  (2002, '红蓝可变矢量图', 3),
  (0, '立体视训练', 4),
  (0, '后像训练', 11),
  (0, '注视训练', 12),
  (0, '扫视训练', 13),
  (14001, 'E视标追随', 14),
  (14002, '连线追踪', 14),
  (0, '镜片阅读训练', 21);
