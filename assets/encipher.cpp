// encipher SETTINGS FROM TO: writes a file as the application reads it, with the file key of its settings.

#include <QFile>
#include <QJsonDocument>
#include <cstdio>

#include "core/ciphers.h"
#include "platform/folders.h"

static QByteArray content(const char* path) {
    QFile file(QString::fromLocal8Bit(path));
    if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error(std::string("can't read ") + path);
    return file.readAll();
}

int main(int count, char** arguments) try {
    if (count != 4) throw std::runtime_error("usage: encipher SETTINGS FROM TO");
    auto key = QJsonDocument::fromJson(content(arguments[1]))[QLatin1StringView("fileCipherKey")].toString();
    QByteArray data = FileCryptoTool::EncryptBytes(content(arguments[2]), key.toUtf8());
    if (!writeWhole(QString::fromLocal8Bit(arguments[3]), data))
        throw std::runtime_error(std::string("can't write ") + arguments[3]);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "encipher: %s\n", error.what());
    return 1;
}
