/*
 * Fills in, changes and deletes patient files through the form, then compares what the clinic's
 * database holds with what was typed. The fixture expands short placeholders into the paths of
 * form and list, answers dialogs and queries the server. Some tests stop or slow the server in the
 * middle of a request, others fetch a patient by code, scan a barcode or buy trainings. A second
 * fixture adds a device that is at work with the first patient, to see that saving the form
 * changes what it should and leaves the running work in order.
 */
#include <ZXing/BitMatrix.h>
#include <ZXing/MultiFormatWriter.h>

#include <QDir>
#include <QImage>

#include "journeys/journey.h"
#include "patients/manualtests.h"

namespace {

const QString list = u"Canvas/UserMainPanel/WhiteBgImg/"_s, row = list + u"ToolContent/Row/"_s,
              form = u"Canvas/AddUserPanel/"_s, fields = form + u"ScrollView/Content/"_s;

struct PatientFile : testing::Test {
    // In the commands {0} is the form's fields, {1} the form, {2} the list's first row and {3} the list.
    void does(QStringView commands) { wang.does(format(commands, fields, form, row, list)); }
    void confirms(QStringView text) {
        wang.does(format(u"expect {0}ContentText {1}\npress {0}group/SureButton", dialog, text));
    }
    // Takes the screen in both sizes and returns to 1920 by 1080, so the steps after it run at the
    // size they began with.
    void pictures(const char* name) {
        wang.does(format(u"shot {0}.png\nsize 1280 800\nshot {0}-small.png\nsize 1920 1080", name));
    }
    // Asks the clinic and not the tablet, so a match also proves that the change was sent. The
    // std::string makes a failed comparison readable.
    std::string stored(const char* query) { return clinic.ask(QString::fromUtf8(query)).toStdString(); }

    Clinic clinic;
    Operator wang{clinic};
};

TEST_F(PatientFile, IsMadeFromAnEmptyFormOnceAndDeleted) {
    wang.logsIn();
    does(u"press {3}UserAddBt\nwait {1}ConfirmBt\nshot empty.png\npress {1}ConfirmBt");
    confirms(u"姓名不能为空！！");
    // Seven digits are refused. The form stays open with its name, so the next step corrects the
    // number without typing the name again.
    does(
        uR"(type {0}NameGo/Input 阿依努尔·买买提艾力江
             type {0}PhoneGo/Input 1390000
             press {1}ConfirmBt)");
    confirms(u"请输入正确的电话号码");
    // The 31st is chosen while the month is January, and then the month becomes February, which
    // has no such day. The query therefore compares year and month alone.
    does(
        uR"(type {0}PhoneGo/Input 13900001234
             type {0}HospitalGo/Input MZ2025031607000123
             choose {0}SexDropDown 女
             choose {0}AgeGo/DatePicker/Month 1月
             choose {0}AgeGo/DatePicker/Day 31日
             choose {0}AgeGo/DatePicker/Year 2016年
             choose {0}AgeGo/DatePicker/Month 2月
             choose {0}NudeEyeGo/RighyEYEDp 0.3
             choose {0}NudeEyeGo/LeftEYEDp 0.12
             choose {0}CVAEyeGo/RighyEYEDp 0.5
             choose {0}CVAEyeGo/LeftEYEDp 1.0
             type {0}LightStateGo/RightDSInput 4.5
             type {0}LightStateGo/LeftDSInput -12.25
             type {0}LightStateGo/RightDCInput -1
             type {0}LightStateGo/LeftDCInput 1.015
             type {0}LightStateGo/RightCInput 175
             type {0}LightStateGo/LeftCInput 10
             type {0}TrainTime/Input 45
             drag {0}EyeDistance/Slider 0 0)");
    pictures("full");
    does(u"press {1}ConfirmBt");
    confirms(u"添加用户成功");
    does(u"expect {2}nameTx 阿依努尔·买买提艾力江");
    // Lens values are stored with a sign and two decimals: 4.5 becomes +4.50. As a double, 1.015
    // lies just below its decimal value and plain formatting would give 1.01, so +1.02 needs
    // rounding by the decimal digits. The 45 typed as the break is stored as 1800.
    EXPECT_EQ(
        stored(
            R"(SELECT printf('%s %s %s %s %s %s %s %s %s %s %s %s %s %s', sex, substr(birthday, 1, 7), lrighteye,
                          llefteye, jrighteye, jlefteye, rds, lds, rdc, ldc, rquguang, lquguang, intervalbreaktime,
                          hospitalcode) FROM kd_people WHERE telphone = '13900001234')"),
        "女 2016-02 0.3 0.12 0.5 1.0 +4.50 -12.25 -1.00 +1.02 175 10 1800 MZ2025031607000123");

    // The same name with the same number is refused, and nothing is added: after one deletion the
    // first row shows 李明轩 again.
    does(
        uR"(press {3}UserAddBt
             type {0}NameGo/Input 阿依努尔·买买提艾力江
             type {0}PhoneGo/Input 13900001234
             press {1}ConfirmBt)");
    confirms(u"已存在该用户，请使用检索导入数据");
    does(u"press {1}TitleImg/BackBt\npress {2}MessageChangeBt\npress {1}DelBt");
    // Two dialogs follow each other, the question and then the result; the patient is gone only
    // after the first is answered.
    confirms(u"确认删除用户吗?");
    confirms(u"用户删除成功");
    does(u"expect {2}nameTx 李明轩");

    // A preset value that nobody touched is saved, too.
    does(u"press {3}UserAddBt\ntype {0}NameGo/Input 周\npress {1}ConfirmBt");
    confirms(u"添加用户成功");
    EXPECT_EQ(stored("SELECT sex FROM kd_people WHERE realname = '周'"), "男");
}

TEST_F(PatientFile, ChangesOneFieldAndTakesAllManualEntries) {
    // Gives the record values of its own in fields that the test will not touch. If saving the
    // form rewrote one of them, the comparison with before would fail.
    clinic.change(
        "UPDATE kd_people SET lrighteye = '0.35', pupillarydispro = 50, intervalbreaktime = 90 WHERE "
        "peopleid = 1");
    // Leaves out the phone number, the one field that is changed first, so the whole line has to
    // be equal before and after.
    const char* profile =
        R"(SELECT printf('%s %s %s %s %s %s %s %s %s %s', realname, sex, birthday, lrighteye, jlefteye,
                             rds, ldc, pupillarydispro, intervalbreaktime, hospitalcode) FROM kd_people WHERE peopleid = 1)";
    const std::string before = stored(profile);
    wang.logsIn();
    does(
        u"press {2}MessageChangeBt\nwait {1}SureBt\nshot edit.png\ntype {0}PhoneGo/Input 13900004321\npress "
        u"{1}SureBt");
    confirms(u"用户信息修改成功");
    does(u"expect {2}PhoneTx 139****4321");
    EXPECT_EQ(stored(profile), before);

    // The month and the day stay.
    does(u"press {2}MessageChangeBt\nchoose {0}AgeGo/DatePicker/Year 2015年\npress {1}SureBt");
    confirms(u"用户信息修改成功");
    // Only the year was chosen; 03-18 must come through the change.
    EXPECT_EQ(stored("SELECT birthday FROM kd_people WHERE peopleid = 1"), "2015-03-18 00:00:00");

    does(
        u"press {2}MessageChangeBt\npress {0}SelfLuRuToggle_f\nframes 20\ntype "
        u"{0}LuRuPanel_f/Worth4DotsGo/Worth33CMInput_f 6");
    confirms(u"请输入正确的参数的参数[2,5]");
    int count = 0;
    for (const ManualTest& test : manualTests()) {
        for (const ManualEntry& entry : test.entries) {
            // Each entry gets its running number, so a value stored in the wrong place shows up in
            // the long string below. The dots entry takes 4 in place of 37, and the prism that
            // goes up to zero takes -32.
            int value = entry.rule == ManualEntry::WorthDots ? 4 : count;
            wang.does(format(u"type {0}LuRuPanel_f/{1}/{2} {3}{4}", fields, test.name, entry.name,
                             entry.rule == ManualEntry::PrismUpToZero ? -value : value,
                             count == 1 ? ";" : ""));
            // The count rises after its value has been typed, so this takes one picture once
            // sixteen entries are filled.
            if (++count == 16) pictures("entries");
        }
    }
    pictures("last-entries");
    does(u"press {1}SureBt");
    confirms(u"录入检查数据修改成功");
    // In SQL, joining with NULL gives NULL, so one column left unset would spoil the whole answer.
    // The semicolon typed after the 1 must not show up as an extra separator, and the closing 11
    // is two flags, hirschbeng and worth4, each 1.
    EXPECT_EQ(
        stored(
            R"(SELECT hirschbengarg || covertestarg || dlparg || nlparg || acaarg || bccarg || nrapraarg || amparg
                          || senadjustmentarg || npcarg || rifrarg || crfrarg || worth4arg || hirschbeng || worth4
                        FROM kd_manualentry WHERE peopleid = 1 ORDER BY id DESC LIMIT 1)"),
        "0;1;2;3;4;5;6;7;8Δ;9Δ;10Δ;11Δ;12;13;14;15;16;17;18;19;20;21;22;23;24;25Δ;26Δ;27Δ;28Δ;29Δ;30Δ;"
        "31Δ;-32Δ;33Δ;34Δ;35Δ;36Δ;4;38;39;40;41;42;11");
}

TEST_F(PatientFile, StaysWhenALateAnswerIsAboutThePatientBefore) {
    wang.logsIn();
    // The list has to be there before the server stops, or there would be no row to press.
    does(u"wait {2}MessageChangeBt");
    clinic.stop();
    // The first press asks for 李明轩's file, which the stopped server cannot answer, and the second
    // opens an empty form in its place.
    does(u"press {2}MessageChangeBt\npress {3}UserAddBt\ntype {0}NameGo/Input 阿依努尔");
    clinic.start();
    // Gives the late answer time to arrive before and after the network warning goes. Checking the
    // form at once would prove nothing.
    wang.does(u"frames 60\ngone TopCanvas/NetWarnPanel\nframes 60"_s);
    does(u"expect {1}TitleImg/title 添加用户\nexpect {0}NameGo/Input 阿依努尔");
}

// The server answers after some seconds.
TEST_F(PatientFile, ShowsThatItIsSavedAndLosesNothing) {
    wang.logsIn();
    // The file is opened and changed while the server is still quick, so it is the saving that
    // meets the delay.
    does(u"press {2}MessageChangeBt\ntype {0}PhoneGo/Input 13900004321");
    clinic.stop();
    clinic.start({u"--delay"_s, u"3000"_s});
    wang.does(u"frames 60\ngone TopCanvas/NetWarnPanel\nframes 60"_s);
    does(u"press {1}SureBt\nwait {1}Saving\nframes 60");
    pictures("saving");
    does(u"press {1}TitleImg/BackBt");
    wang.does(format(u"wait {0}ContentText 20", dialog));
    // The operator has left the form by now, so the dialog's title has to say whose change was
    // saved.
    wang.does(format(u"expect {0}Title 提示 李明轩", dialog));
    confirms(u"用户信息修改成功");
    does(u"expect {2}PhoneTx 139****4321");
}

TEST_F(PatientFile, OfAnotherClinicIsBoundWithItsCode) {
    // Moves the first patient to another clinic, which takes him off this one's list until the
    // code binds him again.
    clinic.change("UPDATE kd_peoplerelation SET ho_id = 99 WHERE peopleid = 1");
    const QString phone = clinic.ask(u"SELECT telphone FROM kd_people WHERE peopleid = 1"_s);
    const QString bind = u"Canvas/SearchingPanel/Bg/"_s;
    wang.logsIn();
    does(QString(u"press {3}UserAddBt\ntype {0}PhoneGo/Input "_s + phone));
    // The number alone finds nobody; with the name added the same search succeeds and asks for the
    // code.
    does(
        uR"(press {0}searchingBt
             wait Canvas/NoSearchingPanel
             shot not-found.png
             press Canvas/NoSearchingPanel/Bg/ConfirmBt
             type {0}NameGo/Input 李明轩
             press {0}searchingBt)");
    wang.does(format(u"type {0}InputField 123456\nshot code.png\npress {0}ConfirmBt", bind));
    confirms(u"验证码错误");
    wang.does(format(u"type {0}InputField 270519\npress {0}ConfirmBt", bind));
    confirms(u"验证码正确，用户添加绑定成功");
    does(u"gone Canvas/AddUserPanel\nexpect {2}nameTx 李明轩");
}

TEST_F(PatientFile, TakesTheHospitalNumberFromABarcodeAndNotFromAQrCode) {
    QDir camera(wang.folder + u"/camera"_s);
    camera.mkpath(u"."_s);
    // Draws a code into the one file that plays the camera's picture, so a second call replaces
    // what the scanner sees.
    auto hold = [&](ZXing::BarcodeFormat kind, const wchar_t* text) {
        ZXing::BitMatrix bits = ZXing::MultiFormatWriter(kind).setMargin(60).encode(text, 640, 480);
        QImage picture(bits.width(), bits.height(), QImage::Format_RGB32);
        // A new QImage of this format starts with undefined pixels, so white has to be painted as
        // well as black.
        for (int y = 0; y < bits.height(); ++y)
            for (int x = 0; x < bits.width(); ++x)
                picture.setPixelColor(x, y, bits.get(x, y) ? Qt::black : Qt::white);
        picture.save(camera.filePath(u"label.png"_s));
    };
    hold(ZXing::BarcodeFormat::QRCode, L"MZ1");
    wang.settings[u"cameraFolder"] = camera.path();
    wang.logsIn();
    does(
        uR"(press {3}UserAddBt
             press {0}HospitalGo/ScanningBt
             frames 30
             expect {1}ScanPanel/StatusText 扫描中...
             shot scanning.png)");
    // Thirty frames with the QR code in view have left the scanner searching. The barcode then
    // takes its place and must close the panel and fill in the number.
    hold(ZXing::BarcodeFormat::Code128, L"MZ2025031607");
    does(u"gone {1}ScanPanel\nexpect {0}HospitalGo/Input MZ2025031607");
}

TEST_F(PatientFile, IsToppedUpInTheListAndInTheRecords) {
    // With 3 trainings left and 1 done, buying 10 must give 1/13.
    clinic.change("UPDATE kd_peoplerelation SET trainnum = 3, comtimees = 1 WHERE peopleid = 1");
    // With the old purchases gone, the first row of the records can only be the one made here.
    clinic.change("DELETE FROM kd_peoplerechargelist");
    wang.logsIn();
    does(
        uR"(press {2}RechargeRMBBt
             type TopCanvas/RechargeNumPanel/Bg/AddNumInput 10
             shot top-up.png
             press TopCanvas/RechargeNumPanel/Bg/ConfrimBt)");
    confirms(u"添加训练次数成功！");
    does(
        uR"(expect {2}TrainCount 1/13
             press {2}TrainViewBt
             press Canvas/RecordPanel/toggleGroup/toggle2
             expect Canvas/RechargeRecordPanel/grid/Row/chargeNumTx 10
             shot records.png
             press Canvas/RecordPanel/TitleImg/BackBt
             gone Canvas/RechargeRecordPanel)");
}

// The first patient's form, while a device works with him.
struct PatientAtWork : PatientFile {
    void SetUp() override {
        // Prescribed before the login. The first item, 41, is recorded as 1004 when it has been
        // trained; the second lets a test see what the next start is sent.
        clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=200"_s, u"traintype=121 sumtime=60"_s});
        wang.logsIn();
    }
    // Goes by the tab, since the tests come from the screen of the devices. The dialog that
    // follows is left to the caller.
    void saves(const QString& change) {
        wang.does(format(u"press {0}UserManagerBt\npress {1}MessageChangeBt", tabs, row));
        does(change);
        does(u"shot form.png\npress {1}SureBt");
    }
    void isFreeAgain(const QString& card, const QString& button) {
        wang.does(format(u"gone Canvas/AddUserPanel\nexpect {0}StartTrainBt/Text {1}", row, button));
        wang.does(format(u"press {0}ControlUIBt\nwait {1}StateOffGo", tabs, card));
        // The states may still be waiting in the tablet's queue. Once it is empty, the clinic and
        // the tablet can both be asked, and both must have the patient neither in training nor in
        // examination.
        wang.waitsUntil(u"the upload"_s, [&] {
            return wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) == u"0";
        });
        QString states = u"SELECT trainstatuspro, checkstatuspro FROM kd_people WHERE peopleid = 1"_s;
        EXPECT_EQ(clinic.ask(states), u"0 0"_s);
        EXPECT_EQ(wang.ask(states), u"0 0"_s);
    }

    Device device{clinic};
};

TEST_F(PatientAtWork, TrainsOnWithANewPupillaryDistance) {
    wang.startsTraining(1, device);
    saves(u"type {0}EyeDistance/Input 71"_s);
    confirms(u"用户信息修改成功");
    EXPECT_TRUE(wang.waitsFor(device, u"< REQ_cmd_req_bt_up_param"_s).contains(uR"(Pupillarydis":71)"_s));
    device.finishes();
    // The running item was told of the change at once, and the next one has to start with it too.
    // Here the quote is escaped because the parameters are JSON inside a JSON string.
    EXPECT_TRUE(
        wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).contains(uR"(Pupillarydis\":71)"_s));
    EXPECT_EQ(stored("SELECT pupillarydispro, trainstatuspro FROM kd_people WHERE peopleid = 1"), "71 1");
}

TEST_F(PatientAtWork, GetsHisNewPupillaryDistanceFromADeviceThatWasAwayForLong) {
    wang.startsTraining(1, device);
    device.losesItsLink();
    wang.waitsFor(device, u"the link is lost"_s);
    // Frozen before the form is saved, so the new distance cannot reach the device until it thaws.
    device.freezes(true);
    saves(u"type {0}EyeDistance/Input 71"_s);
    confirms(u"用户信息修改成功");
    // Forty in all, in four steps with frames between them, so the app gets to run while the time
    // goes by.
    for (int i = 0; i < 4; ++i) wang.does(u"pass 10\nframes 10"_s);
    device.freezes(false);
    EXPECT_TRUE(wang.waitsFor(device, u"< REQ_cmd_req_bt_up_param"_s).contains(uR"(Pupillarydis":71)"_s));
}

TEST_F(PatientAtWork, IsExaminedOnWithANewPupillaryDistance) {
    QString card = wang.startsExamination(1, device, {1, 7});
    saves(u"type {0}EyeDistance/Input 71"_s);
    confirms(u"用户信息修改成功");
    // The restart below takes the distance from the tablet's record, so the test waits until 71 is
    // stored there.
    wang.waitsUntil(u"the distance that the next check is started with"_s, [&] {
        return wang.ask(u"SELECT pupillarydispro FROM kd_people WHERE peopleid = 1"_s) == u"71";
    });
    wang.does(format(u"press {0}ControlUIBt", tabs));
    wang.opensLiveView(card);
    wang.does(
        u"press Canvas/TrainingPanel/VisualExamination/spreadBt\npress TopCanvas/GameItem/GameItemGo/Content/restartBt"_s);
    EXPECT_TRUE(wang.waitsFor(device, u"< REQ_cmd_req_restart_check_train"_s).contains(u":71,"_s));
    device.finishes();
    wang.waitsFor(device, u"begins 2007"_s);
}

// Every change in the form also sends whether the patient is being examined or trained.
TEST_F(PatientAtWork, StaysFreeWhenHisExaminationEndsUnderTheForm) {
    QString card = wang.startsExamination(1, device, {1});
    wang.does(format(u"press {0}UserManagerBt\npress {1}MessageChangeBt", tabs, row));
    does(u"type {0}HospitalGo/Input MZ1");
    // The form was opened during the examination, so it has seen him as being examined. Saving it
    // now must not bring that state back.
    device.finishes();
    wang.does(
        format(u"expect {0}ContentText 检查已结束，是否查看检查报告\npress {0}group/CancelButton", dialog));
    does(u"press {1}SureBt");
    confirms(u"用户信息修改成功");
    isFreeAgain(card, u"开始训练"_s);
}

TEST_F(PatientAtWork, LeavesHisTraining) {
    QString card = wang.startsTraining(1, device);
    saves(u"choose {0}TrainCheckState/TrainStateDown 退出训练"_s);
    confirms(u"用户信息修改成功");
    wang.does(
        format(u"expect {0}ContentText 训练已结束，是否查看训练报告\npress {0}group/CancelButton", dialog));
    isFreeAgain(card, u"休息中"_s);
    // The item he broke off is recorded, 41 as 1004, and there is nothing for 121, which he never
    // began.
    EXPECT_EQ(stored("SELECT traintype FROM kdvex_peopletrainlist WHERE peopleid = 1"), "1004");
    EXPECT_EQ(stored("SELECT comtimees, trainnum FROM kd_peoplerelation WHERE peopleid = 1"), "13 17");
}

TEST_F(PatientAtWork, LeavesHisExamination) {
    QString card = wang.startsExamination(1, device, {1, 7});
    saves(u"choose {0}TrainCheckState/CheckStateDown 退出检查"_s);
    confirms(u"用户信息修改成功");
    // Leaving through the form has to end the check on the device too. Afterwards the button
    // offers training again, where a training that was left shows 休息中.
    wang.waitsFor(device, u"< REQ_cmd_req_bt_check_end_to_b"_s);
    isFreeAgain(card, u"开始训练"_s);
}

}  // namespace
