#pragma once

#include <functional>

#include "core/logger.h"

// Takes up the work of a device that has been away. The engine for examinations and trainings fills it.
struct Engine {
    std::function<void(const QString& mac, quint32 pid)> BeginCheck = [](auto& mac, auto pid) {
        Logger::LogError(format(u"Nothing goes on with the examination of {0} on {1}", pid, mac));
    };
    std::function<void(const QString& mac)> BeginTraining = [](auto& mac) {
        Logger::LogError(u"Nothing goes on with the training on "_s + mac);
    };
};
inline Engine engine;
