#pragma once

#include <QString>
#include <functional>

// Below a folder of this test alone; it goes with the test.
QString testFolder();

// Lets frames pass by hand.
void tick(int frames = 1, double seconds = 1.0 / 60);

// Handles events (sockets, workers, queued calls) until the condition holds; false when it never did.
bool pumpUntil(const std::function<bool()>& condition, int milliseconds = 10'000);

// The same, with a frame after each round of events.
bool tickUntil(const std::function<bool()>& condition, int milliseconds = 10'000);

// What was logged since the last call, a line each, with its kind in front: "[Error]text".
QStringList takeLog();
