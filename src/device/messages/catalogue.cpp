/*
 * Registers the four device tables once: the static's initialiser runs at the first call only.
 */
#include "device/messages/catalogue.h"

void addDeviceMessages() {
    [[maybe_unused]] static const bool added = [] {
        for (auto types : {deviceControlMessages(), devicePackageMessages(), deviceTrainingMessages(),
                           deviceExaminationMessages()})
            addMessageTypes(types);
        return true;
    }();
}
