// The live view of the shopping game.

#include <numbers>

#include "platform/tween.h"
#include "trainings/gametrainingbaseview.h"
#include "trainings/optotypeviews.h"
#include "trainings/pictures/gamepictures.h"

namespace {

// Goods fall, and go on falling between two states of the device. An answer sends them to the cart or the
// bin.
class Train_ShoppingView : public AdjustGameView<SubGameSysAdjustShopingTrainingData> {
public:
    using AdjustGameView::AdjustGameView;

    void show(const SubGameSysAdjustShopingTrainingData& now) override {
        showSign(mESign, now);
        // An index past the end of the list keeps the previous background and goods on the screen.
        if (now.BgImgIdx < shopGoods.size()) {
            bg.setPicture(shopPicture(now.BgImgIdx));
            showInItsSize(goods, shopGoods[now.BgImgIdx].path(now.FoodIdx));
        }
        // A speed that isn't plausible leaves the last one in force, so the fall goes on evenly.
        if (isPlausible(now.FoodSpeed)) speed = now.FoodSpeed;
        if (isPlausible(now.FoodPos)) goods.setPosition({0, now.FoodPos});
        goods.setActive(true);
        curGoodsState = static_cast<GoodsState>(now.GameState);
        if (curGoodsState != GoodsState::Result) return;
        // Every state with Result begins a flight, so the life of the last one is ended first and
        // two flights don't pull at the same goods.
        m_flight.endLife();
        start(m_flight, fly(now.Result));
    }

    void OnUpdate(double seconds) override {
        // A speed of 200 lowers the goods by 10 in 0.05 seconds. The next plausible FoodPos
        // replaces this estimate.
        if (curGoodsState == GoodsState::Normal)
            goods.setPosition(goods.position() - QPointF(0, speed * seconds));
    }

private:
    // The order is that of the numbers in GameState, which show() casts without a check. A number
    // that is neither 1 nor 2 makes the goods neither fall nor fly.
    enum class GoodsState { Ready, Normal, Result, ToNext };
    static constexpr double stepTime = 0.33;

    Routine fly(bool isRight) {
        SceneObject goal = isRight ? shoppingCart : ashcan;
        successImg.setScale(0);
        // Goods and goal have different parents in the scene, so the way between them is measured
        // in world positions.
        co_await tween(goods.worldPosition(), goal.find(u"point"_s).worldPosition(), stepTime,
                       [this](QPointF place) { carryTo(place); });
        // Not awaited, so the goal wobbles while successImg grows. It belongs to whileShown, so
        // ending m_flight leaves it alone.
        start(whileShown, wobble(goal));
        if (isRight) {
            co_await tween(0.0, 1.0, stepTime, [this](double scale) { successImg.setScale(scale); });
            successImg.setScale(0);
        }
        carryTo(topPoint.worldPosition());
    }

    // The next item may be falling before the flight of the last one has ended.
    void carryTo(QPointF place) const {
        if (curGoodsState != GoodsState::Normal) goods.setWorldPosition(place);
    }

    static Routine wobble(SceneObject goal) {
        return tween(0.0, 1.0, 0.5, [goal](double part) {
            // Two full swings that die away: at part 0.125 the sine is 1 and the turn is 8 * 0.875
            // = 7, and at part 1 it is back at 0.
            goal.setTurn(8 * (1 - part) * std::sin(part * 4 * std::numbers::pi));
        });
    }

    Child<Image> bg{this, "bg"};
    Child<Image> goods{this, "goods"};
    Child<Image> mESign{this, "goods/EBg_f/ESign"};
    Child<> successImg{this, "successImg"};
    Child<> shoppingCart{this, "shoppingCart"};
    Child<> ashcan{this, "ashcan"};
    Child<> topPoint{this, "topPoint"};
    float speed = 0;
    GoodsState curGoodsState = GoodsState::Ready;
    Owner m_flight;
};

}  // namespace

const Screen ShoppingScreen = adjustGameView<Train_ShoppingView>("Games/Game_Shopping/Prefabs/Game_Shopping");
