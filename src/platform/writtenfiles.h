#pragma once

#include <QString>
#include <functional>

// Files that a desktop writes where a tablet would print: the terminal names each, and the person sees it.
struct WrittenFiles {
    static void say(const QString& path);
    static void open(const QString& path);  // says it too; in the person's own program for such files

    static inline bool hasPerson = false;  // else nothing is opened: a script or a test is at work
    static inline std::function<void(const QString& path)> tellUnopened;  // when no program opens the file
};
