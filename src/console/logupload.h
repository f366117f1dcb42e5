#pragma once

#include <QDateTime>

#include "core/singleton.h"
#include "platform/routine.h"

// Logs for the log server: who may send them, and the upload of the tablet's own.

// For a button that has no click sound of its own. When there is no network, the operator is told.
bool mayUploadLogs();

class TabletLog : public VQSingleton<TabletLog> {
public:
    void askToUpload();

private:
    Routine upload();

    QDateTime mSendLogDateTime;  // of the last result, good or bad
};
