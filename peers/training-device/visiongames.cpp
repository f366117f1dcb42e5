#include "training-device/game.h"

std::span<const GameRow> visionGames() { return {}; }
