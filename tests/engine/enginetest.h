#pragma once

#include "core/events.h"
#include "device/devicedatamanager.h"
#include "device/messages/catalogue.h"
#include "device/subgamecheckdatamanager.h"
#include "device/subgamedatamanager.h"
#include "engine/subgame.h"
#include "net/link/clientserverproxy.h"
#include "patients/patients.h"
#include "support/screentest.h"

// The engine between patient 7 at device A and a request server that only notes what it is told.
struct EngineTest : ScreenTest {
    struct Server : AServer {
        void Init(std::function<void()>) override {}
        void UnInit() override {}
        void SendMessage(const std::shared_ptr<TcpRequest>&, const QByteArray&) override {}
        void EndCheck(quint32 pid) override { calls += format(u"end check {0}", pid); }
        // Besides noting the call, leaves the patient's day end as Requested, so the engine finds
        // that state when it looks afterwards.
        void EndTraining(quint32 pid, const QString& mac, quint32 state) override {
            calls += format(u"end day {0} {1} {2}", pid, mac, state);
            SubGameDataManager::Instance().setDayEnd(pid, DayEnd::Requested);
        }
        void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc&) override {
            calls += u"complete"_s;
        }
        // Runs the callback before it returns, so whatever follows an upload has happened by the
        // end of the engine's call.
        void SendCacheDelayUSendReq(quint32 pid, std::function<void()> callback) override {
            calls += format(u"upload {0}", pid);
            if (callback) callback();
        }
        // This and the next two give fixed answers that a test picks by its arguments: check index
        // 9 and the sign "stored" are known, others aren't.
        Task<bool> hasExamination(quint32, quint32 checkIndex) override { co_return checkIndex == 9; }
        Task<bool> hasResult(QString, QString sign) override { co_return sign == u"stored"; }
        Task<bool> hasUploads(quint32) override { co_return uploads > 0; }
        bool isConnect() const override { return isLinked; }
        QStringList calls;
        // Static like the server itself, so a value that a test sets outlives its fixture.
        static inline int uploads = 0;
        static inline bool isLinked = false;
    };

    EngineTest() : ScreenTest({}) {
        holdClock();
        addDeviceMessages();
        ClientServerProxy::online = []() -> AServer* { return &server; };
        ClientServerProxy::Init({});
        UserManager::UserId = 42;
        engine.Init();
        for (auto event : {PanelEvents::PANEL_TRAINING_OPEN, PanelEvents::PANEL_TRAINING_CLOSE,
                           PanelEvents::PANEL_CHECK_CHOISE_OPEN, PanelEvents::PANEL_LOADING_OPEN,
                           PanelEvents::PANEL_USERCONTROL_REFRESH, PanelEvents::CHANGE_GAME_SYS_INFO,
                           PanelEvents::EVENT_CHANGE_JP_SUCC, PanelEvents::EVENT_GET_PEOPLE_INFO,
                           PanelEvents::EVENT_TRAININFO_REFRESH})
            PanelEventsCenter::sNotifier.Regist(event, {this, &EngineTest::note});
        Model_cmd_gameinfo_over list;
        list.totalnum = 1;
        for (const TrainKind& kind : trainKinds()) list.itemList.emplaceBack().type = kind.kind;
        games.AddGameInfo(list);
        for (const QString& mac : {u"A"_s, u"B"_s})
            devices.AddBluetoothConnectedData(std::make_shared<ConnectedDeviceData>(mac, mac, u"host"_s));
        for (quint32 pid : {7, 8}) UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(pid));
        // Patient 8 and device B stay unbound, ready for tests that need a second patient or a
        // free device.
        device().SetPid(7);
    }

    // The mac must belong to an added device, as the result of the lookup is dereferenced.
    ConnectedDeviceData& device(const char* mac = "A") const {
        return *devices.GetBluetoothConnectedData(QString::fromLatin1(mac));
    }
    static PlayerUnit& player(quint32 pid = 7) { return *UserManager::GetPlayerUnit(pid); }

    static void hear(int protocol, std::shared_ptr<const Record> model, quint16 index = 0) {
        InnerNetBridge::Instance().Invoke(
            {.type = messageType(protocol), .version = 3, .Index = index, .model = std::move(model)});
    }
    // Answers each waiting request that the protocol belongs to. When none waits, answers the last one again.
    void answer(int protocol, const QString& json) {
        const MessageType* type = messageType(protocol);
        std::shared_ptr<Record> model = type->record()->make();
        ASSERT_TRUE(fromJsonText(*model, json.toUtf8()));
        protocols(false);
        auto indexes = m_indexes.take(type->answers);
        if (indexes.isEmpty()) indexes += m_answered;
        for (quint16 index : indexes) hear(protocol, model, m_answered = index);
    }

    // Each gives what there was since its last call.
    std::string protocols(bool forget = true) {
        QStringList all;
        for (const auto& request : requests) {
            all += QString::number(request->GetProtocol());
            auto* asked = dynamic_cast<TcpRequest*>(request.get());
            // A request can be looked at twice, since answer() leaves it in the list. Indexes
            // rise, so one that isn't above the newest seen has been entered already.
            if (asked && asked->TcpIndex > m_newest)
                m_indexes[asked->GetProtocol()] += m_newest = asked->TcpIndex;
        }
        if (forget) requests.clear();
        return all.join(u' ').toStdString();
    }
    static std::string calls() { return std::exchange(server.calls, {}).join(u"; "_s).toStdString(); }
    std::string events() { return std::exchange(m_events, {}).join(u"; "_s).toStdString(); }
    // Throws std::bad_cast when the newest request is of another type. Needs a request in the
    // list, so it has to come before a protocols() that clears it.
    template <class Message>
    const Message& last() const {
        return dynamic_cast<const Message&>(*requests.last());
    }

    static inline Server& server = *new Server;
    SubGame& engine = SubGame::Instance();
    DeviceDataManager& devices = DeviceDataManager::Instance();
    SubGameDataManager& games = SubGameDataManager::Instance();
    SubGameCheckDataManager& checks = SubGameCheckDataManager::Instance();

private:
    // Writes the type and then the mac or patient, if the event carries one: a pid of 7 adds " 7".
    void note(const EventArguments& event) {
        m_events += event.type;
        if (auto* mac = event.param.as<const QString>()) m_events.last() += u' ' + *mac;
        if (auto* pid = event.param.as<const UIntValue>()) m_events.last() += format(u" {0}", pid->value);
    }

    QStringList m_events;
    QHash<int, QList<quint16>> m_indexes;  // of the requests that wait, by protocol
    quint16 m_newest = 0;
    quint16 m_answered = 0;
};
