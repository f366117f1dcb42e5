/*
 * Enciphers and deciphers with AES-256 through OpenSSL, reporting failures as CipherError. Both
 * directions share aes(); FileCryptoTool adds a random vector in front of the cipher text and
 * takes it off again when reading.
 */
#include "core/ciphers.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <limits>
#include <memory>

#include "core/deployment.h"
#include "core/logger.h"

namespace {

constexpr int keySize = 32, vectorSize = 16;

const unsigned char* bytes(const QByteArray& data) {
    return reinterpret_cast<const unsigned char*>(data.constData());
}

QByteArray aes(bool encrypt, const QByteArray& data, const QByteArray& key, const QByteArray& vector) {
    if (key.size() != keySize) {
        Logger::LogError(u"AES-256 需要 32 字节长度的密钥！"_s);
        throw CipherError("AES-256 需要 32 字节长度的密钥！");
    }
    // OpenSSL counts in int, and the result may be one block longer than the data.
    if (data.size() > std::numeric_limits<int>::max() - vectorSize) throw CipherError("too much data");
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                       EVP_CIPHER_CTX_free);
    const EVP_CIPHER* cipher = vector.isEmpty() ? EVP_aes_256_ecb() : EVP_aes_256_cbc();
    // Room for the padding, which adds 1 to 16 bytes.
    QByteArray result(data.size() + vectorSize, Qt::Uninitialized);
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, rest = 0;
    // The order is fixed: Final writes behind what Update wrote. For 20 bytes of plain text Update
    // writes 16 and Final 16 more, so the result has 32. When deciphering, Final also checks the
    // padding.
    if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, bytes(key), bytes(vector), encrypt) ||
        !EVP_CipherUpdate(context.get(), out, &size, bytes(data), static_cast<int>(data.size())) ||
        !EVP_CipherFinal_ex(context.get(), out + size, &rest))
        throw CipherError("the data is damaged or was enciphered with another key");
    result.resize(size + rest);
    return result;
}

QByteArray keyOr(const QByteArray& key) {
    // Only a null key is replaced by the setting. An empty one that isn't null goes on to aes()
    // and fails its length test.
    return key.isNull() ? Deployment::text("fileCipherKey").toUtf8() : key;
}

}  // namespace

QByteArray aesEncrypt(const QByteArray& plain, const QByteArray& key, const QByteArray& vector) {
    return aes(true, plain, key, vector);
}

QByteArray aesDecrypt(const QByteArray& data, const QByteArray& key, const QByteArray& vector) {
    return aes(false, data, key, vector);
}

QByteArray randomBytes(int count) {
    QByteArray random(count, Qt::Uninitialized);
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), count) != 1)
        throw CipherError("no random bytes");
    return random;
}

QByteArray FileCryptoTool::EncryptBytes(const QByteArray& plainBytes, const QByteArray& key) {
    // A new vector for each call, so equal texts under one key give different results. It isn't
    // secret and travels in front: 20 bytes become 16 + 32 = 48.
    QByteArray vector = randomBytes(vectorSize);
    return vector + aesEncrypt(plainBytes, keyOr(key), vector);
}

QByteArray FileCryptoTool::DecryptBytes(const QByteArray& data, const QByteArray& key) {
    // Needed before first() and sliced(), which require that many bytes.
    if (data.size() < vectorSize) throw CipherError("the data is shorter than its vector");
    return aesDecrypt(data.sliced(vectorSize), keyOr(key), data.first(vectorSize));
}

QString FileCryptoTool::EncryptText(const QString& plainText, const QByteArray& key) {
    return QString::fromLatin1(EncryptBytes(plainText.toUtf8(), key).toBase64());
}
