/*
 * Converts lens powers to the words a device uses and back, and gives the texts the operator reads
 * about games, eyes and old lens records. A power is split into positions of the two wheels, which
 * are then packed: -3.25 becomes coarse 3 and fine 1, so 16 + 1 * 32 + 3 * 512 = 1584.
 * GetGlassDegree unpacks the word and adds the two powers again. The order of the wheel lists is
 * part of this format, as an entry's index is its wheel position.
 */
#include "patients/lenses.h"

#include <cmath>

#include "core/logger.h"
#include "patients/gametypes.h"
#include "patients/reportedvalues.h"
#include "patients/usermanager.h"

const QStringList SubGameConfig::G_GLASS_List =
    u"空 +2.0 -2.0 -3.0 -6.0 -9.0 -12.0 -15.0 -18.0 ±0.50柱镜 右红左蓝 黑"_s.split(u' ');
const QStringList SubGameConfig::D_GLASS_List =
    u"空 -0.25 -0.5 -0.75 -1.0 +1.75 +1.5 +1.25 +1.0 +0.75 +0.5 +0.25"_s.split(u' ');
// The space that ends the first literal keeps entries 11 and 12 apart; without it they would merge
// and the later indexes would shift.
const QStringList SubGameConfig::NRAPRA_GLASS_PARAM =
    u"遮挡 红蓝 <-1.25D +1.00D -1.25D +1.25D -1.50D +1.75D -2.00D +2.25D -2.50D -3.00D "
    u"<-1.25D <+1.25D <-1.50D +1.25D -1.50D +1.50D -1.75D +2.00D -2.25D +2.50D -2.75D >-3.00D"_s.split(u' ');

// Coarse position 11, the black one, with the fine wheel empty: 5648.
static constexpr quint32 occluderWord = 16 + 11 * 512;

// The power of a lens on a wheel: 0 for an empty place, NaN for the cross cylinder, the filter, the occluder
// and a place that doesn't exist.
static float power(const QString& lens) {
    if (lens == u"空") return 0;
    bool isNumber = false;
    float value = lens.toFloat(&isNumber);
    return isNumber ? value : NAN;
}

std::pair<quint32, quint32> SubGameConfig::GetGlassIndexTuple(const QString& degree) {
    constexpr quint32 count = 12;
    float wanted = power(degree);
    auto fits = [&](quint32 coarse, quint32 fine) {
        // Comparisons with NaN are false, so the cross cylinder, the filter and the occluder never
        // fit, and an unreadable power fits nothing.
        return std::abs(power(G_GLASS_List[coarse]) + power(D_GLASS_List[fine]) - wanted) < 0.000001f;
    };
    // One lens is preferred to a pair, first on the coarse wheel, then on the fine one.
    for (quint32 coarse = 0; coarse < count; ++coarse)
        if (fits(coarse, 0)) return {coarse, 0};
    for (quint32 fine = 0; fine < count; ++fine)
        if (fits(0, fine)) return {0, fine};
    // Pairs are tried from the highest coarse position down, so -1.5 becomes -3.0 with +1.5, {3,
    // 6}, and not -2.0 with +0.5. The test comes before the decrement, which lets the unsigned
    // counter pass through 0 and stop.
    for (quint32 coarse = count; coarse-- > 0;)
        for (quint32 fine = 0; fine < count; ++fine)
            if (fits(coarse, fine)) return {coarse, fine};
    Logger::LogError(u"GetGlassIndexTuple Error.degree:"_s + degree);
    return {NoPosition, NoPosition};
}

quint32 SubGameConfig::GetGlassIndexInt(QString degree) {
    degree.remove(QChar(u'D'), Qt::CaseInsensitive);
    if (degree == u"遮挡" || degree == u"黑" || degree.contains(u'红') || degree.contains(u'蓝'))
        return occluderWord;
    auto [coarse, fine] = GetGlassIndexTuple(degree);
    if (coarse != NoPosition) return 16 + fine * 32 + coarse * 512;
    Logger::LogError(format(u"GetGlassIndexInt gIndex:{0},dIndex:{1}", coarse, fine));
    return 0;
}

std::pair<quint32, quint32> SubGameConfig::GetGlassIndexTuple(quint32 degreeInt) {
    if (degreeInt > 15) return {degreeInt >> 9 & 15, degreeInt >> 5 & 15};
    // The old names can't be read as powers, so that these words stand for no lens.
    Logger::LogError(format(u"这是传了个老数据过来了？{0}", degreeInt));
    Logger::LogError(
        format(u"GetGlassIndexTuple degreeInt:{0},oldVString:{1}", degreeInt, NRAPRA_GLASS_PARAM[degreeInt]));
    return {0, 0};
}

QString SubGameConfig::GetGlassDegree(quint32 degreeInt) {
    auto [coarse, fine] = GetGlassIndexTuple(degreeInt);
    QString coarseLens = G_GLASS_List.value(coarse), fineLens = D_GLASS_List.value(fine);
    if (coarseLens == u"黑") return coarseLens;
    // Both are counted as an empty place, so the fine lens alone gives the result.
    if (coarseLens == u"右红左蓝" || coarseLens == u"±0.50柱镜") coarseLens = u"空"_s;
    float sum = power(coarseLens) + power(fineLens);
    // Positions 12 to 15 fit into four bits but have no list entry; their power is NaN, and the
    // word itself is shown.
    if (!std::isnan(sum)) return QString::number(sum, 'f', 2);
    Logger::LogError(format(u"gGlassValue:{0},dGlassValue:{1}", coarseLens, fineLens));
    return QString::number(degreeInt);
}

QString SubGameConfig::GetGameTypeName(quint32 type) {
    const GameType* row = gameType(type);
    return row && !row->name.isEmpty() ? row->name : gameTypeMember(type);
}

QString SubGameConfig::GetDescribeStrs(quint32 type, quint32 gameId, quint32 sort) {
    // Near fusion has another text when three points are recorded instead of one.
    if (type == GAME_TYPE_ENUM::BLEND_CHECK) sort = UserManager::Fuzzypoint == allFusionPoints;
    const TrainingGame* game = trainingGame(type, gameId);
    const GameType* row = gameType(type);
    if (game && !game->help.isEmpty()) return textOrLast(game->help, sort);
    if (row && !row->help.isEmpty()) return textOrLast(row->help, sort);
    return u"1、请仔细观察视标，用语音或者摇杆回答E视标的方向。"_s;
}

quint32 SubGameConfig::GetAdjustRealMotorIndex(quint32 index) {
    if (index == 0) return 0;
    // 1, 2 and 3 become 3, 5 and 7.
    if (index <= 3) return 1 + 2 * index;
    Logger::LogError(format(u"GetAdjustRealMotorIndex error index:{0}", index));
    return 0;
}

QString SubGameConfig::GetEye(EYES_DONOT yb) {
    return QStringList{u"None"_s, u"左眼"_s, u"右眼"_s, u"双眼"_s}.value(static_cast<int>(yb), u"None"_s);
}

static QString oldLens(quint32 value, bool isNeedArrow, const QList<quint32>& withArrow) {
    if (value == notMeasured) return u"-"_s;
    QString lens = SubGameConfig::NRAPRA_GLASS_PARAM.value(value, u"-"_s);
    return isNeedArrow && withArrow.contains(value) ? lens + u'↓' : lens;
}

QString SubGameConfig::GetNRAContent(quint32 nra, bool isNeedArrow) {
    return oldLens(nra, isNeedArrow, {3, 5, 13, 15, 17});
}

// NRA and PRA share one table and differ in the values that get an arrow: 7, +1.75D, has one here
// but not there.
QString SubGameConfig::GetPRAContent(quint32 pra, bool isNeedArrow) {
    return oldLens(pra, isNeedArrow, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 12, 14, 16, 18});
}
