#pragma once

#include "platform/drawings.h"

// What stands behind the games, as large as the stage and dark like it, so that the optotype stands out.
Drawn kitchenScenery();
Drawn fairScenery();
Drawn meadowScenery();
Drawn vaultScenery();
Drawn nightScenery();
Drawn shopScenery(const QStringList& stock);  // with these figures on its shelves
