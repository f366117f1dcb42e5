/*
 * Gives pictures by path, either from files of the bundles or from drawings made by code, and
 * keeps recent ones. A request goes from pictureOf through render to sourceOf and load, with a
 * cache for finished pictures at the top and one for their sources below. The same source can thus
 * serve many sizes and colours. One lock guards both caches, but it isn't held while something is
 * loaded or rendered.
 */
#include "platform/pictures.h"

#include <QBuffer>
#include <QCache>
#include <QFile>
#include <QImageReader>
#include <QQuickImageProvider>
#include <QQuickItem>
#include <QQuickWindow>
#include <QRegularExpression>
#include <mutex>

#include "platform/bundles.h"
#include "platform/drawings.h"
#include "platform/scene.h"
#include "platform/text.h"

namespace {

auto& drawings = *new QList<std::pair<QRegularExpression, Drawing>>;

// Empty: there is none for this path.
std::function<Drawn()> drawingOf(const QString& path) {
    // The first pattern that fits wins, in the order in which the drawings were added.
    for (const auto& [paths, drawing] : std::as_const(drawings)) {
        QRegularExpressionMatch match = paths.match(path);
        if (!match.hasMatch()) continue;
        QStringList parts = match.capturedTexts().sliced(1);
        // Qt leaves out groups at the end that caught nothing. Filled up, the list has an entry
        // for each group: a pattern with two of them, the second optional and unused, gives two
        // parts, the last one empty.
        parts.resize(paths.captureCount());
        return [draw = drawing.draw, parts] { return draw(parts); };
    }
    return {};
}

// What a picture is made from, at whichever size.
struct Source {
    QSizeF size;
    QByteArray content = {};  // SVG, PNG or JPEG...
    QImage pixels = {};       // ...or dots
};

// Costs are counted in bytes: 32 << 20 is 33,554,432, or 32 MiB.
auto& recentSources = *new QCache<QString, Source>(32 << 20);  // bytes
auto& recentPictures = *new QCache<std::pair<QString, QSize>, QImage>(96 << 20);
std::mutex recentLock;

const char* formatOf(const QByteArray& content) {
    // PNG and JPEG are known by their first bytes; everything else counts as SVG, even empty
    // content.
    return content.startsWith("\x89PNG") ? "png" : content.startsWith("\xFF\xD8") ? "jpg" : "svg";
}

Source load(const QString& path) {
    // A file of the bundles goes before a drawing for the same path.
    if (QString name = Bundles::pictureFile(path); !name.isEmpty()) {
        QFile file(name);
        QByteArray content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
        QBuffer buffer(&content);
        return {QImageReader(&buffer, formatOf(content)).size(), content};
    }
    auto draw = drawingOf(path);
    if (!draw) return {};
    Drawn drawn = draw();
    if (!drawn.pixels.isNull()) return {.size = drawn.size, .pixels = drawn.pixels};
    return {drawn.size,
            format(u"<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' "
                   u"width='{0}' height='{1}' viewBox='0 0 {0} {1}'>{2}</svg>",
                   drawn.size.width(), drawn.size.height(), drawn.shapes)
                .toUtf8()};
}

Source sourceOf(const QString& path) {
    // Copied while the lock is held, since a later insertion by another thread may delete the
    // cached object. The guard ends with this statement, so two threads may load the same source;
    // the later one then replaces the earlier.
    if (std::lock_guard guard(recentLock); Source* known = recentSources.object(path)) return *known;

    Source source = load(path);
    std::lock_guard guard(recentLock);
    // A path without a source has 0 bytes and isn't kept, so it is looked for again next time. The
    // cache owns the new object and may delete it at once if it is too large, hence the return of
    // the local copy.
    if (qsizetype bytes = source.content.size() + source.pixels.sizeInBytes())
        recentSources.insert(path, new Source(source), bytes);
    return source;
}

QImage render(const QString& path, const QString& colour, QSize size) {
    // These are copies, so putting in the colour below leaves the cached source as it was.
    auto [ownSize, content, pixels] = sourceOf(path);
    // A size with a width or height of 0 counts as empty and means the picture's own size. Dots
    // take no colour.
    if (!pixels.isNull()) return pixels.scaled(size.isEmpty() ? ownSize.toSize() : size);
    if (content.isEmpty()) return {};
    if (!colour.isEmpty()) content.replace("currentColor", colour.toUtf8());
    QBuffer buffer(&content);
    QImageReader reader(&buffer, formatOf(content));
    if (size.isEmpty()) return reader.read();
    // Scaled with its palette, a picture would turn into dots of those colours.
    if (reader.format() == "png")
        return reader.read()
            .convertToFormat(QImage::Format_ARGB32_Premultiplied)
            .scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // Set before reading, so that an SVG is drawn at this size and not enlarged from dots.
    reader.setScaledSize(size);
    return reader.read();
}

class PictureProvider : public QQuickImageProvider {
public:
    PictureProvider() : QQuickImageProvider(Image) {}

    // Qt Quick may call this on a thread of its own for asynchronous images, which is why the
    // caches need their lock.
    QImage requestImage(const QString& path, QSize* size, const QSize& wanted) override {
        QImage picture = pictureOf(path, wanted);
        *size = picture.size();
        return picture;
    }
};

bool isLoading(const QQuickItem* item) {
    constexpr int loading = 2;  // Image.Loading
    // The class is private to Qt Quick, so it is asked for by name. The search goes down through
    // all child items.
    return (item->inherits("QQuickImage") && item->property("status").toInt() == loading) ||
           std::ranges::any_of(item->childItems(), isLoading);
}

}  // namespace

void addDrawings(std::span<const Drawing> more) {
    for (const Drawing& drawing : more) {
        // Anchored, the pattern must fit the whole path and not just a part of it.
        QRegularExpression paths(QRegularExpression::anchoredPattern(QString::fromUtf8(drawing.paths)));
        drawings.emplaceBack(paths, drawing);
    }
}

bool hasPicture(const QString& path) { return !Bundles::pictureFile(path).isEmpty() || drawingOf(path); }

// Takes the path without a colour, as nothing is cut off at "?" here.
QSizeF pictureSizeOf(const QString& path) { return sourceOf(path).size; }

QImage pictureOf(const QString& path, QSize size) {
    if (std::lock_guard guard(recentLock); QImage* known = recentPictures.object({path, size})) return *known;

    // "icon?red" is rendered from "icon" with the colour "red". The cache key keeps the whole
    // text, so each colour has its own entry. A picture that failed isn't kept.
    QImage picture = render(path.section(u'?', 0, 0), path.section(u'?', 1), size);
    std::lock_guard guard(recentLock);
    if (!picture.isNull()) recentPictures.insert({path, size}, new QImage(picture), picture.sizeInBytes());
    return picture;
}

void forgetPictures() {
    std::lock_guard guard(recentLock);
    // Both must go: a source left behind would bring the old picture back.
    recentSources.clear();
    recentPictures.clear();
}

bool picturesAreLoading() { return isLoading(Scene::window()->contentItem()); }

QQuickImageProvider* newPictureProvider() { return new PictureProvider; }
