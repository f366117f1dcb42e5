/*
 * Runs at most one Game at a time, driven by the tablet's messages and by a clock that ticks once
 * per second of game time. An order goes through begin(), which makes the game and its records,
 * and enter(), which tells the state and starts or stops the clock. Ticks, answers and changed
 * settings end in goOn(), which either shows the game or hands it to finish() for its result.
 * Whether something runs is told by m_game alone, because stop() leaves m_state as it was.
 */
#include "training-device/games.h"

#include <nlohmann/json.hpp>

#include "core/records/json.h"
#include "patients/gametypes.h"
#include "training-device/answers.h"

Games::Games(TabletLink& link) : m_link(link) {
    link.hear(this, &Games::tellWhatRuns);
    link.hear(this, &Games::beginTraining);
    link.hear(this, &Games::play);
    link.hear(this, &Games::beginCheck);
    link.hear(this, &Games::endCheck);
    link.hear(this, &Games::changeState);
    link.hear(this, &Games::takeDirection);
    link.hear(this, &Games::changeParameters);
    link.hear(this, &Games::changeSize);
    link.hear(this, &Games::changeMode);
    link.hear(this, &Games::startTimeAgain);
    link.heard = [this](const BluetoothRequest& message) { passOn(message); };
    link.switchedOff = [this] { stop(); };
    m_clock.setTimerType(Qt::PreciseTimer);
    QObject::connect(&m_clock, &QTimer::timeout, [this] { passSecond(); });
    QObject::connect(&m_choice, &QTimer::timeout, [this] { confirm(); });
}

bool Games::isCheck() const { return m_game->type >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE; }

int Games::length() const {
    return isCheck() ? m_link.options.checkSeconds : m_game->parameters->GameTotalSecond;
}

void Games::tellWhatRuns(const REQ_cmd_req_bt_is_need_update& answer) {
    if (answer.Update != 0) return;
    if (!m_game || m_state == DEVICE_STATE::GAME_CHOISE) {
        rest();
    } else {
        tellParameters();
        // The picture goes first because it also says that the game plays; the pause told after it
        // has the last word.
        if (m_state == DEVICE_STATE::GAME_PAUSE) tellPicture();  // a new tablet has never seen it
        m_link.tell(m_state);
        goOn();
    }
    m_link.tellResults();
}

// The games of a kind take turns, unless one of them is wished for.
quint32 Games::chooseGame(quint32 type, const QString& games) {
    QList<quint32> ids;
    for (const auto& game : parseJson(games.toUtf8()))
        if (game.contains("GameId") && game["GameId"].is_number()) ids += game["GameId"].get<quint32>();
    for (quint32 wish : m_link.options.games)
        if (ids.contains(wish)) return wish;
    // Ids 5, 7 and 9 come as 5, 7, 9, 5. A wish returns earlier and uses up no turn; without ids
    // the game is 0.
    return ids.isEmpty() ? 0 : ids[m_turns[type]++ % ids.size()];
}

void Games::beginTraining(const REQ_cmd_req_bt_training_params& order) {
    auto param = readGameParam(order.GameType, order.JsonContent);
    if (!param) return;
    begin(order.GameType, chooseGame(order.GameType, order.GameInfoJsonContent), param);
    // Read a second time to get an object of its own, since runWith() changes the parameters in
    // place.
    m_game->firstParameters = readGameParam(order.GameType, order.JsonContent);
    if (m_link.options.choiceSeconds == 0) return confirm();
    enter(DEVICE_STATE::GAME_CHOISE);
    m_choice.start(m_link.options.milliseconds(m_link.options.choiceSeconds));
}

void Games::confirm() {
    // The timer would repeat. The game isn't started here: play() does that when the tablet
    // confirms in turn.
    m_choice.stop();
    m_link.tell<Model_cmd_resp_bt_begin_training_confirmed>();
}

void Games::play(const REQ_cmd_req_bt_begin_training_confirmed&) {
    if (!m_game || m_state != DEVICE_STATE::GAME_CHOISE) return;
    enter(DEVICE_STATE::GAME_PLAYING);
    goOn();
}

void Games::beginCheck(const REQ_cmd_req_bt_begin_check& order) {
    if (!order.CheckParam) return;
    m_examination = order.CheckIndex;
    begin(order.CheckType, 0, order.CheckParam);
    enter(DEVICE_STATE::GAME_PLAYING);
    goOn();
}

static std::unique_ptr<Game> makeGame(quint32 type, quint32 id) {
    // The first matching row wins, so a row with anyGame has to stand below the rows of its type
    // that name an id.
    for (auto rows : {checkGames(), optotypeGames(), visionGames()})
        for (const GameRow& row : rows)
            if (row.type == type && (row.id == id || row.id == anyGame)) return row.make();
    return std::make_unique<Game>();
}

void Games::begin(quint32 type, quint32 id, std::shared_ptr<SubGameBaseTrainingParam> param) {
    stop();
    // Set without telling the tablet: tellState() stays silent while the game sets itself up, even
    // if the last one left m_state at GAME_PLAYING.
    m_state = DEVICE_STATE::GAME_CHOISE;
    m_game = makeGame(type, id);
    m_game->link = &m_link;
    m_game->tellState = [this] { tellState(); };
    m_game->type = type;
    m_game->id = id;
    // Reads param before the next line moves it away; turnE(), begin() and next() below need both
    // records.
    m_game->liveState = firstState(type, id, *param);
    m_game->parameters = std::move(param);
    m_link.happened(format(u"begins {0} {1} for {2}", type, id, m_game->parameters->PeopleId));
    tellParameters();
    m_game->turnE();
    m_game->begin();
    m_game->next();
}

void Games::tellParameters() {
    Model_cmd_resp_bt_sys_cur_param current;
    current.GameType = static_cast<quint16>(m_game->type);
    current.GameParam = m_game->parameters;
    m_link.tell(current);
    m_link.tell<Model_cmd_resp_bt_change_gametype>(m_game->type, m_game->id, u"0"_s);
}

void Games::enter(DEVICE_STATE state) {
    m_link.tell(m_state = state);
    if (state == DEVICE_STATE::GAME_PLAYING)
        m_clock.start(m_link.options.milliseconds(1));
    else
        m_clock.stop();
}

void Games::changeState(const REQ_cmd_req_bt_running_state& order) {
    bool hasBegun = m_game && m_state != DEVICE_STATE::GAME_CHOISE;
    if (order.State == RUNNING_STATE::OVER) {
        // finish() has to come before rest(), which throws the game away. A check, or a training
        // still in its choice, ends without a result.
        if (hasBegun && !isCheck()) finish();  // what was trained so far counts
        return rest();
    }
    if (!hasBegun) return;
    switch (order.State) {
        case RUNNING_STATE::PAUSE: enter(DEVICE_STATE::GAME_PAUSE); break;
        case RUNNING_STATE::RESUME:
            enter(DEVICE_STATE::GAME_PLAYING);
            goOn();
            break;
        case RUNNING_STATE::OVER_STEP:
            m_game->cannotSee();
            goOn();
            break;
    }
}

void Games::passSecond() {
    ++m_game->seconds;
    m_game->passSecond();
    if (!m_link.options.hold) {
        m_game->patientActs();
        // Comes after the answer, so that the last second still counts: with a length of 20 the
        // patient answers at 20 and then the game ends. The |= keeps an end that the game set
        // itself.
        m_game->isOver |= m_game->seconds >= length();
    }
    goOn();
}

void Games::takeDirection(const REQ_cmd_req_bt_A_recognition_result& order) {
    if (!m_game) return;
    m_game->takeDirection(order.Orientation);
    goOn();
}

void Games::passOn(const BluetoothRequest& message) {
    if (m_game && m_game->take(message)) goOn();
}

void Games::goOn() {
    // finish() destroys the game, so callers must not touch m_game after goOn().
    if (m_game->isOver) return finish();
    tellState();
}

void Games::tellState() {
    if (m_state == DEVICE_STATE::GAME_PLAYING) tellPicture();  // a picture also says that the game plays
}

void Games::tellPicture() {
    SubGameSysBaseData& state = *m_game->liveState;
    // The shared fields are filled in just before sending, so a game needn't keep them. The E's
    // direction is handed back unchanged.
    state.SubGameSysBaseData::set(m_game->type, m_game->id, itemCode(*m_game->parameters), state.CurESignDir);
    if (auto* training = dynamic_cast<SubGameSysTrainingBaseData*>(&state))
        training->SubGameSysTrainingBaseData::set(m_game->correct, m_game->seconds);
    m_link.tell<Model_cmd_resp_bt_e_orientation>(++m_shown, m_game->type, m_game->id,
                                                 QString::fromUtf8(toJsonText(state)));
}

void Games::finishNow(const QByteArray& findings) {
    // A choice that still waits is only confirmed, and the findings are dropped.
    if (m_choice.isActive()) return confirm();
    if (!m_game) return;
    m_game->seconds = length();
    finish(findings);
}

void Games::toggleChoice() {
    if (!m_game || isCheck()) return;
    enter(m_state == DEVICE_STATE::GAME_CHOISE ? DEVICE_STATE::GAME_PLAYING : DEVICE_STATE::GAME_CHOISE);
}

void Games::finish(const QByteArray& findings) {
    if (isCheck()) {
        const SubGameBaseTrainingParam& param = *m_game->parameters;
        auto result = std::make_shared<Model_cmd_resp_bt_sys_check_result>();
        result->set(param.PeopleId, m_examination, m_game->type, param.RandOnlyOneSign);
        result->SaveData = madeUpCheck(m_game->type, param);
        m_game->complete(*result->SaveData);
        // Last, so that the given findings override both the made-up ones and those from
        // complete().
        if (!findings.isEmpty()) fromJsonText(*result->SaveData, findings);
        m_link.tellResult(result);
    } else {
        m_link.tellResult(madeUpTraining(*m_game));
    }
    // Only now, because the result is built from m_game.
    stop();
}

void Games::stop() {
    m_clock.stop();
    m_choice.stop();
    m_game.reset();
}

void Games::rest() {
    stop();
    enter(DEVICE_STATE::PARAMING);
}

void Games::startTimeAgain(const REQ_cmd_req_restart_check_train&) {
    // Right and wrong answers stay counted; the tablet gets its reply even when nothing runs.
    if (m_game) m_game->seconds = 0;
    m_link.tell<Model_cmd_resp_bt_sys_restart_time_param>(1);
}
