// Where the points of a chart stand, and what they say.

#include "records/trends.h"

#include <gtest/gtest.h>

#include <QMap>

#include "platform/text.h"

namespace {

TEST(AxisMappers, GoStraightBetweenTheirBreakPoints) {
    // Each map pairs a value with the height its mapper must give, and values between two break
    // points show that the line there is straight. The heights needn't rise or fall steadily:
    // GetIndexByStere gives 0 at 2000, 0.25 at 1500 and 0 again at 1400.
    const std::pair<const AxisMapper&, QMap<int, float>> cases[] = {
        {GetIndexByVision, {{-1, 0}, {18, 4.5}, {40, 9}}},
        {GetIndexByVisionNew, {{0, 0}, {18, 1.5}, {49, 4}}},
        {GetIndexByBlend, {{-20, 20 / 3.f}, {9, 3}, {-46, 15}}},
        {GetIndexByBlendNew, {{-18, 2}, {55, 6}}},
        {GetIndexByStereOnScreen,
         {{1500, 1},
          {1400, 1},
          {1000, 1.5},
          {600, 2.5},
          {300, 3.5},
          {150, 4.5},
          {80, 5.5},
          {50, 6.5},
          {30, 7.5},
          {10, 8.5},
          {0, 9}}},
        {GetIndexByStere, {{2000, 0}, {1500, 0.25}, {1400, 0}, {1300, 0.75}, {1200, 1}, {150, 4.5}}},
        {GetIndexByStereNew,
         {{1400, 0}, {1300, 0.75}, {600, 2.5}, {250, 3.5}, {80, 4.5}, {40, 5.5}, {10, 6.5}}},
    };
    for (const auto& [mapper, heights] : cases)
        for (int value : heights.keys()) EXPECT_FLOAT_EQ(mapper(value), heights[value]) << value;
}

// "name: label at value, ..."
std::string pointsOf(const Trend& trend) {
    QStringList all;
    for (const TrendSeries& series : trend.series) {
        QStringList points;
        // Goes by the times of the trend, so a series needs a point for each of them, measured or
        // not.
        for (qsizetype i = 0; i < trend.times.size(); ++i)
            points += format(u"{0} at {1}", series.label(i), series.drawnValue(i));
        all += series.name + u": "_s + points.join(u", "_s);
    }
    return all.join(u"; "_s).toStdString();
}

TEST(Trends, TellWhatWasNotMeasuredFromAMeasurement) {
    QList<Model_cmd_peopleadjustlist_sucItem> facility(2);
    facility[0].set(1, 7, 100, 0, 1, 2);
    // 999 means not measured and is labelled "-", while the 0 above is a real reading.
    facility[1].set(1, 7, 200, 999, 1, 2);
    EXPECT_EQ(pointsOf(trendOf(facility)), "右眼: 0 at 0, - at 999");

    QList<Model_cmd_peopleronghelist_sucItem> fusion(2);
    // The fourth argument feeds 集合, the fifth 散开, which is drawn with its sign turned: 20 stands
    // at -20. An unmeasured value stands at 0.
    fusion[0].set(1, 7, 100, 999, 20);
    fusion[1].set(1, 7, 200, 14, 999);
    EXPECT_EQ(pointsOf(trendOf(fusion)), "集合: - at 0, 14 at 14; 散开: -20 at -20, - at 0");

    QList<Model_cmd_peoplelitishilist_sucItem> stereo;
    // Here 0 counts as unmeasured just as 999 does; both stand at 1200, while 1400 keeps its place
    // and is labelled 无.
    for (int seconds : {1400, 999, 0, 40}) stereo.emplaceBack().set(1, 7, 100, seconds);
    EXPECT_EQ(pointsOf(trendOf(stereo)), "立体视: 无 at 1400, - at 1200, - at 1200, 40 at 40");
}

}  // namespace
