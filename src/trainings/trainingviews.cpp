#include "trainings/trainingviews.h"

#include "patients/gametypes.h"
#include "trainings/gamepictures.h"
#include "trainings/optotypeviews.h"
#include "views/trainingpanel.h"

using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

static const GameView views[] = {
    {Type::ADJUST, Id::E, &AdjustTrainingScreen},
    {Type::ADJUST, Id::MICE_EAT_COOKIES, &MiceEatCookiesScreen},
    {Type::ADJUST, Id::RINGTOSS, &RingtossScreen},
    {Type::ADJUST, Id::SHOOT_TARGET, &ShootTargetScreen},
    {Type::ADJUST, Id::SHOPPING, &ShoppingScreen},
    {Type::ADJUST, Id::BOMB_DISPOSAL_EXPERT, &BombDisposalExpertScreen},
    {Type::ADJUST, Id::CUBE, &CubeGameScreen},
    {Type::ADJUST, Id::MULE_SIMPLE_GAME, &MulEGameScreen},
    {Type::ADJUST, Id::MULE_DIFFICULT_GAME, &MulEGameScreen},
    {Type::AFTERIMAGE_TRAIN, GameView::anyId, &AfterImageTrainScreen},
    {Type::WATCH_TRAIN, GameView::anyId, &WatchTrainScreen},
    {Type::SCAN_TRAIN, GameView::anyId, &ScanTrainScreen},
};

void declareTrainingViews() {
    TypeBaseViewFactory::Instance().add(views);
    addGameDrawings();
}
