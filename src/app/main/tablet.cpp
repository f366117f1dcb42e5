// The application, worked by a person.

#include <QGuiApplication>

#include "app/application.h"
#include "platform/frames.h"
#include "platform/log.h"
#include "platform/text.h"
#include "platform/writtenfiles.h"

int main(int argc, char** argv) {
    bool hasDisplay = qEnvironmentVariableIsSet("DISPLAY") || qEnvironmentVariableIsSet("WAYLAND_DISPLAY") ||
                      qEnvironmentVariableIsSet("QT_QPA_PLATFORM");
    if (!hasDisplay)
        giveUp(
            u"There is no display here. Start the application on a desktop, or work it without one: drive SCRIPT."_s);
    QGuiApplication application(argc, argv);
    // Names the folder of all its files, also when a link with another name starts the application.
    application.setApplicationName(u"tablet"_s);
    setConsoleLevel(LogKind::Error);  // every change of a device's state is a warning: the log file has them
    WrittenFiles::hasPerson = true;
    startApplication(Options::parse(u"tablet [--data DIR] [--settings FILE] [--clinic HOST:PORT]"_s));
    Frames::instance().run(60);
    return application.exec();
}
