// The least that a login window can cost: one label in Chinese, and one field.

#include <QGuiApplication>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

int main(int argc, char** argv) {
    QGuiApplication application(argc, argv);
    QQmlEngine engine;
    QQmlComponent component(&engine);
    // The text is compiled from memory, so the component is ready for create() right below.
    component.setData(R"(
        import QtQuick
        import QtQuick.Templates as T
        Rectangle {
            width: 1920; height: 1080
            Text { id: label; text: "账号"; font { family: "Noto Sans CJK SC"; pixelSize: 26 } }
            T.TextField { y: 72; width: 480; height: 72; font: label.font }
        })",
                      {});
    QQuickWindow window;
    window.resize(1920, 1080);
    // The root is a plain item without a window, and shows only as a child of this one's content.
    qobject_cast<QQuickItem*>(component.create())->setParentItem(window.contentItem());
    // Ends the program after its first frame. The queued connection delivers quit in the event
    // loop, since a quit before exec() would do nothing.
    QObject::connect(&window, &QQuickWindow::frameSwapped, &application, &QCoreApplication::quit,
                     Qt::QueuedConnection);
    window.show();
    return application.exec();
}
