/*
 * Defines the option tables that stored indexes are looked up in, the key checks of the screens
 * and the parser of training parameters. Tables that build on another one in this file stand below
 * it, because such objects are initialised from top to bottom. The report order is taken from the
 * rows of gameTypes(), so a new examination gets its place there and not here.
 */
#include "patients/gameconfig.h"

#include "core/json.h"
#include "core/logger.h"
#include "patients/gametypes.h"
#include "platform/keys.h"

// 0mm, 0.5mm, 1mm ...
static QStringList halfMillimetres(int count) {
    // The index counts steps of half a millimetre: index 26, the last of PD_LIST, is 13mm, and
    // index 80, the last of JAW_SUPPORT_LIST, is 40mm.
    QStringList list;
    for (int i = 0; i < count; ++i) list += format(u"{0}mm", i * 0.5);
    return list;
}

static QMap<quint32, int> reportOrder() {
    QMap<quint32, int> order;
    // Types with order 0 get no entry, so a lookup has to expect a missing key.
    for (const GameType& game : gameTypes())
        if (game.order) order[game.type] = game.order;
    return order;
}

const QStringList GameConfig::VISION_CARD_LIST = {
    u"1.0"_s,  u"0.8"_s, u"0.6(20/30)"_s, u"0.5(20/40)"_s, u"0.4(20/50)"_s, u"0.3"_s,
    u"0.25"_s, u"0.2"_s, u"0.15"_s,       u"0.12"_s,       u"0.1"_s};
// Appending keeps indexes 0 to 10 the same in both tables; 11 and 12 exist only in the longer one.
const QStringList GameConfig::VISION_CARD_LIST_NEW = VISION_CARD_LIST + QStringList{u"0.03"_s, u"0.01"_s};

const QStringList GameConfig::ADJUST_POSITION_GLASS_LIST = u"+0.5 +1.00 +1.50 +2.0 +2.5 +3.0"_s.split(u' ');
const QStringList GameConfig::ADJUST_NEGATIVE_GLASS_LIST =
    u"-0.5 -1.00 -1.50 -2.0 -2.5 -3.0 -3.5 -4.0 -4.5 -5.0 -5.5 -6.0"_s.split(u' ');
const QStringList GameConfig::READ_POSITION_GLASS_LIST = u"+0.5 +1.0 +1.5 +2.0 +2.5"_s.split(u' ');
const QStringList GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE =
    u"-0.5 -1.0 -1.5 -2.0 -2.5 -3.0 -3.5 -4.0 -4.5 -5.0 -5.5 -6.0 -6.5 -7.0 -7.5 -8.0 -8.5"_s.split(u' ');
// The first 16 entries end at -8.0; -8.5, at index 16, stays out.
const QStringList GameConfig::READ_NEGATIVE_GLASS_LIST = READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE.first(16);

const QStringList GameConfig::TRAINING_TIME_LIST = u"5分钟 10分钟 15分钟 20分钟 25分钟 30分钟"_s.split(u' ');
const QStringList GameConfig::PD_LIST = halfMillimetres(27);
const QStringList GameConfig::JAW_SUPPORT_LIST = halfMillimetres(81);
const QStringList GameConfig::GRASS_LEFT_LIST =
    u"遮挡片 偏光片 +1.50D -1.50D +2.00D -2.00D +2.50D -2.50D"_s.split(u' ');
const QStringList GameConfig::GRASS_RIGHT_LIST = GRASS_LEFT_LIST;

const QMap<quint32, int> GameConfig::CHECK_SORT = reportOrder();

const QString GameConfig::APK_A = u"apkA"_s;
const QString GameConfig::APK_B = u"apkB"_s;
const QString GameConfig::APK_C = u"firmwareC"_s;
const QString GameConfig::CONFIGURATION_NAME = u"Configuration.scf"_s;
const QString GameConfig::LOG_B = u"TolvaneB_log.log"_s;

// value() covers a negative index and one past the end: 11 gives 未知 here, while the longer table
// has 0.03 there.
QString GameConfig::GetVisionCardStr(int param) { return VISION_CARD_LIST.value(param, u"未知"_s); }

QString GameConfig::GetVisionCardStr_New(int param) { return VISION_CARD_LIST_NEW.value(param, u"未知"_s); }

bool GameConfig::IsUpArrowKeyUp() { return keyReleased(Qt::Key_W) || keyReleased(Qt::Key_Up); }
bool GameConfig::IsDownArrowKeyUp() { return keyReleased(Qt::Key_S) || keyReleased(Qt::Key_Down); }
bool GameConfig::IsLeftArrowKeyUp() { return keyReleased(Qt::Key_A) || keyReleased(Qt::Key_Left); }
bool GameConfig::IsRightArrowKeyUp() { return keyReleased(Qt::Key_D) || keyReleased(Qt::Key_Right); }

TrainingParametersData& TrainingParametersData::Paraser(const QString& json) {
    Logger::Log(u"TrainingParametersData Paraser json:"_s + json);
    fromJsonText(*this, json.toUtf8());
    Logger::Log(
        format(u"CurVisionCardSizeParameter:{0},CurJawSupportParameter:{1},CurPDParameter:{2},"
               u"CurGrassLeftParameter:{3},CurGrassRightParameter:{4}",
               CurVisionCardSizeParameter, CurJawSupportParameter, CurPDParameter, CurGrassLeftParameter,
               CurGrassRightParameter));
    return *this;
}
