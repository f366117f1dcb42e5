#pragma once

#include <QString>
#include <variant>

// What differs from one clinic to the next: addresses, accounts and keys. Working values come with the
// application (packaged/settings.json); a file of the clinic may change all but fileCipherKey.
struct Deployment {
    // Before anything else runs. Throws a std::runtime_error that says what is wrong with which file.
    static void load(const QString& clinicFile = {});

    // For the command line, over what the files say.
    static void set(const char* key, const std::variant<QString, int, bool>& value);

    static QString text(const char* key);
    static int integer(const char* key);
    static bool flag(const char* key);
};
