// The accommodation training with the plain E, and those of its games in which nothing moves.

#include <nlohmann/json.hpp>

#include "core/logger.h"
#include "core/records/json.h"
#include "trainings/gametrainingbaseview.h"
#include "trainings/optotypeviews.h"
#include "trainings/pictures/gamepictures.h"

namespace {

class AdjustTrainingView : public AdjustGameView<SubGameSysAdjustTrainingData> {
public:
    using AdjustGameView::AdjustGameView;

    void show(const SubGameSysAdjustTrainingData& now) override {
        showSign(eSignImg, now);
        // The E always has one size here. Its pictures run from the largest down, but the sizes in the
        // overlay from the smallest up, so its own size would contradict them.
        eSignImg.setSize({300, 300});
    }

private:
    QStringList sizes(bool isShort) const override { return isShort ? largestFirst.mid(6, 4) : largestFirst; }

    Child<Image> eSignImg{this, "ESign"};
};

class Train_MiceEatCookiesView : public AdjustGameView<SubGameSysAdjustMiceEatCookiesTrainingData> {
public:
    using AdjustGameView::AdjustGameView;

    void show(const SubGameSysAdjustMiceEatCookiesTrainingData& now) override {
        showSign(mESign, now);
        showInItsSize(mFood_f, foodPicture(now.FoodName));
        mFood_f.setActive(true);
    }

private:
    Child<Image> mFood_f{this, "Food_f"};
    Child<Image> mESign{this, "Food_f/EBg_f/ESign"};
};

// An E before the one model that the device names by its index; an index outside the list shows none.
template <class State, SInt32 State::*index, const Pictures& models>
class ModelGameView : public AdjustGameView<State> {
public:
    using AdjustGameView<State>::AdjustGameView;

    void show(const State& now) override {
        this->showSign(mESign, now);
        m_model.setPicture(models.path(now.*index));
    }

private:
    Child<Image> m_model{this, "Model"};
    Child<Image> mESign{this, "EBg_f/ESign"};
};
using Train_RingtossView = ModelGameView<SubGameSysAdjustRingtossTrainingData,
                                         &SubGameSysAdjustRingtossTrainingData::B_AIndex, ringtossPrizes>;
using Train_ShootTargetView =
    ModelGameView<SubGameSysAdjustShootTargetTrainingData, &SubGameSysAdjustShootTargetTrainingData::B_Aindex,
                  shootingTargets>;

// The simple game and the difficult one differ on the device alone.
class Train_MulEGameView : public AdjustGameView<SubGameSysAdjustMulETrainingData> {
public:
    using AdjustGameView::AdjustGameView;

    void show(const SubGameSysAdjustMulETrainingData& now) override {
        int size = static_cast<int>(std::sqrt(now.DirList.size()));
        if ((size == 4 || size == 6) && size * size != mEList.size()) SetGridSize(size);
        if (mEList.isEmpty()) return Logger::LogWarning(u"网格大小只能为 4 或 6"_s);
        for (qsizetype i = 0; i < std::min(mEList.size(), now.DirList.size()); ++i)
            mEList[i].setTurn(turnOfDirection(now.DirList[i]));
        if (Image asked = mEList.value(now.CurNeedSignEIndex)) {
            mHandSign.setPosition(asked.position());
            mHandSign.setActive(true);
        }
    }

private:
    void SetGridSize(int size) {
        mEList.clear();
        double spacing = size == 6 ? 150 : 230;
        for (int i = 0; i < 36; ++i) {
            auto e = mESignContainer.find<Image>(format(u"ESign_{0}_{1}", i / 6 + 1, i % 6 + 1));
            e.setActive(i < size * size);
            if (i >= size * size) continue;
            int row = i / size, column = i % size;
            e.setSize(e.pictureSize());
            e.setPosition({spacing * column - 323, 338 - spacing * row});
            mEList += e;
        }
        mESignContainer.setActive(true);
    }

    Child<> mESignContainer{this, "ESignContainer"};
    Child<> mHandSign{this, "HandSign"};
    QList<Image> mEList;  // row by row; empty until a state has told the size of the grid, which may change
};

// The directions in a JSON array such as ["3","1"]. Empty when the text is anything else.
QList<double> directionsIn(const QString& json) {
    QList<double> directions;
    const auto items = parseJson(json.toUtf8());
    if (!items.is_array()) return {};
    for (const auto& item : items) {
        bool isNumber = false;
        directions += QString::fromStdString(item.is_string() ? item.get<std::string>() : item.dump())
                          .toDouble(&isNumber);
        if (!isNumber) return {};
    }
    return directions;
}

class Train_BombDisposalExpertView : public AdjustGameView<SubGameSysAdjustBombTrainingData> {
public:
    using AdjustGameView::AdjustGameView;

    void Init() override {
        for (const char* name : {"FirstRank", "SecondRank", "ThirdRank", "FourthRank"}) {
            Rank rank{child(name), {}};
            for (const SceneObject& bomb : rank.group.find(u"BombsBox"_s).children())
                if (auto e = bomb.find<Image>(u"ESign"_s)) rank.signs += e;
            m_ranks += rank;
        }
    }

    void show(const SubGameSysAdjustBombTrainingData& now) override {
        for (int i = 0; i < m_ranks.size(); ++i) m_ranks[i].group.setActive(i + 1 == now.mCurRank);
        if (now.mCurRank < 1 || now.mCurRank > m_ranks.size()) return;
        const QList<Image>& signs = m_ranks[now.mCurRank - 1].signs;

        QList<double> directions = directionsIn(now.B_AStr);
        for (qsizetype i = 0; i < std::min(signs.size(), directions.size()); ++i)
            signs[i].setTurn(turnOfNumber(directions[i]));

        if (now.mAnswerCount < 0 || now.mAnswerCount > signs.size()) return;
        for (int i = 0; i < signs.size(); ++i) {
            if (i < now.mAnswerCount)
                signs[i].setActive(false);
            else
                showSign(signs[i], now, signs[i].turn());
        }
    }

private:
    struct Rank {
        SceneObject group;
        QList<Image> signs;  // in the order in which they are answered
    };
    QList<Rank> m_ranks;
};

}  // namespace

const Screen AdjustTrainingScreen = adjustGameView<AdjustTrainingView>("Games/E/TrainingAdjustItem");
const Screen MiceEatCookiesScreen =
    adjustGameView<Train_MiceEatCookiesView>("Games/Game_MiceEatCookies/Game_MiceEatCookies");
const Screen RingtossScreen = adjustGameView<Train_RingtossView>("Games/Game_Ringtoss/Prefabs/Game_Ringtoss");
const Screen ShootTargetScreen =
    adjustGameView<Train_ShootTargetView>("Games/Game_ShootTarget/Prefabs/Game_ShootTarget");
const Screen MulEGameScreen = adjustGameView<Train_MulEGameView>("Games/Game_MulEGame/Game_MulEGame");
const Screen BombDisposalExpertScreen = adjustGameView<Train_BombDisposalExpertView>(
    "Games/Game_BombDisposalExpert/Prefabs/Game_BombDisposalExpert");
