#include "platform/printers.h"

#include <gtest/gtest.h>

#include <QDir>
#include <thread>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/fulldisk.h"
#include "support/support.h"

namespace {

struct PrinterEars : ExPrinterListener {
    enum Heard { Nothing, Connected, Failed, OnTheMainThread };

    void OnError(const QString&) override {}
    void OnConnectedSucc() override { hear(Connected); }
    void OnConeectedFail() override { hear(Failed); }
    void hear(Heard what) { heard = std::this_thread::get_id() == main ? OnTheMainThread : what; }

    Heard connectTo(const QString& mac) {
        heard = Nothing;
        PrinterService::instance().SetPrinterListener(this);
        EXPECT_TRUE(PrinterService::instance().ConnectPrinter(mac));
        pumpUntil([&] { return heard != Nothing; });
        return heard;
    }

    const std::thread::id main = std::this_thread::get_id();
    std::atomic<Heard> heard = Nothing;
};

TEST(PrinterService, ConnectsToWellFormedAddressesOnly) {
    static PrinterEars ears;
    auto& service = PrinterService::instance();
    for (const QString& mac :
         {u":::::"_s, u"00:11:22:33:44:5"_s, u"00:11:22:33:44:5G"_s, u"00:11:22:33:44"_s}) {
        EXPECT_EQ(ears.connectTo(mac), PrinterEars::Failed) << mac.toStdString();
        EXPECT_FALSE(service.HadPrinterConnected());
    }
    EXPECT_FALSE(service.PrinterContent(1, u"{}"_s));

    EXPECT_EQ(ears.connectTo(u"00:11:22:AB:CD:EF"_s), PrinterEars::Connected);
    EXPECT_TRUE(service.HadPrinterConnected());
    service.DisconnectedPrinter();
    EXPECT_FALSE(service.HadPrinterConnected());
}

TEST(PrinterService, WritesEachJobOrSaysThatItCouldNot) {
    static PrinterEars ears;
    auto& service = PrinterService::instance();
    ears.connectTo(u"00:11:22:AB:CD:EF"_s);
    EXPECT_TRUE(service.PrinterContent(2, uR"({"title":"诊所{0}"})"_s));
    EXPECT_TRUE(service.PrinterContent(3, u"{}"_s));
    EXPECT_FALSE(onFullDisk([&] { return service.PrinterContent(1, u"{}"_s); }));

    QByteArrayList jobs;
    for (const QFileInfo& file : QDir(Folders::persistent() + u"/Tickets"_s).entryInfoList(QDir::Files))
        jobs += contentOf(file.filePath());
    EXPECT_EQ(jobs, (QByteArrayList{"2\n{\"title\":\"诊所{0}\"}\n", "3\n{}\n"}));
}

}  // namespace
