#include "device/messages/catalogue.h"

void addDeviceMessages() {
    static const bool added = [] {
        for (auto types : {deviceControlMessages(), devicePackageMessages(), deviceTrainingMessages(),
                           deviceExaminationMessages()})
            addMessageTypes(types);
        return true;
    }();
    Q_UNUSED(added);
}
