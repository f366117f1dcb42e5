/*
 * Works the list of a patient's training items with real mouse and touch events and checks both
 * the rows on screen and the requests sent. `open` puts a plan into the patient and shows it.
 * Moves are then read through `moved`, which leaves them unanswered, or `answer`, which confirms
 * each as it was asked. Much of it concerns the time between the two, when the list shows changes
 * that the server hasn't confirmed.
 */
#include <QSignalSpy>

#include "core/timer.h"
#include "setup/planfixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PlanList : PlanScreens {
    void open(const QList<PlanItem>& items) {
        patient->InitTrainPlan(plan(items));
        sendCommand(PanelEvents::PANEL_USERCHANGEPROJECT_OPEN, patient);
        // Clicks and drags need the rows in their places. What opening asks of the server is
        // dropped after that, so that tests see only their own requests.
        layOut();
        requests.clear();
    }

    static SceneObject at(const char* path) {
        return Scene::find(u"Canvas/UserChangeProjectPanel/content/"_s + QLatin1StringView(path));
    }
    // Children aren't taken to be in screen order, so they are sorted from top to bottom; y grows
    // upwards here, hence the minus. Hidden rows don't count. Call it again after each move, since
    // an index means a place on screen and not an item.
    static QList<SceneObject> rows() {
        QList<SceneObject> rows = at("Scroll View/Content/grid").children();
        rows.removeIf([](const SceneObject& row) { return !row.activeSelf(); });
        std::ranges::sort(rows, {}, [](const SceneObject& row) { return -row.position().y(); });
        return rows;
    }
    static std::string names() {
        QStringList all;
        for (const SceneObject& row : rows()) all += row.find<Text>(u"TrainNameTx"_s).text().left(2);
        return all.join(u' ').toStdString();
    }
    static void tap(const SceneObject& object) {
        QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(object));
    }
    static void press(int row, const char* button) {
        // The first click selects the row, which brings up its buttons.
        tap(rows()[row]);
        tap(rows()[row].find(QString::fromLatin1(button)));
    }
    // A positive `down` goes down the screen. The way is split into four moves, so 140 passes 35,
    // 70 and 105, as a drag isn't recognised from a single jump to the end.
    static void drag(const SceneObject& object, int down) {
        QPoint from = middleOf(object);
        QTest::mousePress(Scene::window(), Qt::LeftButton, {}, from);
        for (int step = 1; step <= 4; ++step)
            QTest::mouseMove(Scene::window(), from + QPoint(0, down * step / 4));
        QTest::mouseRelease(Scene::window(), Qt::LeftButton, {}, from + QPoint(0, down));
    }

    // The codes that were sent and their places, when the rows stand there.
    std::string moved(const std::function<void(const PlanItem&)>& answer = [](auto&) {}) {
        // An item with code 11 sent with place 3 reads "11:3". `sent` empties the store, so a
        // second call returns only newer moves.
        QStringList places;
        for (const std::string& values : sent()) {
            PlanItem item = itemWith(values);
            places += format(u"{0}:{1}", item.traintype, item.sort);
            answer(item);
        }
        tick(15);
        return places.join(u' ').toStdString();
    }
    std::string answer() {
        return moved([](const PlanItem& item) { stored(item); });
    }
};

TEST_F(PlanList, ShowsItemsByTheirPlacesAndEqualsAsThePlanHasThem) {
    // 121 and 31 share place 1 and stay in the order of the plan.
    open({planItem(11, 2), planItem(121, 1), planItem(41, 0), planItem(31, 1)});
    EXPECT_EQ(names(), "立体 注视 融合 调节");
    EXPECT_EQ(at("Sum").as<Text>().text(), u"共 4 项，20 分钟"_s);
}

TEST_F(PlanList, SaysWhatADayThatIsUnderWayDoesNotTake) {
    open({planItem(11, 1)});
    auto saysSo = [] {
        // The hint is brought up to date by the timer, so a short step has to pass before it is
        // read.
        GlobalFunction::GTimer.Tick(0.02f);
        return at("LockHint").as<Text>().text() == u"本次训练已经开始，增删、顺序和时长从下次训练起生效";
    };
    EXPECT_FALSE(saysSo());
    patient->StartTrain();
    EXPECT_TRUE(saysSo());
    patient->EndAllTrain();
    EXPECT_FALSE(saysSo());
    patient->SvrTrainState = ServerDay::Paused;  // by another program
    EXPECT_TRUE(saysSo());
}

TEST_F(PlanList, SendsBothItemsWholeWithEachOthersPlace) {
    const std::string
        adjust = "traintype=11 sumtime=90 ppicsize=3 lefteyepositive=2 righteyenegative=4 picsizetype=1",
        reading = "traintype=214 sumtime=300 eyeNMT=3 righteyenegative=13 fusiontraintype=2";
    // Item 11 goes out with all its fields, even the 90 seconds that the editor would bring to 60.
    // For 214, lefteyepositive and speed are left out. Places 0 and 1 come out as 2 and 1.
    open({itemWith("peopleid=7 " + adjust),
          itemWith("peopleid=7 sort=1 lefteyepositive=1 speed=5 " + reading)});
    press(0, "opt/down");
    EXPECT_THAT(sent(), ElementsAre("peopleid=7 sort=2 " + adjust, "peopleid=7 sort=1 " + reading));
}

TEST_F(PlanList, MovesRoundItsEnds) {
    open({planItem(11, 10), planItem(41, 20), planItem(121, 30)});
    // Up from the first row exchanges it with the last: 10 and 30 change hands and the 20 between
    // them isn't sent. The moved row stays selected.
    press(0, "opt/up");
    EXPECT_EQ(answer(), "11:30 121:10");
    EXPECT_EQ(names(), "注视 立体 调节");
    EXPECT_TRUE(rows()[2].find(u"opt"_s).activeSelf());
    press(2, "opt/down");
    EXPECT_EQ(answer(), "11:10 121:30");

    open({planItem(11)});
    press(0, "opt/up");
    EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(PlanList, NumbersEqualPlacesBeforeAMove) {
    // The three zeros become 1, 2 and 3 and then the first two are exchanged. 131 at 9 already
    // lies behind them, so it isn't sent.
    open({planItem(11), planItem(41), planItem(121), planItem(131, 9)});
    press(0, "opt/down");
    EXPECT_EQ(answer(), "11:2 41:1 121:3");
    EXPECT_EQ(names(), "立体 调节 注视 扫视");
}

TEST_F(PlanList, GoesOnFromWhatHasNoAnswerYet) {
    const QList<PlanItem> items = {planItem(11, 1), planItem(41, 2), planItem(121, 3)};
    open(items);
    press(0, "opt/down");
    EXPECT_EQ(moved(), "11:2 41:1");
    // Item 11 is in the second row by now, and its place 2 is exchanged with the 3 of 121,
    // although the server has confirmed neither move.
    press(1, "opt/down");
    EXPECT_EQ(moved(), "11:3 121:2");
    EXPECT_EQ(names(), "立体 注视 调节");
    told(items);  // the server was asked before
    EXPECT_EQ(names(), "立体 注视 调节");

    press(2, "DelBtn");
    pressInDialog("group/SureButton");
    // The deletion carries place 3, where the unanswered moves have left the item.
    EXPECT_THAT(sent(), ElementsAre("peopleid=7 sort=3 traintype=11"));
    EXPECT_EQ(names(), "立体 注视");

    giveUp();
    EXPECT_EQ(requests.last()->GetProtocol(), cmd_peopletraininfo_req);  // some of it may have been made
    // With the changes given up, the same plan that was overruled above now counts, and the
    // deleted row is back.
    told(items);
    EXPECT_EQ(names(), "调节 立体 注视");
}

TEST_F(PlanList, ExchangesARowWithTheOneThatItIsDroppedOn) {
    open({planItem(11, 1), planItem(41, 2), planItem(121, 3)});
    // 140 reaches the third row, so 11 and 121 exchange places and the one between them stays. 400
    // ends on no row and changes nothing.
    drag(rows()[0], 140);
    EXPECT_EQ(answer(), "11:3 121:1");
    drag(rows()[0], 400);
    EXPECT_EQ(answer(), "");
    EXPECT_EQ(names(), "注视 立体 调节");
}

// The click that selects a row brings the buttons that move it under the mouse.
TEST_F(PlanList, IsNotChangedByASecondClickOnARow) {
    open({planItem(11, 1), planItem(41, 2)});
    tap(rows()[0]);
    // Measured while the first row is selected. The tap on the second row takes the buttons away,
    // so the first half of the double click selects and the second half falls where "up" has just
    // appeared.
    const QPoint up = middleOf(rows()[0].find(u"opt/up"_s));
    tap(rows()[1]);
    layOut();
    QTest::mouseDClick(Scene::window(), Qt::LeftButton, {}, up);
    EXPECT_THAT(sent(), IsEmpty());
}

// At each frame, the window sends a hover event to what lies under a finger.
TEST_F(PlanList, AFingersTapThatOutlastsAFrameIsNoDrag) {
    open({planItem(11, 1), planItem(41, 2)});
    const SceneObject button = rows()[1].find(u"DelBtn"_s);
    button.setProperty("hoverEnabled", true);  // as with a mouse at hand
    QSignalSpy frames(Scene::window(), &QQuickWindow::frameSwapped);
    // Static, so that the touch device is registered once for the whole run.
    static QPointingDevice* screen = QTest::createTouchDevice();
    QTest::touchEvent(Scene::window(), screen).press(0, middleOf(button));
    Scene::window()->update();
    EXPECT_TRUE(pumpUntil([&] { return !frames.isEmpty(); }));
    QTest::touchEvent(Scene::window(), screen).release(0, middleOf(button));
    EXPECT_EQ(dialog(), "是否确认删除");
}

TEST_F(PlanList, ScrollsWhenItIsLongAndIsThenMovedByItsGrips) {
    QList<PlanItem> items;
    for (quint32 code : {11, 12, 13, 31, 32, 33, 34, 35, 36, 41, 121, 131}) items += planItem(code, code);
    open(items);
    // Places equal codes here, so 31 dropped two rows higher on 12 gives "31:12 12:31". The same
    // drag on the row itself scrolls the list instead.
    drag(rows()[3].find(u"Grip"_s), -140);
    EXPECT_EQ(answer(), "31:12 12:31");
    drag(rows()[3], -140);
    EXPECT_EQ(answer(), "");
    EXPECT_GT(at("Scroll View").property("contentY").toDouble(), 0);
}

TEST_F(PlanList, DeletesWhatTheServerHasDeleted) {
    open({itemWith("peopleid=7 sort=1 traintype=34 eyeNMT=1"),
          itemWith("peopleid=7 sort=2 traintype=141 eyeNMT=1")});
    for (int left : {1, 0}) {
        press(0, "DelBtn");
        EXPECT_EQ(dialogText(), "是否确认删除");
        pressInDialog("group/SureButton");
        // The row goes at once, before the server has answered.
        EXPECT_EQ(rows().size(), left);
    }
    EXPECT_TRUE(at("iconNone").activeSelf());
    // Keeps the requests alive, since the answer below needs the index of the first one.
    const auto sure = std::exchange(requests, {});
    EXPECT_EQ(valuesOf(*sure[0]), "peopleid=7 sort=1 traintype=34 eyeNMT=1");
    EXPECT_EQ(valuesOf(*sure[1]), "peopleid=7 sort=2 traintype=141");

    Model_cmd_peopletraindel_suc reply;
    reply.set(1, 7, 34);
    arrive(cmd_peopletraindel_suc, reply, dynamic_cast<TcpRequest&>(*sure[0]).TcpIndex);
    EXPECT_FALSE(patient->GetTrainPlanByType(34));
    EXPECT_EQ(requests.last()->GetProtocol(), cmd_peopletraininfo_req);  // which shows what is so
}

TEST_F(PlanList, IsLockedAsTheOperatorHasLeftIt) {
    open({planItem(11)});
    auto lock = at("LockPlan/LockToggle").as<Toggle>();
    tap(lock);
    EXPECT_EQ(dialogText(), "是否确定锁定训练方案？");
    // The switch stays off until the question is answered.
    EXPECT_FALSE(lock.isOn());
    pressInDialog("group/CancelButton");
    EXPECT_THAT(sent(), IsEmpty());

    tap(lock);
    pressInDialog("group/SureButton");
    EXPECT_THAT(sent(), ElementsAre("peopleid=7 is_lockscheme=1"));
    open({planItem(11)});
    // Still without an answer, the lock is shown as it was asked for. It belongs to the patient,
    // so the other one is shown unlocked, and giving the request up takes it back.
    EXPECT_TRUE(lock.isOn());
    tap(lock);
    EXPECT_FALSE(dialogIsOpen());

    sendCommand(PanelEvents::PANEL_USERCHANGEPROJECT_OPEN, other);
    EXPECT_FALSE(lock.isOn());
    giveUp();
    open({planItem(11)});
    EXPECT_FALSE(lock.isOn());
    patient->SetIsLockscheme(1);
    PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_GET_PEOPLE_INFO, 7);
    tap(at("LockPlan/UnLockToggle"));
    EXPECT_EQ(dialogText(), "是否确定解锁训练方案？");
}

}  // namespace
