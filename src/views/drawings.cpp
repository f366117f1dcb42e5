/*
 * Pictures are made from code when a texture path matches one of the patterns in the table at the
 * end. The text captured by the pattern goes to the function beside it, which picks shape, size
 * and colour from it. Most of these functions return SVG markup with a size; the random dots are
 * painted pixel by pixel. addViewDrawings() hands the whole table to the platform.
 */
#include "views/drawings.h"

#include <QPainter>
#include <QPainterPath>
#include <QTransform>
#include <random>

#include "views/optotypes.h"

namespace {

// Anything but "red" becomes blue. The patterns let only the two colours through, except for
// random dots, which deal with black and an empty colour before they call this.
QString tint(const QString& half) { return filterColour(half == u"red"_s); }

// The E opens to the right.
Drawn optotype(double side, const QString& colour) {
    // The outline lies on a grid of 5 by 5, with bars and gaps one unit thick. A side of 110 gives
    // a scale of 22, and so bars of 22.
    return {{side, side},
            format(u"<path transform='scale({0})' d='M0 0H5V1H1V2H5V3H1V4H5V5H0Z' fill='{1}'/>", side / 5,
                   colour)};
}

// Not to scale: the operator has to make out the smallest, too.
Drawn chartE(const QStringList& parts) {
    // The first part is the digit before the point, the second the decimals, without their
    // underscores: "0" and "1_2" become 0.12.
    double acuity = (parts[0] + u'.' + QString(parts[1]).remove(u'_')).toDouble();
    // The side shrinks with the root of the acuity: 0.1 gives 150, 0.4 gives 75 and 1.0 gives 45.
    // Rounding before the factor of 5 keeps each bar a whole number wide. The lower limit of 0.01
    // prevents a division by zero for "0_0", which gets a side of 475.
    return optotype(5 * std::round(30 * std::sqrt(0.1 / std::max(acuity, 0.01))), u"white"_s);
}

// Around the middle of a square of 100.
QPainterPath figureOf(const QString& name) {
    QPainterPath figure;
    // The bars of the cross and of the E overlap. Under Qt's default odd-even rule the overlaps
    // would be holes.
    figure.setFillRule(Qt::WindingFill);
    if (name == u"shizijia"_s) {
        figure.addRect(-30, -9, 60, 18);
        figure.addRect(-9, -30, 18, 60);
    } else if (name == u"yuan"_s) {
        figure.addEllipse(-28, -28, 56, 56);
    } else if (name == u"fangkuai"_s) {
        figure.addRect(-25, -25, 50, 50);
    } else if (name == u"sanjiaoxing"_s) {
        figure.addPolygon(QList<QPointF>{{0, -30}, {32, 25}, {-32, 25}});
    } else {
        // Reached by E1 to E4. Three bars and two gaps of 12 each fill the height from -30 to 30.
        figure.addRect(-30, -30, 12, 60);
        for (int top : {-30, -6, 18}) figure.addRect(-30, top, 60, 12);
        // The digit after the E is the direction. With y pointing down, a positive angle turns
        // clockwise in Qt, hence the minus.
        return QTransform().rotate(-turnOfDirection(name.sliced(1).toInt())).map(figure);
    }
    return figure;
}

// A patient sees the figure by its depth. For the operator its dots are denser and brighter.
Drawn randomDots(const QStringList& parts) {
    constexpr int count = 100;
    // The colour is optional in the path; without it parts[1] is empty and the picture counts as
    // black.
    bool isBlack = parts[1].isEmpty() || parts[1] == u"black"_s;
    QRgb bright = isBlack ? qRgb(0, 0, 0) : QColor(tint(parts[1])).rgb();
    // Around a black figure nothing is painted. Otherwise the surrounding dots have the same
    // colour with an alpha of 0x60, 96 of 255.
    QRgb faint = isBlack ? 0 : (bright & 0xFFFFFF) | 0x60000000;
    // The seed is the length of the colour's name, 3 for red and 4 for blue. A picture thus comes
    // out the same each time, while the two colours get different noise.
    std::mt19937 random(static_cast<unsigned>(parts[1].size()));
    QImage dots(count, count, QImage::Format_ARGB32);
    // A new QImage holds undefined pixels, and the loop below takes any pixel that isn't 0 for a
    // part of the figure.
    dots.fill(0);
    // The painter is a temporary, so it has finished before the loop touches the pixels. The
    // figure is built around the origin and moved to the middle, 50 and 50.
    QPainter(&dots).fillPath(figureOf(parts[0]).translated(count / 2, count / 2), Qt::black);
    for (int y = 0; y < count; ++y) {
        for (int x = 0; x < count; ++x) {
            // Mask and result share one image, so the pixel has to be read before it is
            // overwritten.
            bool isIn = dots.pixel(x, y) != 0;
            // About 62 of 100 places get a dot inside the figure and 28 outside. A black figure is
            // filled without gaps.
            bool isDot = isBlack || random() % 100 < (isIn ? 62 : 28);
            dots.setPixel(x, y, !isDot ? 0 : isIn ? bright : faint);
        }
    }
    // The 100 dots of a row spread over 600, so each is 6 wide.
    return {.size = {600, 600}, .pixels = dots.convertedTo(QImage::Format_ARGB32_Premultiplied)};
}

// Each figure has one colour, {0}. What is cut out of it has the colour of the stage, {1}.
Drawn titmusFigure(const QStringList& parts) {
    static const QHash<QString, QString> figures = {
        {u"cat"_s,
         u"<path d='M14 8l25 18h22l25-18 3 46c0 24-17 36-39 36S11 78 11 54z'/>"
         u"<g fill='{1}'><ellipse cx='35' cy='52' rx='5' ry='7'/><ellipse cx='65' cy='52' rx='5' ry='7'/>"
         u"<path d='M45 64h10l-5 7z'/></g>"
         u"<path d='M34 68L14 64M34 73l-17 4M66 68l20-4M66 73l17 4' stroke='{1}' stroke-width='2'/>"_s},
        {u"chicken"_s,
         u"<circle cx='66' cy='30' r='15'/><circle cx='60' cy='13' r='5'/><circle cx='69' cy='11' r='6'/>"
         u"<path d='M79 25l16 6-16 7zM6 28c16 2 20 20 46 14l28-6c8 26-8 44-32 44S10 60 6 28z'/>"
         u"<path d='M42 78v16h-8M56 78v16h8' fill='none' stroke='{0}' stroke-width='4'/>"
         u"<circle cx='69' cy='28' r='3' fill='{1}'/>"
         u"<path d='M32 56q14 16 30 2' fill='none' stroke='{1}' stroke-width='3'/>"_s},
        {u"monkey"_s,
         u"<circle cx='50' cy='50' r='36'/><circle cx='13' cy='48' r='12'/><circle cx='87' cy='48' r='12'/>"
         u"<g fill='{1}'><circle cx='39' cy='44' r='13'/><circle cx='61' cy='44' r='13'/>"
         u"<ellipse cx='50' cy='64' rx='22' ry='16'/><circle cx='10' cy='48' r='5'/><circle cx='90' cy='48' "
         u"r='5'/>"
         u"</g><circle cx='40' cy='44' r='4'/><circle cx='60' cy='44' r='4'/>"
         u"<path d='M39 65q11 11 22 0M46 57h2M52 57h2' fill='none' stroke='{0}' stroke-width='3'/>"_s},
        {u"rabbit"_s,
         u"<ellipse cx='36' cy='26' rx='10' ry='25'/><ellipse cx='64' cy='26' rx='10' ry='25'/>"
         u"<ellipse cx='50' cy='70' rx='31' ry='27'/>"
         u"<g fill='{1}'><ellipse cx='36' cy='25' rx='3.5' ry='15'/><ellipse cx='64' cy='25' rx='3.5' "
         u"ry='15'/>"
         u"<circle cx='38' cy='65' r='4'/><circle cx='62' cy='65' r='4'/><path d='M45 74h10l-5 6zM46 83h8v7h-8z'/></g>"_s},
        {u"squirrel"_s,
         u"<path d='M52 92C92 96 92 66 80 48 72 34 88 26 97 34 98 4 52 0 52 32c0 16 18 26 12 44z'/>"
         u"<ellipse cx='42' cy='68' rx='18' ry='24'/><ellipse cx='28' cy='38' rx='18' ry='13'/>"
         u"<path d='M30 28l6-16 7 20zM20 86h30v8H20zM12 58h20v7H12z'/><circle cx='12' cy='57' r='7'/>"
         u"<circle cx='25' cy='35' r='3' fill='{1}'/>"_s},
        {u"fly"_s,
         u"<g opacity='.55'><path d='M46 38C20 36 2 62 8 78c14 6 36-14 38-40zM54 38c26-2 44 24 38 40-14 "
         u"6-36-14-38-40z'/>"
         u"</g><ellipse cx='50' cy='64' rx='10' ry='21'/><ellipse cx='50' cy='37' rx='11' ry='12'/>"
         u"<circle cx='44' cy='19' r='6.5'/><circle cx='56' cy='19' r='6.5'/>"
         u"<path d='M41 31l-11-7-3-13M59 31l11-7 3-13M40 38l-16-3-9 6M60 38l16-3 9 6M42 66l-8 14-1 13M58 "
         u"66l8 14 1 13'"
         u" fill='none' stroke='{0}' stroke-width='1.6'/>"
         u"<path d='M40 58h20M40 66h20M41 74h18' stroke='{1}' stroke-width='1.4'/>"_s},
        {u"ring"_s, u"<circle cx='50' cy='50' r='40' fill='none' stroke='{0}' stroke-width='12'/>"_s},
    };
    // The group passes its fill on to shapes that have none of their own. The figure is joined in
    // before formatting, so that its own placeholders are replaced too. A name added to the
    // pattern needs an entry above, or the picture stays empty.
    return {{100, 100},
            format(u"<g fill='{0}'>"_s + figures[parts[0]] + u"</g>"_s, tint(parts[1]), stageColour)};
}

// Only capturing groups count as parts, from index 0. A new group placed before an existing one
// would shift the indexes that the functions use.
const Drawing drawings[] = {
    {"Texture/Common/E/([01])_([0-9_]{1,3})", chartE},
    {"Texture/Sensitivity/E_(red|blue)",
     [](const QStringList& parts) { return optotype(110, tint(parts[0])); }},
    {"Texture/(?:Stereo|Sensitivity)/(?:CheckStereo)?RandomPoint/(E[1-4]|shizijia|yuan|fangkuai|sanjiaoxing)"
     "(?:_(black|red|blue))?",
     randomDots},
    {"Texture/Titmus/(cat|chicken|monkey|rabbit|squirrel|fly|ring)_(red|blue)", titmusFigure},
    {"UI/Textures/EyePos/(red|blue)_point",
     [](const QStringList& parts) -> Drawn {
         return {{64, 64}, format(u"<circle cx='32' cy='32' r='32' fill='{0}'/>", tint(parts[0]))};
     }},
    {"UI/Textures/EyePos/(red|blue)_line",
     [](const QStringList& parts) -> Drawn {
         // The corner radius is half the width, which makes both ends half circles.
         return {{16, 720}, format(u"<rect width='16' height='720' rx='8' fill='{0}'/>", tint(parts[0]))};
     }},
};

}  // namespace

void addViewDrawings() { addDrawings(drawings); }
