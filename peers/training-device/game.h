#pragma once

#include <random>
#include <span>

#include "device/records/gamerecords.h"
#include "training-device/tabletlink.h"

// One game or check while it runs: what it shows, and what answers do to that. Its time, its pauses and its
// result are the business of Games.
//
//     struct Fixation : GameOf<SubGameSysWatchData, SubGameWatchTrainingParam> {
//         void begin() override { hear(this, &Fixation::choose); }
//         void next() override { state().CircleIndex = pick(0, 9); }
//         void choose(const REQ_cmd_req_bt_bcc_check& order) { answer(order.arg == state().CircleIndex); }
//     };
//
// and its row in a table below: {GAME_TYPE_ENUM::WATCH_TRAIN, anyGame, newGame<Fixation>}.
// The tablet gets the state after the beginning, after each second and after each message that was heard.
class Game {
public:
    virtual ~Game() = default;

    virtual void begin() {}       // once; next() follows
    virtual void next() {}        // a new task, after each answer. The E has a new direction already.
    virtual void passSecond() {}  // what moves by itself
    virtual void patientActs();   // each second, unless held: every other one an answer, mostly right
    virtual void takeDirection(int direction);  // the operator answers: 1 left, 2 right, 3 up, 4 down
    virtual void cannotSee() { isOver = true; }
    virtual void complete(SubGameCheckSaveBaseData&) {}  // a check's made-up result, before it is told

    void answer(bool isRight);  // counts it, and goes on to the next task
    void turnE();
    int pick(int least, int most) { return least + static_cast<int>(m_random() % (most - least + 1)); }

    template <class Message, class C>
    void hear(C* game, void (C::*method)(const Message&)) {
        m_handlers.add(game, method);
    }
    bool take(const BluetoothRequest& message) const { return m_handlers.call(message); }

    TabletLink* link = nullptr;       // to tell the tablet more than the state
    std::function<void()> tellState;  // at once, before something else that the game tells
    quint32 type = 0;
    quint32 id = 0;
    std::shared_ptr<SubGameBaseTrainingParam> parameters;
    std::shared_ptr<const SubGameBaseTrainingParam> firstParameters;  // of a training, as it began
    std::shared_ptr<SubGameSysBaseData> liveState;  // Games keeps its type, id, item, time and right answers
    int seconds = 0;
    int correct = 0;
    int wrong = 0;
    bool isOver = false;  // set it, and the result follows

private:
    MessageHandlers m_handlers;
    std::minstd_rand m_random;  // the same in every run
};

// With the records that gamerecords.cpp names for its type and id.
template <class State, class Param = SubGameBaseTrainingParam>
struct GameOf : Game {
    State& state() const { return dynamic_cast<State&>(*liveState); }
    Param& param() const { return dynamic_cast<Param&>(*parameters); }
};

constexpr quint32 anyGame = ~0u;
struct GameRow {
    quint32 type;
    quint32 id;
    std::unique_ptr<Game> (*make)();
};
template <class T>
std::unique_ptr<Game> newGame() {
    return std::make_unique<T>();
}

// What has no row is a plain Game.
std::span<const GameRow> checkGames();
std::span<const GameRow> optotypeGames();  // accommodation, after-image, fixation, saccades
std::span<const GameRow> visionGames();    // the two eyes together, pursuit, reading
