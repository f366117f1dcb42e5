/*
 * Passes three sizes around the dots each 0.18 seconds without end, so its owner has to stop it.
 */
#include "core/ui/waitingdots.h"

#include "platform/frames.h"

Routine waitingDots(std::array<SceneObject, 3> dots) {
    static constexpr QSizeF sizes[] = {{30, 30}, {21, 21}, {15, 15}};
    // The first state stays for two steps.
    for (size_t step = 0, shown = 0;; shown = step++) {
        // With shown at 1, the widths are 21, 15, 30.
        for (size_t i = 0; i < dots.size(); ++i) dots[i].setSize(sizes[(shown + i) % 3]);
        co_await seconds(0.18);
    }
}
