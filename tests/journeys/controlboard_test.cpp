/*
 * Drives the operator's application with real server and device programs beside it, and checks
 * what the cards of the control board show. Each test sends lines of commands through wang, then
 * compares the texts on a card or the lines that a device printed. A card is found by its device,
 * and its path is the prefix of the widgets pressed or read on it. The helpers of the fixture
 * build on each other: a card is found, a patient is looked up and bound, and his name is read
 * back.
 */
#include "journeys/journey.h"

namespace {

const QString bindPopup = u"Canvas/BindPanel/BindImg/"_s, sure = dialog + u"group/SureButton"_s;

struct ControlBoard : testing::Test {
    void opens() {
        wang.logsIn();
        wang.does(format(u"press {0}ControlUIBt", tabs));
    }
    QString cardOf(const Device& device) {
        QString card = wang.findsCard(device);
        // Callers get the path only after the card shows this text, so the method suits a device
        // that is not training yet. For one at work use findsCard.
        wang.does(format(u"expect {0}WorkStateingTx 参数设置中", card));
        return card;
    }
    void looksFor(const QString& name, const QString& card) {
        wang.does(
            format(u"press {0}StateOffGo/AddUserBt\ntype {1}Bindnput {2}\npress {1}Bindnput/FindBt\n"
                   "expect {1}UserContent/Row/name {2}\npress {1}BindBt",
                   card, bindPopup, name));
    }
    // The first press only asks the server for the patient's plan. A press after the answer binds.
    void bindsANewcomer(const QString& name, const QString& card) {
        looksFor(name, card);
        wang.does(format(u"wait {0}PressAgain\nshot popup.png", bindPopup));
        // Each round presses once more, lets ten frames pass and lists the tree. No line with the
        // popup's path means that it has closed, which counts as bound.
        wang.waitsUntil(u"the binding"_s, [&] {
            return wang.does(format(u"press {0}BindBt\nframes 10\ntree Canvas", bindPopup))
                .filter(bindPopup)
                .isEmpty();
        });
        sees(name, card);
    }
    void sees(const QString& name, const QString& card) {
        wang.does(format(u"expect {0}StateingGo/UserName {1}", card, name));
    }

    Clinic clinic;
    // Built from clinic, so it has to be declared after it; it is also destroyed before it.
    Operator wang{clinic};
};

TEST_F(ControlBoard, ADeviceAppearsIsBoundDiesAndReturnsWithItsPatient) {
    opens();
    wang.does(u"wait Canvas/UserControlPanel/NoFindTx"_s);
    Device device(clinic);
    QString card = cardOf(device);
    bindsANewcomer(u"张语嫣"_s, card);

    device.dies();
    wang.does(
        format(u"expect {0}WorkStateingTx 已断开\nshot gone.png\npress {0}StateingGo/PlayChangeBt\n"
               "expect {1}ContentText 蓝牙设备断开链接，请确保设备运行正常\npress {2}",
               card, dialog, sure));
    device.start();
    // Nobody binds her again here: the name has to come back with the device.
    sees(u"张语嫣"_s, cardOf(device));

    // The patient begins when the operator says so, and with her own pupillary distance.
    wang.does(u"frames 180"_s);
    EXPECT_EQ(device.all(u"begins"_s), QStringList());
    wang.does(format(u"press {0}StateingGo/PlayChangeBt", card));
    // The device prints JSON that lies inside a JSON string, so the backslash before the quote is
    // part of the text looked for.
    EXPECT_TRUE(
        wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).contains(uR"(Pupillarydis\":62)"_s));
    wang.does(format(
        u"expect {0}WorkStateingTx 工作中\nexpect {0}StateingGo/PlayChangeBt 暂停\nshot training.png", card));
}

TEST_F(ControlBoard, NobodyIsUnboundWhenTheTabletIsKilled) {
    Device first(clinic), second(clinic, u"--hold"_s, 2);
    wang.logsIn();
    wang.startsTraining(1, first);
    bindsANewcomer(u"张语嫣"_s, cardOf(second));
    wang.does(u"frames 30"_s);

    wang.isKilled();
    opens();
    // findsCard and not cardOf, since this device is training and does not show the text that
    // cardOf expects.
    sees(u"李明轩"_s, wang.findsCard(first));
    sees(u"张语嫣"_s, cardOf(second));
    wang.does(format(u"frames 180\nexpect {0}WorkStateingTx 工作中\nshot again.png", wang.findsCard(first)));
    // A single beginning shows that the restart did not begin the training again; the second
    // device was bound but never told to begin.
    EXPECT_EQ(first.all(u"begins"_s).size(), 1);
    EXPECT_EQ(second.all(u"begins"_s).size(), 0);
}

TEST_F(ControlBoard, ADayGoesOnAtAnotherDeviceWhenTheFirstHasGone) {
    Device first(clinic), second(clinic, u"--hold"_s, 2);
    wang.logsIn();
    QString old = wang.startsTraining(1, first), card = cardOf(second);
    // Only looksFor, since bindsANewcomer would wait for a binding that is refused while patient 1
    // trains at the first device.
    looksFor(u"李明轩"_s, card);
    wang.does(format(u"expect {0}ContentText 当前正在训练，请勿重复训练\npress {1}", dialog, sure));

    first.dies();
    // The popup has stayed open with the patient found, so pressing BindBt again is enough once
    // his old device is gone. His old card must then be free.
    wang.does(
        format(u"expect {0}WorkStateingTx 已断开\npress {1}BindBt\nwait {0}StateOffGo/AddUserBt\n"
               "frames 30\npress {2}StateingGo/PlayChangeBt",
               old, bindPopup, card));
    // The line ends with the patient's number, so it is the same patient who trains at the second
    // device.
    EXPECT_TRUE(wang.waitsFor(second, u"begins"_s).endsWith(u"for 1"_s));
    first.start();
    // The returning device gets an empty card: its former patient stays where he is now.
    wang.does(format(u"frames 180\nwait {0}StateOffGo/AddUserBt", cardOf(first)));
}

TEST_F(ControlBoard, StopEndsADayThatBeganWhileItsQuestionWasOpen) {
    // The fixture has already started the server without a delay, so it is stopped and started
    // again with one.
    clinic.stop();
    clinic.start({u"--delay"_s, u"700"_s});
    Device device(clinic);
    wang.logsIn();
    QString card = wang.binds(1, u"StartTrainBt"_s, device);
    // PauseBt opens the question. The card has to change to 工作中 while it is open, and only then is
    // it confirmed.
    wang.does(format(u"press {0}StateingGo/PauseBt\nexpect {0}WorkStateingTx 工作中\npress {1}", card, sure));
    wang.does(format(u"wait {0}StateOffGo/AddUserBt", cardOf(device)));
    wang.waitsUntil(u"the end of the day"_s, [&] {
        return clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s) == u"0";
    });
}

TEST_F(ControlBoard, ShowsTheDaysTimesWhileThePatientChooses) {
    // The times add up to 120 + 60 + 60 + 60 + 90 = 390 seconds, the 6.5 minutes expected below.
    clinic.prescribe(
        1, {u"traintype=11 sumtime=120"_s, u"traintype=211 sumtime=60"_s, u"traintype=212 sumtime=60"_s,
            u"traintype=213 sumtime=60"_s, u"traintype=214 sumtime=90"_s});
    Device device(clinic);
    wang.logsIn();
    QString card = wang.startsTraining(1, device);
    device.togglesItsChoice();
    wang.does(
        format(u"expect {0}WorkStateingTx 训练选择中\npress {0}ChangeSizeBt\n"
               "expect Canvas/TrainingTimePanel/content/time/minute 6.5\nshot times.png",
               card));
    // The second toggle ends the choice, and the panel of times has to give way to the live view
    // by itself.
    device.togglesItsChoice();
    wang.does(u"wait Canvas/TrainingPanel\ngone Canvas/TrainingTimePanel"_s);
}

}  // namespace
