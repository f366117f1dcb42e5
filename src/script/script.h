#pragma once

#include <QFile>
#include <QPointF>
#include <QStringList>

#include "platform/owner.h"
#include "platform/routine.h"
#include "platform/widgets.h"

// Commands that work the application as a person would, one a line; "#" begins a comment line.
//
//     wait PATH [SECONDS]   until the object is visible; 10 s unless told
//     gone PATH [SECONDS]   until it is not
//     press PATH            as a finger does, after scrolling to it
//     drag PATH DX DY       from the object's middle
//     type PATH TEXT        replaces an input's text and ends the editing
//     choose PATH TEXT      picks a dropdown's option
//     open COMMAND [KIND VALUE...]  sends a screen's open command, with a parameter such as "patient 7"
//     text PATH             prints the object's text on one line
//     say TEXT              prints it
//     expect PATH TEXT      fails unless the text is just that; waits up to 5 s for it
//     size W H              resizes the window; it begins with 1920 x 1080
//     shot FILE             saves the window as PNG
//     tree [PATH]           prints the visible objects: path, kind, text
//     frames N              lets N frames pass
//     pass SECONDS          lets that time pass for the frames, without waiting for it
//     quit                  ends the application the normal way
//
// PATH is the object names from the canvas down, joined by "/"; Name[2] is the third visible one of its name
// among its siblings, and %20 a space. A command that fails prints why, saves a picture beside the script and
// ends the program with status 1.
class Script : public Owner {
public:
    explicit Script(const QString& file);  // "-": standard input
    Routine run();

    // Has the application ended by itself, with commands left? Says so.
    bool isCutOff();

private:
    bool readCommand();
    void report(const QString& why) const;
    Task<bool> command(QString name, QString rest);  // false: the script ends here
    Task<SceneObject> reachable(QString path);       // visible, enabled, on screen and not covered
    Routine touch(QPointF from, QPointF to);
    Routine choose(QString path, QString option);

    QString m_file;
    std::unique_ptr<QFile> m_commands;  // none when the script is over
    QString m_line;
    int m_number = 0;  // of the line
};
