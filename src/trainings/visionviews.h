#pragma once

#include "views/answers.h"

// The live views of the trainings for both eyes together, of pursuit and of reading.
extern const Screen SimultaneousTrainingScreen, RBDeinhibitionScreen, ScanDocotorScreen;
extern const Screen BlendTrainingScreen, VariableVectorScreen, StereoTrainingScreen;
extern const Screen FollowTrainScreen, FollowTrain2Screen, PNLensReadingScreen;

void addVisionDrawings();  // for the pictures of these views

// Can this many pixels from the middle be meant as a place on a device's screen?
constexpr bool isPlace(double pixels) { return pixels >= -2000 && pixels <= 2000; }
