/*
 * Checks the file cipher by round trips, by one fixed file and by damaged input. The layout is a
 * 16-byte random prefix followed by padded 16-byte blocks.
 */
#include "core/ciphers.h"

#include <gtest/gtest.h>

#include "platform/text.h"
#include "support/support.h"

namespace {

TEST(FileCryptoTool, ReadsAndWritesTheFormatOfDeployedFiles) {
    QByteArray file = QByteArray::fromHex("000102030405060708090a0b0c0d0e0fe1cffcb8b0f81dea5546d8bd5a740e0a");
    EXPECT_EQ(FileCryptoTool::DecryptBytes(file), "近用视力");

    // Padding always adds at least one byte: 15 bytes fill one block (16 + 16 = 32), while 16
    // bytes need a second (16 + 32 = 48).
    for (auto [plain, enciphered] : {std::pair(0, 32), {15, 32}, {16, 48}, {17, 48}}) {
        QByteArray text(plain, 'x');
        QByteArray first = FileCryptoTool::EncryptBytes(text), second = FileCryptoTool::EncryptBytes(text);
        EXPECT_EQ(first.size(), enciphered);
        EXPECT_NE(first, second);
        EXPECT_EQ(FileCryptoTool::DecryptBytes(second), text);
    }
    QByteArray text = QByteArray::fromBase64(FileCryptoTool::EncryptText(u"视力"_s).toLatin1());
    EXPECT_EQ(FileCryptoTool::DecryptBytes(text), "视力");
}

TEST(FileCryptoTool, RaisesDamagedDataAndBadKeys) {
    QByteArray good = FileCryptoTool::EncryptBytes("text");
    // In order: nothing, a cut prefix, a prefix without a block, a cut block, and one byte too
    // many.
    for (const QByteArray& bad : {QByteArray(), good.first(15), good.first(16), good.first(31), good + 'x'})
        EXPECT_THROW(FileCryptoTool::DecryptBytes(bad), CipherError) << bad.size();
    EXPECT_THROW(FileCryptoTool::EncryptBytes("text", "short"), CipherError);
    EXPECT_EQ(takeLog(), QStringList(u"[Error]AES-256 需要 32 字节长度的密钥！"_s));
}

}  // namespace
