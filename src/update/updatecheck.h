#pragma once

#include <algorithm>
#include <array>

#include "core/singleton.h"
#include "core/versionconfig.h"
#include "platform/routine.h"

// Are the versions current? Reads the configuration on the tablet, fetches the newest one, offers the
// packages that are missing, downloads and verifies them, and has the tablet's own one installed.
//
// The login waits for the end: CHECK_UPDATE_COMPLETE with 0. Every way through the check leads there, or to a
// dialog that leads there or to another try, however it is answered or left.
class UpdateCheck : public VQSingleton<UpdateCheck> {
public:
    UpdateCheck();
    void Init() { go(ForVersionCheck()); }
    void SureDownLoad() { go(ForDownload()); }

    static Task<qint64> GetHttpLength(QString url);  // 0: unknown
    static QString GetDisplaySize(qint64 bytes);

private:
    struct Package {
        const char* letter;
        VersionConfig::Apk VersionConfig::Configuration::*entry;
        QVersionNumber (*version)(const QString&);
        QString file;
        QString* verifiedCrc;   // of a package for devices; the tablet's own has none
        QString offer;          // in the title while the package is on its way
        QString name;           // in the title when it didn't arrive
        bool isNeeded = false;  // until it is here
        qint64 size = 0;
    };

    void go(Routine step);
    Routine guarded(Routine step);
    void complete();

    Routine ForVersionCheck();
    Routine verifyPackages();
    void compare();

    Routine ForDownload();
    Task<int> download(Package* package);
    Routine install();

    using Action = std::function<void()>;
    Routine offerDownload();
    void openPanel(const Action& onSure);
    void offerInstallation();
    void offerRetry();
    void warnOfNetwork(const Action& onSure);

    const VersionConfig::Apk& current(const Package& package) const {
        return mNetVersionConfig.Config.*package.entry;
    }
    bool isAnyNeeded() const { return std::ranges::any_of(m_packages, &Package::isNeeded); }
    bool isForced() const;

    std::array<Package, 3> m_packages;
    VersionConfig mStreamVersionConfig;  // as packaged with the application
    VersionConfig mNetVersionConfig;     // as fetched
    std::shared_ptr<Run> m_step;
    bool m_isOwnNew = false;  // the tablet's own package is to be installed
    bool m_isComplete = false;
};
