#pragma once

#include <QString>
#include <QStringList>
#include <atomic>
#include <functional>

// The tablet's native side, one class a service. As they stand here they serve a desktop: they do the real
// thing where it can, else they note the call in the log and answer. A test puts its own in their place.
template <class T>
class NativeService {
public:
    static T& instance() {
        static T& own = *new T;
        return s_other ? *s_other : own;
    }
    static void replace(T* other) { s_other = other; }  // nullptr: the host's own again

private:
    static inline T* s_other = nullptr;
};

// Hears of USB drives, on a thread of the host and never on the main thread.
class ExCommonListener {
public:
    virtual void OnUSBConnected() = 0;
    virtual void OnUSBDisconnected() = 0;
};

// The common service of the host activity.
class CommonService : public NativeService<CommonService> {
public:
    virtual bool SetCommomListener(ExCommonListener* listener);  // which stays to the end
    virtual bool InitUSB();                                      // watches from now on
    virtual QStringList GetUSBPaths();
    virtual void Toast(const QString& msg);
    virtual bool AskManageExternalStorage();

protected:
    void watchDrives(std::function<void()> waitForChange);

    bool m_watching = false;

private:
    std::atomic<ExCommonListener*> m_listener = nullptr;
};

// For a machine without a USB drive: a folder stands for one, which is plugged in as long as it exists.
class FolderDrive : public CommonService {
public:
    explicit FolderDrive(const QString& folder);
    bool InitUSB() override;
    QStringList GetUSBPaths() override;

private:
    const QString m_folder;
};

// The installer and the album of the platform. A desktop only notes what it was asked for: nothing that was
// downloaded runs.
class UTool : public NativeService<UTool> {
public:
    virtual void installApk(const QString& path);
    virtual void scanFile(const QString& path);  // a new picture, by its path within the shared storage
};

class Tablet : public NativeService<Tablet> {
public:
    virtual QString model();
    virtual QString operatingSystem();  // begins with "Android" on such a tablet
    virtual int sdkLevel();             // of Android, 0 elsewhere; throws when it can't be read

    // A permission by its Android name. It is asked for once, and the answer may take a while.
    virtual bool isPermitted(const QString& permission);
    virtual void askPermission(const QString& permission);

    virtual void keepAwake();  // the screen, as long as the application runs

    // The system's settings of hotspots. Throws when they can't be opened.
    virtual void openTetherSettings();
};
