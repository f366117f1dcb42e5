// Every template and every part of the view kit, whether a screen uses it yet or not.

#include <gtest/gtest.h>

#include <QDirIterator>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>

#include "platform/scene.h"

namespace {

// With all that code may clone from it.
void make(QQmlComponent& component, const QVariantMap& given = {}) {
    std::unique_ptr<QObject> made(component.createWithInitialProperties(given, component.creationContext()));
    ASSERT_TRUE(made) << component.errorString().toStdString();
    for (QObject* part : made->findChildren<QObject*>())
        if (auto* prototype = part->property("prototype").value<QQmlComponent*>()) make(*prototype);
}

struct Resources : testing::TestWithParam<const char*> {};

// Compiled QML that lets a colour or a date become text by itself uses it after the collector has freed it.
// In ordinary use that is a rare crash; with a collection at every allocation it comes at once.
TEST_P(Resources, LoadWhileGarbageIsCollected) {
#ifndef __SANITIZE_ADDRESS__  // there the QML isn't compiled, and collecting would only take long
    qputenv("QV4_MM_AGGRESSIVE_GC", "1");
#endif
    Scene::open(u"test"_s);
    int count = 0;
    for (QDirIterator files(QLatin1StringView(GetParam()), {u"*.qml"_s}, QDir::Files,
                            QDirIterator::Subdirectories);
         files.hasNext(); ++count) {
        QString file = files.next();
        SCOPED_TRACE(file.toStdString());
        QQmlComponent component(qmlEngine(Scene::root().item()), QUrl(u"qrc"_s + file));
        make(component, file.endsWith(u"/ScrollMark.qml")
                            ? QVariantMap{{u"list"_s, QVariant::fromValue(nullptr)}}
                            : QVariantMap());
    }
    EXPECT_GT(count, 0);
}

INSTANTIATE_TEST_SUITE_P(, Resources, testing::Values(":/Kit", ":/Templates"));

}  // namespace
