/*
 * Shows the cover, starts the dots beside it, and then looks once a frame whether the exchange or
 * the patience has ended.
 */
#include "core/ui/saving.h"

#include <QScopeGuard>

#include "core/ui/waitingdots.h"
#include "platform/frames.h"

Routine coverWhile(SceneObject saving, std::shared_ptr<Run> exchange, double patience) {
    auto dot = [&](const char* name) { return saving.find(u"Dots/"_s + QLatin1StringView(name)); };
    const Owner shown;
    // Also runs when the routine is destroyed while it waits, so the cover can't stay.
    auto uncover = qScopeGuard([&saving] { saving.setActive(false); });
    saving.setActive(true);
    saving.takeFocus();
    start(shown, waitingDots({dot("YellowImg"), dot("RedImg"), dot("blueImg")}));
    const double until = Frames::instance().time() + patience;
    while (exchange->running() && Frames::instance().time() < until) co_await nextFrame();
}
