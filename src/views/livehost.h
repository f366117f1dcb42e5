#pragma once

#include "views/liveview.h"

// Shows the live view of one device. Opened with its ConnectedDeviceData.
extern const Screen TrainingPanelScreen;

// Which game has which live view.
class TypeBaseViewFactory : public VQSingleton<TypeBaseViewFactory>, public GameViews {
public:
    // Of the game that the device runs; nullptr: it has none.
    std::unique_ptr<TrainningTypeBaseView> Create(const std::shared_ptr<ConnectedDeviceData>& device) const;
};
