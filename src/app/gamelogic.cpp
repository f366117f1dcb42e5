#include "app/gamelogic.h"

#include "core/logger.h"
#include "core/timer.h"
#include "platform/frames.h"

void GameLogic::Start(const std::vector<Step>& steps) { start(*this, ForStart(steps)); }

void GameLogic::Update(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }

Routine GameLogic::ForStart(std::vector<Step> steps) {
    co_await endOfFrame();
    for (const Step& step : steps) step.run();
}

void GameLogic::Quit(const std::vector<Step>& steps) {
    Logger::Log(u"Quit"_s);
    for (const Step& step : steps) step.run();
}
