// The live view of the stereo training.

#include "device/records/trainingstates.h"
#include "trainings/score.h"
#include "trainings/visionviews.h"
#include "views/redblue.h"

namespace {

// Four targets, as pictures or in random dots, of which one seems nearer than the others.
class StereoTrainingView : public LiveView<SubGameSysStereoData> {
public:
    using LiveView::LiveView;

    // Finds the parts of each target once, since show() only reads m_targets and must not run
    // before this. In the dots, the red layer of the right target lies outside the folder "Red",
    // at "RandomPointGo/content/RightE/red", while its blue layer and both layers of the others
    // lie inside it.
    void Init() override {
        for (size_t i = 0; i < places.size(); ++i) {
            const Place& place = places[i];
            auto in = [&](const char* folder, const char* name) { return format(u"{0}/{1}", folder, name); };
            QString picture = in("PictureGo/content", place.target);
            QString dots = in("RandomPointGo/content/Red", place.target);
            QString redDots = i == right ? in("RandomPointGo/content", place.target) : dots;
            m_targets[i] = {{child<Image>(picture + u"/red"_s), child<Image>(picture + u"/blue"_s)},
                            {child<DotLayer>(redDots + u"/red"_s), child<DotLayer>(dots + u"/blue"_s)},
                            child<Text>(in("PictureGo/content", place.label)),
                            child<Text>(in("RandomPointGo/content", place.label))};
        }
    }

    void show(const SubGameSysStereoData& now) override {
        bool inDots = now.Sightingmarktype != 0;
        PictureGo.setActive(!inDots);
        RandomPointGo.setActive(inDots);
        m_score.show(now.CorrectNumber, now.wrongNumber);
        mSetero.setText(format(u"{0}\"", now.result));

        // The device counts the directions from 1. The subtraction is unsigned, so 0 wraps round
        // to a huge number that matches no target: no label is marked, and the check below ends
        // the method before any depth is set.
        size_t nearest = now.CurESignDir - 1u;
        for (size_t i = 0; i < places.size(); ++i) {
            const Target& target = m_targets[i];
            if (inDots)
                showDots(target, now.ranDir);
            else
                showPictures(target, now.ranDir);
            const Text& label = inDots ? target.dotsLabel : target.pictureLabel;
            label.setText(i == nearest ? format(u"{0}（{1}''）", places[i].name, now.result)
                                       : QString::fromUtf8(places[i].name));
            label.setProperty("chosen", i == nearest);
        }
        if (nearest >= places.size()) return;

        // The three other disparities fill the places that the nearest target leaves free. With up
        // nearest, index goes in at 2, which gives elseIndex, elseIndex1, index, elseIndex2 for
        // left, right, up and down.
        QList<float> disparities = {now.elseIndex, now.elseIndex1, now.elseIndex2};
        // For pictures with down nearest, right takes elseIndex2 and up takes elseIndex1. The swap
        // comes before the insertion, while 1 and 2 still count the other targets alone.
        if (!inDots && nearest == down) disparities.swapItemsAt(1, 2);
        disparities.insert(qsizetype(nearest), now.index);
        for (size_t i = 0; i < places.size(); ++i) {
            float disparity = disparities[qsizetype(i)];
            // Dots and pictures share this limit, though it is measured in pixels of the pictures:
            // a disparity beyond about 666 is passed over, and the target keeps its last depth.
            if (!isPlace(PICTURE_OFFSET_VALUE * disparity)) continue;
            // In dots only the red layer moves against the blue one: a disparity of 4 sets its
            // offset to -0.02, and in pictures it becomes 12 pixels for the pair.
            if (inDots)
                m_targets[i].dots.red.setOffset(disparity * -0.005f);
            else
                m_targets[i].pictures.place(PICTURE_OFFSET_VALUE * disparity);
        }
    }

private:
    static constexpr float PICTURE_OFFSET_VALUE = 3;

    // In the order of E_SIGN_DIR.
    struct Place {
        const char *target, *label, *name;
    };
    // Indexes into the table below. They must follow it when its rows move.
    static constexpr size_t right = 1, down = 3;
    static constexpr std::array<Place, 4> places = {{{"LeftE", "lefttx", "左边"},
                                                     {"RightE", "righttx", "右边"},
                                                     {"UpE", "uptx", "上边"},
                                                     {"DownE", "downtx", "下边"}}};

    struct Target {
        RedBlue<Image> pictures;
        RedBlue<DotLayer> dots;
        Text pictureLabel, dotsLabel;
    };

    static void showDots(const Target& target, int ranDir) {
        // ranDir 0 to 3 picks from this list, which has an order of its own. Any other number
        // gives the zero value of the enumeration.
        static const QList directions = {E_SIGN_DIR::UP, E_SIGN_DIR::LEFT, E_SIGN_DIR::DOWN,
                                         E_SIGN_DIR::RIGHT};
        DotFigure::e(u"Texture/Stereo/RandomPoint"_s, int(directions.value(ranDir)))
            .showOn(target.dots.red, target.dots.blue);
    }

    static void showPictures(const Target& target, int pair) {
        // Pairs count from 0 and files from 1, so pair 0 loads "1_1" for red and "1_2" for blue.
        // From 8 on the old pictures stay.
        if (pair >= 8) return;
        target.pictures.red.setPicture(format(u"Texture/Stereo/Picture/{0}_1", pair + 1));
        target.pictures.blue.setPicture(format(u"Texture/Stereo/Picture/{0}_2", pair + 1));
    }

    Child<> PictureGo{this, "PictureGo"}, RandomPointGo{this, "RandomPointGo"};
    Child<Text> mSetero{this, "DownGray/setero/CorrectCount"};
    Score m_score{this};
    std::array<Target, 4> m_targets;
};

}  // namespace

const Screen StereoTrainingScreen = liveView<StereoTrainingView>(
    "UI/M_Prefabs/TrainingStereoItem", trainingPad() << numbered("AllBtn/NoClear", Held, 5) << spread());
