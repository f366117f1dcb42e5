#include "core/ciphers.h"

#include <gmock/gmock.h>

#include "core/dataserializer.h"
#include "core/deployment.h"
#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

TEST(FileCryptoTool, ReadsAndWritesTheFormatOfDeployedFiles) {
    QByteArray file = QByteArray::fromHex("000102030405060708090a0b0c0d0e0fe1cffcb8b0f81dea5546d8bd5a740e0a");
    EXPECT_EQ(FileCryptoTool::DecryptBytes(file), "近用视力");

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
    for (const QByteArray& bad : {QByteArray(), good.first(15), good.first(16), good.first(31), good + 'x'})
        EXPECT_THROW(FileCryptoTool::DecryptBytes(bad), CipherError) << bad.size();
    EXPECT_THROW(FileCryptoTool::EncryptBytes("text", "short"), CipherError);
    EXPECT_EQ(takeLog(), QStringList(u"[Error]AES-256 需要 32 字节长度的密钥！"_s));
}

const QString store = u"/vqlens.xml"_s;

TEST(DataSerializer, ReadsTheFilesOfTabletsInTheField) {
    QByteArray file =
        "lb3tmPzLmkqybIT7i3QbrinM7XON8fqmG+gyxgesmOX94whqdnpWBX9i9n0iZDNFZGgpCtom57DFYjDCOwC/Aj+7PYC8qciU"
        "SmjQ6YHd5cuBqraTYPQHrM+fguFEKv9IAHdM0qyVdJrDUr8nObvOoS++OaNvIoCe7Uvv+5K55kceKMrEPkv6+h2UGRfDzRGC"
        "SbNPHnAkPfD49wHVFp6hC2xgPmLiiz+b+jmBQh6t4HWRCmc+DExaHS03VBq0fGbyxNd/qZ0kiBt8MVnAM0mcYv/kt3DZd230"
        "Q2MuwtC2WSaomXZzt3UUg7LWUsl5WXhtx9IHzMDL/vZ/U/30xyTBJgo7DkHNZvX0kQhYPKrQLAYDo9qZQCAsSxX22MGZiOkV"
        "AySMdC1/rgNBs5xwpmdQd5V/0cYhxLgrAkN43bvNOk0uzxDfmdhmUc6BtejZ9dMI";
    writeWhole(testFolder() + store, file);
    auto logins = DataSerializer::DeSerializeObject<LoginInfo>(DataSerializer::LoadXML(testFolder() + store));
    ASSERT_EQ(logins.size(), 1);
    EXPECT_TRUE(logins[0].isRememberPassword);
    EXPECT_EQ(logins[0].account, u"医生"_s);
    EXPECT_EQ(logins[0].password, u"a<b&c "_s);
}

TEST(DataSerializer, WritesTheSameDocument) {
    EXPECT_EQ(
        DataSerializer::DeSerializeObject<LoginInfo>(DataSerializer::SerializeObject(QList<LoginInfo>()))
            .size(),
        0);
    QList<LoginInfo> logins(2);
    logins[1].set(true, u"a"_s, u"<&>"_s);
    QString text = DataSerializer::SerializeObject(logins);
    EXPECT_EQ(
        text.trimmed(),
        u"<?xml version=\"1.0\" encoding=\"UTF-8\"?><ArrayOfLoginInfo>"
        "<LoginInfo><isRememberPassword>false</isRememberPassword><account></account><password></password>"
        "</LoginInfo><LoginInfo><isRememberPassword>true</isRememberPassword><account>a</account>"
        "<password>&lt;&amp;&gt;</password></LoginInfo></ArrayOfLoginInfo>"_s);
    DataSerializer::CreateXML(testFolder() + store, text);
    EXPECT_EQ(DataSerializer::LoadXML(testFolder() + store), text);
}

TEST(DataSerializer, TellsDamageFromAnotherDocument) {
    EXPECT_THROW(DataSerializer::LoadXML(testFolder() + u"/missing"_s), std::runtime_error);
    EXPECT_THROW(DataSerializer::CreateXML(testFolder() + u"/no/folder"_s, {}), std::runtime_error);
    EXPECT_THROW(DataSerializer::Decrypt(u"not Base64!"_s), CipherError);
    EXPECT_THROW(DataSerializer::Decrypt(u"AAAA"_s), CipherError);
    for (
        const QString& text :
        {u""_s, u"text"_s, u"<Other/>"_s, u"<ArrayOfLoginInfo><LoginInfo>"_s,
         u"<ArrayOfLoginInfo><LoginInfo><isRememberPassword>maybe</isRememberPassword></LoginInfo></ArrayOfLoginInfo>"_s})
        EXPECT_THROW(DataSerializer::DeSerializeObject<LoginInfo>(text), DocumentError) << text.toStdString();
}

std::string problemWith(const char* content) {
    QString path = testFolder() + u"/clinic.json"_s;
    writeWhole(path, content);
    try {
        Deployment::load(path);
    } catch (const std::runtime_error& error) {
        return error.what();
    }
    return {};
}

TEST(Deployment, TheClinicsFileChangesWhatItNames) {
    EXPECT_EQ(problemWith(R"({"savedLoginsKey": "another"})"), "");
    EXPECT_EQ(Deployment::text("savedLoginsKey"), u"another"_s);
    EXPECT_EQ(Deployment::text("fileCipherKey").size(), 32);
}

TEST(Deployment, SaysWhatIsWrongWithAFile) {
    using testing::EndsWith;
    EXPECT_THAT(problemWith("{"), EndsWith("clinic.json can't be used: unterminated object at byte 1"));
    EXPECT_THAT(problemWith("[]"), EndsWith("it holds no object"));
    EXPECT_THAT(problemWith(R"({"savedLoginsKy": ""})"), EndsWith("there is no setting \"savedLoginsKy\""));
    EXPECT_THAT(problemWith(R"({"savedLoginsKey": 1})"), EndsWith("of another kind than the packaged one"));
    EXPECT_THAT(problemWith(R"({"fileCipherKey": "another"})"), EndsWith("so it is fixed by the build"));
    EXPECT_THROW(Deployment::load(u"/missing"_s), std::runtime_error);
}

}  // namespace
