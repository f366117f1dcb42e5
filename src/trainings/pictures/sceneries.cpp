/*
 * Composes the backdrops of the games as SVG from rectangles, paths and the named figures. Small
 * helpers return fragments, and scenery() puts them on a sky of 1200 by 912. What comes later in
 * the joined text is painted over what came before, so the order of the additions is the order of
 * depth.
 */
#include "trainings/pictures/sceneries.h"

#include "platform/text.h"
#include "trainings/pictures/figures.h"

namespace {

constexpr int width = 1200, height = 912;

QString box(int x, int y, int wide, int high, const char* colour, int radius = 0) {
    return format(u"<rect x='{0}' y='{1}' width='{2}' height='{3}' rx='{4}' fill='{5}'/>", x, y, wide, high,
                  radius, colour);
}

QString shape(const char* outline, const char* colour) {
    return format(u"<path d='{0}' fill='{1}'/>", outline, colour);
}

// The large box is rounded like the sky so that the lower corners coincide; the strip of 20 over
// its top covers the upper curves of 16 and leaves a straight edge.
QString floorFrom(int y, const char* colour) {
    return box(0, y, width, height - y, colour, 16) + box(0, y, width, 20, colour);
}

QString faint(const QString& shapes, double opacity) {
    return format(u"<g opacity='{0}'>{1}</g>", opacity, shapes);
}

Drawn scenery(const char* sky, const QString& shapes) {
    return {QSizeF(width, height), box(0, 0, width, height, sky, 16) + shapes};
}

// The places are scattered by remainders, not by chance, so the sky is the same each time. Star 1
// lands at 451, 147 with side 17; sides can be 10, 17 or 24, and with x at most 1159 no star
// crosses the right edge.
QString starrySky() {
    QString stars;
    for (int i = 1; i <= 22; ++i)
        stars += figureAt(u"star"_s, 20 + i * 431 % 1140, 80 + i * i * 67 % 440, 10 + i % 3 * 7);
    return faint(stars, 0.55) + figureAt(u"moon"_s, 1050, 40, 110);
}

}  // namespace

Drawn kitchenScenery() {
    QString wall;
    for (int x = 30; x < width; x += 120) wall += box(x, 0, 60, 720, "#1B2D48");
    QString mouse =
        u"<path d='M190 760Q60 790 70 690' fill='none' stroke='#FDC5CB' stroke-width='12' "
        u"stroke-linecap='round'/>"
        "<ellipse cx='260' cy='720' rx='88' ry='92' fill='#98A2B3'/>"
        "<ellipse cx='260' cy='740' rx='52' ry='60' fill='#E4E7EC'/>"_s +
        box(180, 792, 66, 28, "#FDC5CB", 14) + box(274, 792, 66, 28, "#FDC5CB", 14) +
        figureAt(u"mouse"_s, 130, 450, 260);
    // The board along the wall covers the seam at 720, and the dark hole is painted after it so
    // that it cuts through the board down to 724.
    return scenery("#16263E", wall + floorFrom(720, "#5A3E2B") + box(0, 700, width, 24, "#7A5638") +
                                  shape("M50 724V580A110 110 0 0 1 270 580V724Z", "#0A1220") +
                                  u"<ellipse cx='740' cy='748' rx='290' ry='50' fill='#B2DDFF'/>"
                                  "<ellipse cx='740' cy='742' rx='220' ry='32' fill='#E0F2FE'/>"_s +
                                  mouse + figureAt(u"cheese"_s, 1030, 770, 130));
}

Drawn fairScenery() {
    QString awning;
    // Twelve strips of 100 fill the width of 1200 exactly, in alternating colours.
    for (int i = 0; i < 12; ++i)
        awning += format(u"<path d='M{0} 76h100v50a50 44 0 0 1-100 0Z' fill='{1}'/>", i * 100,
                         i % 2 ? "#FFF6E5" : "#F04438");
    QString others = figureAt(u"duck"_s, 60, 560, 140) + figureAt(u"car"_s, 220, 586, 140) +
                     figureAt(u"icecream"_s, 850, 552, 140) + figureAt(u"penguin"_s, 1000, 552, 140);
    // A ring lying on the ground is an ellipse a quarter as high as wide. The division is between
    // integers, so radius 90 gives 22.
    auto ring = [](int x, int y, int radius, const char* colour) {
        return format(
            u"<ellipse cx='{0}' cy='{1}' rx='{2}' ry='{3}' fill='none' stroke='{4}' stroke-width='14'/>", x,
            y, radius, radius / 4, colour);
    };
    return scenery("#1D2447", awning + floorFrom(680, "#1F5C4B") + faint(others, 0.45) +
                                  ring(600, 756, 200, "#FDD835") + ring(170, 830, 90, "#F670A0") +
                                  ring(1030, 830, 90, "#53B1FD"));
}

Drawn meadowScenery() {
    return scenery("#14284B",
                   starrySky() + shape("M0 660Q220 500 520 640T1200 580V760H0Z", "#1B4D4A") +
                       floorFrom(740, "#1F6B48") +
                       faint(figureAt(u"tree"_s, 20, 520, 250) + figureAt(u"tree"_s, 970, 560, 200), 0.8) +
                       figureAt(u"flower"_s, 220, 780, 80) + figureAt(u"flower #84CAFF"_s, 930, 800, 80));
}

Drawn vaultScenery() {
    QString bricks, warning = box(0, 852, width, 28, "#FAC515");
    // Odd rows start at -80, half a brick to the left, which staggers the joints. The last row
    // ends at 80 + 9 * 76 + 68 = 832, above the warning strip at 852.
    for (int row = 0; row < 10; ++row)
        for (int x = row % 2 * -80; x < width; x += 160)
            bricks += box(x + 4, 80 + row * 76, 152, 68, "#18273D", 8);
    // Each slanted stripe is 40 wide in steps of 80 and climbs the 28 of the strip; the last one
    // ends at 1188, inside the picture.
    for (int x = 0; x < width; x += 80)
        warning += format(u"<path d='M{0} 880l28-28h40l-28 28Z' fill='#26303F'/>", x);
    return scenery("#111E31", bricks + warning);
}

Drawn nightScenery() { return scenery("#1A2150", starrySky() + floorFrom(846, "#2B3672")); }

// The stock must not be empty, because its size is the divisor that picks the goods.
Drawn shopScenery(const QStringList& stock) {
    QString shelves, goods;
    int next = 0;
    for (int x : {40, 840}) {
        shelves += box(x, 96, 320, 480, "#1D304D", 12);
        // Boards at 236, 396 and 556 on two cabinets with three goods each make 18 places. The
        // counter runs on across both cabinets and wraps, so 15 kinds of fruit fill them with the
        // first three repeated, while only the first 18 of 24 snacks appear.
        for (int y = 236; y < 576; y += 160) {
            shelves += box(x, y, 320, 20, "#7A5638", 6);
            for (int i = 0; i < 3; ++i)
                goods += figureAt(stock[next++ % stock.size()], x + 12 + i * 102, y - 90, 92);
        }
    }
    return scenery("#14233A", floorFrom(760, "#7C8FB0") + shelves + faint(goods, 0.6));
}
