/*
 * Turns a device state into text: its plain name for the log, or a coloured label for the
 * operator. Both lookups go through find and its one table. A number that the table lacks gives a
 * null pointer there, and the text is then the number itself.
 */
#include "device/devicestate.h"

#include "platform/text.h"

// The name is made from the enumerator itself, so the two can't drift apart. Entries without
// further arguments get an empty colour and label.
#define STATE(name, ...) \
    { DEVICE_STATE::name, QStringLiteral(#name), __VA_ARGS__ }

namespace {

struct State {
    DEVICE_STATE state;
    QString name;
    QString colour = {};
    QString label = {};
};

}  // namespace

static const State* find(DEVICE_STATE state) {
    static const QString plain = u"#1a1a1a"_s, good = u"#19a70a"_s, attention = u"#fe971e"_s;
    // Static, because find hands out pointers into it.
    static const State states[] = {
        STATE(DEFAULT),
        STATE(CONNECTED, plain, u"已连接"_s),
        STATE(PARAMING, plain, u"参数设置中"_s),
        STATE(GAME_PLAYING, good, u"工作中"_s),
        STATE(GAME_RESULT, plain, u"结算中"_s),
        STATE(GAME_PAUSE, attention, u"暂停中"_s),
        STATE(DISCONNECTED_WHILE, u"#b2b2b2"_s, u"已断开"_s),
        STATE(GAME_CHECKING, good, u"工作中"_s),
        STATE(GAME_CHECK_ONE_FINISH, good, u"本项完成"_s),
        STATE(GAME_CHECK_OVER, plain, u"检查结束"_s),
        STATE(GAME_UPDATE, attention, u"更新中"_s),
        STATE(GAME_CHOISE, plain, u"训练选择中"_s),
        STATE(NONE),
    };
#undef STATE
    for (const State& known : states)
        if (known.state == state) return &known;
    return nullptr;
}

QString nameOf(DEVICE_STATE state) {
    const State* known = find(state);
    return known ? known->name : QString::number(static_cast<int>(state));
}

QString DeviceUtil::GetBluetoothStateLanguage(DEVICE_STATE state) {
    const State* known = find(state);
    // GAME_PAUSE has a label and shows it in the attention colour; NONE has none and shows as
    // "NONE"; an unlisted 42 shows as "42".
    if (!known || known->label.isEmpty()) return nameOf(state);
    return format(u"<color={0}>{1}</color>", known->colour, known->label);
}
