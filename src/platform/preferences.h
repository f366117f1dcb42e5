#pragma once

#include <QStringList>

// The key-value store of the tablet: integers and texts that survive a restart. Main thread only.
// It is written soon after a change, and at the latest when the application ends.
struct Preferences {
    static int integer(const QString& key, int fallback = 0);
    static QString text(const QString& key, const QString& fallback = {});
    static void set(const QString& key, int value);
    static void set(const QString& key, const QString& value);
    static bool has(const QString& key);
    static QStringList keys();
    static void remove(const QString& key);
    static void save();
};
