// The drawn pictures of the trainings for both eyes together.

#include "platform/text.h"
#include "trainings/pictures/silhouettes.h"
#include "trainings/visionviews.h"
#include "views/drawings.h"
#include "views/optotypes.h"

namespace {

// The ground of the black pictures and of those in a thing's own colour. Shapes in a filter colour
// are cut out against stageColour instead, so ink and ground have to be chosen together.
const QString paper = u"white"_s, black = u"#1D2939"_s;

// Shapes in a square of 100, as a picture of that side.
Drawn square(double side, const QString& shapes) {
    // The shapes keep their 100 units and the group scales them: for a side of 480 the factor is
    // 4.8, so a stroke of 3 units becomes 14.4 wide.
    return {{side, side}, format(u"<g transform='scale({0})'>{1}</g>", side / 100, shapes)};
}

// The shift keeps the centre where it is: a share of 0.62 moves by 19, and 50 * 0.62 + 19 is 50
// again. The shapes then fill 19 to 81.
QString shrunk(double share, const QString& shapes) {
    return format(u"<g transform='translate({0} {0}) scale({1})'>{2}</g>", 50 * (1 - share), share, shapes);
}

// Turns about the centre of the square, for shapes that open to the right when unturned. SVG turns
// clockwise for a positive angle, hence the minus.
QString opening(int direction, const QString& shapes) {
    return format(u"<g transform='rotate({0} 50 50)'>{1}</g>", -turnOfDirection(direction), shapes);
}

// A picture of fusion has the same thing in red, in blue and in black.
const Silhouette& ofFusion(const QString& folder, const QString& number) {
    // Both numbers count from 1 and a folder holds four things: folder 3, number 2 is (3 - 1) * 4
    // + 2 - 1 = 9.
    return Silhouette::numbered((folder.toInt() - 1) * 4 + number.toInt() - 1);
}

// Goes through ofFusion like fusionHalf, so the black mark shows the same thing as the red and
// blue halves with its numbers.
Drawn fusionMark(const QStringList& parts) {
    return square(104, ofFusion(parts[0], parts[1]).svg(black, paper));
}

Drawn fusionHalf(const QStringList& parts) {
    return square(parts[0] == u"five" ? 280 : 168,
                  ofFusion(parts[1], parts[3]).svg(filterColour(parts[2] == u"red"), stageColour));
}

Drawn vectorHalf(const QStringList& parts) {
    QString ink = filterColour(parts[0] == u"red");
    // The ring reaches 48 + 1.5 = 49.5 units from the centre, just within the square. The thing
    // inside shrinks to 17 to 83 and so stays clear of it.
    return square(400,
                  format(u"<circle cx='50' cy='50' r='48' fill='none' stroke='{0}' stroke-width='3'/>", ink) +
                      shrunk(0.66, Silhouette::numbered(parts[1].toInt() - 1).svg(ink, stageColour)));
}

Drawn stereoHalf(const QStringList& parts) {
    return square(
        190, Silhouette::numbered(parts[0].toInt() - 1).svg(filterColour(parts[1] == u"1"), stageColour));
}

// Two pictures that make an E when they lie on each other. Their number tells where it opens.
Drawn partOfE(const QStringList& parts) {
    // Without "_1" the strokes are the spine and the middle bar, with it the top and bottom bars.
    // They meet at x = 20 without overlapping.
    const char* strokes =
        parts[1].isEmpty() ? "M0 0H20V40H100V60H20V100H0z" : "M20 0H100V20H20zM20 80H100V100H20z";
    // Wraps the number into 1 to 4 before it is taken as a direction: 4 stays 4, 5 becomes 1.
    return square(300, opening((parts[0].toInt() + 3) % 4 + 1, format(u"<path d='{0}' fill='{1}'/>", strokes,
                                                                      filterColour(parts[2] == u"r"))));
}

Drawn chequers(const QStringList& parts) {
    // The second path crosses itself at the centre, so it fills two squares, top left and bottom
    // right. The other two keep the plain ground.
    return square(100, format(u"<path d='M0 0H100V100H0z' fill='{0}'/>"
                              u"<path d='M0 0H50V100H100V50H0z' fill='{1}' fill-opacity='0.25'/>",
                              stageColour, filterColour(parts[0] == u"red")));
}

QString numeral(int number) {
    static const char* const digits[] = {
        "M50 10C18 10 18 90 50 90S82 10 50 10",
        "M34 26L54 10V90",
        "M27 30C28 2 76 2 73 34Q70 52 27 90H75",
        "M28 22C42 0 78 10 70 34Q65 47 46 48C88 48 78 110 26 82",
        "M62 90V10L22 68H80",
        "M72 10H34L30 46C86 24 92 112 27 84",
        "M68 13C18 -2 14 90 50 90C86 90 80 22 28 56",
        "M26 10H75L42 90",
        "M50 48C16 36 28 10 50 10S84 36 50 48C10 60 26 90 50 90S90 60 50 48",
        "M32 87C82 102 86 10 50 10C14 10 20 78 72 44",
    };
    // Just the last digit is drawn, so 12 looks like 2. The index can't leave the table, as the
    // pattern lets no sign through.
    return format(
        u"<path d='{0}' fill='none' stroke='{1}' stroke-width='12' stroke-linecap='round' "
        u"stroke-linejoin='round'/>",
        digits[number % 10], filterColour(false));
}

// One eye sees the frame, the other what is in it.
Drawn stimulus(const QStringList& parts) {
    int number = parts[1].toInt();
    QString e =
        format(u"<path d='M0 0H100V20H20V40H100V60H20V80H100V100H0z' fill='{0}'/>", filterColour(false));
    // Here things count from 0, unlike in the fusion, vector and stereo pictures. answerGraphic
    // counts the same way, so an answer and its stimulus with one number show one thing.
    QString symbol = parts[0] == u"E" ? opening(number, e)
                     : parts[0] == u"Num"
                         ? numeral(number)
                         : Silhouette::numbered(number).svg(filterColour(false), stageColour);
    return square(480, format(u"<rect x='2' y='2' width='96' height='96' rx='8' fill='none' stroke='{0}' "
                              u"stroke-width='3'/>",
                              filterColour(true)) +
                           shrunk(0.62, symbol));
}

Drawn answerGraphic(const QStringList& parts) {
    return square(128, Silhouette::numbered(parts[0].toInt()).svg(black, paper));
}

// The sets of the picture search take turns in red and blue.
Drawn searched(const QStringList& parts) {
    const Silhouette* thing = Silhouette::named(parts[1]);
    // An odd set is red and an even one blue; the demo is white. An unknown name gives an empty
    // picture of the usual size.
    QString ink = parts[0] == u"demo" ? paper : filterColour(parts[0].toInt() % 2);
    return square(128, thing ? thing->svg(ink, stageColour) : QString());
}

Drawn traced(const QStringList& parts) {
    const Silhouette& thing = Silhouette::numbered(parts[0].toInt() - 1);
    return square(112, thing.svg(QLatin1StringView(thing.colour), paper));
}

// The functions read the groups of their pattern by position, so a group added or moved here
// changes the indices there. The optional "(_1)" arrives as an empty part when it is absent.
const Drawing drawings[] = {
    {R"(Texture/blend/black/(\d\d?)/black_([1-4]))", fusionMark},
    {R"(Texture/blend/(five|three)/(\d\d?)/(red|blue)_([1-4]))", fusionHalf},
    {R"(Texture/Games/VariableVectorImgRH/Sprite/(red|blue)_(\d\d?))", vectorHalf},
    {R"(Texture/Stereo/Picture/([1-8])_([12]))", stereoHalf},
    {R"(Texture/Simultaneous/300/(\d\d?)(_1)?_([rb]))", partOfE},
    {R"(Texture/Simultaneous/bg_(red|blue))", chequers},
    {R"(Texture/Games/Game_RBDeinhibition/Item/(E|Num|Gra)_(\d\d?))", stimulus},
    {R"(Texture/Games/Game_RBDeinhibition/AnswerGraphy/daan_(\d\d?))", answerGraphic},
    {R"(Texture/Games/Game_ScanDocotor/(demo|\d\d?)/([a-z_]+))", searched},
    {R"(Texture/Games/TheFollowTrain2/(\d\d?))", traced},
};

}  // namespace

void addVisionDrawings() { addDrawings(drawings); }
