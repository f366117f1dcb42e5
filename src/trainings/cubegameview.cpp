// The live view of the game of falling cubes.

#include "core/overlays/loadingpanel.h"
#include "core/records/json.h"
#include "device/records/cubegame.h"
#include "platform/frames.h"
#include "trainings/gametrainingbaseview.h"
#include "trainings/optotypeviews.h"
#include "trainings/pictures/gamepictures.h"

namespace {

// The live state has the place of the falling cube and the size of its E; all else comes as other
// information.
class Train_CubeGameView : public AdjustGameView<SubGameSysAdjustCubeGameTrainingData> {
public:
    using AdjustGameView::AdjustGameView;

    // The wait begins only in a view that isn't paused. It ends early when a message creates a
    // cube or the view hides.
    void OnShow() override {
        AdjustGameView::OnShow();
        if (!isPaused()) start(whileShown, waitForCube());
    }
    void OnHide() override { endWaiting(); }

    // The live state carries no direction, so the E is given back the turn that it already has.
    // ReceiveBOtherInfo is what changes it.
    void show(const SubGameSysAdjustCubeGameTrainingData& now) override {
        showSign(mESign, now, mESign.turn());
        // One implausible coordinate drops the pair, and the cube stays where it was.
        if (isPlausible(now.pos_x) && isPlausible(now.pos_y)) mDropItem.setPosition({now.pos_x, now.pos_y});
    }

    void ReceiveBOtherInfo(const QString& json) override {
        if (json.trimmed().isEmpty()) return;
        AdjustGameView::ReceiveBOtherInfo(json);
        MyData news;
        // A message with a column count outside 1 to 20 is dropped whole, before it can build a
        // row or end the wait.
        if (!fromJsonText(news, json.toUtf8()) || news.mColCount < 1 || news.mColCount > mostColumns) return;

        // This has to come before InitMap, which copies the picture of the face to the new cubes.
        if (QString colour = cubeColours.path(news.CubeColorIndex); !colour.isEmpty())
            m_face.setPicture(colour);
        // The row is built once, from the first message that passes the checks. A later column
        // count doesn't change it.
        if (mCubeObjectlist.isEmpty()) InitMap(news.mColCount);
        if (news.misCreatCube) {
            endWaiting();
            mDropItem.setActive(true);
        }
        // The row follows a message only while the falling cube is visible, so the cube is
        // activated first. The order below decides conflicts: a column that is both landed and
        // empty ends hidden, and so does the column of the E.
        if (mDropItem.activeInHierarchy()) {
            for (int column : news.mDownCubeIndexlist) mCubeObjectlist.value(column).setActive(true);
            for (int column : news.mEmptyPostion) mCubeObjectlist.value(column).setActive(false);
            mCubeObjectlist.value(news.mcurEsignPostion).setActive(false);
            if (!news.mESigndirlist.isEmpty()) mESign.setTurn(turnOfNumber(news.mESigndirlist.first()));
        }
        // Clearing comes last, so it wins over the columns that the same message has just shown.
        if (news.misDestorycol)
            for (const SceneObject& cube : mCubeObjectlist) cube.setActive(false);
        if (news.misDestorycol || news.misDestroyCube) mDropItem.setActive(false);
    }

private:
    static constexpr int CubeWidth = 82, mostColumns = 20;
    static constexpr double longestWait = 10;

    // The landed cubes keep the colour that the game has now.
    void InitMap(int colCount) {
        QPointF middle((mLeftPoint.position().x() + mRightPoint.position().x()) / 2,
                       mRightPoint.position().y());
        for (int column = 0; column < colCount; ++column) {
            SceneObject cube = Root.clone(u"Item_2"_s, mDownParent);
            cube.find<Image>(u"Cube_1"_s).setPicture(m_face.picture());
            // The row is centred on the middle of the two points. Four columns stand at -123, -41,
            // 41 and 123 from it; with five, the third stands on the middle itself.
            cube.setPosition(middle + QPointF((column - (colCount - 1) / 2.0) * CubeWidth, 0));
            mCubeObjectlist += cube;
        }
    }

    // A device tells of its cubes only when something happens to them: a new view has to wait for that.
    Routine waitForCube() {
        auto loading = LoadingParame::Get();
        loading->Init(u"正在同步数据"_s, 0.6f, 0);
        sendCommand(PanelEvents::PANEL_LOADING_OPEN, loading);
        m_isWaiting = true;
        // Without news of a cube the panel closes after ten seconds.
        co_await seconds(longestWait);
        endWaiting();
    }
    void endWaiting() {
        // The flag is cleared as it is read, so one wait sends one close command, whichever of the
        // callers comes first.
        if (std::exchange(m_isWaiting, false)) sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    }

    Child<> mDropItem{this, "Item_1"};
    Child<Image> m_face{this, "Item_1/Cube_1"};
    Child<Image> mESign{this, "Item_1/Cube_1/ESign"};
    Child<> mDownParent{this, "mDownParent"};
    Child<> mLeftPoint{this, "leftPoint"};
    Child<> mRightPoint{this, "rightPoint"};
    QList<SceneObject> mCubeObjectlist;  // the bottom row
    bool m_isWaiting = false;
};

}  // namespace

const Screen CubeGameScreen = adjustGameView<Train_CubeGameView>("Games/Game_CubeGame/Prefabs/Game_CubeGame");
