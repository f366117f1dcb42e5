/*
 * Works the login screen of a real tablet: the first start, a wrong password, a remembered
 * account, a server that is away and a change of operators. The application starts with the first
 * command, so whatever it should find there, such as an environment variable or a row in the
 * clinic's database, is prepared before that. Reaching the shell is the sign that a login went
 * through.
 */
#include "journeys/journey.h"
#include "support/support.h"

namespace {

const QString waitForShell = u"wait Canvas/M_CommonPanel\n"_s;

TEST(Login, TheFirstStartLeadsToTheShell) {
    Clinic clinic;
    Operator wang(clinic);
    wang.does(u"gone Canvas/AccountPanel/msk\nshot first.png\nsize 1280 800\nshot small.png"_s);
    wang.logsIn();
    wang.does(waitForShell +
              u"expect Canvas/M_CommonPanel/UpImg/Operator 视光中心 · 王医生\nshot shell.png"_s);
}

TEST(Login, RunsWhileGarbageIsCollectedAtEveryAllocation) {
    Clinic clinic;
    // The tablet inherits the environment of the test's process, so this has to stand before its
    // first command. Collecting at every allocation is slow, hence the long wait for the first
    // row.
    qputenv("QV4_MM_AGGRESSIVE_GC", "1");
    Operator wang(clinic);
    wang.logsIn();
    wang.does(u"wait Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row 120"_s);
}

TEST(Login, AWrongPasswordIsTold) {
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn(u"guangshi"_s);
    wang.does(
        format(u"expect {0}ContentText 您的密码输入有误，请查证后再次尝试登录！\nshot told.png\n"
               "press {0}group/SureButton",
               dialog));
    wang.logsIn();
    wang.does(waitForShell);
}

TEST(Login, ARememberedAccountNeedsOnePressAfterARestart) {
    Clinic clinic;
    Operator wang(clinic);
    wang.does(u"press Canvas/AccountPanel/RememberPasswordTg"_s);
    wang.logsIn();
    wang.does(waitForShell);
    wang.leaves();
    // This command starts the application again. Nothing is typed, so account and password must
    // come from the last run.
    wang.does(u"gone Canvas/AccountPanel/msk\nshot remembered.png\npress Canvas/AccountPanel/LoginBt\n"_s +
              waitForShell);
}

TEST(Login, GoesOnFromTheDialogWhenTheServerIsUp) {
    Clinic clinic;
    Operator wang(clinic);
    // The login screen has to be there before the server goes, so that the login itself meets the
    // missing server.
    wang.does(u"gone Canvas/AccountPanel/msk"_s);
    clinic.stop();
    wang.logsIn();
    wang.does(format(u"expect {0}Title 网络异常\nshot network.png", dialog));
    clinic.start();
    wang.does(format(u"press {0}group/SureButton\n", dialog) + waitForShell);
}

TEST(Login, TheNextOperatorSeesNothingThatTheLastAskedFor) {
    const QString list = u"Canvas/UserMainPanel/"_s, row = list + u"WhiteBgImg/ToolContent/Row"_s;
    Clinic clinic;
    // In a raw string \n stays a backslash and an n. The shell is expected to show a blank in its
    // place. No patient is added for this clinic, so its list must be empty.
    clinic.change(R"(
        INSERT INTO kd_hospital (ho_id, ho_name) VALUES (90, '南山\n眼科');
        INSERT INTO kd_users (userid, account, password) VALUES (90, 'li.na', 'pw');
        INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, ho_name, userstat, usertype)
        VALUES (90, '李娜', '13600130090', 90, '南山\n眼科', 0, 0))");
    Operator wang(clinic);
    wang.logsIn();
    wang.does(u"wait "_s + row);
    clinic.stop();
    // Asks for a page while nobody can answer. With the password changed as well, the returning
    // server refuses the old operator, and the question for the page must not outlive him.
    wang.does(format(u"press {0}PageSet/Container/Item/NextPageBt\nframes 5", list));
    clinic.change("UPDATE kd_users SET password = 'changed' WHERE account = 'wang.yi'");
    clinic.start();

    wang.does(
        format(u"expect {0}ContentText 您的密码输入有误，请查证后再次尝试登录！\npress {0}group/SureButton\n"
               "type {1}AccountInput li.na\ntype {1}PasswordInput pw\npress {1}LoginBt\n"
               "expect Canvas/M_CommonPanel/UpImg/Operator 南山 眼科 · 李娜\n"
               "wait {2}WhiteBgImg/NoFind\ngone {3} 0\nshot next.png",
               dialog, "Canvas/AccountPanel/", list, row));
    wang.leaves();
    // Counted over the whole journey, after the application has ended. A further answer of this
    // kind would show here.
    EXPECT_EQ(contentOf(wang.folder + u"/files/Logs/Tolvane_log.log"_s).count("cmd resp:20092"), 2);
}

}  // namespace
