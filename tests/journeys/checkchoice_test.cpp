/*
 * Works the screen on which the operator chooses a patient's checks, and follows the choice into
 * the databases and to the device. Each test begins with the screen open, as the fixture logs in,
 * binds the device and waits for the templates. The steps within a test build on each other, since
 * templates, order and settings stay as earlier steps left them.
 */
#include "journeys/journey.h"

namespace {

// An index such as [2] counts from zero, and a path without one means the first item.
const QString choice = u"Canvas/CheckChoisePanel/"_s,
              check = choice + u"Scroll%20View/Viewport/Content/CheckItem"_s,
              mode = choice + u"SelectModel/Scroll%20View/Viewport/Content/ModleItem"_s,
              setting = u"Canvas/CheckSetting/"_s;

// The choice for the first patient, whose operator has three templates.
struct ChoiceOfChecks : testing::Test {
    void SetUp() override {
        wang.logsIn();
        card = wang.binds(1, u"CheckBtn"_s, device);
        // The third template is the last of the operator's three, so the list is complete before a
        // test touches it.
        wang.does(format(u"wait {0}Chosen\nwait {1}[2]", choice, mode));
    }
    void isTold(const QString& text) {
        wang.does(format(u"expect {0}ContentText {1}\npress {0}group/SureButton", dialog, text));
    }
    // A new template goes to the front of the list, where its title is checked.
    void saves(const QString& name) {
        wang.does(
            format(u"press {0}SaveBtn\ntype {0}AddModelView/bg/Input {1}\npress {0}AddModelView/SureBtn",
                   choice, name));
        isTold(u"创建成功！！"_s);
        wang.does(format(u"expect {0}/Title {1}", mode, name));
    }
    // Leaves the screen and enters it again from the patient's card, so what shows next had to be
    // kept.
    void comesAgain() {
        wang.does(format(u"press {0}TitleImg/BackBt\npress {1}StateingGo/PlayChangeBt\nwait {0}Chosen",
                         choice, card));
    }

    Clinic clinic;
    Device device{clinic};
    Operator wang{clinic};
    QString card;
};

TEST_F(ChoiceOfChecks, TemplatesAreMadeOrderedUsedAndDeleted) {
    // Fusion in place of the flipper, with NRA and so with near vision
    wang.does(format(
        u"press {0}[1]\npress {0}[9]\npress {0}[4]\ndrag {0}[9] 282 -206\nexpect {0}[5]/Title 近融合(VA)",
        check));
    saves(u"复查"_s);
    // Three templates were there, one was just saved and four follow, which makes eight; the next
    // save is refused.
    for (int i = 5; i <= 8; ++i) {
        wang.does(format(u"press {0}[2]", check));
        saves(format(u"第{0}个", i));
    }
    wang.does(format(u"press {0}[2]\npress {1}SaveBtn", check, choice));
    isTold(u"检查模板数量已达上限，请调整后再添加！"_s);

    wang.does(format(u"drag {0}[4] -836 0", mode));
    isTold(u"修改成功！！"_s);
    comesAgain();
    // The drag has exchanged two templates: the eighth, saved last and so first in the list, now
    // stands fifth, where the dragged one was.
    wang.does(format(u"expect {0}/Title 复查\npress {0}[4]\npress {1}DeleteBtn", mode, choice));
    isTold(u"确定要删除\"第8个\"模板吗？"_s);
    isTold(u"删除成功！！"_s);
    wang.does(
        format(u"gone {0}[7]\npress {0}\nexpect {1}Chosen 已选 4 项\nshot choice.png\nsize 1280 800\nshot "
               u"small.png\n"
               "press {1}ConfirmBt\ngone {1}ConfirmBt",
               mode, choice));
    wang.waitsFor(device, u"begins 2001"_s);
    // Three checks were pressed. Check 1 came in with 2, and 10 stands before 5 because of the
    // drag.
    EXPECT_EQ(clinic.ask(u"SELECT sortarg FROM kdvex_peoplecheckhis WHERE peopleid = 1"_s), u"1,2,10,5"_s);
}

// The answer to the first start comes while the operator chooses again.
TEST_F(ChoiceOfChecks, IsMadeAnewWhenItsStartIsTakenBack) {
    clinic.stop();
    // The delay keeps the first start unanswered while the operator goes back and chooses anew.
    clinic.start({u"--delay"_s, u"1000"_s});
    wang.does(format(u"press {0}[6]\npress {1}ConfirmBt\nframes 30", check, choice));
    comesAgain();
    wang.does(format(u"frames 300\npress {0}[2]\npress {1}ConfirmBt\ngone {1}ConfirmBt 30", check, choice));
    // The first beginning that the device reports must be that of the second choice, check 3.
    EXPECT_EQ(wang.waitsFor(device, u"begins"_s), u"begins 2003 0 for 1"_s);
    EXPECT_EQ(wang.ask(u"SELECT sortarg FROM kdvex_peoplecheckhis WHERE peopleid = 1"_s), u"3"_s);
}

TEST_F(ChoiceOfChecks, SettingsAreKeptAndUsed) {
    wang.does(format(
        u"press {0}[4]/Setting\ndrag {1}Adjust/SettingEye/shuangTg -440 0\nframes 20\n"
        "press {1}Adjust/SettingEye/leftTg\nchoose {1}Adjust/TmDropdown 30s\n"
        "choose {1}Adjust/ODDropdown 0.25\npress {1}Adjust/PreAdjust\nshot flipper.png\npress {1}SureButton",
        check, setting));
    comesAgain();
    wang.does(
        format(u"press {0}[4]/Setting\nexpect {1}Adjust/ODDropdown/Text 0.25\npress {1}CloseBtn\n"
               "press {0}[4]\npress {2}ConfirmBt",
               check, setting, choice));
    // Only the fifth check was pressed, yet 2001 comes first and has to be finished before 2005.
    wang.waitsFor(device, u"begins 2001"_s);
    device.finishes();
    EXPECT_TRUE(wang.waitsFor(device, u"begins"_s).startsWith(u"begins 2005"_s));  // the guide is off
    EXPECT_EQ(
        wang.ask(u"SELECT arg, checktime FROM kdvex_peoplecheckarg WHERE peopleid = 1 AND checktype = 5"_s),
        u"2,1, 30"_s);
}

}  // namespace
