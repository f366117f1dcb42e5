/*
 * Drives the announcement of the tablet on the network against a helper that only notes its calls.
 * The server registers its service after a delay, and takes a new name by unregistering first. It
 * registers again only when the listener hears that the old service is gone, so the test has to
 * play that answer itself.
 */
#include "device/server/nsdserver.h"

#include <gmock/gmock.h>

#include "core/playerprefs.h"
#include "support/support.h"

using testing::ElementsAre;

namespace {

// Stands in for the platform's side. Nothing answers by itself: a test calls the listener that
// init has stored.
struct FakeHelper : NsdServerHelper {
    void init(NsdListener* to) override { listener = to; }
    void registerService(const QString& name, const QString& type, int port) override {
        calls += format(u"{0} {1} {2}", name, type, port);
    }
    void unregisterService() override { calls += u"unregister"_s; }
    void cleanup() override { calls += u"cleanup"_s; }
    NsdListener* listener = nullptr;
    QStringList calls;
};

TEST(NsdServer, AnnouncesTheTabletAndItsNewName) {
    FakeHelper helper;
    NsdServerHelper::replace(&helper);
    auto& server = NsdServer::Instance();
    start(server, server.Start());
    // After 29 ticks the delay still runs; two more take it past its end.
    tick(29);
    EXPECT_TRUE(helper.calls.isEmpty());
    tick(2);
    PlayerPrefsTool::DeviceName = u"诊室"_s;
    server.ReRegister();
    // Takes the calls so far and leaves the list empty. The new name isn't registered yet, for the
    // old service hasn't reported its end.
    EXPECT_THAT(std::exchange(helper.calls, {}),
                ElementsAre(u"Mendora _mygame._tcp. 8888"_s, u"unregister"_s));
    helper.listener->OnServiceUnregistered({});
    // A second report must not register the name twice: the list below has it once.
    helper.listener->OnServiceUnregistered({});
    server.Dispose();
    EXPECT_THAT(helper.calls, ElementsAre(u"诊室 _mygame._tcp. 8888"_s, u"cleanup"_s));
}

}  // namespace
