#pragma once

#include "core/records/dataserializer.h"

// The accounts used on this tablet, the last one at the end, in one enciphered file.
struct SavedLogins {
    QList<LoginInfo> loginInfos;

    void GetLocalLoginInfo();  // a file that can't be read is put aside, and an empty one begun
    void SetLocalLoginInfo() const;

    const LoginInfo* GetLoginInfoByAccount(const QString& account) const;
    void UpdateLoginInfos(LoginInfo used);  // it is the last one now; its password stays only when wanted
    void DeletLoginInfo(const QString& account);  // from the file too
};
