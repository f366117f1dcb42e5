// The devices' server: a package on its way, and the live states of many devices.

#include <benchmark/benchmark.h>
#include <netinet/in.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <cstring>

#include "core/records/json.h"
#include "core/versionconfig.h"
#include "device/messages/catalogue.h"
#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"
#include "device/server/lanserver.h"
#include "goals.h"
#include "net/innernetbridge.h"
#include "net/pump.h"

namespace {

// Host 1 is the usual loopback address, host 2 the one after it, and so on. Port 0 leaves the
// choice to the system.
sockaddr_in loopback(int host, int port) {
    return {AF_INET, htons(static_cast<quint16>(port)), {htonl(INADDR_LOOPBACK - 1 + host)}, {}};
}

// Reads and writes as a device would, on a thread that may wait.
class Device {
public:
    // Device 0 binds to host 2 and device 19 to host 21, so the server sees each at an address of
    // its own. Their last MAC parts run from 10 to 29.
    Device(int number, int port) : mac(format(u"00:00:00:00:00:{0}", number + 10)) {
        sockaddr_in own = loopback(number + 2, 0), server = loopback(1, port);
        bind(m_socket, reinterpret_cast<sockaddr*>(&own), sizeof own);
        connect(m_socket, reinterpret_cast<sockaddr*>(&server), sizeof server);
    }
    ~Device() { close(m_socket); }

    // Returns only when the reply has come: 6 bytes and the 17 of the MAC, so 23.
    void sayHello() {
        send(writeDeviceHello(mac));
        take(6 + mac.size());
    }
    void send(const QByteArray& body) {
        QByteArray frame = frameOf(body);
        ::send(m_socket, frame.data(), frame.size(), 0);
    }
    // Blocks until that many bytes have come, and drops them. It never asks for more than are
    // left, so the bytes of a next reply stay in the socket.
    void take(qint64 bytes) {
        while (bytes > 0)
            bytes -= recv(m_socket, m_buffer.data(), std::min<qint64>(bytes, m_buffer.size()), 0);
    }
    const QString mac;

private:
    int m_socket = socket(AF_INET, SOCK_STREAM, 0);
    QByteArray m_buffer{1 << 18, 0};
};

// A piece and the 18 bytes that the server adds to it make 65,536.
constexpr qint64 packageSize = 100'000'000, pieceSize = 65'518;

void writePackage() {
    QDir().mkpath(VersionCtr::baseDataPath());
    QFile file(VersionCtr::GetAPKBPath());
    // A file of the right size is used again, so only the first call has to write it.
    if (file.size() == packageSize || !file.open(QIODevice::WriteOnly)) return;
    file.write(QByteArray(packageSize, 'p'));
}

// The largest memory of this program since the last call, in MB.
double takePeakMemory() {
    // VmHWM is the peak in kB since the last reset. Writing 5 to clear_refs sets it back to what
    // is in use now, so each call starts a new span.
    QFile status(u"/proc/self/status"_s), references(u"/proc/self/clear_refs"_s);
    double peak = 0;
    if (status.open(QIODevice::ReadOnly))
        for (const QByteArray& line : status.readAll().split('\n'))
            if (line.startsWith("VmHWM:")) peak = line.sliced(6).chopped(2).trimmed().toDouble() / 1000;
    if (references.open(QIODevice::WriteOnly)) references.write("5");
    return peak;
}

void package(benchmark::State& state) {
    writePackage();
    LanServer server(u"127.0.0.1"_s, 0);
    Device device(0, server.port());
    device.sayHello();
    // The first call drops the peak of the setup. The second reads what is in use at rest, which
    // is then taken off the result.
    takePeakMemory();
    double before = takePeakMemory();
    for (auto _ : state) {
        device.send(writePackageRequest(device.mac, VersionCtr::Application));
        // The division rounds up: 1,527 pieces with 18 bytes each add 27,486 bytes. A wrong sum
        // would leave bytes for the next round or wait for ones that never come.
        device.take(packageSize + 18 * ((packageSize + pieceSize - 1) / pieceSize));
    }
    state.counters["megabytes"] = takePeakMemory() - before;
}
BENCHMARK(package)->Unit(benchmark::kMillisecond)->UseRealTime();

// The same bytes from the same file, by a thread that does nothing else.
class Copier {
public:
    Copier() {
        // Listening on an unbound socket makes the system pick a port. As this comes before the
        // thread, port() is valid at once and a device can connect before accept is reached.
        listen(m_listener, 1);
        m_thread = std::thread([this] { run(); });
    }
    ~Copier() {
        // The thread ends when its client hangs up. So the Device must be declared after the
        // Copier, to be destroyed and closed first.
        m_thread.join();
        close(m_listener);
    }
    int port() const {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

private:
    void run() {
        int client = accept(m_listener, nullptr, nullptr);
        QByteArray piece(pieceSize, 0);
        // Whatever arrives counts as one request for the whole file. The pieces have the size of
        // the server's, and the file is opened anew for each request.
        for (char request[100]; recv(client, request, sizeof request, 0) > 0;) {
            QFile file(VersionCtr::GetAPKBPath());
            if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered)) return;
            while (qint64 count = file.read(piece.data(), pieceSize)) send(client, piece.data(), count, 0);
        }
        close(client);
    }
    int m_listener = socket(AF_INET, SOCK_STREAM, 0);
    std::thread m_thread;
};

void loopbackCopy(benchmark::State& state) {
    writePackage();
    Copier copier;
    Device device(0, copier.port());
    for (auto _ : state) {
        device.send("now");
        device.take(packageSize);
    }
}
BENCHMARK(loopbackCopy)->Unit(benchmark::kMillisecond)->UseRealTime();
AddGoal packageGoal({"a package of 100 MB to a device, to a plain copy", "package", "loopbackCopy", 0, 1.5});
AddGoal memoryGoal({"memory that it takes, of 8 MB", "package:megabytes", nullptr, 8, 1});

// 20 devices that each report 10 live states a second, all at the same moment, at 60 frames a second.
struct LiveStates : Pump {
    // 30 rounds, 100 ms apart, take 3 seconds and make 600 states.
    static constexpr int devices = 20, rounds = 30;

    LiveStates() {
        addDeviceMessages();
        InnerNetBridge::Instance().Regist(cmd_resp_bt_e_orientation, {this, &LiveStates::onState});
    }
    void onState(const Resp& message) {
        auto* state = message.as<Model_cmd_resp_bt_e_orientation>();
        // Counts only states that can be read, so a damaged one counts as lost.
        if (readLiveState(state->GameType, state->GameID, state->Orientation)) ++heard;
    }

    static void report(int port) {
        // A deque leaves its elements in place as it grows. A vector would copy them, and the
        // destructor of the old ones would close the sockets still in use.
        std::deque<Device> all;
        for (int i = 0; i < devices; ++i) all.emplace_back(i, port).sayHello();
        Model_cmd_resp_bt_e_orientation state;
        state.GameType = 2001;
        state.Orientation = QString::fromUtf8(toJsonText(SubGameSysTrainingBaseData()));
        auto time = std::chrono::steady_clock::now();
        for (int round = 0; round < rounds; ++round) {
            for (Device& device : all) {
                state.Mac = device.mac;
                device.send(
                    writeDeviceMessage(cmd_resp_bt_e_orientation, 3, static_cast<quint16>(round), state));
            }
            // Adds to the planned time instead of the current one, so a slow round doesn't shift
            // those after it.
            std::this_thread::sleep_until(time += std::chrono::milliseconds(100));
        }
    }
    int heard = 0;
};

void liveStates(benchmark::State& state) {
    LiveStates live;
    LanServer server(u"127.0.0.1"_s, 0);
    double longest = 0;
    for (auto _ : state) {
        std::thread reporting([&] { LiveStates::report(server.port()); });
        auto next = std::chrono::steady_clock::now();
        // 210 frames, or 3.5 seconds: the 3 seconds of reports, and half a second for the
        // greetings and the last states.
        for (int frame = 0; frame < LiveStates::rounds * 6 + 30; ++frame) {
            auto start = std::chrono::steady_clock::now();
            live.frame();
            std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
            longest = std::max(longest, taken.count());
            std::this_thread::sleep_until(next += std::chrono::microseconds(16'667));
        }
        reporting.join();
    }
    state.counters["longest"] = longest;
    state.counters["lost"] = LiveStates::devices * LiveStates::rounds - live.heard;
}
BENCHMARK(liveStates)->Iterations(1)->UseRealTime();
AddGoal lanFrameGoal({"the longest frame while 20 devices report, of 16 ms", "liveStates:longest", nullptr,
                      0.016, 1});
// Measured against 1 with a ratio of 0, so a single lost state misses the goal.
AddGoal lostGoal({"live states that got lost", "liveStates:lost", nullptr, 1, 0});

}  // namespace
