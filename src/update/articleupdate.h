#pragma once

#include "core/records/record.h"
#include "core/singleton.h"
#include "platform/routine.h"

// Keeps the articles for reading up to date from the content server.

RECORD(VersionItem, Record, (QString, key, value));  // a module, and its version or address
RECORD(VersionConfig_Reading, Record, (QList<VersionItem>, version_info, download_urls));
RECORD(LocalVersionData, Record, (QList<VersionItem>, installed_versions));

// Fetches newer articles for the lens-reading training from the clinic's "articleServer", once in a run.
// Nothing waits for it, and only the log tells of it.
class VersionManager_reading : public TSingleton<VersionManager_reading> {
public:
    void Init() override;
    bool isChecking() const { return m_check && m_check->running(); }

private:
    std::shared_ptr<Run> m_check;
};
