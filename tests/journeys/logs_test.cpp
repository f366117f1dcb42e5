// The logs of the tablet and of a device on their way to the real SFTP server.

#include <gmock/gmock.h>

#include "journeys/journey.h"
#include "support/sftpserver.h"
#include "support/support.h"

namespace {

// The order of the members matters: the tablet needs the clinic, and the constructor's body needs
// server and tablet. In the reverse order at the end, the tablet goes first.
struct Logs : testing::Test {
    // Enters the SFTP server in the settings before the tablet's first start reads them.
    Logs() { server.enterIn(wang.settings); }

    // Confirms the question, waits for the outcome, reads it and closes the dialog. Text is the
    // command that prints, so the first line is the outcome.
    QString outcomeOfPressing(const QString& tab, const QString& button) {
        return wang
            .does(
                format(u"press {0}{1}\npress Canvas/{2}\npress {3}group/SureButton\nwait {3}ContentText 60\n"
                       "text {3}ContentText\npress {3}group/SureButton",
                       tabs, tab, button, dialog))
            .first();
    }
    QString sendsItsOwn() {
        return outcomeOfPressing(u"PersonManagerBt"_s, u"PersonMianPanel/WhiteBgImg/CenterBts/VersionBt"_s);
    }
    QByteArray ownLog() const { return contentOf(wang.folder + u"/files/Logs/Tolvane_log.log"_s); }

    // The only file on the server, which has this name behind the operator's and the time.
    QByteArray arrived(const std::string& name) const {
        // A second file would put a blank and another path into the joined text, and the pattern,
        // which must match the whole, would fail.
        const QString files = server.files().join(u' ');
        EXPECT_THAT(
            files.toStdString(),
            testing::MatchesRegex(
                "/data/download/Log_Software/Tolvane2/王医生/王医生_[0-9]{8}(_[0-9]{2}){3}_[0-9]{3}_" +
                name));
        return contentOf(server.pathOf(files));
    }

    Clinic clinic;
    SftpServer server{testFolder() + u"/sftp"_s, {u"-vv"_s}};
    Operator wang{clinic};
};

TEST_F(Logs, OfTheTabletArriveWholeAndWithoutAPassword) {
    wang.logsIn();
    EXPECT_EQ(sendsItsOwn(), u"日志提交成功"_s);
    wang.leaves();
    // The tablet goes on writing after it has sent, so the sent file is a beginning of the log and
    // lacks the line about its own success.
    const QByteArray sent = arrived("Tolvane_log.log"), log = ownLog();
    EXPECT_TRUE(log.startsWith(sent) && sent.contains("是否提交日志文件？"));
    EXPECT_TRUE(log.contains("SendFile isSucc:true"));
    EXPECT_FALSE(log.contains(server.password.toUtf8()) || log.contains("shiguang"));
}

TEST_F(Logs, OfADeviceArriveWhole) {
    Device device(clinic);
    wang.logsIn();
    // The device has to be linked before its log can be asked for.
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    const QString row = u"ToolMainPanel/WhiteBgImg/ToolContent/Row/"_s;
    wang.does(format(u"press {0}ToolManagerBt\nexpect Canvas/{1}StateTx 参数设置中", tabs, row));
    EXPECT_EQ(outcomeOfPressing(u"ToolManagerBt"_s, row + u"ToolnameTx"_s), u"日志提交成功"_s);
    const QByteArray sent = arrived("Mac00_01_TolvaneB_log.log");
    // The device's log already holds the request that fetched it.
    EXPECT_TRUE(device.all({}).join(u'\n').toUtf8().startsWith(sent) &&
                sent.contains("< REQ_cmd_req_bt_need_giveme_log"));
}

TEST_F(Logs, StayHereWhenTheServerShowsAnotherKey) {
    // The second server lends just its key, so the one that is really reached can't show the
    // expected one.
    wang.settings[u"sftpHostKey"_s] = SftpServer(testFolder() + u"/other"_s).hostKey;
    wang.logsIn();
    EXPECT_EQ(sendsItsOwn(), u"日志提交失败"_s);
    wang.leaves();
    EXPECT_TRUE(ownLog().contains("连接SFTP失败，原因：服务器密钥与设置的不符"));
    // The tablet must turn away before it offers its password, not merely before it sends the
    // file.
    EXPECT_FALSE(server.log().contains(u"Password login attempt"_s));
    EXPECT_EQ(server.files(), QStringList());
}

}  // namespace
