#include "app/application.h"

#include <QGuiApplication>
#include <stdexcept>

#include "app/gamelogic.h"
#include "app/script.h"
#include "core/deployment.h"
#include "platform/camera.h"
#include "platform/folders.h"
#include "platform/frames.h"
#include "platform/log.h"
#include "platform/network.h"
#include "platform/scene.h"
#include "update/launcher/launcher.h"

void startApplication(const Options& options, std::span<const Screen* const> screens,
                      const std::vector<Step>& steps) {
    if (!options.data.isEmpty()) Folders::setRoot(options.data);
    takeQtMessages();
    try {
        Deployment::load(options.settings);
    } catch (const std::runtime_error& error) {
        giveUp(QString::fromUtf8(error.what()));
    }
    if (options.clinicPort) {
        Deployment::set("clinicHost", options.clinicHost);
        Deployment::set("clinicPort", options.clinicPort);
    }
    if (Deployment::flag("noInternet")) setInternetCheck([] { return false; });

    if (QString folder = Deployment::text("cameraFolder"); !folder.isEmpty()) {
        static FolderCamera camera(folder);
        Camera::replace(&camera);
    }
    if (QString folder = Deployment::text("usbFolder"); !folder.isEmpty())
        CommonService::replace(new FolderDrive(folder));  // its watch lasts as long as the process

    TypeExt::declare(screens);
    Scene::open(u"双眼视功能检查与训练"_s);
    launch([steps] { GameLogic::Instance().Start(steps); });
    Scene::onShown([](bool shown) { GameLogic::Instance().OnApplicationFocus(shown); });
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, [] {
        Logger::Log(u"OnApplicationQuit"_s);
        GameLogic::Instance().Quit();
    });
}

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
        application.arguments(),
        "drive [--data DIR] [--settings FILE] [--clinic HOST:PORT] SCRIPT (- for standard input)", 1);
    Script script(options.rest.first());
    startApplication(options, screens, steps);
    start(script, script.run());
    // Equal steps: on a slow machine the application's time passes slowly too.
    Frames::instance().run(60, 1.0 / 60);
    int status = application.exec();
    return status == 0 && script.isCutOff() ? 1 : status;
}
