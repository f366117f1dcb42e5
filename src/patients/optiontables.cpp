#include "patients/optiontables.h"

#include "patients/gametypes.h"

QStringList GameConfig::halfMillimetres(int count) {
    QStringList list;
    for (int i = 0; i < count; ++i) list += format(u"{0}mm", i * 0.5);
    return list;
}

QMap<quint32, int> GameConfig::reportOrder() {
    QMap<quint32, int> order;
    for (const GameType& game : gameTypes())
        if (game.order) order[game.type] = game.order;
    return order;
}

QString GameConfig::GetVisionCardStr(int param) { return VISION_CARD_LIST.value(param, u"未知"_s); }

QString GameConfig::GetVisionCardStr_New(int param) { return VISION_CARD_LIST_NEW.value(param, u"未知"_s); }
