/*
 * Keeps the list of accounts in memory and copies it to and from one file, logging file errors
 * instead of passing them on. Updating changes only the memory, so SetLocalLoginInfo() must
 * follow, whereas deleting writes at once.
 */
#include "console/savedlogins.h"

#include <QFile>

#include "core/logger.h"
#include "platform/folders.h"

static QString dataFilePath() { return Folders::persistent() + u"/vqlens.xml"_s; }

void SavedLogins::GetLocalLoginInfo() {
    QString path = dataFilePath();
    loginInfos.clear();
    if (QFile::exists(path)) {
        try {
            loginInfos = DataSerializer::DeSerializeObject<LoginInfo>(DataSerializer::LoadXML(path));
            return;
        } catch (const std::runtime_error& failure) {
            Logger::LogException(failure);
            // QFile::rename doesn't overwrite, so an earlier .bad file has to go first.
            QFile::remove(path + u".bad"_s);
            QFile::rename(path, path + u".bad"_s);
        }
    }
    // Reached when the file is absent or unreadable.
    SetLocalLoginInfo();
}

void SavedLogins::SetLocalLoginInfo() const try {
    DataSerializer::CreateXML(dataFilePath(), DataSerializer::SerializeObject(loginInfos));
} catch (const std::runtime_error& failure) {
    Logger::LogException(failure);  // no reason to refuse a login
}

// The pointer leads into the list and is good only until the list changes.
const LoginInfo* SavedLogins::GetLoginInfoByAccount(const QString& account) const {
    auto found = std::ranges::find(loginInfos, account, &LoginInfo::account);
    return found == loginInfos.end() ? nullptr : &*found;
}

void SavedLogins::UpdateLoginInfos(LoginInfo used) {
    if (!used.isRememberPassword) used.password.clear();
    // Removing before appending prevents duplicates and moves the account to the end.
    loginInfos.removeIf([&](const LoginInfo& known) { return known.account == used.account; });
    loginInfos += used;
}

void SavedLogins::DeletLoginInfo(const QString& account) {
    loginInfos.removeIf([&](const LoginInfo& known) { return known.account == account; });
    SetLocalLoginInfo();
}
