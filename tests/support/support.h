#pragma once

#include <gtest/gtest.h>

#include <QStringList>
#include <functional>

#include "platform/routine.h"

// How a failure shows a text.
inline void PrintTo(const QString& text, std::ostream* out) { *out << text.toStdString(); }

// A folder of this test alone, which is deleted at its end.
QString testFolder();

// What a file holds; null when it can't be read.
QByteArray contentOf(const QString& path);

// Lets frames pass by hand.
void tick(int frames = 1, double seconds = 1.0 / 60);

// Under the sanitizers a busy machine takes long for little.
constexpr int patience = 60'000;  // ms

// Handles events (sockets, workers, queued calls) until the condition holds; false when it never did.
bool pumpUntil(const std::function<bool()>& condition, int milliseconds = patience);

// The same, with a frame after each round of events.
bool tickUntil(const std::function<bool()>& condition, int milliseconds = patience);

// What an answer or an HTTP request gives, once it is there.
template <class Awaited>
auto await(const Awaited& awaited) {
    using Value = decltype(awaited.operator co_await().await_resume());
    Value value{};
    Owner owner;
    auto wait = [](const Awaited& awaited, Value& value) -> Routine { value = co_await awaited; };
    auto run = start(owner, wait(awaited, value));
    EXPECT_TRUE(pumpUntil([&] { return !run->running(); }));
    return value;
}

// What was logged since the last call, a line each, with its kind in front: "[Error]text".
QStringList takeLog();
