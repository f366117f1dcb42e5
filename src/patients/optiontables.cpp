/*
 * Computes the option tables that the header doesn't write out, turns stored indexes into texts,
 * joins the arrow keys with W, S, A and D, and reads a set of chosen indexes from JSON.
 */
#include "patients/optiontables.h"

#include "core/logger.h"
#include "core/records/json.h"
#include "patients/gametypes.h"
#include "platform/keyboard.h"

QStringList GameConfig::halfMillimetres(int count) {
    // The index counts half millimetres from 0, so PD_LIST with 27 entries ends at 13mm and
    // JAW_SUPPORT_LIST with 81 at 40mm.
    QStringList list;
    for (int i = 0; i < count; ++i) list += format(u"{0}mm", i * 0.5);
    return list;
}

QMap<quint32, int> GameConfig::reportOrder() {
    // CHECK_SORT is filled from here during static initialisation, so gameTypes() has to work that
    // early. A game with order 0 gets no entry.
    QMap<quint32, int> order;
    for (const GameType& game : gameTypes())
        if (game.order) order[game.type] = game.order;
    return order;
}

QString GameConfig::GetVisionCardStr(int param) { return VISION_CARD_LIST.value(param, u"未知"_s); }

// Index 11 gives 0.03 and 12 gives 0.01, where GetVisionCardStr already falls back to the text for
// unknown.
QString GameConfig::GetVisionCardStr_New(int param) { return VISION_CARD_LIST_NEW.value(param, u"未知"_s); }

bool GameConfig::IsUpArrowKeyUp() { return wasKeyReleased(Qt::Key_W) || wasKeyReleased(Qt::Key_Up); }
bool GameConfig::IsDownArrowKeyUp() { return wasKeyReleased(Qt::Key_S) || wasKeyReleased(Qt::Key_Down); }
bool GameConfig::IsLeftArrowKeyUp() { return wasKeyReleased(Qt::Key_A) || wasKeyReleased(Qt::Key_Left); }
bool GameConfig::IsRightArrowKeyUp() { return wasKeyReleased(Qt::Key_D) || wasKeyReleased(Qt::Key_Right); }

TrainingParametersData& TrainingParametersData::Paraser(const QString& json) {
    Logger::Log(u"TrainingParametersData Paraser json:"_s + json);
    *this = {};
    fromJsonText(*this, json.toUtf8());
    Logger::Log(format(u"CurVisionCardSizeParameter:{0},CurJawSupportParameter:{1},",
                       CurVisionCardSizeParameter, CurJawSupportParameter) +
                format(u"CurPDParameter:{0},CurGrassLeftParameter:{1},CurGrassRightParameter:{2}",
                       CurPDParameter, CurGrassLeftParameter, CurGrassRightParameter));
    return *this;
}
