/*
 * Checks what the next start finds of the saved logins: their order, which passwords are kept, and
 * what becomes of a damaged file.
 */
#include "console/savedlogins.h"

#include <gtest/gtest.h>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

struct SavedLoginsTest : testing::Test {
    void SetUp() override { Folders::setRoot(testFolder()); }

    static LoginInfo login(const QString& account, const QString& password, bool isRemembered) {
        LoginInfo login;
        login.set(isRemembered, account, password);
        return login;
    }
    // As the next start finds them: "account password", with "!" where the password is kept.
    static QStringList stored() {
        // A fresh object reads the file, so only what was really written counts, not what the
        // test's own object still holds.
        SavedLogins logins;
        logins.GetLocalLoginInfo();
        QStringList texts;
        for (const LoginInfo& login : logins.loginInfos)
            texts += login.account + u' ' + login.password + (login.isRememberPassword ? u"!"_s : QString());
        return texts;
    }
    QString file = Folders::persistent() + u"/vqlens.xml"_s;
};

TEST_F(SavedLoginsTest, TheLastUsedAccountIsTheLastAndKeepsItsPasswordOnRequest) {
    EXPECT_EQ(stored(), QStringList());
    SavedLogins logins;
    logins.UpdateLoginInfos(login(u"wang"_s, u"1"_s, true));
    logins.UpdateLoginInfos(login(u"li"_s, u"2"_s, false));
    logins.UpdateLoginInfos(login(u"Wang"_s, u"3"_s, true));
    logins.SetLocalLoginInfo();
    EXPECT_EQ(stored(), (QStringList{u"wang 1!"_s, u"li "_s, u"Wang 3!"_s}));
    // Accounts differ by case, so Wang and wang are two entries. An update moves the entry to the
    // end, and wang loses its password because it is no longer to be remembered.
    logins.UpdateLoginInfos(login(u"wang"_s, u"4"_s, false));
    logins.SetLocalLoginInfo();
    EXPECT_EQ(stored(), (QStringList{u"li "_s, u"Wang 3!"_s, u"wang "_s}));
    // Deleting reaches the file by itself, without SetLocalLoginInfo().
    logins.DeletLoginInfo(u"Wang"_s);
    EXPECT_EQ(stored(), (QStringList{u"li "_s, u"wang "_s}));
}

TEST_F(SavedLoginsTest, AFileThatCannotBeReadIsPutAside) {
    stored();
    // The damage lies at different depths: the first text is not Base64, while the last decrypts
    // properly but holds XML that breaks off.
    for (const QByteArray& damaged : {QByteArray("not Base64!"), QByteArray("bm90IGNpcGhlcmVk"),
                                      DataSerializer::Encrypt(u"<ArrayOfLoginInfo><"_s).toLatin1()}) {
        writeWhole(file, damaged);
        EXPECT_EQ(stored(), QStringList()) << damaged.constData();
        // The damaged content is kept unchanged under another name.
        EXPECT_EQ(contentOf(file + u".bad"_s), damaged);
        EXPECT_NE(contentOf(file), damaged);
    }
}

}  // namespace
