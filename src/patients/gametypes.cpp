/*
 * Holds the tables that tie the numbers of trainings, examinations and games to their names,
 * report places and help texts, with lookups over them. gameType and trainingGame search the rows
 * from the top and return a pointer into the table, or nullptr when no row fits. The tables are
 * constant and live until the program ends, so such a pointer can be kept.
 */
#include "patients/gametypes.h"

#include <algorithm>

#include "platform/text.h"

// #member turns the enum name into text, so the stored name can't drift from the number beside it.
// Commas inside a braced help list split the macro arguments, and __VA_ARGS__ puts them together
// again.
#define TYPE(member, ...) \
    GameType { GAME_TYPE_ENUM::member, QStringLiteral(#member), __VA_ARGS__ }

// Each name is qualified with its own struct because FOLLOW_TRAIN exists in both: as a type it is
// 1014, as a game 14001.
#define GAME(type, id, ...) \
    TrainingGame { GAME_TYPE_ENUM::type, TRAINING_GAME_ID::id, __VA_ARGS__ }

// The table is built on the first call, so that start-up initialisers in other files, such as that
// of CHECK_SORT, can use it whatever order the files are initialised in.
const QList<GameType>& gameTypes() {
    static const QString see = u"1、请仔细观察E视标。\r\n2、使用语音或摇杆回答E视标开口方向。"_s;
    static const QString clearOrBlurred =
        u"1、请仔细观察E视标。\r\n2、请判断视标是否清晰，清晰时，语音回答“向上”或向上推动摇杆，"
        u"模糊时，语音回答“向下”或向下推动摇杆。"_s;
    // The orders above 0 run from 1 to 13 without a repeat, and a new one must not collide with
    // them. Help texts are picked by index, so their sequence matters: STEREO_CHECK has one for
    // mode 0, one for 1, and one for 2 and up.
    static const QList<GameType> all = {
        TYPE(ADJUST, u"调节"_s, 0, {}),
        TYPE(SIMULTANEOUSVISION, u"同时视"_s, 0, {}),
        TYPE(BLEND, u"融合"_s, 0, {}),
        TYPE(STEREO, u"近立体视"_s, 0,
             {u"1、请仔细观察图像。\r\n2、用语音或者摇杆回答出离您最近的图片所在的方位。"_s}),
        TYPE(AFTERIMAGE_TRAIN, {}, 0, {u"1、请仔细观察视标物。"_s}),
        TYPE(WATCH_TRAIN, {}, 0, {u"1、请注视屏幕正中心的E视标，E视标会随机出现，请回答E视标的开口方向。"_s}),
        TYPE(SCAN_TRAIN, {}, 0, {u"1、观察屏幕中抖动的圆圈内的E视标，并回答E视标的开口方向。"_s}),
        TYPE(FOLLOW_TRAIN, {}, 0,
             {u"1、屏幕上会随机出现一个移动物体，物体上会显示E视标。请跟随物体的运动，"
              u"回答物体中E视标的开口方向。"_s}),
        TYPE(PN_READING_TRAIN, {}, 0,
             {u"E视标模式:1、请仔细观察视标。\r\n2、用语音或者摇杆依次回答E视标的开口方向。\r\n"
              u"故事模式：1、请仔细观看文本内容。\r\n2、用语音回答向右或者向右拨动摇杆进行翻页。"_s}),
        TYPE(ADJUST_CHECK_PRE, u"调节检查引导"_s, 0, {see}),
        TYPE(NEAR_VISION_CHECK, u"近视力检查"_s, 1,
             {u"1、请仔细观察E视标。\r\n2、使用语音或摇杆从左往右回答E视标开口方向。"_s}),
        TYPE(NRA_CHECK, u"负相对调节(NRA)"_s, 9, {clearOrBlurred}),
        TYPE(BCC_CHECK, u"调节反应(BCC)"_s, 10,
             {u"1、请仔细观察图像。\r\n2、使用摇杆左右推动选择答案，选择好后向上推动摇杆确定。"_s}),
        TYPE(PRA_CHECK, u"PRA检查"_s, 11, {clearOrBlurred}),
        TYPE(ADJUST_CHECK, u"调节灵敏度(Flipper)"_s, 13, {see}),
        TYPE(AMP_CHECK, u"调节幅度(AMP)"_s, 12, {see}),
        TYPE(SIMULTANEOUSVISION_CHECK, u"Worth-4点"_s, 2,
             {u"1、请仔细观察图像。\r\n2、用语音或者摇杆回答看到的物体个数。"_s}),
        TYPE(EYE_POS_CHECK, u"眼位"_s, 3,
             {u"1、请仔细观察图像。\r\n"
              u"2、水平眼位：使用摇杆左右移动线条与圆点重合后，向上推动摇杆确定。\r\n"
              u"   垂直眼位：使用摇杆上下移动线条与圆点重合后，向左推动摇杆确定。"_s}),
        TYPE(ACA_CHECK, u"调节性集合/调节(AC/A)"_s, 4,
             {u"1、请仔细观察图像。\r\n2、使用摇杆移动线条与圆点重合后，拨动摇杆向上确定。"_s}),
        TYPE(BLEND_CHECK, u"近融合(VA)"_s, 5,
             {// the break point alone; blur, break and recovery
              u"1、请仔细观察图像。\r\n2、当您看到图像变成两个的时候，请告诉医生或向上推动摇杆"
              u"(当模式为随机点立体图时请先回答E视标的开口方向)。"_s,
              u"1、请仔细观察图像。\r\n2、模糊点：当图像变模糊时，请告诉医生或向上推动摇杆；\r\n"
              u"破裂点：当图像变成两个时，请告诉医生或向上推动摇杆；\r\n"
              u"恢复点：当图像恢复为单个时，请告诉医生或向上推动摇杆。\r\n"
              u"3、当模式为随机点立体图时请先回答E视标的开口方向。"_s}),
        TYPE(STEREO_CHECK, u"随机点立体视(RDS)"_s, 6,
             {u"1、请仔细观察图像。\r\n2、E视标：用语音或摇杆回答图像中看到的E视标开口方向，"
              u"如看到的开口方向“向上”则回答向上或者向上推动摇杆。\r\n"
              u"3、图形：用语音或摇杆向左/向右选择图像中看到的图形，向上确定答案。"_s,
              u"1、请仔细观察图像。\r\n2、用语音或摇杆向左/向右选择图像中看到的图形，向上确定答案。"_s,
              u"1、请仔细观察图像。\r\n2、用语音或摇杆回答图像中看到的E字开口方向，"
              u"如看到的开口方向“向上”则回答向上或者向上推动摇杆。"_s}),
        TYPE(POLYACID_SENSITIVITY_CHECK, u"聚散灵敏度"_s, 7,
             {u"1、请仔细观察图像。\r\n2、当图像融合成一个时，使用语音或摇杆回答图中E视标的开口方向。"_s}),
        TYPE(TITMUSCHECK, u"Titmus立体视"_s, 8,
             {u"1、请仔细观察图像。\r\n2、根据文字提示使用语音回答或者推动摇杆，做出相应的操作。"_s}),
        TYPE(RDSCHECK, {}, 0, {}),
    };
    return all;
}

const GameType* gameType(quint32 type) {
    auto row = std::ranges::find(gameTypes(), type, &GameType::type);
    return row == gameTypes().end() ? nullptr : &*row;
}

QString gameTypeMember(quint32 type) {
    if (type == GAME_TYPE_ENUM::NONE) return u"NONE"_s;
    const GameType* row = gameType(type);
    return row ? row->member : QString::number(type);
}

const QList<TrainingGame>& trainingGames() {
    static const QStringList inTurn = {u"1、请仔细观察视标，用语音或者摇杆依次回答E视标开口方向。"_s};
    // Empty help passes the question on to the game type. The row of FOLLOW_TRAIN has a text; that
    // of ADJUST has none, so game E ends with the general sentence in GetDescribeStrs.
    static const QList<TrainingGame> all = {
        GAME(ADJUST, E, {}),
        GAME(ADJUST, MICE_EAT_COOKIES, inTurn),
        GAME(ADJUST, RINGTOSS, inTurn),
        GAME(ADJUST, SHOOT_TARGET, inTurn),
        GAME(ADJUST, SHOPPING, inTurn),
        GAME(ADJUST, BOMB_DISPOSAL_EXPERT, inTurn),
        GAME(ADJUST, CUBE, inTurn),
        GAME(ADJUST, MULE_SIMPLE_GAME, inTurn),
        GAME(ADJUST, MULE_DIFFICULT_GAME, inTurn),
        GAME(SIMULTANEOUSVISION, SIMULTANEOUSTRAINING,
             {u"1、使用摇杆左右移动图像，使E视标完整，向上推动摇杆确定。"_s}),
        GAME(SIMULTANEOUSVISION, RBDEINHIBITION,
             {u"1、请仔细观察图中被框选的图像。\r\n2、使用摇杆选择答案，选择好后向上推动摇杆确定。"_s}),
        GAME(SIMULTANEOUSVISION, SCANDOCOTOR,
             {u"1、请仔细观察上方的图像。\r\n"
              u"2、使用摇杆左右移动白框选择与上方图像一致的答案，向上拨动摇杆确认。"_s}),
        GAME(BLEND, IMAGEBLEND,
             {u"1、请仔细观察图像。\r\n"
              u"2、用语音或者摇杆回答您前面看到的图像与方框内哪个方位的图像一致。"_s}),
        GAME(BLEND, REDBLUE,
             {u"1、请仔细观察图像，当图像变成两个时，向上推动摇杆确定。"_s,
              u"1、使用摇杆向右移动图像，当图形变成两个时，向上推动摇杆确定。"_s}),
        GAME(FOLLOW_TRAIN, FOLLOW_TRAIN, {}),
        GAME(FOLLOW_TRAIN, EYE_FOLLOW_TRAIN,
             {u"1、仔细观察画面中的线条，将左侧的图片或文字与右侧对应的文字或数字正确连线。\r\n"
              u"2、使用语音或摇杆左右选择答案，确认无误后，用语音或摇杆向上提交选择。"_s}),
    };
    return all;
}

const TrainingGame* trainingGame(quint32 type, quint32 id) {
    // Type and id must both match: BLEND with id 1001 finds nothing, since that id is listed under
    // SIMULTANEOUSVISION.
    auto row = std::ranges::find_if(
        trainingGames(), [&](const TrainingGame& game) { return game.type == type && game.id == id; });
    return row == trainingGames().end() ? nullptr : &*row;
}
