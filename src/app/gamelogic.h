#pragma once

#include <vector>

#include "core/singleton.h"
#include "platform/routine.h"

// The root of the application: its start, its frames and its end.

// What happens when the application starts and when it ends, in this order.
struct Step {
    const char* name;
    void (*run)();
};
extern const std::vector<Step> startSteps;
extern const std::vector<Step> quitSteps;

// Starts everything at the end of the first frame, ticks the one timer, stops the server of the devices while
// nobody can see the window, and shuts down in order.
class GameLogic : public VSingleton<GameLogic> {
public:
    void Start(const std::vector<Step>& steps = startSteps);
    void Quit(const std::vector<Step>& steps = quitSteps);
    void OnApplicationFocus(bool hasFocus);

    // Asks for the run-time permissions one by one, each until it is granted.
    Routine RequestAllPermissions();

    bool isPaused = false;

private:
    Routine ForStart(std::vector<Step> steps);
    void Update(double seconds) override;
};
