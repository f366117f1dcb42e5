/*
 * Ties the numbers and names that devices use for pictures to paths, and the paths to drawings.
 * Pictures::path() turns a position in a table into a path; the functions registered in
 * addGameDrawings() take such a path back and produce the figure, either by searching the same
 * tables or, for food and backdrops, by a rule of their own. Because the tables serve both
 * directions, a changed name or order alters what a device's number means as well as what is
 * drawn.
 */
#include "trainings/pictures/gamepictures.h"

#include <QRegularExpression>

#include "platform/drawings.h"
#include "platform/text.h"
#include "trainings/pictures/figures.h"
#include "trainings/pictures/sceneries.h"

// The position is the number, so path(0) ends in "apple1"; an entry put in between would shift the
// meaning of those after it. Text after the space in a figure is its colour, which is how several
// names share one drawing: the three donuts differ only in that part.
const Pictures ringtossPrizes = {"Games/Game_Ringtoss/Prefabs/models/",
                                 320,
                                 {{"apple1", "apple #FF8A5C"},
                                  {"apple2", "apple #FAC515"},
                                  {"baicai", "cabbage"},
                                  {"bingjilin1", "icecream"},
                                  {"bingjilin2", "icecream #FFF3C4"},
                                  {"bingjilin3", "icecream #A9713A"},
                                  {"bingjilin4", "icecream #86DB8F"},
                                  {"blue", "pawn"},
                                  {"duck", "duck"},
                                  {"fengmi", "honey"},
                                  {"greenapple", "apple #84CC55"},
                                  {"hanbao", "burger"},
                                  {"huluobo", "carrot"},
                                  {"jitui", "drumstick"},
                                  {"jiu1", "bottle"},
                                  {"jiu2", "bottle #A11043"},
                                  {"jiyahu", "sauce"},
                                  {"juzi", "orange"},
                                  {"kele", "cup"},
                                  {"nangua", "pumpkin"},
                                  {"niujiaobao", "croissant"},
                                  {"pizza", "pizza"},
                                  {"potato", "potato"},
                                  {"red", "pawn #F04438"},
                                  {"redapple", "apple"},
                                  {"tea", "tea"},
                                  {"tiantianquan1", "donut"},
                                  {"tiantianquan2", "donut #7A4A1E"},
                                  {"tiantianquan3", "donut #84CAFF"},
                                  {"tusi", "toast"},
                                  {"xilanhua", "broccoli"},
                                  {"xuegao1", "popsicle"},
                                  {"xuegao2", "popsicle #FD8FB2"},
                                  {"xuegao3", "popsicle #A9713A"},
                                  {"zhishengji", "helicopter"}}};

// All three are the same drawing at 660, told apart by colour alone; the first keeps the colour
// that figure() leaves when none is given.
const Pictures shootingTargets = {
    "Games/Game_ShootTarget/Prefabs/Models/",
    660,
    {{"Target_hgs_new", "target"}, {"Target_ry_new", "target #2E90FA"}, {"Target_xj_new", "target #F79009"}}};

const Pictures cubeColours = {
    "Texture/Games/Game_CubeGame/",
    82,
    {{"blue", "cube"}, {"yellow", "cube #FAC515"}, {"red", "cube #F04438"}, {"green", "cube #3BB55C"}}};

// The index is the kind of shop, and shop() uses the same index to stock the backdrop, so the
// order of the three folders must agree with the numbers in shopPicture(). A name may occur in two
// folders, as "niuyouguo" does, because listed() compares whole paths. The two entries with 170
// are drawn smaller than the 220 of their folder.
const std::array<Pictures, 3> shopGoods = {{
    {"Texture/Games/Game_Shopping/snack/",
     220,
     {{"aoliao", "sandwichcookie"},
      {"apple", "apple"},
      {"binghongcha", "bottle #C9702B"},
      {"fenda", "cup #FF9F1C"},
      {"hanbaobao", "burger"},
      {"huangyou", "butter"},
      {"jiandan", "friedegg"},
      {"jiandantusi", "eggtoast"},
      {"jichi", "wing"},
      {"jidan", "egg"},
      {"jitui", "drumstick"},
      {"mianbao", "bread"},
      {"mianbao1", "bun"},
      {"milk", "milk"},
      {"nailao", "cheese"},
      {"nailao2", "cheese #FDB022"},
      {"niuyouguo", "avocado"},
      {"qiaokeli", "chocolate"},
      {"shupian", "crisps"},
      {"tianfuluo", "tempura"},
      {"tusi", "toast"},
      {"xilanhua", "broccoli"},
      {"ximilu", "pudding"},
      {"yinliao", "cup #3BB55C"}}},
    {"Texture/Games/Game_Shopping/fruit/",
     220,
     {{"boluo", "pineapple"},
      {"caomei", "strawberry"},
      {"hamigua", "melon"},
      {"huolongguo", "dragonfruit"},
      {"juzi", "orange"},
      {"lizi", "pear"},
      {"ningmeng", "lemon"},
      {"niuyouguo", "avocado"},
      {"pingguo", "apple"},
      {"putao", "grapes"},
      {"shanzhu", "mangosteen"},
      {"shiliu", "pomegranate"},
      {"shuimitao", "peach"},
      {"xiangjiao", "banana"},
      {"xigua", "watermelon"}}},
    {"Texture/Games/Game_Shopping/seafood/",
     220,
     {{"bazhuayu", "octopus"},
      {"beike", "shell"},
      {"dayu", "fish"},
      {"haidan", "urchin"},
      {"manyu", "eel"},
      {"pangxie", "crab"},
      {"qingkou", "mussel"},
      {"rourou", "steak"},
      {"sanwenyu", "salmon"},
      {"shenghao", "oyster"},
      {"xia", "shrimp"},
      {"xiaoxia", "shrimp #FDA29B", 170},
      {"xiaoyu", "fish #FDB022", 170},
      {"youyu", "squid"}}},
}};

// The folder has no side of its own, so each entry must bring one; without it the drawing would be
// 0 by 0. afterImageSeries() walks this list from the start, which makes the order small, middle,
// big.
const Pictures afterImageCircles = {
    "Texture/Games/AfterImageTrain/circle/",
    0,
    {{"small", "circle", 200}, {"middle", "circle", 360}, {"big", "circle", 540}}};

// The names count up from 1 just as afterImageSeries() builds them, so the nine paths of that
// series are all found here by listed().
const Pictures afterImageThings = {"Texture/Games/AfterImageTrain/three/",
                                   480,
                                   {{"1", "star"},
                                    {"2", "heart"},
                                    {"3", "house"},
                                    {"4", "tree"},
                                    {"5", "sun"},
                                    {"6", "moon"},
                                    {"7", "flower"},
                                    {"8", "car"},
                                    {"9", "fish"}}};

// The device has series of pictures, and the tablet shows the first picture of each. The last two series are
// those above.
const Pictures afterImageAnimals = {"Texture/Games/AfterImageTrain/",
                                    480,
                                    {{"bird/1", "bird"},
                                     {"cat/1", "cat"},
                                     {"changjinlu/1", "giraffe"},
                                     {"dog/1", "dog"},
                                     {"huanxiong/1", "raccoon"},
                                     {"huanxiongpaobu/1", "raccoon"},
                                     {"huli/1", "fox"},
                                     {"kaola/1", "koala"},
                                     {"laoshu/1", "mouse"},
                                     {"maotouying/1", "owl"},
                                     {"monkey/1", "monkey"},
                                     {"pangxie/1", "crab"},
                                     {"pig/1", "pig"},
                                     {"qie/1", "penguin"},
                                     {"qingwa/1", "frog"},
                                     {"tuzi/1", "rabbit"},
                                     {"xiangrikui/1", "sunflower"},
                                     {"xiaoji/1", "chick"},
                                     {"kaola/1", "koala"},
                                     {"xiaoma/1", "horse"},
                                     {"yazi/1", "duck"},
                                     {"three/1", "star"},
                                     {"circle/small", "circle", 200}}};

// The range is checked before the list is read, so -1 or list.size() gives an empty string. Folder
// and name are joined as they are, which is why each folder ends in a slash.
QString Pictures::path(qint64 index) const {
    return index >= 0 && index < list.size() ? format(u"{0}{1}", folder, list[index].name) : QString();
}

// Each length belongs to the entry of afterImageAnimals at the same position, 23 of both, so the
// two must grow together. "kaola" stands at 7 and at 18, with 6 pictures each time. A key outside
// the table gives an empty series.
QStringList afterImageSeries(int key) {
    constexpr int lengths[] = {4, 5, 5, 4, 3, 6, 5, 6, 4, 4, 4, 6, 3, 3, 4, 6, 5, 2, 6, 2, 4, 9, 3};
    if (key < 0 || key >= std::ssize(lengths)) return {};
    bool areCircles = key == std::ssize(lengths) - 1;
    // Cuts the last part off the first picture's path. Key 3 has "dog/1" and length 4, which gives
    // "dog/1" to "dog/4" in that folder. The circles, last in the table, have words for names
    // instead of numbers and are taken from their own list.
    QString folder = afterImageAnimals.path(key).section(u'/', 0, -2);
    QStringList series;
    for (int i = 0; i < lengths[key]; ++i)
        series += areCircles ? afterImageCircles.path(i) : format(u"{0}/{1}", folder, i + 1);
    return series;
}

QString shopPicture(int kind) { return format(u"Texture/Games/Game_Shopping/bg_{0}", kind); }

// The whole name must match, 1 to 64 characters long. Unicode properties let \w accept letters of
// other scripts, such as Chinese, while a slash or a dot makes the result empty, so a name can't
// lead out of the folder.
QString foodPicture(const QString& name) {
    static const QRegularExpression plain(uR"(\A[\w ()-]{1,64}\z)"_s,
                                          QRegularExpression::UseUnicodePropertiesOption);
    return plain.match(name).hasMatch() ? u"Texture/Games/Game_MiceEatCookies/"_s + name : QString();
}

static Drawn alone(const QString& name, double side) { return {{side, side}, figureAt(name, 0, 0, side)}; }

// Looks for the full path and takes the first entry that fits. "three/1" and "circle/small" stand
// in two tables, but both entries give the same figure and size, so the order of the tables
// doesn't show.
static Drawn listed(const QStringList& parts) {
    for (const Pictures* pictures :
         {&ringtossPrizes, &shootingTargets, &cubeColours, &shopGoods[0], &shopGoods[1], &shopGoods[2],
          &afterImageCircles, &afterImageThings, &afterImageAnimals})
        for (int i = 0; i < pictures->list.size(); ++i)
            if (const auto& picture = pictures->list[i]; pictures->path(i) == parts[0])
                return alone(QString::fromLatin1(picture.figure),
                             picture.side ? picture.side : pictures->side);
    return {};
}

// A device may name any food. Each name gets one of these pictures, and always the same.
static Drawn cookie(const QStringList& parts) {
    static const QStringList cookies = {u"cookie"_s, u"donut"_s, u"cookie #F5D08C"_s, u"donut #7A4A1E"_s,
                                        u"toast"_s};
    // A checksum of the name picks the picture, since it is the same in each run, unlike qHash
    // with its random seed. The remainder by 5 stays inside the list; adding a picture would
    // change the choice for many names.
    return alone(cookies[qChecksum(parts[0].toUtf8()) % cookies.size()], 460);
}

// parts[0] is the digit caught by the pattern, which admits only 0, 1 and 2 and so keeps the index
// inside shopGoods.
static Drawn shop(const QStringList& parts) {
    QStringList stock;
    for (const auto& item : shopGoods[parts[0].toInt()].list) stock += QString::fromLatin1(item.figure);
    return shopScenery(stock);
}

void addGameDrawings() {
    // The text caught by the first group of a pattern arrives as parts[0]: the digit for shop(),
    // the bare food name for cookie(), but the entire path for listed(), whose group encloses the
    // whole pattern. The prefix Texture/ is optional there because the folders of Ringtoss and
    // ShootTarget lack it. A path like "Game_Shopping/bg_1" fits that wide pattern too, though no
    // table lists it.
    static const Drawing drawings[] = {
        {"Texture/Games/Game_Shopping/bg_([012])", shop},
        {"Texture/Games/Game_MiceEatCookies/(.+)", cookie},
        {"((?:Texture/)?Games/(?:Game_(?:Ringtoss|ShootTarget|CubeGame|Shopping)|AfterImageTrain)/.+)",
         listed},
        {"Texture/Games/Things/(\\w+)", [](const QStringList& parts) { return alone(parts[0], 100); }},
        {"Texture/Games/Scenery/kitchen", [](const QStringList&) { return kitchenScenery(); }},
        {"Texture/Games/Scenery/fair", [](const QStringList&) { return fairScenery(); }},
        {"Texture/Games/Scenery/meadow", [](const QStringList&) { return meadowScenery(); }},
        {"Texture/Games/Scenery/vault", [](const QStringList&) { return vaultScenery(); }},
        {"Texture/Games/Scenery/night", [](const QStringList&) { return nightScenery(); }},
    };
    addDrawings(drawings);
}
