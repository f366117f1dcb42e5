#pragma once

#include <functional>

#include "net/messages/examinations.h"

// What the end of an examination or a training asks of the training devices. The device library fills it.
struct DeviceRuns {
    struct Device {
        quint32 pid;  // the bound patient, 0: none
        bool isChoosingGame;
    };

    std::function<std::optional<Device>(const QString& mac)> connected = [](auto&) { return std::nullopt; };
    std::function<QString(quint32 pid)> boundTo = [](auto) { return QString(); };  // the device of a patient
    std::function<void(const QString& mac)> unbind = [](auto&) {};
    std::function<void(const QString& mac)> forgetGame = [](auto&) {};        // the last one, as a setting
    std::function<void(const QString& mac)> forgetParameters = [](auto&) {};  // those of the last training
    std::function<void(const QString& mac)> endRun = [](auto&) {};
    std::function<void(const QString& mac, quint32 pid, quint32 checkIndex)> endCheck = [](auto...) {};
};
inline DeviceRuns deviceRuns;

// Ends an examination on the device, at the patient and on screen, and offers its report.
void endExamination(const Model_cmd_peoplecheckmsgup_suc& model, std::function<void()> showReport);

void offerTrainingReport(quint32 peopleid);

// The operator ends the training that runs on the device, whatever is left of it.
void forceTrainingEnd(quint32 peopleid, const QString& mac, quint32 state);
