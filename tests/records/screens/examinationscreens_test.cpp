// The list of examinations, their report, the charts and the manual record.

#include <nlohmann/json.hpp>

#include "patients/checkrecordinfo.h"
#include "patients/usermanager.h"
#include "platform/preferences.h"
#include "records/screens/recordtest.h"
#include "records/trends.h"
#include "support/examinations.h"

namespace {

// Opens the four screens of examinations with a network that only takes notes. Tests send a
// command or press a button, compare the requests that went out and then deliver an answer
// themselves. As they also choose the index that an answer carries, they can let one come too
// late.
struct ExaminationScreens : RecordTest {
    ExaminationScreens()
        : RecordTest({&CheckRecordScreen, &CheckRecordInfoScreen, &CheckRecordChartScreen,
                      &CheckSelfRecordInfoScreen}) {
        // Keeps each request and remembers its TcpIndex under its protocol number. A screen tells
        // its own answers by that index, so latest must be read before a newer request of the same
        // kind replaces it.
        netLink.send = [this](auto request) {
            requests += request;
            latest[request->GetProtocol()] = static_cast<TcpRequest&>(*request).TcpIndex;
        };
    }

    // Pages of results, newest first, one a day from the end of April back.
    template <class Page, class... Values>
    static Page pageOf(quint32 total, const QList<std::tuple<Values...>>& rows) {
        Page page;
        page.totalnum = total;
        for (const auto& row : rows) {
            // The day is taken from the number of rows before this one is added: the first gets 30
            // April, the second 29 April. More than 30 rows would run out of days.
            auto time = onDay(4, 30 - static_cast<int>(page.itemList.size()), {9, 30});
            // Each tuple is spread behind the three arguments that all kinds of rows share, which
            // lets one function serve pages with one, two or three values.
            std::apply([&](auto... values) { page.itemList.emplaceBack().set(1, 7, time, values...); }, row);
        }
        return page;
    }
    // A row is the value, the eye and the size of the optotype, in this order.
    void answerFacility(const QList<std::tuple<int, int, int>>& rows, quint32 total = 1) {
        arrive(cmd_peopleadjusteyelist_over, pageOf<Model_cmd_peopleadjusteyelist_over>(total, rows),
               latest[10365]);
    }
    // A row holds convergence first and divergence second.
    void answerFusion(const QList<std::tuple<int, int>>& rows, quint32 total = 1) {
        arrive(cmd_peopleronghelist_over, pageOf<Model_cmd_peopleronghelist_over>(total, rows),
               latest[10171]);
    }
    void answerStereo(const QList<std::tuple<int>>& rows, quint32 total = 1) {
        arrive(cmd_peoplelitishilist_over, pageOf<Model_cmd_peoplelitishilist_over>(total, rows),
               latest[10181]);
    }

    // "name: text text; name: ..."; nothing while it is hidden.
    static std::string drawnIn(const SceneObject& group) {
        // Hidden groups give an empty string, so one comparison with "" covers both a hidden chart
        // and a chart without series.
        if (!group.activeInHierarchy()) return {};
        QStringList lines;
        for (const QVariant& series : at("LineChart", group).property("series").toList())
            lines += format(u"{0}: {1}", series.toMap()[u"name"_s].toString(),
                            series.toMap()[u"texts"_s].toStringList().join(u' '));
        return lines.join(u"; "_s).toStdString();
    }
    static std::string offered(const char* list, const SceneObject& in) {
        return at<Dropdown>(list, in).options().join(u' ').toStdString();
    }

    QMap<int, quint16> latest;  // the index of each kind of request
};

struct ExaminationList : ExaminationScreens {
    static void open(quint32 patient) {
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_VIEW_OPEN, std::make_shared<PlayerUnit>(patient));
    }
    static SceneObject view() { return viewOf(CheckRecordScreen); }
    static SceneObject row(int place) {
        return at("Scroll View/Viewport/Content", view()).children().value(place);
    }
    static std::string numbers() { return column(CheckRecordScreen, "Number"); }
    static QList<SceneObject> tagsOf(int place) { return at("CkeckItems", row(place)).children(); }

    // Takes the index by hand, for answers to older requests; the overload below uses that of the
    // latest one.
    static void answer(quint16 index, quint32 total, const QList<quint32>& ids) {
        Model_cmd_peoplechecklist_over page;
        page.totalnum = total;
        for (quint32 id : ids)
            page.itemList.emplaceBack().set(1, 7, id, onDay(4, 30, {9, 30}), u"2010,1,x,,14,7"_s);
        arrive(cmd_peoplechecklist_over, page, index);
    }
    void answer(quint32 total, const QList<quint32>& ids) { answer(latest[10351], total, ids); }
    static std::string asked(int page) {
        // The range runs from the start of 24 April to the last second of 1 May, as 86399 is one
        // second less than a day. Then come the page and its 10 rows.
        return format(u"10351 7 {0} {1} {2} 10", onDay(4, 24), onDay(5, 1) + 86399, page).toStdString();
    }
};

TEST_F(ExaminationList, ShowsOnlyThePageThatWasAskedForLast) {
    open(8);
    answer(1, {80});
    // Remembers the index of the request for patient 8, before patient 7 is opened.
    quint16 late = latest[10351];
    sent();
    open(7);
    EXPECT_EQ(sent(), asked(1));
    // The answer to the older request must not fill the list of the patient now open.
    answer(late, 1, {81});
    EXPECT_EQ(numbers(), "");
    // Eleven rows arrive for a page of ten, and the one too many, 99, is left out. A total of 23
    // makes three pages.
    answer(23, {10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 99});
    EXPECT_EQ(numbers(), "10 9 8 7 6 5 4 3 2 1");
    EXPECT_EQ(textAt("Time", row(0)), "2039年04月30日 09:30:00");

    press("PageSet/Container/Item/ThreeBt", view());
    EXPECT_EQ(sent(), asked(3));
    // The old rows go as soon as another page is asked for, not only when it comes.
    EXPECT_EQ(numbers(), "");
    answer(23, {33, 32, 31});
    press("Operate", row(1));
    // A report opened from the list is asked for with a Sign of 1; opened directly, it has 0.
    EXPECT_EQ(lastRequest().Sign, 1);
    EXPECT_EQ(sent(), "10355 7 32");
    press("TitleImg/BackBt", viewOf(CheckRecordInfoScreen));
    // Coming back shows the page as it was. No request is made for it either, since the next check
    // finds that of the search alone.
    EXPECT_EQ(numbers(), "33 32 31");

    press("Top/SearchBt", view());
    EXPECT_EQ(sent(), asked(1));
    answer(0, {});
    EXPECT_TRUE(shows("NoFind", view()));
}

TEST_F(ExaminationList, PreviewsOneResultOfEachCheckOfThePage) {
    open(7);
    answer(12, {5, 4});
    // Pressing a row unfolds its tags. The lower one goes first, so that nothing depends on the
    // order of opening.
    for (int place : {1, 0}) press("bg", row(place));
    QStringList names;
    for (const SceneObject& tag : tagsOf(0)) names += at<Text>("Label", tag).text();
    EXPECT_EQ(names.join(u' ').toStdString(), "近视力 Worth-4点 近融合(VA)");

    // Both rows offer the same kind of check, and only one result of each kind may go into a
    // preview. The second press is refused with a message and its toggle falls back.
    press("", tagsOf(0)[2]);
    press("", tagsOf(1)[2]);
    EXPECT_EQ(dialog(), "该检查类型已选择！");
    EXPECT_FALSE(tagsOf(1)[2].as<Toggle>().isOn());
    // Gives up the tag of the first row, after which the one in the second row may be taken, and
    // adds another kind from the first.
    for (const SceneObject& tag : {tagsOf(0)[2], tagsOf(1)[2], tagsOf(0)[1]}) press("", tag);
    press("bg", row(0));  // folded in, it stays chosen
    press("Top/PreviewBt", view());
    // The chosen tags go out in the order of the rows, not in that of the presses.
    EXPECT_EQ(toJson(lastRequest())["list"].dump(),
              R"([{"Checkid":5,"Checktype":7},{"Checkid":4,"Checktype":10}])");
    arrive(cmd_peoplechecktypelist_over, fullExamination(), latest[10511]);
    EXPECT_EQ(textAt("topTitle/tx_name", viewOf(CheckRecordInfoScreen)), "姓名：周雨桐");

    press("TitleImg/BackBt", viewOf(CheckRecordInfoScreen));
    press("PageSet/Container/Item/TwoBt", view());
    answer(12, {3, 2});
    // Turning the page forgets the choice made on the first one, so there is nothing to preview.
    press("Top/PreviewBt", view());
    EXPECT_EQ(dialog(), "请先选择检查项！！");
}

TEST_F(ExaminationList, KeepsNoTagThroughASearchOrForAnotherPatient) {
    // The two ways to a new list: searching again and opening another patient. Each must drop the
    // tag chosen just before.
    const std::function<void()> asksAnew[] = {[&] { press("Top/SearchBt", view()); }, [] { open(8); }};
    open(7);
    quint32 id = 5;
    answer(1, {id});
    for (const auto& ask : asksAnew) {
        press("bg", row(0));
        press("", tagsOf(0)[0]);
        ask();
        // A new id each time, 6 and then 7, makes sure that a tag in the last preview can be
        // traced to its list.
        answer(1, {++id});
        // The new row must come folded, whatever was open at its place before.
        ASSERT_FALSE(shows("CkeckItems", row(0)));
    }
    press("bg", row(0));
    press("", tagsOf(0)[1]);
    press("Top/PreviewBt", view());
    // Only the last choice is left; a tag kept from 5 or 6 would be in this list too.
    EXPECT_EQ(toJson(lastRequest())["list"].dump(), R"([{"Checkid":7,"Checktype":7}])");
}

TEST_F(ExaminationList, IsAskedForAgainOnceTheServerHasThePatientsResultsAndKeepsItsTags) {
    // While this is set, the server is still keeping the patient's results back. Once it is
    // cleared, the ticks below must bring a new request without any press.
    KeepingServer::keeps = true;
    open(7);
    answer(2, {5, 4});
    // Row 1 is examination 4, and its tag 1 is check 7.
    press("bg", row(1));
    press("", tagsOf(1)[1]);
    sent();
    KeepingServer::keeps = false;
    tick(60);
    EXPECT_EQ(sent(), asked(1));
    // The new examination 6 moves 4 from the second row to the third. The choice must follow the
    // id and not the row.
    answer(3, {6, 5, 4});
    press("Top/PreviewBt", view());
    EXPECT_EQ(toJson(lastRequest())["list"].dump(), R"([{"Checkid":4,"Checktype":7}])");
}

struct ExaminationReport : ExaminationScreens {
    static void open(quint32 patient) {
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN,
                    CheckRecordInfoViewData{.peopleid = patient, .id = 3});
    }
    static SceneObject view() { return viewOf(CheckRecordInfoScreen); }
    static SceneObject report() { return at("Scroll View/Viewport/Content", view()); }
    static std::string groups() {
        QStringList names;
        // The first two children are always part of the report and aren't findings, so they are
        // passed over.
        for (const SceneObject& group : report().children().mid(2))
            if (group.activeInHierarchy()) names += group.name();
        return names.join(u' ').toStdString();
    }
    void answerOverview(const QList<std::tuple<int, int, int>>& rows) {
        arrive(cmd_peopleadjustlist_over, pageOf<Model_cmd_peopleadjustlist_over>(1, rows), latest[10361]);
    }
};

TEST_F(ExaminationReport, IsEmptyUntilItsOwnAnswerComes) {
    open(8);
    EXPECT_EQ(lastRequest().Sign, 0);
    EXPECT_EQ(sent(), "10355 8 3");
    arrive(cmd_peoplecheckid_over, fullExamination(), latest[10355]);
    QStringList head;
    for (const char* line : {"tx_name", "tx_sex", "tx_age", "tx_userid", "tx_Time"})
        head += at<Text>(line, at("topTitle", view())).text();
    for (const char* value :
         {"tx_JzOD", "tx_RQGDS", "tx_RQGDC", "tx_QGOD", "tx_JzOS", "tx_LQGDS", "tx_LQGDC", "tx_QGOS"})
        head += at<Text>(value, at("Basic", report())).text();
    EXPECT_EQ(head.join(u' ').toStdString(),
              "姓名：周雨桐 性别：女 年龄：10岁 用户ID：MZ2025031607 检查日期：2026年03月16日 10:24:08 "
              "0.8 -1.75 -0.50 175 1.0 -1.25 -0.25 10");

    // The same late answer as in the list: that for patient 8 comes when the report of 7 is
    // already waiting.
    quint16 late = latest[10355];
    open(7);
    arrive(cmd_peoplecheckid_over, fullExamination(), late);
    // Joined into one string, all three must be empty: no group, name or value of the last patient
    // may be left.
    EXPECT_EQ(groups() + textAt("topTitle/tx_name", view()) + textAt("Basic/tx_JzOD", report()), "");
    savePicture(u"records/report-empty"_s);

    auto record = fullExamination();
    record.birthday = 0;
    // Few items, in an order unlike the report's. The groups still come in the report's order,
    // 2014 adds none and the eye positions make two groups of one item.
    record.itemList = {record.itemList[4], record.itemList[0], reportItem(2014, {}), record.itemList[7]};
    arrive(cmd_peoplecheckid_over, record, latest[10355]);
    EXPECT_EQ(groups(), "CRNearVision Eyepos FarEyepos Adjust Suggestion Signature");
    EXPECT_EQ(textAt("Suggestion/tx_suggestion", report()), "建议集合、立体视、调节训练。");
    // Without a birthday there is no age to show, though the line stays.
    EXPECT_EQ(textAt("topTitle/tx_age", view()), "年龄：-");
}

TEST_F(ExaminationReport, ScrollsWithTheConclusionThatIsTyped) {
    open(8);
    arrive(cmd_peoplecheckid_over, fullExamination(), latest[10355]);
    layOut();
    QQuickItem* conclusion = at("Suggestion/tx_suggestion", report()).item();
    const QQuickItem* viewport = at("Scroll View/Viewport", view()).item();
    conclusion->forceActiveFocus();
    // Forty new lines push the cursor far below the visible part, unless the view scrolls after
    // it.
    for (int line = 0; line < 40; ++line) QTest::keyClick(Scene::window(), Qt::Key_Return);
    layOut();
    const QRectF cursor = conclusion->property("cursorRectangle").toRectF();
    // Both rectangles must be in the same coordinates, so the cursor's is mapped from the text
    // into the viewport first.
    EXPECT_TRUE(viewport->boundingRect().contains(conclusion->mapRectToItem(viewport, cursor)));
}

TEST_F(ExaminationReport, CutsNoNameBesideFreeRoom) {
    open(8);
    auto record = fullExamination();
    record.realname = u"阿依努尔·买买提艾力江"_s;
    arrive(cmd_peoplecheckid_over, record, latest[10355]);
    layOut();
    const QQuickItem* name = at("topTitle/tx_name", view()).item();
    // A name that is cut would be narrower than the width it asks for.
    EXPECT_EQ(name->width(), name->implicitWidth());
}

TEST_F(ExaminationReport, SaysThatThereIsNoSuchExamination) {
    // An answer with a patient but without items counts as no examination, even though it has a
    // suggestion.
    Model_cmd_peoplecheckid_over none;
    none.peopleid = 7;
    none.suggestion = u"无"_s;
    open(7);
    arrive(cmd_peoplecheckid_over, none, latest[10355]);
    EXPECT_TRUE(shows("NoFind", view()));
    EXPECT_EQ(groups() + textAt("topTitle/tx_Time", view()) + textAt("topTitle/tx_age", view()), "");
    savePicture(u"records/report-none"_s);

    // Opening the next one must take the message away at once, before any answer.
    open(7);
    EXPECT_FALSE(shows("NoFind", view()));
    EXPECT_TRUE(report().activeInHierarchy());
}

TEST_F(ExaminationReport, HasChartsOldestFirstWhileTheyAreWanted) {
    open(7);
    sent();
    press("IsInsertChart", view());
    // The overview asks for 99 rows, to learn which eyes and sizes have results; the two others
    // ask for the 12 that a chart holds.
    EXPECT_EQ(sent(), "10361 7 1 99; 10171 7 1 12; 10181 7 1 12");
    answerFusion({{20, 999}, {14, 18}});
    // An empty trend gets no chart, so the stereo group is missing from the list below.
    answerStereo({});
    answerOverview({{9, 1, 3}, {8, 0, 2}, {7, 1, 10}, {6, 1, 3}});
    // Facility can only be asked for once the overview is there. Its newest row has eye 1 and size
    // 3, and these are chosen first.
    EXPECT_EQ(sent(), "10365 7 1 12 1 3");
    answerFacility({{9, 1, 3}, {6, 1, 3}});
    auto record = fullExamination();
    record.itemList = {record.itemList[2]};
    arrive(cmd_peoplecheckid_over, record, latest[10355]);
    EXPECT_EQ(groups(), "BCC Suggestion AdjustChart RongheChart Signature");
    const SceneObject facility = at("AdjustChart", report());
    // The answer came newest first as 9 and 6 and is turned round for the report. In the fusion
    // chart 999 becomes "-".
    EXPECT_EQ(drawnIn(facility), "右眼: 6 9");
    EXPECT_EQ(drawnIn(at("RongheChart", report())), "集合: 14 20; 散开: -18 -");
    // Only what the overview contains is offered: eyes 1 and 0, and for eye 1 the sizes 3 and 10,
    // which read 0.5 and 0.1.
    EXPECT_EQ(offered("YanBieDropdown", facility) + " " + offered("ShiBiaoDropdown", facility),
              "右眼 左眼 0.5 0.1");

    choose("ShiBiaoDropdown", facility, 1);
    quint16 late = latest[10365];
    // The other eye has no size 10, so the choice falls back to its first size, 2.
    choose("YanBieDropdown", facility, 1);
    EXPECT_EQ(sent(), "10365 7 1 12 1 10; 10365 7 1 12 0 2");
    arrive(cmd_peopleadjusteyelist_over,
           pageOf<Model_cmd_peopleadjusteyelist_over>(1, QList{std::tuple(7, 1, 10)}), late);
    // The answer for eye 1 is out of date and must not be drawn under the label of eye 0.
    EXPECT_EQ(drawnIn(facility), "");
    answerFacility({{8, 0, 2}});
    EXPECT_EQ(drawnIn(facility), "左眼: 8");

    open(8);
    // With the charts still wanted, a newly opened report asks for them along with itself.
    EXPECT_EQ(sent(), "10355 8 3; 10361 8 1 99; 10171 8 1 12; 10181 8 1 12");
    EXPECT_EQ(groups(), "");
    press("IsInsertChart", view());
    // The charts are switched off by now, so an answer still on its way must neither show a group
    // nor lead to another request.
    answerFusion({{20, 20}});
    EXPECT_EQ(groups() + sent(), "");
    EXPECT_EQ(Preferences::integer(u"isInsertChart"_s, 1), 0);
}

TEST_F(ExaminationReport, AsksForItsChartsAgainOnceTheServerHasThePatientsResults) {
    auto answerTrends = [this](const QList<std::tuple<int, int, int>>& measured) {
        // The overview has to come first: it makes the screen send the request for facility, and
        // answerFacility needs the index of that.
        answerOverview(measured);
        answerStereo({});
        answerFusion({});
        answerFacility({measured.first()});
    };
    KeepingServer::keeps = true;
    open(7);
    arrive(cmd_peoplecheckid_over, fullExamination(), latest[10355]);
    press("IsInsertChart", view());
    answerTrends({{9, 1, 3}, {8, 0, 2}, {7, 0, 4}});
    // The order counts, as choosing an eye renews the sizes. The second eye is 0, and its second
    // size is 4.
    choose("AdjustChart/YanBieDropdown", report(), 1);
    choose("AdjustChart/ShiBiaoDropdown", report(), 1);
    sent();
    KeepingServer::keeps = false;
    tick(60);
    EXPECT_EQ(sent(), "10361 7 1 99; 10171 7 1 12; 10181 7 1 12");
    // The new first row has eye 2 and size 3, which would be asked for if nothing had been chosen.
    answerTrends({{5, 2, 3}, {9, 1, 3}, {8, 0, 2}, {7, 0, 4}});
    EXPECT_EQ(sent(), "10365 7 1 12 0 4") << "what a person has chosen stays so";
}

struct TrendCharts : ExaminationScreens {
    // The base class has replaced the network's send by now, so the first request is already
    // noted.
    TrendCharts() { sendCommand(PanelEvents::PANEL_CHECKRECORDCHART_OPEN, std::make_shared<PlayerUnit>(7)); }
    static SceneObject view() { return viewOf(CheckRecordChartScreen); }
    static SceneObject card() { return at("WhiteBgImg", view()); }
    static std::string drawn() {
        // Hidden panels add nothing, so the joined text is that of the chosen tab alone as long as
        // the others are hidden.
        return drawnIn(at("AdjustPanl", card())) + drawnIn(at("RonghePanl", card())) +
               drawnIn(at("3DEyePanl", card()));
    }
    void answerPairs(const QList<std::tuple<int, int>>& pairs) {
        // A pair is an eye and a size. The second answer comes without rows and under the same
        // index, as both belong to one request.
        arrive(cmd_peopleeyelist_over, pageOf<Model_cmd_peopleeyelist_over>(1, pairs), latest[10361]);
        arrive(cmd_peopleadjustlist_over, Model_cmd_peopleadjustlist_over(), latest[10361]);
    }
};

TEST_F(TrendCharts, OfFacilityBeginWithTheFirstEyeAndSizeThatHaveResults) {
    EXPECT_EQ(sent(), "10361 7 1 12");
    answerPairs({{1, 0}, {1, 10}, {2, 9}});
    // The first pair decides, eye 1 with size 0. Size 9 isn't offered below, because only eye 2
    // has it.
    EXPECT_EQ(sent(), "10365 7 1 12 1 0");
    EXPECT_EQ(offered("YanBieDropdown", card()) + " " + offered("ShiBiaoDropdown", card()),
              "右眼 双眼 1.0 0.1");
    answerFacility({{9, 1, 0}, {6, 1, 0}}, 13);
    // Unlike in the report, the values stay in the order in which they came, newest first.
    EXPECT_EQ(drawn(), "右眼: 9 6");
    EXPECT_FALSE(shows("PrintBt", card()));

    press("PageSet/Container/Item/TwoBt", view());
    // The old page's chart must not stand under the new page number while its answer is awaited.
    EXPECT_EQ(drawn(), "");
    answerFacility({{4, 1, 0}}, 13);
    EXPECT_EQ(drawn(), "右眼: 4 4");
    choose("YanBieDropdown", card(), 1);
    // Another eye starts again on page 1, with the first size that this eye has. The first of the
    // two requests is that of turning the page.
    EXPECT_EQ(sent(), "10365 7 2 12 1 0; 10365 7 1 12 2 9");
}

TEST_F(TrendCharts, ShowOnlyTheChosenTab) {
    answerPairs({});
    // No pairs means no results for facility, so the choices of eye and size are hidden as well.
    EXPECT_TRUE(shows("NoFind", card()));
    EXPECT_FALSE(shows("YanBieDropdown", card()));
    savePicture(u"records/charts-none"_s);
    sent();

    press("toggleGroup/RongheToggle", card());
    // The second tab is chosen before the first one's answer comes, so that this answer belongs to
    // a tab no longer shown.
    press("toggleGroup/3DEyeToggle", card());
    EXPECT_EQ(sent(), "10171 7 1 12; 10181 7 1 12");
    answerFusion({{20, 20}});
    EXPECT_EQ(drawn(), "");
    // The missing results were those of facility; this tab is still waiting and must not claim
    // that it has none.
    EXPECT_FALSE(shows("NoFind", card()));
    answerStereo({{40}, {999}, {1400}});
    // 999 was not measured and reads "-", while 1400 is a result, the lack of stereo vision, and
    // reads 无.
    EXPECT_EQ(drawn(), "立体视: 40 - 无");
}

struct ManualRecord : ExaminationScreens {
    static void open(quint32 patient) {
        Model_cmd_manualentryt_listsucItem row;
        // The 3 is the record's id, which comes back as the last number of the request.
        row.set(1, patient, 3, 0);
        sendCommand(PanelEvents::PANEL_CHECKSELFRECORDINFO_OPEN, row);
    }
    static SceneObject view() { return viewOf(CheckSelfRecordInfoScreen); }
    static QString name() { return view().find<Text>(u"ScrollView/Viewport/Content/info/tx_name"_s).text(); }
};

TEST_F(ManualRecord, ShowsItsOwnAnswerUnlessThatIsEmpty) {
    // The name holds a backslash and an n as two characters, and the heading must turn them into a
    // line break.
    UserManager::HospitalName = u"青禾市儿童医院\\n视光中心"_s;
    Model_cmd_manualentryt_idsuc record;
    record.peopleid = 7;
    record.realname = u"周雨桐"_s;
    open(7);
    EXPECT_EQ(sent(), "10421 7 3");
    arrive(cmd_manualentryt_idsuc, record, latest[10421]);
    EXPECT_EQ(name(), u"周雨桐");
    EXPECT_EQ(textAt("tx_hospitalName", view()), "青禾市儿童医院\n视光中心检查结果记录表");
    savePicture(u"records/manual-blank"_s);

    quint16 late = latest[10421];
    open(8);
    // The answer for patient 7 comes after 8 was opened and must be ignored.
    arrive(cmd_manualentryt_idsuc, record, late);
    EXPECT_EQ(name(), u"");
    // The right index but an empty record: this one counts as an answer and shows that nothing was
    // found.
    arrive(cmd_manualentryt_idsuc, Model_cmd_manualentryt_idsuc(), latest[10421]);
    EXPECT_TRUE(shows("NoFind", view()));
    savePicture(u"records/manual-none"_s);
}

}  // namespace
