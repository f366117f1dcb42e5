#include "platform/preferences.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

QString store() { return Folders::persistent() + u"/preferences.json"_s; }

QByteArray content(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void expectFreshStore() {
    EXPECT_EQ(Preferences::text(u"name"_s, u"none"_s), u"none"_s);
    Preferences::set(u"name"_s, u"Mendora"_s);
    Preferences::save();
    EXPECT_TRUE(content(store()).contains("Mendora"));
}

TEST(Preferences, SetADamagedStoreAside) {
    writeWhole(store(), "{\"name\": \"old");
    expectFreshStore();
    EXPECT_EQ(content(store() + u".damaged"_s), "{\"name\": \"old");
}

TEST(Preferences, SetAStoreAsideThatCantBeRead) {
    QDir().mkpath(store());
    expectFreshStore();
    EXPECT_TRUE(QDir(store() + u".damaged"_s).exists());
}

}  // namespace
