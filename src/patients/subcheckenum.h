/*
 * Numbers the checks and gives their Chinese names and icon paths in two lists that are indexed by
 * the same number. The three have to change together: a check added in one place and not in the
 * others shifts or lacks its name or icon.
 */
#pragma once

#include <QStringList>

#include "platform/text.h"

// The checks that an examination can consist of. A check's game type is its number plus 2000.
struct SubCheckEnum {
    // The values follow from the order, so NearVision is 1 with game type 2001, and TitmusCheck is
    // 13 with 2013. Inserting a check in the middle would renumber all that come after it, and
    // with them their game types; a new one belongs at the end.
    enum CHECK_TYPE : quint32 {
        None,
        NearVision,
        NRA,
        BCC,
        PRA,
        AdjustCheck,
        AMP,
        SimultaneouslyCheck,
        EyePosCheck,
        ACA,
        NearFusionCheck,
        // Its displayed name contains RDS, but it is number 11 and not the enumerator RDS below.
        NearStereopsisCheck,
        PolyacidSensitivity,
        TitmusCheck,
        // Number 14 lies past the end of both lists, whose last index is 13, so look it up with
        // value() and not with at() or [].
        RDS,  // nobody chooses it: it has neither name nor icon
    };

    // By number
    static inline const QStringList CHECK_TYPE_NAME = {u"无"_s,
                                                       u"近视力"_s,
                                                       u"负相对调节(NRA)"_s,
                                                       u"调节反应(BCC)"_s,
                                                       u"正相对调节(PRA)"_s,
                                                       u"调节灵敏度(Flipper)"_s,
                                                       u"调节幅度(AMP)"_s,
                                                       u"Worth-4点"_s,
                                                       u"眼位"_s,
                                                       u"调节性集合/调节(AC/A)"_s,
                                                       u"近融合(VA)"_s,
                                                       u"随机点立体视(RDS)"_s,
                                                       u"聚散灵敏度"_s,
                                                       u"Titmus立体视"_s};
    // The empty first entry stands for None and keeps the other icons at their numbers.
    static inline const QStringList CHECK_TYPE_ICON = {{},
                                                       u"Texture/CheckChoise/jinshili"_s,
                                                       u"Texture/CheckChoise/NRA"_s,
                                                       u"Texture/CheckChoise/tiaojiefanyin"_s,
                                                       u"Texture/CheckChoise/PRA"_s,
                                                       u"Texture/CheckChoise/tiaojielinmindu"_s,
                                                       u"Texture/CheckChoise/AMP"_s,
                                                       u"Texture/CheckChoise/worthsidian"_s,
                                                       u"Texture/CheckChoise/jinyanwei"_s,
                                                       u"Texture/CheckChoise/AC"_s,
                                                       u"Texture/CheckChoise/jinronghe"_s,
                                                       u"Texture/CheckChoise/jinliti"_s,
                                                       u"Texture/CheckChoise/jusanlinmindu"_s,
                                                       u"Texture/CheckChoise/Titmus"_s};
};
