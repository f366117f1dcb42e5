#include "device/records/trainingparams.h"

#include <QUuid>

#include "core/logger.h"

void SubGameBaseTrainingParam::UpdateRandOnlySign() {
    RandOnlyOneSign = QUuid::createUuid().toString(QUuid::WithoutBraces);
    Logger::Log(u"SubGameBaseTrainingParam RandOnlyOneSign:"_s + RandOnlyOneSign);
}
