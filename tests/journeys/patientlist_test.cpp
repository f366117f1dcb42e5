/*
 * Walks an operator through the patient list: paging, searching, topping up, moving to other
 * panels and leaving the app. Every test starts a clinic of its own, logs an operator in and gives
 * him newline-separated steps whose widget paths are built from the prefixes below. Outcomes are
 * read from the widgets, or by SQL from the server (clinic.ask) and from the tablet (wang.ask).
 */
#include "journeys/journey.h"

namespace {

const QString patientList = u"Canvas/UserMainPanel/"_s, rows = patientList + u"WhiteBgImg/ToolContent/"_s,
              pager = patientList + u"PageSet/Container/Item/"_s, shell = u"Canvas/M_CommonPanel/"_s,
              topUp = u"TopCanvas/RechargeNumPanel/Bg/"_s;

TEST(PatientPages, ArePagedThroughAndFound) {
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(
        format(u"expect {0}Row[4]/nameTx 孙浩然\nshot first-page.png\n"
               "size 1280 800\nshot small.png\nsize 1920 1080",
               rows));
    // Seven names stand for seven presses, each checked by the first row of the page it leads to.
    // With five rows to a page, that makes 7 * 5 + 2 = 37 patients, the last two alone on page
    // eight.
    const QStringList firstOfPage = u"王梓涵 吴俊熙 郭静姝 郑凯文 许安琪 彭家豪 袁丽华"_s.split(u' ');
    for (const QString& name : firstOfPage)
        wang.does(format(u"press {0}NextPageBt\nexpect {1}Row/nameTx {2}", pager, rows, name));
    wang.does(format(u"wait {0}Row[1]\ngone {0}Row[2]\nshot last-page.png", rows));

    // By half a phone number
    wang.does(
        format(u"type {0}WhiteBgImg/FindGo/Input 0137712\npress {0}WhiteBgImg/FindGo/Input/FindBt\n"
               "expect {1}Row/nameTx 周雨桐\ngone {1}Row[1]\nshot found.png",
               patientList, rows));
    wang.does(
        format(u"type {0}WhiteBgImg/FindGo/Input 0137713\npress {0}WhiteBgImg/FindGo/Input/FindBt\n"
               "wait {0}WhiteBgImg/NoFind\ngone {1}Row\nshot not-found.png",
               patientList, rows));
}

TEST(PatientPages, ElevenStandOnThreePages) {
    Clinic clinic;
    // State 0 takes a patient off the list, so 11 remain as 5 + 5 + 1.
    clinic.change("UPDATE kd_peoplerelation SET state = 0 WHERE peopleid > 11");
    Operator wang(clinic);
    wang.logsIn();
    wang.does(format(u"press {0}ThreeBt\nexpect {1}Row/nameTx 吴俊熙\ngone {1}Row[1]\ngone {0}LastNumBt",
                     pager, rows));

    // The only patient of the last page goes.
    clinic.change("UPDATE kd_peoplerelation SET state = 0 WHERE peopleid = 11");
    // ThreeBt is still shown from the earlier count. Pressing it now leads to the full second
    // page, and the button itself goes.
    wang.does(format(u"press {0}ThreeBt\nexpect {1}Row[4]/nameTx 黄诗琪\ngone {0}ThreeBt", pager, rows));
}

TEST(PatientPages, LeadAPatientToTheControlBoard) {
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(
        format(u"press {0}Row[2]/StartTrainBt\n"
               "expect {1}ContentText 训练次数不足，请添加训练次数！！\nshot no-trainings.png\n"
               "press {1}group/SureButton\npress {3}CloseBt\n"
               "press {0}Row/StartTrainBt\nexpect {2}UpImg/UpTx 控制界面",
               rows, dialog, shell, topUp));
}

TEST(PatientPages, ATopUpWithoutAServerOutlivesTheTablet) {
    // group_concat also counts: one payment gives "17", the same one sent twice would give
    // "17,17", and none gives no text.
    const QString sessions = u"SELECT group_concat(paynum) FROM kd_peoplerechargelist WHERE paynum = 17"_s;
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(format(u"press {0}Row/RechargeRMBBt\ntype {1}AddNumInput 17", rows, topUp));
    // The server stops before the top-up is confirmed and starts after the app has been left, so
    // the request must outlast the app on the tablet.
    clinic.stop();
    wang.does(format(u"press {0}ConfrimBt\nframes 30", topUp));
    wang.leaves();
    clinic.start();
    wang.logsIn();
    wang.waitsUntil(u"the server has it"_s, [&] { return clinic.ask(sessions) == u"17"; });
    // A request still kept here after the server has it could be sent a second time.
    wang.waitsUntil(u"the tablet forgets it"_s,
                    [&] { return wang.ask(u"SELECT count(*) FROM cached_noback_request"_s) == u"0"; });
}

TEST(PatientPages, AreLeftByTheTabsAndTheExitButton) {
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(format(u"wait {0}Row[4]", rows));
    // chopped(1) takes off the slash that ends the prefix, which leaves the path of the panel
    // itself.
    for (const char* tab : {"ControlUIBt", "ToolManagerBt", "PersonManagerBt"})
        wang.does(format(u"press {0}DownImg/{1}\ngone {2}", shell, tab, patientList.chopped(1)));
    wang.does(
        format(u"press {0}DownImg/UserManagerBt\nwait {1}Row[4]\ngone Canvas/PersonMianPanel\npress "
               u"{0}ExitBtn\nshot "
               u"exit.png",
               shell, rows));
    EXPECT_TRUE(wang.leavesBy(format(u"press {0}group/SureButton", dialog)));
}

}  // namespace
