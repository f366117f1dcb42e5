#pragma once

#include <QByteArray>
#include <QString>
#include <stdexcept>

// The ciphers of files and texts.

// A bad key, or data that is damaged or was enciphered with another key.
struct CipherError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// AES-256 with PKCS #7 padding: in CBC mode with a vector of 16 bytes, in ECB mode without one.
QByteArray aesEncrypt(const QByteArray& plain, const QByteArray& key, const QByteArray& vector = {});
QByteArray aesDecrypt(const QByteArray& data, const QByteArray& key, const QByteArray& vector = {});

QByteArray randomBytes(int count);  // good for keys

// Enciphered files: a random vector, then the cipher text. Without a key, the setting fileCipherKey is used.
struct FileCryptoTool {
    static QByteArray EncryptBytes(const QByteArray& plainBytes, const QByteArray& key = {});
    static QByteArray DecryptBytes(const QByteArray& data, const QByteArray& key = {});
    static QString EncryptText(const QString& plainText, const QByteArray& key = {});  // in Base64
};
