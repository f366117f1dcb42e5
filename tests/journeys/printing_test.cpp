// From a report's 打印 to the ticket and the page for A4.

#include <gmock/gmock.h>

#include <QDir>

#include "journeys/journey.h"
#include "platform/folders.h"
#include "support/support.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::StartsWith;

// An operator who is logged in, with the records of the fourth patient open.
struct Printing : testing::Test {
    // The steps are in a method of their own because a test that restarts the app has to repeat
    // them.
    void SetUp() override { opensRecords(); }

    void opensRecords() {
        wang.logsIn();
        wang.does(u"press Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[3]/TrainViewBt"_s);
    }

    // Waiting for a row makes sure that the day's report is filled before it is printed.
    void opensDay() {
        wang.does(format(u"press Canvas/TrianRecordPanel/{0}/Row/Operate\nwait {1}{0}/Row", content, day));
    }
    void opensExamination() {
        wang.does(
            format(uR"(press Canvas/RecordPanel/toggleGroup/toggle1
                             press Canvas/CheckRecordPanel/{0}/Item/Operate
                             wait {1}{0}/Signature)",
                   content, examination));
    }
    // The report refuses to print again too soon after the last time, so some time is passed
    // first. The choice is one of the two buttons named below.
    void prints(const QString& report, const char* choice) {
        wang.does(
            format(u"pass 5\npress {0}PrintBtn\nexpect {1}ContentText 请选择打印方式！！\npress {1}group/{2}",
                   report, dialog, choice));
    }
    void isTold(const char* text) {
        wang.does(format(u"expect {0}ContentText {1}\npress {0}group/SureButton", dialog, text));
    }
    // Types the address pair by pair. The fields are numbered from 1, so 00:1a:7d:da:71:13 puts 00
    // into 1_InputField and 13 into 6_InputField.
    void connects(const QString& mac) {
        for (int i = 0; const QString& pair : mac.split(u':'))
            wang.does(format(u"type {0}/{1}_InputField {2}", connecting, ++i, pair));
        wang.does(format(u"press {0}/ConnectButton", connecting));
    }

    // The one that was printed since the last call.
    std::string ticket() {
        // Waits for a file, reads it and removes it, so the next call can't take an old ticket for
        // a new one. Two files at once mean that something was printed twice, and the count fails.
        QDir folder(wang.folder + u"/files/Tickets"_s);
        wang.waitsUntil(u"a ticket"_s, [&] { return !QDir(folder.path()).isEmpty(QDir::Files); });
        const QStringList files = folder.entryList(QDir::Files);
        EXPECT_EQ(files.size(), 1);
        QByteArray job = contentOf(folder.filePath(files.first()));
        folder.remove(files.first());
        return job.toStdString();
    }

    // The dialog asks for the kind of print with its two usual buttons, so CancelButton doesn't
    // cancel here but chooses A4.
    static constexpr const char *thermal = "SureButton", *a4 = "CancelButton";
    const QString content = u"Scroll%20View/Viewport/Content"_s, connecting = u"Canvas/PrinterConnectPanel"_s;
    const QString examination = u"Canvas/CheckRecordInfoPanel/"_s, day = u"Canvas/TrainRecordInfoPanel/"_s;
    Clinic clinic;
    Operator wang{clinic};
};

TEST_F(Printing, ATicketOfEachTypeThroughTheConnectDialog) {
    opensDay();
    prints(day, thermal);
    // "zz" is no hexadecimal number, so this address can't lead to a printer. The dialog stays
    // open for the second attempt.
    connects(u"00:1a:7d:da:71:zz"_s);
    isTold("没有连上热敏打印机，请核对 MAC 地址，并确认打印机已开机。");
    wang.does(u"shot connect.png"_s);
    connects(u"00:1a:7d:da:71:13"_s);
    // The ticket comes without another press on print: connecting completes the print that was
    // waiting. Its first line is the type of the ticket, 1 for a day, 2 for an examination and 3
    // for the self-check.
    EXPECT_THAT(ticket(), AllOf(StartsWith("1\n{\"PrintType\":1,"), HasSubstr("\"Name\":\"赵一诺\""),
                                HasSubstr("\"traintype\":10")));

    // A tablet that starts anew has no printer, but knows the MAC.
    wang.leaves();
    opensRecords();
    // One field of six is typed, and in capitals. The connection can succeed only if the other
    // five were filled in from the address used before the restart.
    wang.does(
        format(uR"(open PANEL_CHECKSELFRECORDINFO_OPEN manual 4 1
                         expect {0}tx_hospitalName 视光中心检查结果记录表
                         press {0}PrintBt
                         expect {1}/4_InputField DA
                         press {1}/ConnectButton)",
               u"Canvas/CheckSelfRecordInfoPanel/"_s, connecting));
    EXPECT_THAT(ticket(), AllOf(StartsWith("3\n"), HasSubstr("\"realname\":\"赵一诺\"")));

    wang.leaves();
    opensRecords();
    opensExamination();
    wang.does(format(u"type {0}{1}/Suggestion/tx_suggestion 一个月后复查。", examination, content));
    prints(examination, thermal);
    // After this restart nothing is typed at all, so the whole address comes from what the tablet
    // has kept.
    wang.does(format(u"press {0}/ConnectButton", connecting));
    EXPECT_THAT(ticket(), AllOf(StartsWith("2\n"), HasSubstr("\"suggestion\":\"一个月后复查。"),
                                HasSubstr("\"isTitmus\":1")));

    // The printer is connected, and the report has kept what was typed.
    prints(examination, thermal);
    EXPECT_THAT(ticket(), AllOf(StartsWith("2\n"), HasSubstr("一个月后复查。")));
    // Pressed directly after a ticket, without the pause that prints() makes.
    wang.does(format(u"press {0}PrintBtn", examination));
    isTold("操作过于频繁，请稍后重试！！");

    const QString tickets = wang.folder + u"/files/Tickets"_s;
    // A file now has the name of the folder, so no ticket can be written. rmdir succeeds on an
    // empty folder alone, which ticket() has left by removing what it read.
    ASSERT_TRUE(QDir().rmdir(tickets) && writeWhole(tickets, "in the way"));
    prints(examination, thermal);
    isTold("小票没有打印出来，请检查打印机和存储空间后重试。");
}

TEST_F(Printing, AnExaminationOnA4InTheLayoutOfTheAccount) {
    wang.does(
        format(uR"(press Canvas/RecordPanel/toggleGroup/toggle1
                         press Canvas/CheckRecordPanel/Top/PrintSettingBt
                         press {0}/RefValueToggleGroup/RightToggle
                         choose {0}/FontSizeDropdown 16
                         shot settings.png
                         press {0}/ConfirmButton
                         gone {0})",
               u"Canvas/PrintSettingPanel"_s));
    // The layout must have reached the server, as reference values on the right (printref 0) and
    // size 16, before a report is opened.
    wang.waitsUntil(u"the server to keep it"_s, [&] {
        return clinic.ask(u"SELECT count(*) FROM kd_users_msg WHERE printref = 0 AND printfontsize = 16"_s) ==
               u"1";
    });

    opensExamination();
    wang.does(
        format(u"press {0}IsInsertChart\nwait {0}{1}/AdjustChart\nwait {0}{1}/3DEyeChart\n"
               "type {0}{1}/Suggestion/tx_suggestion 一个月后复查。",
               examination, content));
    prints(examination, a4);
    const QString copy = wang.folder + u"/files/report.print.html"_s;
    // The copy is awaited as the sign that the page is complete; the page itself is then read from
    // report.html.
    wang.waitsUntil(u"the page"_s, [&] { return QFile::exists(copy); });
    const QString page = QString::fromUtf8(contentOf(wang.folder + u"/files/report.html"_s));
    EXPECT_THAT(page.toStdString(),
                AllOf(HasSubstr("姓名:赵一诺"), HasSubstr("一个月后复查。"), HasSubstr("font-size: 16px"),
                      HasSubstr("file:///android_asset/HTML/chart.min.js")));
    // With the reference values on the right, their heading comes after that of the results in the
    // page's text.
    EXPECT_LT(page.indexOf(u"检查结果"), page.indexOf(u"参考值"));
    EXPECT_EQ(page.count(u"<canvas"_s), 3);
}

TEST_F(Printing, OnA4WaitsForTheTrendsOfASlowServerAndTellsWhenTheyAreMissing) {
    const QString page = wang.folder + u"/files/report.html"_s,
                  copy = wang.folder + u"/files/report.print.html"_s;
    opensExamination();
    // The restart comes after the report was opened, so the delay meets the trends and not the
    // report itself.
    clinic.stop();
    clinic.start({u"--delay"_s, u"3000"_s});
    wang.does(format(u"gone TopCanvas/NetWarnPanel 30\npress {0}IsInsertChart", examination));
    prints(examination, a4);
    wang.does(u"frames 60\nshot waits.png\nsize 1280 800\nshot waits-small.png\nsize 1920 1080"_s);
    // Nothing may be written while the trends are on their way, or a page without charts could be
    // printed.
    EXPECT_FALSE(QFile::exists(page));
    wang.waitsUntil(u"the copy to print"_s, [&] { return QFile::exists(copy); });
    EXPECT_EQ(contentOf(page).count("<canvas"), 3);
    // The first page is removed so that the last check can tell whether the failed attempt wrote
    // one.
    QFile::remove(page);

    clinic.stop();
    // Two presses switch the charts off and on again, this time with the server stopped.
    for (int i = 0; i < 2; ++i) wang.does(format(u"press {0}IsInsertChart", examination));
    prints(examination, a4);
    // The time passed here lets the wait for the trends run out, after which the operator is told
    // and no page is made.
    wang.does(u"pass 11\nshot missing.png"_s);
    isTold("没有取到赵一诺的趋势图，报告没有生成。 请重试，或关闭“在报告中插入趋势图”。");
    EXPECT_FALSE(QFile::exists(page));
}

TEST_F(Printing, ADayOnA4AsAPdf) {
    opensDay();
    prints(day, a4);
    const QString pdf = wang.folder + u"/files/report.pdf"_s;
    // A day's report ends up as a PDF, known by the signature at its start, where the examination
    // above gave an HTML page.
    wang.waitsUntil(u"the document"_s, [&] { return QFile::exists(pdf); });
    EXPECT_TRUE(contentOf(pdf).startsWith("%PDF"));
}

}  // namespace
