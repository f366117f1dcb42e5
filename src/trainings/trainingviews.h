#pragma once

// Tells the host of live views which training has which view, and brings the drawings of their pictures.
void declareTrainingViews();
