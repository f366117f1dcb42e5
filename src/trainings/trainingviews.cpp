/*
 * Ties each training, known by its type and its game, to the screen that shows it live, and hands
 * the whole table to the factory of the views in one call. The drawings for the pictures are
 * registered in the same call, so a caller has one thing to do before views are needed.
 */
#include "trainings/trainingviews.h"

#include "patients/gametypes.h"
#include "trainings/optotypeviews.h"
#include "trainings/pictures/gamepictures.h"
#include "trainings/visionviews.h"
#include "views/livehost.h"

using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

// The rows hold addresses of the screens and not copies. The screens are defined in other source
// files, whose objects may be built later than this table, and an address is good even before
// that. Both MULE games share one screen.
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
    {Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, &SimultaneousTrainingScreen},
    {Type::SIMULTANEOUSVISION, Id::RBDEINHIBITION, &RBDeinhibitionScreen},
    {Type::SIMULTANEOUSVISION, Id::SCANDOCOTOR, &ScanDocotorScreen},
    {Type::BLEND, Id::IMAGEBLEND, &BlendTrainingScreen},
    {Type::BLEND, Id::REDBLUE, &VariableVectorScreen},
    {Type::STEREO, GameView::anyId, &StereoTrainingScreen},
    {Type::AFTERIMAGE_TRAIN, GameView::anyId, &AfterImageTrainScreen},
    {Type::WATCH_TRAIN, GameView::anyId, &WatchTrainScreen},
    {Type::SCAN_TRAIN, GameView::anyId, &ScanTrainScreen},
    {Type::FOLLOW_TRAIN, Id::FOLLOW_TRAIN, &FollowTrainScreen},
    {Type::FOLLOW_TRAIN, Id::EYE_FOLLOW_TRAIN, &FollowTrain2Screen},
    {Type::PN_READING_TRAIN, GameView::anyId, &PNLensReadingScreen},
};

void declareTrainingViews() {
    TypeBaseViewFactory::Instance().add(views);
    addGameDrawings();
    addVisionDrawings();
}
