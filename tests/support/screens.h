#pragma once

#include <QCoreApplication>
#include <QDir>

#include "core/ui/panelmanager.h"
#include "platform/pictures.h"
#include "support/scene.h"
#include "support/support.h"

// Opens the window and makes these screens ready, as the start of the application does. They outlive the
// test.
inline void openScreens(std::span<const Screen* const> screens,
                        E_LogicSceneType scene = E_LogicSceneType::Hall) {
    Scene::open(u"test"_s);
    TypeExt::declare(screens);
    UIPanelManager::Init();
    UILogicController::Instance().Init(scene);
}

// A part of the common dialog: "ContentText", "group/SureButton", "group/CancelButton", "CloseButton".
inline SceneObject inDialog(const char* path) {
    return Scene::find(u"TopCanvas/TipPanel/BgUpFrame/"_s + QLatin1StringView(path));
}
inline void pressInDialog(const char* button) { raise(inDialog(button), "clicked"); }

inline bool dialogIsOpen() { return UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_TIP_VIEW); }
inline std::string dialogText() {  // empty when it is closed
    return dialogIsOpen() ? inDialog("ContentText").as<Text>().text().toStdString() : "";
}

inline std::string dialogTitle() { return inDialog("Title").as<Text>().text().toStdString(); }

// Gives the text of the common dialog, and presses one of its buttons if it is open.
inline std::string dialog(const char* button = "group/SureButton") {
    std::string text = dialogText();
    if (dialogIsOpen()) pressInDialog(button);
    return text;
}

// Rows and columns find their places when they are drawn.
inline void layOut() { Scene::window()->grabWindow(); }

// What the window shows, once all its pictures are there.
inline QImage windowPicture() {
    EXPECT_TRUE(pumpUntil([] { return !picturesAreLoading(); }));
    return Scene::window()->grabWindow();
}

// Below pictures/ in the build folder: "board/none".
inline void saveWindow(const QString& name) {
    QString file = QCoreApplication::applicationDirPath() + u"/../pictures/"_s + name + u".png"_s;
    QDir().mkpath(file.section(u'/', 0, -2));
    EXPECT_TRUE(windowPicture().save(file));
}
