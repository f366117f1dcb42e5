#pragma once

#include <functional>

#include "core/logger.h"
#include "platform/routine.h"

// Takes the logs of this tablet and of its devices. The application fills it.
struct LogServer {
    // Sends the file under this name. False: it didn't arrive, and the log says why.
    std::function<Answer<bool>(const QString& file, const QString& name)> SendFile = [](auto& file, auto&) {
        Logger::LogError(u"There is no link to a log server for "_s + file);
        Answer<bool> answer;
        answer.give(false);
        return answer;
    };
};
inline LogServer logServer;
