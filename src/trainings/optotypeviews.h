#pragma once

#include "core/ui/screen.h"

// The live views of the trainings in which the patient looks at one thing at a time.

// Accommodation: the plain E, and the games around it.
extern const Screen AdjustTrainingScreen, MiceEatCookiesScreen, RingtossScreen, ShootTargetScreen,
    ShoppingScreen, BombDisposalExpertScreen, CubeGameScreen, MulEGameScreen;

extern const Screen AfterImageTrainScreen, WatchTrainScreen, ScanTrainScreen;
