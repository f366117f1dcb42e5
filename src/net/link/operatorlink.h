#pragma once

#include <functional>

#include "net/messages/account.h"

// The operator who is logged in, as the server link knows him. The application fills it.
struct OperatorLink {
    struct Login {
        QString account;
        QString password;  // empty: nothing logs in by itself
    };

    std::function<void(const Model_cmd_login_scuess&)> Init = [](auto&) {};
    std::function<Login()> login = [] { return Login(); };
    std::function<void()> ForgetPassword = [] {};
    std::function<void()> clearAway = [] {};  // removes what he leaves behind, before the login screen opens

    bool hasNobody() const { return login().password.isEmpty(); }
};
inline OperatorLink operatorLink;
