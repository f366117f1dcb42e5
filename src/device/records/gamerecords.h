#pragma once

#include <memory>

#include "device/records/checkparams.h"
#include "device/records/checkresults.h"
#include "device/records/livestates.h"
#include "net/datastream.h"

// The records of the single games, and which of them go with a game type. To add a game: its records in the
// headers here, its row in gamerecords.cpp.
//
// Inside the messages of the devices these records travel as JSON texts. An empty text gives nothing, one
// that isn't such a record throws std::invalid_argument.
std::shared_ptr<Record> readJson(const RecordType& type, const QString& json,
                                 Qt::CaseSensitivity letterCase = Qt::CaseSensitive);
template <class T>
std::shared_ptr<T> readJson(const QString& json, const RecordType& type = *T::staticType()) {
    return std::static_pointer_cast<T>(readJson(type, json));
}
void writeJson(DataStream& writer, const Record* record);

// Each gives a record of the class that belongs to the game type. The live state is empty when the training
// has no such game.
std::shared_ptr<SubGameBaseTrainingParam> readGameParam(quint32 gameType, const QString& json);
std::shared_ptr<SubGameCheckSaveBaseData> readCheckResult(quint32 checkType, const QString& json);
std::shared_ptr<SubGameSysBaseData> readLiveState(quint32 gameType, quint32 gameId, const QString& json);
