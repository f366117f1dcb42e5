#pragma once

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
