/*
 * Holds a fixed table of simple pictures and turns an entry into SVG in two colours. A caller gets
 * an entry by name, by number or from the whole list, and then asks it for svg() with an ink and a
 * ground. The entries live in a constant array for the whole run, so the pointers, references and
 * span handed out stay valid and nobody has to free them. Coordinates are laid out for a square of
 * about 100, and svg() adds neither an outer svg element nor a scale, which is left to the caller.
 */
#include "trainings/pictures/silhouettes.h"

#include <algorithm>

#include "platform/text.h"

namespace {

// One of these stands second in each entry. svg() doesn't read it: both of its colours come as
// arguments, so a caller who wants an entry's own colour has to pass it in as the ink.
constexpr const char* red = "#F04438";
constexpr const char* orange = "#F79009";
constexpr const char* gold = "#EAAA08";
constexpr const char* green = "#12B76A";
constexpr const char* teal = "#0E9FB5";
constexpr const char* blue = "#2E86FF";
constexpr const char* violet = "#8A5CF6";
constexpr const char* pink = "#EE5FA7";
constexpr const char* brown = "#B5733C";

// After name and colour an entry has up to four layers: body, limbs, holes and creases. Body and
// holes are complete SVG elements and must not set a fill, or they would ignore the colour of the
// group around them. Limbs and creases are only the data of a path, as they are placed inside its
// d attribute. An entry may stop early, as "tree" does after its body. The name is a key and
// needn't describe the picture: "five" is a star with five points. The order counts too, since
// numbered() goes by position.
constexpr Silhouette silhouettes[] = {
    {"bear", brown,
     "<circle cx='24' cy='25' r='15'/><circle cx='76' cy='25' r='15'/><circle cx='50' cy='54' r='39'/>", "",
     "<circle cx='36' cy='47' r='4.5'/><circle cx='64' cy='47' r='4.5'/>"
     "<ellipse cx='50' cy='60' rx='6.5' ry='4.5'/>",
     "M40 70q5 7 10 2q5 5 10-2"},
    {"car", red,
     "<path d='M4 68V56q0-8 8-9l9-2 10-17q3-4 8-4h22q5 0 8 4l11 17 9 2q7 2 7 9v12z'/>"
     "<circle cx='27' cy='70' r='12'/><circle cx='73' cy='70' r='12'/>",
     "",
     "<path d='M30 45l8-14h9v14zM53 45V31h9l9 14z'/><circle cx='27' cy='70' r='5'/>"
     "<circle cx='73' cy='70' r='5'/>"},
    {"fish", teal,
     "<path d='M4 50Q34 10 72 44L96 26Q88 50 96 74L72 56Q34 90 4 50zM36 30Q48 12 60 20L58 38z'/>", "",
     "<circle cx='22' cy='46' r='4'/>", "M34 37q8 13 0 26M47 43q4 7 0 14"},
    {"five", gold, "<path d='M50 5l13 31 34 3-26 22 8 33-29-18-29 18 8-33L3 39l34-3z'/>"},
    {"butterfly", violet,
     "<path d='M46 50C38 20 8 10 5 28 3 44 16 54 28 55 12 62 14 86 28 86 40 86 46 68 46 50z"
     "M54 50C62 20 92 10 95 28 97 44 84 54 72 55 88 62 86 86 72 86 60 86 54 68 54 50z'/>",
     "M50 36V76M50 36Q48 22 40 14M50 36Q52 22 60 14",
     "<circle cx='22' cy='35' r='6'/><circle cx='78' cy='35' r='6'/><circle cx='30' cy='72' r='4'/>"
     "<circle cx='70' cy='72' r='4'/>"},
    {"apple", red,
     "<path d='M50 32C30 18 10 30 11 54 12 78 30 98 44 92Q50 89 56 92C70 98 88 78 89 54 90 30 70 18 50 32z"
     "M54 22Q56 6 76 6 74 24 54 22z'/>",
     "M50 34Q50 20 42 12", "", "M23 54q0-12 9-15"},
    {"umbrella", blue, "<path d='M4 52C6 2 94 2 96 52Q81 41 66 52 50 41 34 52 19 41 4 52z'/>",
     "M50 8V82a9 9 0 0 1-18 0", "", "M48 18Q35 30 34 50M52 18Q65 30 66 50"},
    {"cat", orange, "<path d='M16 10L38 26H62L84 10 87 50H13z'/><ellipse cx='50' cy='57' rx='38' ry='32'/>",
     "M4 58l12 3M5 74l13-4M96 58l-12 3M95 74l-13-4",
     "<ellipse cx='35' cy='51' rx='4' ry='6'/><ellipse cx='65' cy='51' rx='4' ry='6'/>"
     "<path d='M45 61h10l-5 7z'/>",
     "M39 72q6 6 11-3q5 9 11 3"},
    {"leaf", green, "<path d='M90 9C40 6 8 30 22 76 70 92 92 58 90 9z'/>", "M10 91L26 73", "",
     "M26 73L72 28M42 57V38M42 57H61M56 44V29M56 44H71"},
    {"key", gold, "<circle cx='30' cy='31' r='24'/>", "M44 45L88 89M67 68L56 79M80 81L69 92",
     "<circle cx='26' cy='27' r='9'/>"},
    {"rabbit", pink,
     "<ellipse cx='36' cy='28' rx='10' ry='25'/><ellipse cx='64' cy='28' rx='10' ry='25'/>"
     "<ellipse cx='50' cy='69' rx='32' ry='27'/>",
     "", "<circle cx='38' cy='65' r='4'/><circle cx='62' cy='65' r='4'/><path d='M46 73h8l-4 5z'/>",
     "M36 15V37M64 15V37M42 83q5 4 8-4q3 8 8 4"},
    {"house", orange, "<path d='M50 7L68 23V13H80V34L97 49H85V91H15V49H3z'/>", "",
     "<path d='M27 91V60H46V91zM56 58H74V75H56z'/><circle cx='50' cy='36' r='6'/>"},
    {"bird", blue,
     "<circle cx='69' cy='32' r='17'/><path d='M83 26l15 8-15 6zM3 30Q28 50 54 38L85 38C88 84 20 92 3 30z'/>",
     "M46 74V91H53M61 72V91H68", "<circle cx='73' cy='29' r='3.5'/>", "M30 53Q48 72 63 50"},
    {"crown", gold,
     "<path d='M15 72L8 30 32 49 50 20 68 49 92 30 85 72zM15 77H85V88H15z'/><circle cx='9' cy='28' r='6'/>"
     "<circle cx='50' cy='18' r='7'/><circle cx='91' cy='28' r='6'/>",
     "", "<path d='M50 47l7 9-7 9-7-9z'/>"},
    {"snail", brown,
     "<circle cx='41' cy='47' r='30'/><path d='M2 87Q12 75 30 75H62Q72 72 73 50a9 9 0 0 1 18 0Q94 87 66 "
     "87z'/>",
     "M78 44L74 27M86 44L92 28", "<circle cx='84' cy='52' r='2.5'/>",
     "M42 48a4 4 0 0 0-8 0a9 9 0 0 0 18 0a14 14 0 0 0-29 0Q24 72 50 75"},
    {"note", violet,
     "<path d='M32 20L88 7V72H81V28L39 38V81H32z'/><ellipse cx='24' cy='81' rx='15' ry='12'/>"
     "<ellipse cx='73' cy='72' rx='15' ry='12'/>"},
    {"dog", brown,
     "<rect x='25' y='14' width='50' height='74' rx='25'/>"
     "<path d='M36 15C10 12 0 44 5 60 14 74 26 58 30 36zM64 15C90 12 100 44 95 60 86 74 74 58 70 36z'/>",
     "",
     "<circle cx='40' cy='43' r='4'/><circle cx='60' cy='43' r='4'/><ellipse cx='50' cy='59' rx='8' ry='6'/>",
     "M50 62V70M38 71q7 7 12-1q5 8 12 1M31 27Q28 42 24 56M69 27Q72 42 76 56"},
    {"tree", green, "<path d='M50 3L74 33H63L84 57H71L92 81H57V97H43V81H8L29 57H16L37 33H26z'/>"},
    {"bicycle", teal, "<circle cx='47' cy='65' r='6'/>",
     "M5 65a17 17 0 1 0 34 0a17 17 0 1 0-34 0M61 65a17 17 0 1 0 34 0a17 17 0 1 0-34 0"
     "M22 65L36 39H68L47 65H22M47 65L33 29M26 28H41M78 65L64 22H75"},
    {"heart", pink, "<path d='M50 91C-22 44 16-12 50 28 84-12 122 44 50 91z'/>", "", "", "M20 39q0-11 10-12"},
    {"scissors", blue,
     "<path d='M23 4Q48 26 66 66L60 70Q30 42 23 4z'/><path d='M77 4Q52 26 34 66L40 70Q70 42 77 4z'/>",
     "M15 79a13 13 0 1 0 26 0a13 13 0 1 0-26 0M59 79a13 13 0 1 0 26 0a13 13 0 1 0-26 0",
     "<circle cx='50' cy='47' r='2.5'/>"},
    {"flower", pink,
     "<circle cx='50' cy='16' r='13'/><circle cx='70' cy='31' r='13'/><circle cx='62' cy='53' r='13'/>"
     "<circle cx='38' cy='53' r='13'/><circle cx='30' cy='31' r='13'/><circle cx='50' cy='37' r='16'/>"
     "<path d='M50 92Q56 70 80 72 74 94 50 92zM50 92Q44 70 20 72 26 94 50 92z'/>",
     "M50 60V94", "<circle cx='50' cy='37' r='9'/>"},
    {"boat", teal, "<path d='M4 70H96L80 91H20zM54 5Q84 32 87 64H54zM48 18V64H14z'/>", "",
     "<circle cx='34' cy='80' r='3'/><circle cx='50' cy='80' r='3'/><circle cx='66' cy='80' r='3'/>"},
    {"bow", red,
     "<path d='M46 38C10 4 4 22 4 42S10 76 46 48zM54 38C90 4 96 22 96 42S90 76 54 48z"
     "M44 50L22 84 34 82 39 92 50 58 61 92 66 82 78 84 56 50z'/><circle cx='50' cy='43' r='10'/>",
     "", "", "M41 35Q37 43 41 51M59 35Q63 43 59 51M20 37L31 41M80 37L69 41"},
    {"moon", gold,
     "<path d='M50 6A44 44 0 1 0 93 62 36 36 0 0 1 50 6zM76 16l4 9 10 1-7 7 2 10-9-5-9 5 2-10-7-7 10-1z'/>"},
    {"crocodile", green,
     "<path d='M2 36L24 39Q26 27 35 30L40 38 46 30 51 39 58 31 62 41 70 35 72 45Q88 52 97 32Q100 68 72 68"
     "L75 78H60L61 69H46L48 78H33L35 67L4 65V59L9 59 11 54 15 58 18 53 22 57 30 52 23 48 19 51 16 46 12 49 9 "
     "44"
     "H2z'/>",
     "", "<circle cx='31' cy='38' r='3'/>"},
    {"phone", violet, "<rect x='24' y='4' width='52' height='92' rx='10'/>", "",
     "<rect x='30' y='17' width='40' height='60' rx='2'/><circle cx='50' cy='86' r='4'/>", "M44 11H56"},
    {"dog_bone", orange,
     "<g transform='rotate(-35 50 50)'><rect x='16' y='40' width='68' height='20'/>"
     "<circle cx='15' cy='39' r='13'/><circle cx='15' cy='61' r='13'/><circle cx='85' cy='39' r='13'/>"
     "<circle cx='85' cy='61' r='13'/></g>"},
    {"eagle", brown,
     "<path d='M42 40Q24 34 3 14L4 31 11 35 6 40 16 47 13 52 25 56 24 61 41 61 43 70 33 89 44 86 50 94 56 86"
     " 67 89 57 70 59 61 76 61 75 56 87 52 84 47 94 40 89 35 96 31 97 14Q76 34 58 40L57 29Q64 27 66 31"
     "Q68 20 57 19 42 12 42 40z'/>",
     "", "<circle cx='53' cy='24' r='2'/>", "M43 42l4 4 3-4 3 4 4-4"},
    {"dog_paw", orange,
     "<path d='M50 48C66 48 68 62 77 69 90 84 74 96 60 90Q50 86 40 90C26 96 10 84 23 69 32 62 34 48 50 48z'/>"
     "<ellipse cx='14' cy='47' rx='10' ry='13'/><ellipse cx='36' cy='24' rx='11' ry='15'/>"
     "<ellipse cx='64' cy='24' rx='11' ry='15'/><ellipse cx='86' cy='47' rx='10' ry='13'/>"},
    // A wild goose.
    {"dy", teal,
     "<path d='M4 44Q22 54 40 48 54 45 64 51 68 48 62 30 56 8 74 7 82 7 84 15L97 21 80 25Q73 25 78 38"
     "C96 86 16 100 4 44z'/>",
     "M42 78V93H50M56 78V93H64", "<circle cx='74' cy='15' r='2.5'/>", "M26 61Q44 76 60 61"},
};

}  // namespace

// Paints four layers in a fixed order: body and limbs in the ink, then holes and creases in the
// ground colour on top. The holes are not transparent, they are painted over, so the ground should
// be the colour that lies behind the picture. For "key" the disc of radius 24 and the strokes of
// its shaft come first, and the disc of radius 9 then looks like an opening.
QString Silhouette::svg(const QString& ink, const QString& ground) const {
    // An empty path gives no element at all. The test reads the first character, so a layer that
    // an entry leaves out must be an empty string and not null. Round caps and joins keep the ends
    // of the open strokes soft.
    auto lines = [](const char* path, const QString& colour, int width) {
        if (!*path) return QString();
        return format(
            u"<path d='{0}' fill='none' stroke='{1}' stroke-width='{2}' stroke-linecap='round' "
            "stroke-linejoin='round'/>",
            path, colour, width);
    };
    // Limbs are 5 wide and creases 3, measured in the picture's own units, so both grow with it
    // when a caller scales it. Putting the holes before the body would hide them under the ink.
    return format(u"<g fill='{0}'>{1}</g>{2}<g fill='{3}'>{4}</g>{5}", ink, body, lines(limbs, ink, 5),
                  ground, holes, lines(creases, ground, 3));
}

// The span looks straight into the table, in the same order that numbered() uses, and copies
// nothing.
std::span<const Silhouette> Silhouette::all() { return silhouettes; }

// The name must match in full and in case: "dog" finds neither "dog_bone" nor "dog_paw", and "Dog"
// finds nothing. An unknown name gives null, which the caller has to check.
const Silhouette* Silhouette::named(QStringView name) {
    // Goes through the table from the start, so if two entries had the same name the later one
    // could not be reached by it. The comparison reads the names as Latin-1, so a name in the
    // table has to keep to those characters.
    auto found =
        std::ranges::find_if(silhouettes, [&](const Silhouette& f) { return name == QLatin1String(f.name); });
    return found == std::end(silhouettes) ? nullptr : found;
}

// Takes whatever number comes and wraps it round the table, so unlike named() it has no failing
// case. With 31 entries 0 and 31 are both "bear", and 33 is "fish". Adding an entry changes the
// divisor: with 32 of them, 31 would be the new last one instead of "bear".
const Silhouette& Silhouette::numbered(qsizetype number) {
    // The cast comes before the remainder, because the remainder of a negative number would be
    // negative and lie outside the array. A negative number thus gives a valid entry, but not one
    // counted from the end: with a size_t of 64 bits, -1 leads to position 15, "note".
    return silhouettes[size_t(number) % std::size(silhouettes)];
}
