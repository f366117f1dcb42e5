/*
 * Keeps a folder of downloaded pictures and sounds in step with a list of files, and finds assets
 * and scenes by name. The compare step deletes unlisted files and returns those to fetch; download
 * checks each entry, fetches it to one temporary file and moves it into place once size and
 * checksum agree. Lookups ask an in-memory index of the folder, which is dropped after changes,
 * and then the packaged files. Scenes are made by registered functions and held in a separate
 * table.
 */
#include "platform/bundles.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDirIterator>
#include <QRegularExpression>
#include <QSet>
#include <mutex>

#include "platform/folders.h"
#include "platform/http.h"
#include "platform/network.h"
#include "platform/pictures.h"
#include "platform/scene.h"
#include "platform/wholefile.h"
#include "platform/worker.h"

namespace {

const QStringList pictureEndings = {u".svg"_s, u".png"_s, u".jpg"_s};
const QStringList soundEndings = {u".wav"_s};

QSet<QString> filesOfContent() {
    QSet<QString> paths;
    const QDir content(Bundles::folder());
    for (QDirIterator files(content.path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         files.hasNext();)
        paths += content.relativeFilePath(files.next());
    return paths;
}

// Live views ask for pictures many times a second, so the folder is read once after each change.
class ContentIndex {
public:
    bool contains(const QString& path) {
        std::lock_guard guard(m_lock);
        if (!m_paths) m_paths = filesOfContent();
        return m_paths->contains(path);
    }
    // Must be called after files in the folder are written or removed; until then contains answers
    // from the old set. The next contains reads the folder again.
    void changed() {
        Bundles::unloadUnused();
        std::lock_guard guard(m_lock);
        m_paths.reset();
    }

private:
    std::mutex m_lock;
    std::optional<QSet<QString>> m_paths;
};
auto& contentIndex = *new ContentIndex;

QString placeInContent(const QString& path) { return Bundles::folder() + u'/' + path; }

QString deployedFile(const QString& path, const QStringList& endings) {
    if (path.contains(u".."_s)) return {};  // a part of it may come from a device
    // All endings are tried in the downloaded folder before the packaged files, so a downloaded
    // .jpg wins over a packaged .svg of the same name.
    for (const QString& ending : endings)
        if (contentIndex.contains(path + ending)) return placeInContent(path + ending);
    for (const QString& ending : endings)
        if (QString file = Folders::packaged() + u'/' + path + ending; QFile::exists(file)) return file;
    return {};
}

bool holdsJust(const QString& place, const BundleFile& listed) {
    QFile file(place);
    QCryptographicHash hash(QCryptographicHash::Sha256);
    return file.size() == listed.size && file.open(QIODevice::ReadOnly) && hash.addData(&file) &&
           hash.result() == QByteArray::fromHex(listed.sha256.toLatin1());
}

QList<BundleFile> differing(QList<BundleFile> listed) {
    listed.removeIf([](const BundleFile& file) { return holdsJust(placeInContent(file.path), file); });
    return listed;
}

// Lies beside the folder as Content.download, so filesOfContent does not list a half-loaded file.
// The name is fixed, so downloads must run one at a time.
QString arrivingFile() { return Bundles::folder() + u".download"_s; }

// Gives what went wrong.
Task<QString> fetchBundleFile(QUrl url, BundleFile file, std::function<void(qint64)> received) {
    const HttpOptions options{.longest = file.size};
    HttpRequest request = httpDownload(url, arrivingFile(), options);
    double lastByte = Frames::instance().time();
    for (qint64 bytes = 0; !request.done(); co_await nextFrame()) {
        if (request.received() > bytes) {
            received(bytes = request.received());
            lastByte = Frames::instance().time();
        }
        // The limit is on silence, not on the whole download: lastByte moves whenever the received
        // count grows.
        if (Frames::instance().time() - lastByte > Bundles::patience) co_return u"服务器没有响应"_s;
    }
    HttpReply reply = co_await request;
    if (!reply.ok()) co_return reply.error;

    auto check = inBackground(holdsJust, arrivingFile(), file);
    bool isWhole = co_await check;
    const QString place = placeInContent(file.path);
    bool isInPlace = isWhole && QDir().mkpath(QFileInfo(place).path()) && renameOver(arrivingFile(), place);
    QFile::remove(arrivingFile());
    contentIndex.changed();
    co_return isInPlace ? QString() : isWhole ? u"文件无法保存"_s : u"文件校验失败"_s;
}

struct SceneTable {
    QHash<QString, std::function<std::shared_ptr<void>()>> makers;
    QList<std::shared_ptr<void>> loaded;
};
auto& sceneTable = *new SceneTable;

}  // namespace

QString Bundles::folder() { return Folders::persistent() + u"/Content"_s; }

QString Bundles::pictureFile(const QString& path) { return deployedFile(path, pictureEndings); }

QUrl Bundles::soundFile(const QString& path) {
    QString file = deployedFile(path, soundEndings);
    return file.startsWith(u':') ? QUrl(u"qrc"_s + file) : QUrl::fromLocalFile(file);
}

QString Bundles::refusal(const BundleFile& file) {
    static const QRegularExpression leadsAstray(uR"(\.\.|(^|/)[./]|[\\:\x00-\x1f])"_s),
        checksum(uR"(\A[[:xdigit:]]{64}\z)"_s);
    const QString ending = u'.' + file.path.section(u'.', -1);
    if (file.path.contains(leadsAstray)) return u"路径无效"_s;
    // Without a dot, section returns the whole path: png would yield the ending .png, which is in
    // the list, so endsWith is needed to refuse it. The comparison is case-sensitive, so .PNG is
    // refused too.
    if (!file.path.endsWith(ending) || !(pictureEndings + soundEndings).contains(ending))
        return u"不是图片或声音"_s;
    if (file.size <= 0 || file.size > std::numeric_limits<qint32>::max() || !file.sha256.contains(checksum))
        return u"大小或校验值无效"_s;
    return {};
}

Task<QList<BundleFile>> Bundles::compare(QList<BundleFile> listed) {
    QSet<QString> unlisted = filesOfContent();
    // What remains in the set is deleted below, so an empty list empties the folder.
    for (const BundleFile& file : listed) unlisted.remove(file.path);
    for (const QString& path : unlisted) {
        QFile::remove(placeInContent(path));
        QDir(folder()).rmpath(QFileInfo(path).path());  // as far as it is empty
    }
    contentIndex.changed();
    auto missing = inBackground(differing, listed);
    co_return co_await missing;
}

Task<QString> Bundles::download(QUrl versionFile, QList<BundleFile> files, Progress progress) {
    qint64 total = 0, whole = 0;
    for (const BundleFile& file : files) total += file.size;
    const double begin = Frames::instance().time();
    const std::function<void(qint64)> received = [&](qint64 bytes) {
        double time = Frames::instance().time() - begin;
        // The speed is the average since the start. With files of 300 and 100 bytes, 50 bytes into
        // the second after 7 seconds gives 350 of 400 at 50 per second.
        progress(whole + bytes, total, time > 0 ? static_cast<double>(whole + bytes) / time : 0);
    };

    for (const BundleFile& file : files) {
        received(0);
        QUrl beside;
        // setPath takes the name literally, so a ? or # stays part of the path; resolved then
        // places it relative to the version file's directory.
        beside.setPath(file.path);
        QString error = refusal(file);
        if (error.isEmpty()) error = co_await fetchBundleFile(versionFile.resolved(beside), file, received);
        // The first error ends the run. Files already moved stay in place, so a later compare need
        // not return them.
        if (!error.isEmpty()) co_return file.path + u"："_s + error;
        whole += file.size;
    }
    co_return QString();
}

void Bundles::clear() {
    QDir(folder()).removeRecursively();
    QFile::remove(arrivingFile());
    contentIndex.changed();
}

Routine Bundles::watchReachability(std::function<void(bool)> changed) {
    for (bool isReachable = isNetworkReachable();;) {
        co_await seconds(1);
        if (isReachable != isNetworkReachable()) changed(isReachable = !isReachable);
    }
}

AssetRequest Bundles::load(const QString& path) {
    auto asset = std::make_shared<std::remove_const_t<AssetRequest::element_type>>();
    if (Scene::hasTemplate(path))
        *asset = TemplateAsset{path};
    else if (hasPicture(path))
        *asset = pictureOf(path);
    else if (QUrl sound = soundFile(path); !sound.isEmpty())
        *asset = SoundAsset{sound};
    return asset;
}

void Bundles::unloadUnused() { forgetPictures(); }

void Scenes::declare(const QString& name, std::function<std::shared_ptr<void>()> make) {
    // Added once, with the first scene. It releases the loaded scenes when the application object
    // is destroyed, since the table itself is never deleted.
    if (sceneTable.makers.isEmpty()) qAddPostRoutine([] { sceneTable.loaded.clear(); });
    sceneTable.makers.insert(name, std::move(make));
}

void Scenes::loadNow(const QString& name, bool isAdditive) {
    auto make = sceneTable.makers.value(name);
    // An unknown name throws before the clear, so the loaded scenes stay. In a non-additive load
    // the table releases the old scenes before the new one is made.
    if (!make) throw std::invalid_argument("There is no scene " + name.toStdString());
    if (!isAdditive) sceneTable.loaded.clear();
    sceneTable.loaded += make();
}

Routine Scenes::load(QString name, bool isAdditive) {
    co_await nextFrame();
    loadNow(name, isAdditive);
}
