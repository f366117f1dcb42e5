#include "platform/pictures.h"

#include <gtest/gtest.h>

#include <QDir>

#include "platform/bundles.h"
#include "platform/drawings.h"
#include "platform/text.h"

namespace {

int drawn = 0;

Drawn square(const QStringList& parts) {
    ++drawn;
    return {{40, 20}, format(u"<rect width='40' height='20' fill='{0}'/>", parts[0])};
}

TEST(Pictures, AreFilesOrElseDrawnOnceFromTheirPath) {
    static const Drawing drawings[] = {{"Square/(red|blue)", square}, {"Icon/.*", square}};
    addDrawings(drawings);

    EXPECT_EQ(pictureOf(u"Square/blue"_s, {8, 4}).pixelColor(2, 2), Qt::blue);
    EXPECT_EQ(pictureOf(u"Square/blue"_s, {8, 4}).size(), QSize(8, 4));
    EXPECT_EQ(pictureOf(u"Icon/left?red"_s).size(), QSize(24, 24));
    EXPECT_EQ(drawn, 1);
    EXPECT_EQ(pictureSizeOf(u"Square/red"_s), QSizeF(40, 20));
    EXPECT_FALSE(hasPicture(u"Square/redder"_s));
    EXPECT_FALSE(hasPicture(u"Texture/../Icon/left"_s));
}

TEST(Pictures, OfTwoColoursGetTheShadesBetweenThemWhenTheyAreScaled) {
    QImage stripes(64, 64, QImage::Format_Mono);
    for (int x = 0; x < 64; ++x)
        for (int y = 0; y < 64; ++y) stripes.setPixel(x, y, x % 2);
    ASSERT_TRUE(QDir().mkpath(Bundles::folder() + u"/Texture"_s));
    ASSERT_TRUE(stripes.save(Bundles::folder() + u"/Texture/stripes.png"_s));

    const int shade = qGray(pictureOf(u"Texture/stripes"_s, {16, 16}).pixel(8, 8));
    EXPECT_TRUE(shade > 100 && shade < 155) << shade;
}

}  // namespace
