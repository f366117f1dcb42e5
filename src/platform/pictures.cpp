#include "platform/pictures.h"

#include <QFile>
#include <QImageReader>
#include <QQuickImageProvider>

#include "platform/text.h"

static QString pictureFile(const QString& path) {
    for (const QString& ending : {u".svg"_s, u".png"_s}) {
        QString file = u":/packaged/"_s + path + ending;
        if (QFile::exists(file)) return file;
    }
    return {};
}

namespace {

class PictureProvider : public QQuickImageProvider {
public:
    PictureProvider() : QQuickImageProvider(Image) {}

    QImage requestImage(const QString& path, QSize* size, const QSize& wanted) override {
        QImageReader reader(pictureFile(path));
        *size = reader.size();
        if (wanted.width() > 0 && wanted.height() > 0) reader.setScaledSize(wanted);
        return reader.read();
    }
};

}  // namespace

bool hasPicture(const QString& path) { return !pictureFile(path).isEmpty(); }

QSizeF pictureSizeOf(const QString& path) { return QImageReader(pictureFile(path)).size(); }

QQuickImageProvider* newPictureProvider() { return new PictureProvider; }
