#include "app/application.h"

#include <QGuiApplication>
#include <stdexcept>

#include "app/gamelogic.h"
#include "console/logout.h"
#include "core/deployment.h"
#include "platform/camera.h"
#include "platform/folders.h"
#include "platform/log.h"
#include "platform/network.h"
#include "platform/scene.h"
#include "update/launcher/launcher.h"

void startApplication(const Options& options, std::span<const Screen* const> screens,
                      const std::vector<Step>& steps) {
    if (!options.data.isEmpty()) Folders::setRoot(options.data);
    // The claim concerns the data folder, so the root has to be set before it.
    if (!Folders::claim())
        giveUp(u"The application is running already, with the files in "_s + Folders::persistent());
    takeQtMessages();
    try {
        Deployment::load(options.settings);
    } catch (const std::runtime_error& error) {
        giveUp(QString::fromUtf8(error.what()));
    }
    // Applied after loading, so that the options win over the settings file.
    if (options.clinicPort) {
        Deployment::set("clinicHost", options.clinicHost);
        Deployment::set("clinicPort", options.clinicPort);
    }
    if (Deployment::flag("noInternet")) setInternetCheck([] { return false; });

    if (QString folder = Deployment::text("cameraFolder"); !folder.isEmpty()) {
        // Static, because its address is handed over and used after this function returns.
        static FolderCamera camera(folder);
        Camera::replace(&camera);
    }
    if (QString folder = Deployment::text("usbFolder"); !folder.isEmpty())
        CommonService::replace(new FolderDrive(folder));  // its watch lasts as long as the process

    TypeExt::declare(screens);
    Scene::open(u"双眼视功能检查与训练"_s);
    // The steps are copied, so a later start doesn't depend on the caller's vector.
    launch([steps] { GameLogic::Instance().Start(steps); });
    Scene::onShown([](bool shown) { GameLogic::Instance().OnApplicationFocus(shown); });
    Scene::onClose(closeWindow);
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, [] {
        Logger::Log(u"OnApplicationQuit"_s);
        GameLogic::Instance().Quit();
    });
}
