#pragma once

#include <stop_token>

#include "platform/frames.h"

// Work that must not hold up the main thread.

void runOnWorker(std::function<void()> work);

// Calls a function, which doesn't throw, on a thread of its own. What it gives comes back to the main thread:
//
//     QString crc = co_await inBackground(CRC32Tool::GetFileCRC32, path);
template <class Function, class... Arguments>
auto inBackground(Function function, Arguments... arguments) {
    Answer<std::invoke_result_t<Function, Arguments...>> answer;
    runOnWorker([=]() mutable {
        postToMain([answer = std::move(answer), value = function(arguments...)] { answer.give(value); });
    });
    return answer;
}

// For work that waits for a server or a drive: it takes no worker from the others, and the application's end
// doesn't wait for it.
void runWaitingWork(std::function<void()> work);
std::stop_token applicationEnd();  // tells such work to give up

// The same for a function that a routine awaits: what it gives (true for nothing), or what it throws.
template <class Function>
auto waitingWork(Function function) {
    auto call = [function]() mutable {
        if constexpr (std::is_void_v<decltype(function())>)
            return function(), true;
        else
            return function();
    };
    Answer<decltype(call())> answer;
    runWaitingWork([call, answer]() mutable {
        std::function<void()> settle;
        try {
            auto value = call();
            settle = [value, answer = std::move(answer)] { answer.give(value); };
        } catch (...) {
            settle = [error = std::current_exception(), answer = std::move(answer)] { answer.fail(error); };
        }
        if (!applicationEnd().stop_requested()) postToMain(std::move(settle));
    });
    return answer;
}
