/*
 * Scores an answer, turns the E and only then sets the next task.
 */
#include "training-device/game.h"

void Game::patientActs() {
    if (seconds % 2 == 0) answer(pick(0, 9) > 0);
}

void Game::takeDirection(int direction) { answer(direction == liveState->CurESignDir); }

void Game::answer(bool isRight) {
    ++(isRight ? correct : wrong);
    turnE();
    next();
}

void Game::turnE() {
    // From 4 this gives 1, 2 or 3: the old direction never comes twice in a row.
    liveState->CurESignDir = static_cast<quint16>((liveState->CurESignDir + pick(0, 2)) % 4 + 1);
}
