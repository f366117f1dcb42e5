/*
 * Gives the tests of the record screens a held clock and a server object that swallows what it is
 * given, so a screen learns only what a test delivers to it. A derived fixture names its screens,
 * and the constructor adds the page buttons, holds the clock and then starts the proxy with that
 * server. Each test ends with a check that no complaints were left behind.
 */
#pragma once

#include "core/ui/pageset.h"
#include "net/link/clientserverproxy.h"
#include "patients/patients.h"
#include "records/screens/recordscreens.h"
#include "support/replies.h"
#include "support/screentest.h"

// What the tests of the records' screens share. For them it is the first of May 2039.

// The server of a tablet that keeps results of patient 7 until the test says otherwise.
struct KeepingServer : AServer {
    void Init(std::function<void()>) override {}
    void UnInit() override {}
    void SendMessage(const std::shared_ptr<TcpRequest>&, const QByteArray&) override {}
    void EndTraining(quint32, const QString&, quint32) override {}
    void EndCheck(quint32) override {}
    void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc&) override {}
    Task<bool> hasUploads(quint32 peopleid) override { co_return keeps&& peopleid == 7; }

    // Static, so it outlives a test: whoever sets it to true has to set it back.
    static inline bool keeps = false;
};

struct RecordTest : ScreenTest {
    explicit RecordTest(const QList<const Screen*>& screens) : ScreenTest(QList{&PageSetScreen} + screens) {
        holdClock();
        ClientServerProxy::online = []() -> AServer* {
            static KeepingServer server;
            return &server;
        };
        ClientServerProxy::Init({});
    }
    void TearDown() override { EXPECT_EQ(complaints(), ""); }

    // Local time, in unsigned seconds. The first of May 2039 is about 2187820800, more than a
    // signed 32-bit number can hold.
    static quint32 onDay(int month, int day, QTime time = {0, 0}) {
        return static_cast<quint32>(QDateTime(QDate(2039, month, day), time).toSecsSinceEpoch());
    }
    const TcpRequest& lastRequest() const { return dynamic_cast<const TcpRequest&>(*requests.last()); }

    // The texts of one column, from the top.
    static std::string column(const Screen& screen, const char* path) {
        QStringList texts;
        for (const SceneObject& row : at("Scroll View/Viewport/Content", viewOf(screen)).children())
            if (auto text = row.find<Text>(QString::fromLatin1(path)); text.activeInHierarchy())
                texts += text.text();
        return texts.join(u' ').toStdString();
    }

    static void choose(const char* list, const SceneObject& in, int option) {
        at<Dropdown>(list, in).setIndex(option);
        // Setting the index from code does not emit activated, which a user's choice would, so the
        // signal is sent by hand. Options count from 0.
        ASSERT_TRUE(QMetaObject::invokeMethod(at(list, in).item(), "activated", Q_ARG(int, option)));
        QCoreApplication::processEvents();
    }
};
