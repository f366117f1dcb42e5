#include "journeys/journey.h"

namespace {

const QString patients = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/"_s,
              plan = u"Canvas/UserChangeProjectPanel/"_s,
              rows = plan + u"content/Scroll%20View/Content/grid/"_s, editor = u"Canvas/AddProjectPanel/"_s,
              sure = dialog + u"group/SureButton"_s;

// That of the fourth patient: accommodation of the left eye, the right one, and both.
void opensThePlan(Operator& operator_) {
    operator_.logsIn();
    operator_.does(format(u"press {0}Row[3]/ChangeBt\nwait {1}ContentCeil", patients, rows));
}

void sees(Operator& operator_, const QString& column, const QStringList& texts) {
    for (int i = 0; i < texts.size(); ++i)
        operator_.does(format(u"expect {0}ContentCeil[{1}]/{2} {3}", rows, i, column, texts[i]));
    operator_.does(format(u"gone {0}ContentCeil[{1}]", rows, texts.size()));
}

TEST(Plan, OfThreeItemsIsEditedMovedAndLocked) {
    Clinic clinic;
    Operator wang(clinic);
    opensThePlan(wang);
    sees(wang, u"EyeTx"_s, {u"左眼"_s, u"右眼"_s, u"双眼"_s});

    wang.does(
        format(u"press {0}ContentCeil[1]/InfoBtn\nchoose {1}ChangeRoot/Content/Right/TimeDropdown 7\n"
               "choose {1}ChangeRoot/Content/Right/NegativeDropdown -3.0D\nshot change.png\n"
               "press {1}ConfirmBt\nexpect {2}ContentText 训练项目修改成功!!\npress {3}\n"
               "expect {0}ContentCeil[1]/ParamTx +1.50D/-3.0D",
               rows, editor, dialog, sure));
    wang.does(format(u"press {0}ContentCeil[2]/DelBtn\npress {1}\ngone {0}ContentCeil[2]", rows, sure));
    wang.does(
        format(u"press {0}content/AddBtn\nchoose {1}WhiteBgImg/KindDropdown 立体视训练\npress {1}ConfirmBt\n"
               "expect {2}ContentText 训练项目添加成功!!\npress {3}",
               plan, editor, dialog, sure));
    sees(wang, u"EyeTx"_s, {u"左眼"_s, u"右眼"_s, u"近立体"_s});

    wang.does(
        format(u"drag {0}ContentCeil[2] 0 -140\nexpect {0}ContentCeil/EyeTx 近立体\n"
               "press {0}ContentCeil[1]\npress {0}ContentCeil[1]/opt/down",
               rows));
    sees(wang, u"EyeTx"_s, {u"近立体"_s, u"左眼"_s, u"右眼"_s});
    wang.does(
        format(u"press {0}content/LockPlan/LockToggle\npress {1}\nexpect {0}content/LockHint "
               u"方案已锁定，检查和训练结果不会改动它\n"
               "shot list.png\nsize 1280 800\nshot small.png",
               plan, sure));

    // It is the server's plan by now.
    wang.leaves();
    opensThePlan(wang);
    sees(wang, u"TrainTimeTx"_s, {u"10分钟"_s, u"3分钟"_s, u"7分钟"_s});
    wang.does(
        format(u"expect {0}content/LockHint 方案已锁定，检查和训练结果不会改动它\n"
               "press {0}TitleImg/BackBt\npress {1}Row/ChangeBt\n"
               "expect {0}content/LockHint 锁定后，检查和训练结果不再自动调整方案",
               plan, patients));
}

TEST(Plan, IsMovedOnceThoughTheServerGoesInBetween) {
    Clinic clinic;
    Operator wang(clinic);
    opensThePlan(wang);
    wang.does(u"frames 30"_s);
    clinic.stop();
    wang.does(
        format(u"drag {0}ContentCeil 0 70\nwait TopCanvas/NetWarnPanel\nframes 20\nshot waiting.png", rows));
    clinic.start();
    wang.does(format(u"gone TopCanvas/NetWarnPanel 30\nexpect {0}ContentCeil/EyeTx 右眼", rows));

    wang.leaves();
    opensThePlan(wang);
    sees(wang, u"EyeTx"_s, {u"右眼"_s, u"左眼"_s, u"双眼"_s});
}

TEST(Plan, TakesEverySectionOfTheEditor) {
    Clinic clinic;
    Operator wang(clinic);
    opensThePlan(wang);
    const struct {
        const char *kind, *group, *ticks, *sum;
    } kinds[] = {
        {"调节训练", "TiaoJieView", "", "3 项，21"},
        {"调节训练", "TiaoJieView", "Left Eyes Right", "3 项，45"},
        {"同时视训练", "TongShiShiView", "", "4 项，55"},
        {"同时视训练", "TongShiShiView", "Right", "4 项，55"},
        {"同时视训练", "TongShiShiView", "Alternately", "4 项，55"},
        {"融合训练", "RongheView", "", "7 项，85"},
        {"融合训练", "RongheView", "Near1 Near2 Near3 Far2 Far1", "9 项，105"},
        {"立体视训练", "LiTiView", "", "10 项，115"},
        {"后像训练", "AfterimageView", "Right", "12 项，135"},
        {"扫视训练", "YanDongView", "", "13 项，145"},
        {"镜片阅读训练", "ReadView", "LeftPositive LeftNegative", "15 项，155"},
        {"镜片阅读训练", "ReadView", "RightPositive RightNegative LeftNegative LeftPositive", "17 项，165"},
    };
    for (int number = 0; const auto& [kind, group, ticks, sum] : kinds) {
        wang.does(
            format(u"press {0}content/AddBtn\nchoose {1}WhiteBgImg/KindDropdown {2}", plan, editor, kind));
        for (const QString& section : QString::fromLatin1(ticks).split(u' ', Qt::SkipEmptyParts))
            wang.does(format(u"press {0}{1}/Content/{2}/Toggle", editor, group, section));
        wang.does(format(
            u"frames 2\nshot {0}-{1}.png\npress {2}ConfirmBt\nexpect {3}content/Sum 共 {4} 分钟\npress {5}",
            ++number, group, editor, plan, sum, sure));
    }
    wang.does(
        format(u"press {0}TitleImg/BackBt\npress {1}Row[3]/ChangeBt\n"
               "expect {0}content/Sum 共 17 项，165 分钟\nshot list.png",
               plan, patients));
}

}  // namespace
