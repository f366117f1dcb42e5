// 打印 and 保存 while a report still waits for what it shows.

#include <QThreadPool>

#include "core/overlays/loadingpanel.h"
#include "net/messages/trainings.h"
#include "net/messages/trends.h"
#include "patients/checkrecordinfo.h"
#include "platform/folders.h"
#include "records/screens/recordtest.h"
#include "reports/printroad.h"
#include "support/examinations.h"

namespace {

struct PrintButtons : RecordTest {
    PrintButtons()
        : RecordTest({&CheckRecordInfoScreen, &CheckSelfRecordInfoScreen, &UserTrianRecordInfoScreen,
                      &PrinterContentScreen, &LoadingScreen}) {}

    template <class Param>
    static void pressesAtOnce(const Screen& screen, const char* button) {
        // Param is default-constructed and no answer is delivered between opening and pressing, so
        // the button meets a screen that is still waiting for its record.
        sendCommand(screen.open, std::make_shared<Param>());
        press(button, viewOf(screen));
    }
};

TEST_F(PrintButtons, BeginNothingBeforeTheRecordHasCome) {
    pressesAtOnce<CheckRecordInfoViewData>(CheckRecordInfoScreen, "PrintBtn");
    pressesAtOnce<Model_cmd_manualentryt_listsucItem>(CheckSelfRecordInfoScreen, "PrintBt");
    EXPECT_EQ(dialog(), "");

    // This screen asks how to print before it looks for data. SureButton chooses the ticket and
    // CancelButton the A4 page, so the button is pressed twice to go both ways.
    pressesAtOnce<Model_cmd_peopletraindaylist_sucItem>(UserTrianRecordInfoScreen, "PrintBtn");
    EXPECT_EQ(dialog("group/SureButton"), "请选择打印方式！！");
    press("PrintBtn", viewOf(UserTrianRecordInfoScreen));
    EXPECT_EQ(dialog("group/CancelButton"), "请选择打印方式！！");
    EXPECT_EQ(dialog(), "没有训练数据，请搜索出训练数据再试！！");

    // The ticket screen is what SureButton opens when there is something to print, so it must
    // still be closed here.
    EXPECT_FALSE(viewOf(PrinterContentScreen));
    EXPECT_FALSE(PrintRoad::refuses());
}

// The report of an examination whose trends have just been asked for.
struct WantedTrends : PrintButtons {
    // The order matters: the screen must be open to ask for examination 3 of patient 7, the answer
    // must carry the index of that very request, and only then is the chart switch pressed, which
    // sends the requests for the trends. No trend is answered here, so each test decides when and
    // how that happens.
    WantedTrends() {
        sendCommand(CheckRecordInfoScreen.open, CheckRecordInfoViewData{.peopleid = 7, .id = 3});
        arrive(cmd_peoplecheckid_over, fullExamination(), newest[10355]);
        press("IsInsertChart", view());
    }

    static SceneObject view() { return viewOf(CheckRecordInfoScreen); }
    static void save() { press("SaveBtn", view()); }
    // Choice is the path of the button that answers the dialog about the way of printing.
    static void print(const char* choice) {
        press("PrintBtn", view());
        EXPECT_EQ(dialog(choice), "请选择打印方式！！");
    }
    static void printOnA4() { print("group/CancelButton"); }

    // With one row each, or refused.
    static void answerAllButFacility(quint16 code = 0) {
        // The page is taken by value, so the added row stays with this one answer. The index is
        // looked up by the number of the request that the protocol answers, and a code other than
        // 0 turns the answer into a refusal.
        auto answer = [=](NetProtocols protocol, auto page) {
            page.itemList.emplaceBack();
            arrive(protocol, page, newest[messageType(protocol)->answers], code);
        };
        answer(cmd_peopleadjustlist_over, Model_cmd_peopleadjustlist_over());
        answer(cmd_peoplelitishilist_over, Model_cmd_peoplelitishilist_over());
        answer(cmd_peopleronghelist_over, Model_cmd_peopleronghelist_over());
    }
    // Kept apart from the other three so that a test can hold back the last answer and see that
    // the report still waits.
    static void answerFacility() {
        Model_cmd_peopleadjusteyelist_over page;
        page.itemList.emplaceBack();
        arrive(cmd_peopleadjusteyelist_over, page, newest[10365]);
    }

    // The charts of each report that was begun since the last call, on sheets or on a page.
    static std::string begun() {
        // Sheets are counted first because they disappear once they are done. A chart counts only
        // if its series holds something, so a sheet with three empty charts gives "0 on sheets".
        // When nothing was begun the result is empty.
        const SceneObject desk = Scene::find(u"CanvasScreenshot"_s);
        QStringList charts;
        for (const SceneObject& sheet : desk.children()) {
            const SceneObject column = at("Dialog/DialogContent/CheckInfo", sheet);
            auto isDrawn = [&](const char* chart) {
                return !at(chart, column).property("series").toList().isEmpty();
            };
            const char* all[] = {"AdjustChart/LineChart", "RongheChart/LineChart", "3DEyeChart/LineChart"};
            charts += format(u"{0} on sheets", std::ranges::count_if(all, isDrawn));
        }
        EXPECT_TRUE(tickUntil([&] { return desk.children().isEmpty(); }));
        // The page may still be in the hands of a pool thread, so the pool has to finish before
        // the file is looked for. The file is removed afterwards, or the next call would count it
        // again.
        QThreadPool::globalInstance()->waitForDone();
        QFile page(Folders::persistent() + u"/report.html"_s);
        if (page.exists()) charts += format(u"{0} on a page", contentOf(page.fileName()).count("<canvas"));
        page.remove();
        return charts.join(u", "_s).toStdString();
    }

    static constexpr const char* missing =
        "没有取到周雨桐的趋势图，报告没有生成。\n请重试，或关闭“在报告中插入趋势图”。";
};

TEST_F(WantedTrends, AreWaitedFor) {
    for (auto [put, result] : {std::pair(&save, "3 on sheets"), {&printOnA4, "3 on a page"}}) {
        put();
        // Thirty steps of 0.1 s make 3 s, well within the time a report waits for its trends.
        tick(30, 0.1);
        answerAllButFacility();
        press("SaveBtn", view());  // covered
        EXPECT_TRUE(shows("Saving", view()));
        // Three of the four answers are not enough: neither a report nor a message may come yet.
        EXPECT_EQ(begun() + dialog(), "");
        answerFacility();
        tick(2);
        EXPECT_FALSE(shows("Saving", view()));
        EXPECT_EQ(begun(), result);
        dialog();  // it is saved
        // The second round has to wait for answers again, so a good minute passes and the switch
        // goes off and on, which leaves it on as before.
        tick(1, 61);
        for (int i = 0; i < 2; ++i) press("IsInsertChart", view());
    }
}

TEST_F(WantedTrends, AreNeverLeftOut) {
    for (auto put : {&save, &printOnA4}) {
        put();
        // The wait ends after about ten seconds: at 9.9 s nothing is said yet, and three more
        // steps, at 10.2 s, bring the message.
        tick(99, 0.1);
        EXPECT_EQ(dialog(), "");
        tick(3, 0.1);
        EXPECT_EQ(dialog(), missing);
    }
    answerAllButFacility(Error::NotYourPatient);
    // Empties the list of what was sent, so that the next check sees the requests of the new try
    // alone. The three refused trends are asked for again, but not the fourth, whose request is
    // still unanswered.
    sent();
    save();
    EXPECT_EQ(sent(), "10361 7 1 99; 10171 7 1 12; 10181 7 1 12") << "another try";
    answerAllButFacility(Error::NotYourPatient);
    // Once the trends are refused the message comes within two steps, without the ten seconds.
    tick(2);
    EXPECT_EQ(dialog(), missing);

    print("group/SureButton");
    EXPECT_TRUE(viewOf(PrinterContentScreen)) << "a ticket has none";
    sendCommand(PrinterContentScreen.close);
    tick(1, 6);
    EXPECT_EQ(begun(), "");
    // Switching the charts off is the way out: the report begins at once and has none.
    press("IsInsertChart", view());
    save();
    EXPECT_EQ(begun(), "0 on sheets");
}

TEST_F(WantedTrends, LeaveNobodyInDoubtWhoGoesMeanwhile) {
    save();
    press("TitleImg/BackBt", view());
    tick(2);
    EXPECT_EQ(dialog(), missing);
    answerAllButFacility();
    // Nearly 20 s pass, twice the waiting time, so neither the late answers nor the end of the
    // wait may start the report or repeat the message.
    tick(99, 0.2);
    EXPECT_EQ(begun() + dialog(), "");
}

}  // namespace
