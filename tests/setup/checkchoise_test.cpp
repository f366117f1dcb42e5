/*
 * Drives the screen where checks are chosen for a patient, together with the dialog for their
 * settings, and also tests the ordering rules behind them. No server takes part: presses and drags
 * produce requests, which sent() gives as text and forgets, and the tests play the answers
 * themselves with receive or arrive. What matters is often the order of the two, since answers may
 * come late, for another patient or in the middle of a drag. Expected requests start with the
 * command's number, followed by its fields.
 */
#include "setup/checks/checkchoise.h"

#include "net/link/clientserverproxy.h"
#include "net/messages/checktemplates.h"
#include "patients/usermanager.h"
#include "setup/checks/checkrules.h"
#include "setup/checks/checksetting.h"
#include "support/replies.h"
#include "support/screentest.h"

namespace {

TEST(CheckOrder, FollowsADrag) {
    // The order in which the screen lists the checks until something is dragged or a template is
    // loaded.
    const CheckOrder usual = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13};
    // A drag moves whole groups, not just one check: 5 onto 8 brings 7, 8 and 9 forward together
    // and leaves 5 behind 6. Drags such as 8 onto 9 or 3 onto 4 change nothing. The 0 is none of
    // the thirteen checks; it can turn up in a result and then has to be accepted as input, as the
    // rows with 10 show.
    struct {
        CheckOrder before;
        quint32 dragged, target;
        CheckOrder after;
    } cases[] = {
        {usual, 5, 8, {1, 2, 3, 4, 7, 8, 9, 6, 5, 10, 11, 12, 13}},
        {usual, 2, 7, {1, 7, 5, 6, 2, 3, 4, 8, 9, 10, 11, 12, 13}},
        {usual, 7, 13, {1, 2, 3, 4, 5, 6, 7, 13, 8, 9, 10, 11, 12}},
        {usual, 3, 9, {1, 7, 8, 9, 5, 6, 2, 3, 4, 10, 11, 12, 13}},
        {usual, 8, 9, usual},
        {usual, 3, 4, usual},
        {{1, 10, 4, 2, 7}, 2, 4, {1, 10, 4, 2, 7}},  // no rule runs within a group
        {{1, 5, 6, 10}, 5, 6, {1, 6, 5, 0, 10}},
        {{1, 6, 5, 0, 10}, 10, 6, {1, 0, 10, 5, 6}},
        {{1, 4, 5, 2}, 5, 2, {1, 2, 4, 5}},
    };
    for (auto& [before, dragged, target, after] : cases)
        EXPECT_EQ(afterDrag(before, dragged, target), after) << dragged << " onto " << target;
}

TEST(EyeOrder, HasAllThreeEyesWhateverIsStored) {
    // Shows each eye as a letter, a capital if it is on, followed by the text that would be
    // stored. The eye indexes a string of three letters, so it has to be 0, 1 or 2.
    auto eyes = [](const QString& arg) {
        std::string text;
        for (auto [eye, isOn] : eyeOrderOf(arg)) text += (isOn ? "LRB" : "lrb")[eye];
        return text + ' ' + eyeOrderText(eyeOrderOf(arg)).toStdString();
    };
    // The eye that isn't stored is added at the end, switched off, and leaves its place empty in
    // the text.
    EXPECT_EQ(eyes(u"2,0"_s), "BLr 2,0,");
    EXPECT_EQ(eyes(u",,2"_s), "Blr 2,,");
    EXPECT_EQ(eyes(u"1"_s), "Rlb 1,,");
    // With nothing stored, both eyes together are on, so there is something to examine.
    EXPECT_EQ(eyes({}), "Blr 2,,");
    // 7 is no eye and is skipped, and a repeated eye counts only where it first appears, which
    // leaves 1, 0, 2.
    EXPECT_EQ(eyes(u"7,1,1,0,2,0"_s), "RLB 1,0,2");
}

// The choice for patient 7, whose eye position is set to vertical only.
struct CheckChoice : ScreenTest {
    CheckChoice() : ScreenTest({&CheckChoiseScreen, &CheckSettingScreen}) {
        ClientServerProxy::online = []() -> AServer* { return new NoServer; };
        ClientServerProxy::Init({});
        openWith({});
    }
    // Fails any test that leaves a complaint behind. A test that provokes one has to read it
    // first, as that takes it away.
    ~CheckChoice() override { EXPECT_EQ(complaints(), ""); }

    // Only opens the screen and answers nothing, so tests can act before the templates and
    // settings arrive.
    static void open(quint32 pid) {
        auto p = std::make_shared<PlayerUnit>(pid);
        p->Name = pid == 7 ? u"李明轩"_s : u"周雨桐"_s;
        p->Telphone = u"138-0013-2045"_s;
        UserManager::AddPlayerDic(p);
        sendCommand(PanelEvents::PANEL_CHECK_CHOISE_OPEN, p);
    }
    // Opens the screen and answers both of its requests, then drops their text so that a test's
    // first sent() starts empty.
    void openWith(const QList<int>& ids) {
        open(7);
        templates(ids);
        arguments(7);
        sent();
    }
    static void arguments(int pid) {
        receive(
            cmd_peoplecheckarg_over,
            format(uR"({"itemList":[{"Peopleid":{0},"checktype":8,"arg":"4","leftpicsize":1,"isload":5}]})",
                   pid));
    }
    // The ids are given in the order wanted on the screen. The rows are sent in reverse with
    // rising sort numbers, so the screen has to sort by templatesort and can't rely on the order
    // of arrival.
    static void templates(const QList<int>& ids) {
        QStringList rows;
        for (int sort = 1; int id : ids)
            rows.prepend(
                format(uR"({"templateid":{0},"templatename":"模板{0}","templatesort":{1}})", id, sort++));
        receive(cmd_userchecktemplate_over, format(uR"({"itemList":[{0}]})", rows.join(u',')));
    }
    // The rows are out of order on purpose. Sorted they read 8, 14, 2, 1, and 14 has to be dropped
    // because there is no such check.
    static void loaded(int id) {
        receive(cmd_userchecktemplateid_over, format(uR"({"templateid":{0},"itemList":[
            {"checktype":8,"is_selected":0,"sort":0}, {"checktype":1,"is_selected":0,"sort":5},
            {"checktype":14,"is_selected":1,"sort":1}, {"checktype":2,"is_selected":1,"sort":3}]})",
                                                     id));
        tick();
    }

    static SceneObject view() { return viewOf(CheckChoiseScreen); }
    static QList<SceneObject> rows() { return at("Scroll View/Viewport/Content", view()).children(); }
    // Finds the row by its title, since its place changes with drags and templates. Gives an empty
    // object if the check isn't listed.
    static SceneObject check(quint32 id) {
        for (const SceneObject& row : rows())
            if (at<Text>("Title", row).text() == SubCheckEnum::CHECK_TYPE_NAME[id]) return row;
        return {};
    }
    // Takes the row as shown now, so after an exchange the same number means another template.
    // Beyond the end it gives an empty object.
    static SceneObject mode(int row) {
        return at("SelectModel/Scroll View/Viewport/Content", view()).children().value(row);
    }
    static void tap(const QList<quint32>& ids) {
        for (quint32 id : ids) press("", check(id));
    }
    // Each start is refused without a word, so that the next one can follow.
    std::string start() {
        press("ConfirmBt", view());
        std::string said = sent() + dialog();
        refuse("");
        return said;
    }
    static void refuse(const char* err) {
        receive(cmd_peoplechecksql_err, format(uR"({"err":"{0}"})", err));
        tick();
    }
};

// The request lists the patient, the ticked checks and whether the start is to be watched. The
// checks follow the order of the rows, so tapping 10 and then 3 still sends 3,10.
TEST_F(CheckChoice, StartsTheTickedChecksInTheirOrder) {
    EXPECT_EQ(textAt("NameText", view()), "姓名:李明轩    电话:138****2045");
    EXPECT_EQ(start(), "请选择检查项！！");
    tap({10, 3});
    EXPECT_EQ(start(), "10496 7 3,10 0");
    EXPECT_FALSE(shows("Setting", check(3)));
    EXPECT_TRUE(shows("Setting", check(13)));

    press("SelectAll", view());
    press("IsWatchToggle", view());
    drag(check(5), check(8));
    drag(check(1), check(13));  // the first one stays
    drag(check(13), check(1));
    // Only the start matters here, so whatever the ticking and dragging sent is dropped.
    sent();
    EXPECT_EQ(start(), "10496 7 1,2,3,4,7,8,9,6,5,10,11,12,13 1");
    EXPECT_EQ(check(9).position(), QPointF(165, -326));
    press("CancelAll", view());
    EXPECT_EQ(start(), "请选择检查项！！");
}

// Check 4 brings check 1 along, and 1 can't be unticked while 4 is on. Check 9 needs 8 in the same
// way, and also needs its eye position to be horizontal as well as vertical, so the setting goes
// from 4 to 6.
TEST_F(CheckChoice, KeepsWhatOtherChecksNeed) {
    tap({4, 1});
    EXPECT_TRUE(check(1).as<Toggle>().isOn());
    EXPECT_EQ(start(), "10496 7 1,4 0");
    tap({4, 1, 9, 8});
    EXPECT_EQ(start(), "10471 7 8 6 1 0 0 0 5; 10496 7 8,9 0");

    // Two taps take 9 off and put it on again, which would ask for the same setting once more.
    tap({9, 9});
    EXPECT_EQ(sent(), "");  // it is on its way
    // An answer for patient 8 says nothing about 7, so the setting is still to be changed and is
    // sent again.
    receive(cmd_peoplecheckargup_suc, uR"({"Peopleid":8,"checktype":8,"arg":"6"})"_s);
    tap({9, 9});
    EXPECT_EQ(sent(), "10471 7 8 6 1 0 0 0 5");
    receive(cmd_peoplecheckargup_suc, uR"({"Peopleid":7,"checktype":8,"arg":"6"})"_s);
    // Three taps leave 9 off. Check 8 stays ticked though nothing needs it now, and the confirmed
    // setting isn't sent again.
    tap({9, 9, 9});
    EXPECT_EQ(start(), "10496 7 8 0");
}

// Ticking 9 has to change the setting of 8, which isn't known yet. The change therefore waits for
// the settings to arrive, while the ticks are kept.
TEST_F(CheckChoice, KeepsWhatWasTickedBeforeTheAnswersCame) {
    open(7);
    tap({9, 3});
    templates({10});
    EXPECT_EQ(sent(), "10521 1 8; 10461 7");
    arguments(7);
    EXPECT_EQ(start(), "10471 7 8 6 1 0 0 0 5; 10496 7 3,8,9 0");
}

// No answer arrives in this test, so each change has to build on the last one sent. Otherwise the
// far distance, the 2 in the request, would be lost when 9 is ticked, and the last press would
// start from 4 instead of 6.
TEST_F(CheckChoice, ChangesSettingsFromWhatWasSetLast) {
    auto sets = [this](const char* path) {
        press("Setting", check(8));
        press(path, viewOf(CheckSettingScreen));
        press("SureButton", viewOf(CheckSettingScreen));
        return sent();
    };
    UserManager::Is_nearfarcheck = 1;
    EXPECT_EQ(sets("EyePos/FarEyePos"), "10471 7 8 4 1 0 2 0 5");
    tap({9});
    EXPECT_EQ(sent(), "10471 7 8 6 1 0 2 0 5");
    EXPECT_EQ(sets("EyePos/VerticalTg"), "10471 7 8 2 1 0 2 0 5");
}

// The refusal names the patient the start was for, even when another one is on the screen by then.
TEST_F(CheckChoice, TellsWhoseStartIsRefused) {
    auto refused = [](const char* err) {
        refuse(err);
        return dialogTitle() + ' ' + dialog();
    };
    tap({3});
    press("ConfirmBt", view());
    tap({4});
    tick(60, 1);
    press("SelectAll", view());  // the screen waits for the answer
    EXPECT_EQ(refused("1"), "提示 李明轩 正在训练中!!!");
    // Check 4 and SelectAll came while the answer was awaited and had no effect, so both starts
    // hold only 3. The first of them is the one from above, not read until now.
    EXPECT_EQ(start(), "10496 7 3 0; 10496 7 3 0");

    // Leaves while patient 7's start is still unanswered, so that its refusal arrives with patient
    // 8 shown.
    press("ConfirmBt", view());
    press("TitleImg/BackBt", view());
    open(8);
    tick();
    tap({5});
    EXPECT_EQ(refused("2"), "提示 李明轩 正在检查中!!!");
    sent();
    EXPECT_EQ(start(), "10496 8 1,5 0");
}

// A start that succeeded for another patient must not close the screen, and a refusal that doesn't
// say whose start it was still gets its message, though without a name.
TEST_F(CheckChoice, MindsOnlyTheShownPatient) {
    tap({3});
    Model_cmd_peoplechecksql_over started;
    started.peopleid = 8;
    sendCommand(PanelEvents::EVENT_START_CHECK_SQL_OVER, std::as_const(started));
    receive(cmd_peoplestartcheck_err, uR"({"err":"2"})"_s);
    EXPECT_EQ(dialog(), "正在检查中!!!");
    EXPECT_EQ(start(), "10496 7 3 0");

    // Neither ticks nor settings go over to the next patient.
    press("Setting", check(8));
    open(8);
    EXPECT_FALSE(viewOf(CheckSettingScreen));
    EXPECT_EQ(start(), "10521 1 8; 10461 8请选择检查项！！");
    // Only the templates are answered. Without the patient's settings the dialog has nothing to
    // edit, so a message appears in its place.
    templates({});
    press("Setting", check(8));
    EXPECT_EQ(inDialog("ContentText").as<Text>().text(), u"数据异常,请确认当前网络正常并重试！！"_s);
    EXPECT_FALSE(viewOf(CheckSettingScreen));

    // The same event as above, but now for the patient on the screen, which therefore closes.
    sendCommand(PanelEvents::EVENT_START_CHECK_SQL_OVER, std::as_const(started));
    EXPECT_FALSE(view());
    // Without a patient the screen stays closed and complains. The complaint is read below because
    // the destructor accepts none.
    sendCommand(PanelEvents::PANEL_CHECK_CHOISE_OPEN, std::shared_ptr<PlayerUnit>());
    EXPECT_FALSE(view());
    EXPECT_NE(complaints(), "");
}

// Pressing a second template before the first has answered makes the second one count. Its rows
// replace the full list and are started in their stored order, with check 1 included although it
// is stored as not selected.
TEST_F(CheckChoice, LoadsATemplateAsItIsStored) {
    openWith({30, 20, 10});
    press("", mode(0));
    tick();
    press("", mode(1));
    EXPECT_EQ(sent(), "10531 30; 10531 20");
    loaded(20);
    EXPECT_EQ(rows(), (QList{check(8), check(2), check(1)}));
    EXPECT_EQ(start(), "10496 7 2,1 0");
    EXPECT_FALSE(shows("SaveBtn", view()));

    // An exchange sends both templates with their new places: 20 goes to 3 and 10 to 2.
    drag(mode(1), mode(2));
    EXPECT_EQ(sent(), "10561 20 3 10 2");
    receive(cmd_userchecktemplatesort_suc, u"{}"_s);
    EXPECT_EQ(dialog(), "修改成功！！");
    // The list comes anew after the change. The choice has to follow template 20 to its new row
    // rather than stay with the row number.
    templates({30, 10, 20});
    EXPECT_EQ(textAt("Title", mode(2)), "模板20");
    EXPECT_TRUE(mode(2).as<Toggle>().isOn());
    EXPECT_EQ(start(), "10521 1 8; 10496 7 2,1 0");

    press("DeleteBtn", view());
    // Reading the question also confirms it, which is why the request to delete follows.
    EXPECT_EQ(dialog(), "确定要删除\"模板20\"模板吗？");
    EXPECT_EQ(sent(), "10571 20");
    receive(cmd_userchecktemplatedel_suc, u"{}"_s);
    tick();
    EXPECT_EQ(dialog(), "删除成功！！");
    templates({30, 10});
    EXPECT_EQ(rows().size(), 13);
    EXPECT_EQ(start(), "10521 1 8请选择检查项！！");

    // A template is left by pressing AddBtn or by pressing it again. Either way all thirteen
    // checks return.
    for (const SceneObject& leaves : {at("AddBtn", view()), mode(0)}) {
        press("", mode(0));
        loaded(30);
        press("", leaves);
        EXPECT_EQ(rows().size(), 13);
        EXPECT_FALSE(mode(0).as<Toggle>().isOn());
    }
}

// While a template is on its way the screen takes no taps or starts, so the two requests for
// templates are all that is sent. After too long a wait the choice is given up, and an answer that
// still comes is ignored.
TEST_F(CheckChoice, WaitsForTheChosenTemplate) {
    openWith({30, 20});
    press("", mode(0));
    loaded(30);
    EXPECT_TRUE(shows("DeleteBtn", view()));
    press("", mode(1));
    EXPECT_FALSE(shows("DeleteBtn", view()));
    tap({1});
    press("ConfirmBt", view());
    EXPECT_EQ(sent(), "10531 30; 10531 20");
    tick(11, 1);  // no answer
    loaded(20);
    EXPECT_FALSE(mode(1).as<Toggle>().isOn());
    EXPECT_EQ(rows().size(), 13);
}

// The rows change places before the server answers, and a second exchange builds on the first: 30
// moves to place 2 and then from there to 3.
TEST_F(CheckChoice, ExchangesTemplatesAtOnce) {
    auto order = [] {
        std::string titles;
        for (int row = 0; row < 3; ++row) titles += textAt("Title", mode(row)) + " ";
        return titles;
    };
    openWith({30, 20, 10});
    tap({3});
    drag(mode(0), mode(1));
    // Keeps the number of the first request, so that its answer can be told from that of the
    // second, which is still open.
    const quint16 first = newest[cmd_userchecktemplatesort_req];
    drag(mode(1), mode(2));
    EXPECT_EQ(sent(), "10561 30 2 20 1; 10561 30 3 10 2");
    EXPECT_EQ(order(), "模板20 模板10 模板30 ");

    arrive(cmd_userchecktemplatesort_suc, EmptyModel(), first);
    EXPECT_EQ(dialog(), "修改成功！！");
    // Both points are taken before the drag starts, as the list that arrives halfway could move
    // the rows.
    const QPoint from = middleOf(mode(0)), to = middleOf(mode(2));
    QTest::mousePress(Scene::window(), Qt::LeftButton, {}, from);
    QTest::mouseMove(Scene::window(), (from + to) / 2);
    // This list lacks the second exchange. It must neither undo it on the screen nor break off the
    // drag, which still swaps 20 and 30.
    templates({20, 30, 10});  // the server hasn't heard of the second exchange yet
    QTest::mouseMove(Scene::window(), to);
    QTest::mouseRelease(Scene::window(), Qt::LeftButton, {}, to);
    tick(20);
    EXPECT_EQ(sent(), "10521 1 8; 10561 20 3 30 1");
    EXPECT_EQ(order(), "模板30 模板10 模板20 ");
    EXPECT_EQ(start(), "10496 7 3 0");
}

// The result of the exchange arrives while the question about deleting is open. It must not
// replace the question but wait until that is cancelled.
TEST_F(CheckChoice, TellsOfAChangeWhenAnOpenQuestionIsAnswered) {
    openWith({30, 20});
    press("", mode(0));
    loaded(30);
    drag(mode(0), mode(1));
    press("DeleteBtn", view());
    receive(cmd_userchecktemplatesort_suc, u"{}"_s);
    tick();
    EXPECT_EQ(dialog("group/CancelButton"), "确定要删除\"模板30\"模板吗？");
    tick();
    EXPECT_EQ(dialog(), "修改成功！！");
}

// A missing selection is reported before the limit of eight, so the first message comes even
// though the list is full.
TEST_F(CheckChoice, SavesUpToEightTemplates) {
    savePicture(u"checks/choice-empty"_s);
    openWith({1, 2, 3, 4, 5, 6, 7, 8});
    press("SaveBtn", view());
    EXPECT_EQ(dialog(), "请先选择检查项！");
    tap({2, 7, 10});
    savePicture(u"checks/choice"_s);
    press("SaveBtn", view());
    EXPECT_EQ(dialog(), "检查模板数量已达上限，请调整后再添加！");

    openWith({1, 2, 3, 4, 5, 6, 7});
    tap({2});
    // Moves 2 behind 1, 7, 5 and 6, so counted from 0 it gets place 4, which the request checked
    // below must carry.
    drag(check(2), check(7));
    press("SaveBtn", view());
    EXPECT_TRUE(at<InputField>("AddModelView/bg/Input", view()).item()->hasActiveFocus());
    press("AddModelView/SureBtn", view());
    EXPECT_EQ(dialog(), "请输入模板名！");
    at<InputField>("AddModelView/bg/Input", view()).setText(u"学龄初诊"_s);
    savePicture(u"checks/template-name"_s);
    press("AddModelView/SureBtn", view());
    EXPECT_FALSE(shows("AddModelView", view()));
    ASSERT_EQ(requests.size(), 1);
    EXPECT_EQ(toJsonText(static_cast<REQ_cmd_usernewchecktemplate_req&>(*requests[0]).list[4]),
              R"({"Id":2,"IsSelect":true,"Sort":4})");
    EXPECT_EQ(sent(), "10541 学龄初诊 1");
    tick();
    press("ConfirmBt", view());  // the screen waits for the answer
    receive(cmd_usernewchecktemplate_suc, u"{}"_s);
    EXPECT_EQ(dialog(), "创建成功！！");
    tick();
    // Once the template is saved, the ticks are cleared and the list is asked for again.
    EXPECT_EQ(start(), "10521 1 8请选择检查项！！");

    // The templates haven't been answered when the name is asked for, so the limit can't apply
    // yet. It has to be checked again on confirming, by when the list of eight has come.
    open(7);
    arguments(7);
    tap({2});
    press("SaveBtn", view());
    at<InputField>("AddModelView/bg/Input", view()).setText(u"复查"_s);
    templates({1, 2, 3, 4, 5, 6, 7, 8});  // late
    sent();
    press("AddModelView/SureBtn", view());
    EXPECT_EQ(dialog() + sent(), "检查模板数量已达上限，请调整后再添加！");
}

// The cover goes away after a while, but the request stays open. Saving the same name again would
// create it twice, so it is refused until an answer comes, even after the screen has been closed
// and reopened.
TEST_F(CheckChoice, SavesANewTemplateOnceHoweverLongItTakes) {
    tap({2});
    auto savesIt = [] {
        press("SaveBtn", view());
        at<InputField>("AddModelView/bg/Input", view()).setText(u"复查"_s);
        press("AddModelView/SureBtn", view());
        return dialog();
    };
    EXPECT_EQ(savesIt(), "");
    sent();
    tick(1000, 1);
    EXPECT_FALSE(shows("Saving", view()));
    EXPECT_EQ(savesIt() + sent(), "模板“复查”正在保存，请稍后。");
    press("TitleImg/BackBt", view());  // and begins anew
    openWith({});
    tap({2});
    EXPECT_EQ(savesIt() + sent(), "模板“复查”正在保存，请稍后。");
}

// The answer to the template may take longer than the cover stands.
TEST_F(CheckChoice, AnOrderThatIsDraggedWhileATemplateIsSavedStays) {
    // Saving normally clears the selection once the answer comes. Here the user has gone on
    // dragging by then, and the new order, 8 before 5, has to survive along with the ticks.
    tap({2, 5, 8});
    press("SaveBtn", view());
    at<InputField>("AddModelView/bg/Input", view()).setText(u"复查"_s);
    press("AddModelView/SureBtn", view());
    tick(12, 1);
    drag(check(5), check(8));
    receive(cmd_usernewchecktemplate_suc, u"{}"_s);
    tick(5);
    dialog();
    sent();
    EXPECT_EQ(start(), "10496 7 1,2,8,5 0");
}

struct CheckSettings : CheckChoice {
    // The record's sizes are 1, 2 and `both`.
    static SceneObject edit(quint32 type, const char* arg, quint32 both = 3, quint32 time = 45,
                            quint32 isload = 3, bool withACA = false) {
        CheckArg stored;
        stored.set(1, 7, type, QString::fromLatin1(arg), 1, 2, both, time, isload);
        sendCommand(PanelEvents::PANEL_CHECK_SETTING_VIEW_OPEN, CheckSettingParam{{type}, stored, withACA});
        return viewOf(CheckSettingScreen);
    }
    // Cuts off the command and the patient, which leaves type, arg, left, right and both sizes,
    // time and isload. A request must have been sent, as substr throws on a shorter text.
    std::string confirm() {
        press("SureButton", viewOf(CheckSettingScreen));
        EXPECT_FALSE(viewOf(CheckSettingScreen));
        return sent().substr(std::strlen("10471 7 "));
    }
};

TEST_F(CheckSettings, WriteWhatWasPressed) {
    UserManager::Is_nearfarcheck = 1;
    // In the lists of eyes a place stays empty when its eye is off, and switching off the last one
    // turns both eyes on: "0,1," becomes ",,2". For type 4, pressing leftTg on 2 would likewise
    // leave nothing, so 8 is written. Type 8 holds 2 for horizontal and 4 for vertical, so taking
    // 4 away yields 2. Values the dialog can't show are corrected: for type 5 a time of 45 becomes
    // 60, and for type 8 a size of 9 becomes 1.
    struct {
        quint32 type;
        const char* arg;
        quint32 both;
        QList<const char*> presses;
        const char* written;
    } cases[] = {
        {1, "14", 1, {"NRAPNA/SettingEye/leftTg", "NRAPNA/SettingEye/rightTg"}, "1 6 1 2 1 45 3"},
        {1, "6", 1, {"NRAPNA/SettingEye/leftTg", "NRAPNA/IsUse12Tg"}, "1 4 1 2 0 45 3"},
        {2, "15", 1, {}, "2 14 1 2 0 45 3"},
        {4, "2", 3, {"NRAPNA/SettingEye/leftTg"}, "4 8 1 2 0 45 3"},
        {5, "2,0", 3, {"Adjust/PreAdjust"}, "5 2,0, 1 2 3 60 1"},
        {5, "0,1,", 3, {"Adjust/SettingEye/leftTg", "Adjust/SettingEye/rightTg"}, "5 ,,2 1 2 3 60 0"},
        {6, "1,2,0", 3, {}, "6 1,2,0 1 2 3 45 1"},
        {8, "4", 1, {"EyePos/FarEyePos", "EyePos/VerticalTg"}, "8 2 1 2 0 45 3"},
        {8, "6", 0, {"EyePos/FarEyePos"}, "8 6 1 2 2 45 3"},
        {8, "4", 9, {}, "8 4 1 2 1 45 3"},
        {10, "2", 3, {"Blend/FailurePointTg", "Blend/LituraTg"}, "10 4 1 2 3 45 3"},
        {11, "x", 3, {"NearStereopsis/Graphy"}, "11 4 1 2 3 45 3"},
        {12, "4", 3, {"Sensitivity/ESign"}, "12 6 1 2 3 45 3"},
        {13, "4", 3, {"Titmus/FailurePointTg", "Titmus/LituraTg"}, "13 10 1 2 3 45 3"},
    };
    for (auto& [type, arg, both, presses, written] : cases) {
        SceneObject dialog = edit(type, arg, both);
        for (const char* path : presses) press(path, dialog);
        EXPECT_EQ(confirm(), written);
    }
}

TEST_F(CheckSettings, HaveAPictureEach) {
    UserManager::Is_nearfarcheck = 1;
    for (quint32 type : {1, 2, 4, 5, 6, 8, 10, 11, 12, 13}) {
        // Types 5 and 6 store a list of eyes, the others a number. Closing with CloseBtn must send
        // nothing.
        SceneObject dialog = edit(type, type == 5 || type == 6 ? "1,0," : "2", 2);
        savePicture(format(u"checks/setting-{0}", type));
        press("CloseBtn", dialog);
    }
    EXPECT_EQ(sent(), "");
}

TEST_F(CheckSettings, OrderTheEyesByDragging) {
    // The stored "2,0" puts both eyes first and the left one second, with the right one added last
    // and off.
    SceneObject adjust = at("Adjust", edit(5, "2,0", 3, 30, 1));
    EXPECT_EQ(at("SettingEye/leftTg", adjust).position(), QPointF(337, -40));
    EXPECT_EQ(at<Dropdown>("TmDropdown", adjust).index(), 0);
    // The two eyes trade places, giving right, left, both. The right one is still off, so the text
    // starts with an empty place: ",0,2".
    drag(at("SettingEye/shuangTg", adjust), at("SettingEye/rightTg", adjust));
    at<Dropdown>("ODDropdown", adjust).setIndex(10);
    EXPECT_EQ(confirm(), "5 ,0,2 1 10 3 30 1");
}

TEST_F(CheckSettings, KeepTheHorizontalEyePositionForACA) {
    // The last argument says that AC/A is ticked, which needs the horizontal position. Pressing it
    // off is refused, and 6 is written unchanged.
    SceneObject position = at("EyePos", edit(8, "6", 0, 0, 0, true));
    EXPECT_FALSE(shows("FarEyePos", position));
    press("HorizontalTg", position);
    EXPECT_TRUE(at<Toggle>("HorizontalTg", position).isOn());  // whatever becomes of the dialog
    EXPECT_EQ(dialog(), "已选择AC/A检查，水平眼位检查不能取消！");
    EXPECT_EQ(confirm(), "8 6 1 2 0 0 0");
}

}  // namespace
