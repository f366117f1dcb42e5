#pragma once

#include <QImage>
#include <QUrl>
#include <variant>

#include "platform/routine.h"

// The bundle manager: pictures and sounds that a clinic's content server has for their resource paths.
// Templates and scripts never come from there.

// One file of the content, as the version file lists it.
struct BundleFile {
    QString path;  // a resource path with its ending: "Texture/Titmus/cat_red.png"
    qint64 size = 0;
    QString sha256;  // in hex
};

struct TemplateAsset {
    QString path;  // for Scene::instantiate
};
struct SoundAsset {
    QUrl file;
};

// What a resource path stands for, loaded. It is released when its last holder lets go.
using AssetRequest = std::shared_ptr<const std::variant<std::monostate, TemplateAsset, QImage, SoundAsset>>;

struct Bundles {
    static QString folder();

    // The file for a resource path: a downloaded one, else a packaged one; empty without either. From any
    // thread.
    static QString pictureFile(const QString& path);
    static QUrl soundFile(const QString& path);

    // Why this entry of a version file can't be taken; empty: it can.
    static QString refusal(const BundleFile& file);

    // Deletes what isn't listed, and gives what has to be fetched.
    static Task<QList<BundleFile>> compare(QList<BundleFile> listed);

    // Fetches files from beside the version file. Each takes its place once it has been checked. Gives what
    // went wrong with the first that failed; empty: all are there.
    using Progress = std::function<void(qint64 done, qint64 total, double bytesPerSecond)>;
    static Task<QString> download(QUrl versionFile, QList<BundleFile> files, Progress progress);
    static constexpr double patience = 20;  // seconds without a byte

    static void clear();

    // Tells of each change of isNetworkReachable, for as long as it runs.
    static Routine watchReachability(std::function<void(bool)> changed);

    static AssetRequest load(const QString& path);  // from any thread
    static void unloadUnused();
};

// The scenes of the application by their names. A scene lasts as long as what its function gives is kept.
struct Scenes {
    static void declare(const QString& name, std::function<std::shared_ptr<void>()> make);

    // In the next frame; unless additive, in place of all that are loaded. Throws when there is no such
    // scene.
    static Routine load(QString name, bool isAdditive = false);
    static void loadNow(const QString& name, bool isAdditive = false);
};
