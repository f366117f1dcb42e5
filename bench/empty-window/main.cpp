// The least that a window with QML in it can cost.

#include <QGuiApplication>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

int main(int argc, char** argv) {
    QGuiApplication application(argc, argv);
    QQmlEngine engine;
    QQmlComponent component(&engine);
    component.setData("import QtQuick\nRectangle { width: 1920; height: 1080; color: 'white' }", {});
    QQuickWindow window;
    window.resize(1920, 1080);
    qobject_cast<QQuickItem*>(component.create())->setParentItem(window.contentItem());
    QObject::connect(&window, &QQuickWindow::frameSwapped, &application, &QCoreApplication::quit,
                     Qt::QueuedConnection);
    window.show();
    return application.exec();
}
