#include "journeys/journey.h"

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
    wang.does(u"gone Canvas/AccountPanel/msk\nshot remembered.png\npress Canvas/AccountPanel/LoginBt\n"_s +
              waitForShell);
}

TEST(Login, GoesOnFromTheDialogWhenTheServerIsUp) {
    Clinic clinic;
    Operator wang(clinic);
    wang.does(u"gone Canvas/AccountPanel/msk"_s);
    clinic.stop();
    wang.logsIn();
    wang.does(format(u"expect {0}Title 网络异常\nshot network.png", dialog));
    clinic.start();
    wang.does(format(u"press {0}group/SureButton\n", dialog) + waitForShell);
}

}  // namespace
