/*
 * Runs the application under a script and gives an exit status: 0 if the script came to its end, 1
 * if commands were left over, otherwise the status the application ended with. The environment has
 * to be set before QGuiApplication is constructed, since that chooses the platform.
 */
#include "script/drive.h"

#include <QGuiApplication>

#include "platform/frames.h"
#include "platform/log.h"
#include "script/script.h"

int driveApplication(int argc, char** argv, std::span<const Screen* const> screens,
                     const std::vector<Step>& steps) {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) {
        qputenv("QT_QPA_PLATFORM", "offscreen");
        qputenv("QT_QUICK_BACKEND", "software");
    }
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=/nowhere");  // nothing is announced to the network
    setConsoleLevel(LogKind::Error);
    QGuiApplication application(argc, argv);
    Options options = Options::parse(
        u"drive [--data DIR] [--settings FILE] [--clinic HOST:PORT] SCRIPT (- for standard input)"_s, 1);
    Script script(options.rest.first());
    startApplication(options, screens, steps);
    start(script, script.run());
    // Equal steps: on a slow machine the application's time passes slowly too.
    Frames::instance().run(60, 1.0 / 60);
    int status = application.exec();
    // A status other than 0 is kept, and isCutOff() isn't asked then.
    return status == 0 && script.isCutOff() ? 1 : status;
}
