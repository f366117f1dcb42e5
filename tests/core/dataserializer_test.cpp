/*
 * Takes login records through the whole chain of objects, XML text, encrypted Base64 and file, in
 * both directions. A fixed file proves that stored data stays readable, and an exact document
 * proves that the written layout stays the same. The last test separates three kinds of failure by
 * exception type: file access, decryption and document content.
 */
#include "core/records/dataserializer.h"

#include <gtest/gtest.h>

#include "core/ciphers.h"
#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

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
    // The markup characters must come back unescaped, and the trailing space must survive because
    // it belongs to the password.
    EXPECT_EQ(logins[0].password, u"a<b&c "_s);
}

TEST(DataSerializer, WritesTheSameDocument) {
    // An empty list must give a document that reads back as an empty list, not as an error.
    EXPECT_EQ(
        DataSerializer::DeSerializeObject<LoginInfo>(DataSerializer::SerializeObject(QList<LoginInfo>()))
            .size(),
        0);
    // The first record keeps its defaults, which shows that empty fields are still written as
    // elements.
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
    // This is valid Base64 but decodes to only three bytes, too few for the cipher's 16-byte
    // prefix.
    EXPECT_THROW(DataSerializer::Decrypt(u"AAAA"_s), CipherError);
    // Covers empty text, text that isn't XML, a wrong root element, an element left open and a
    // boolean that is neither true nor false.
    for (
        const QString& text :
        {u""_s, u"text"_s, u"<Other/>"_s, u"<ArrayOfLoginInfo><LoginInfo>"_s,
         u"<ArrayOfLoginInfo><LoginInfo><isRememberPassword>maybe</isRememberPassword></LoginInfo></ArrayOfLoginInfo>"_s})
        EXPECT_THROW(DataSerializer::DeSerializeObject<LoginInfo>(text), DocumentError) << text.toStdString();
}

}  // namespace
