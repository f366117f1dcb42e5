#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <netinet/tcp.h>
#include <unistd.h>

#include <cstring>
#include <thread>

#include "goals.h"
#include "net/dataholder.h"
#include "net/innernetbridge.h"
#include "net/link/netsockethelper.h"
#include "net/messages/patients.h"
#include "net/pump.h"

namespace {

// Answers each request of one connection on a thread of its own. Requests come one at a time.
class Answerer {
public:
    Answerer() {
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        bind(m_listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        listen(m_listener, 1);
        m_thread = std::thread([this] { run(); });
    }
    ~Answerer() {
        m_thread.join();
        close(m_listener);
    }
    int port;
    QByteArray reply = frameOf(writeReply(cmd_peopledel_suc, 0, 0));

private:
    void run() {
        int client = accept(m_listener, nullptr, nullptr), atOnce = 1;
        setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
        char request[4096];
        while (recv(client, request, sizeof request, 0) > 0) {
            constexpr int index = 10;  // at the same place in a request and in its reply
            std::memcpy(reply.data() + index, request + index, 2);
            send(client, reply.data(), reply.size(), 0);
        }
        close(client);
    }
    int m_listener = socket(AF_INET, SOCK_STREAM, 0);
    std::thread m_thread;
};

// The link with its pump.
struct Tablet : Pump {
    Tablet() { InnerNetBridge::Instance().Regist(cmd_peopledel_suc, {this, &Tablet::onAnswer}); }
    ~Tablet() override { NetSocketHelper::GetInstance().Closed(); }
    void connectTo(int port) {
        NetSocketHelper::GetInstance().Connect(u"127.0.0.1"_s, port, {}, {});
        while (!NetSocketHelper::GetInstance().isConnect()) frame();
    }
    void onAnswer(const Resp&) { answered = true; }
    bool answered = false;
};

// A request to the server and its answer, at 60 frames a second.
void message(benchmark::State& state) {
    Answerer answerer;
    Tablet tablet;
    tablet.connectTo(answerer.port);
    double frames = 0;
    for (auto _ : state) {
        tablet.answered = false;
        SendRequest<REQ_cmd_peopledel_req>(5);
        for (; !tablet.answered; ++frames) {
            Tablet::frame();
            std::this_thread::sleep_for(std::chrono::microseconds(16'667));
        }
    }
    state.counters["frames"] = frames / static_cast<double>(state.iterations());
}
BENCHMARK(message)->Iterations(30);
AddGoal linkFrameGoal({"frames for a message there and back", "message:frames", nullptr, 1, 2});

// A frame in which the pump and the link have nothing to do.
void idlePump(benchmark::State& state) {
    Tablet tablet;
    for (auto _ : state) Tablet::frame();
}
BENCHMARK(idlePump);
AddGoal idleGoal({"a frame with an idle message pump, of 1 µs", "idlePump", nullptr, 1e-6, 1});

}  // namespace
