/*
 * Drives ticket printing against a printer whose answers the test sets. A job goes to PrintRoad
 * and from there to the connected printer, or waits at the connection screen until the listener
 * reports success. The fixture puts its printer in place before Printer's Init(), so that calls
 * land in HandPrinter's list and a test can answer through the listener it was given. Pauses and
 * time limits are checked by moving the clock with tick().
 */
#include "reports/printroad.h"

#include "core/gamecontrol.h"
#include "core/overlays/loadingpanel.h"
#include "core/playerprefs.h"
#include "support/screentest.h"

namespace {

// A printer whose answers the test gives.
struct HandPrinter : PrinterService {
    bool SetPrinterListener(ExPrinterListener* given) override { return (listener = given); }
    bool HadPrinterConnected() override { return answer(isConnected); }
    bool ConnectPrinter(const QString& mac) override { return note(mac); }
    bool PrinterContent(int type, const QString& json) override {
        return note(format(u"{0} {1}", type, json));
    }

    bool answer(bool value) const { return isBroken ? throw std::runtime_error("no service") : value; }
    // Notes the call before answering, so one that is refused or throws is listed too.
    bool note(const QString& call) {
        calls += call;
        return answer(takesCalls);
    }
    // Empties the list, so each check sees the calls since the one before.
    std::string called() { return std::exchange(calls, {}).join(u"; "_s).toStdString(); }

    ExPrinterListener* listener = nullptr;
    bool isConnected = false, takesCalls = true, isBroken = false;
    QStringList calls;
};

struct PrintRoadTest : ScreenTest {
    PrintRoadTest() : ScreenTest({&LoadingScreen, &PrinterContentScreen}) {
        GameControl::Instance();
        PrinterService::replace(&printer);
        Printer::Instance().Init();
    }

    bool ticket() {
        PrintRoad::printTicket({TicketType::Examination, u"{}"_s});
        return true;
    }
    bool nothing() { return false; }
    void choose(const char* button) {
        PrintRoad::choosePrinter({this, &PrintRoadTest::ticket}, {this, &PrintRoadTest::nothing});
        EXPECT_EQ(dialog(button), "请选择打印方式！！");
    }

    static SceneObject connecting() { return viewOf(PrinterContentScreen); }
    static bool waits() { return bool(viewOf(LoadingScreen)); }
    static InputField pair(int number) {
        return connecting().find<InputField>(format(u"{0}_InputField", number));
    }
    static std::string typed(int number, const QString& text) {
        pair(number).setText(text);
        // setText() alone doesn't raise textEdited, which Qt keeps for the user's own typing, so
        // the field would not correct its text.
        raise(pair(number), "textEdited");
        return pair(number).text().toStdString();
    }

    HandPrinter printer;
};

TEST_F(PrintRoadTest, RefusesForAWhileAndAsLongAsAReportIsWritten) {
    printer.isConnected = true;
    choose("CloseButton");
    choose("group/CancelButton");
    EXPECT_FALSE(PrintRoad::refuses()) << "nothing has begun";

    choose("group/SureButton");
    EXPECT_EQ(printer.called(), "2 {}");
    EXPECT_FALSE(connecting());
    // The pause lasts 5 seconds from the job: 4.9 are within it and 5.1 are past it, although a
    // refused attempt came between.
    tick(1, 4.9);
    EXPECT_TRUE(PrintRoad::refuses());
    EXPECT_EQ(dialog(), "操作过于频繁，请稍后重试！！");
    tick(1, 0.2);
    EXPECT_FALSE(PrintRoad::refuses()) << "a refusal doesn't prolong it";

    // With false, the pause is 2 seconds even though the routine ends at once. The routine of 61
    // seconds further down refuses for as long as it runs, well beyond the usual 5.
    PrintRoad::write([]() -> Routine { co_return; }(), false);
    tick(1, 1.9);
    EXPECT_TRUE(PrintRoad::refuses());
    tick(1, 0.2);
    EXPECT_FALSE(PrintRoad::refuses()) << "who has saved it may print it";

    PrintRoad::write([]() -> Routine { co_await seconds(61); }());
    tick(1, 60);
    choose("group/SureButton");
    EXPECT_EQ(dialog(), "操作过于频繁，请稍后重试！！");
    EXPECT_EQ(printer.called(), "");
    tick(1, 2);
    EXPECT_FALSE(PrintRoad::refuses());
}

TEST_F(PrintRoadTest, TheLastJobWaitsForThePrinter) {
    // Of the stored pairs, 0a becomes 0A, "1-" is dropped, and 22 and 33 stay. The fifth field
    // refuses "a:" and the sixth makes AB of "ab", which gives 0A::22:33::AB with the empty pairs
    // kept.
    PlayerPrefsTool::Cache_PrinterMAC = u"0a:1-:22:33"_s;
    ticket();
    PrintRoad::printTicket({TicketType::TrainingDay, u"[]"_s});
    EXPECT_EQ(typed(5, u"a:"_s), "");
    EXPECT_EQ(typed(6, u"ab"_s), "AB");
    savePicture(u"reports/connect"_s);

    press("ConnectButton", connecting());
    EXPECT_EQ(printer.called(), "0A::22:33::AB");
    EXPECT_EQ(QString(PlayerPrefsTool::Cache_PrinterMAC), u"0A::22:33::AB"_s);
    EXPECT_TRUE(waits());

    printer.listener->OnConnectedSucc();
    // A second success must not print again, and of the two jobs just the later one is printed.
    printer.listener->OnConnectedSucc();
    tick(2);
    EXPECT_EQ(printer.called(), "1 []");
    EXPECT_FALSE(waits() || connecting());
    tick(1, 60);
    EXPECT_EQ(dialogText(), "");
    EXPECT_EQ(complaints(), "");
}

TEST_F(PrintRoadTest, EveryFailureToConnectEndsTheWaitAndIsTold) {
    ticket();
    typed(1, u"0F"_s);
    auto fails = [&](const char* words) {
        EXPECT_FALSE(waits());
        EXPECT_NE(dialog().find(words), std::string::npos) << words;
        EXPECT_EQ(pair(1).text(), u"0F"_s);
    };

    press("ConnectButton", connecting());
    printer.listener->OnConeectedFail();
    tick();
    fails("没有连上");

    press("ConnectButton", connecting());
    // After 29 seconds without an answer it still waits, after 31 it doesn't: the limit lies
    // between.
    tick(29, 1);
    EXPECT_TRUE(waits());
    tick(2, 1);
    fails("没有回应");

    printer.takesCalls = false;
    press("ConnectButton", connecting());
    fails("无法连接");

    printer.isBroken = true;
    press("ConnectButton", connecting());
    fails("no service");
    // No time limit of an earlier attempt may strike now.
    tick(1, 60);
    EXPECT_EQ(dialogText(), "");
}

TEST_F(PrintRoadTest, LateAnswersTouchNothing) {
    ticket();
    sendCommand(PanelEvents::PANEL_LOADING_OPEN, LoadingParame::Get());
    printer.listener->OnConeectedFail();
    tick();
    EXPECT_TRUE(waits()) << "the overlay is another's";
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);

    // Leaving the screen gives up the waiting job, so a later success prints nothing.
    press("BackBt", connecting());
    printer.listener->OnConnectedSucc();
    tick();
    EXPECT_EQ(printer.called() + dialogText(), "");
}

TEST_F(PrintRoadTest, AFailingServiceIsTold) {
    printer.isConnected = true;
    printer.takesCalls = false;
    ticket();
    EXPECT_EQ(dialog(), "小票没有打印出来，请检查打印机和存储空间后重试。");

    // Now even the question whether a printer is connected throws; its words are shown and the
    // connection screen opens.
    printer.isBroken = true;
    ticket();
    EXPECT_EQ(dialog(), "no service");
    EXPECT_TRUE(connecting());
}

}  // namespace
