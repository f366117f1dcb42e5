#include "platform/preferences.h"

#include <gtest/gtest.h>

#include <QDir>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

QString store() { return Folders::persistent() + u"/preferences.json"_s; }

void expectFreshStore() {
    EXPECT_EQ(Preferences::text(u"name"_s, u"none"_s), u"none"_s);
    Preferences::set(u"name"_s, u"Mendora"_s);
    Preferences::save();
    EXPECT_TRUE(contentOf(store()).contains("Mendora"));
}

TEST(Preferences, SetADamagedStoreAside) {
    writeWhole(store(), "{\"name\": \"old");
    expectFreshStore();
    EXPECT_EQ(contentOf(store() + u".damaged"_s), "{\"name\": \"old");
}

TEST(Preferences, SetAStoreAsideThatCantBeRead) {
    QDir().mkpath(store());
    expectFreshStore();
    EXPECT_TRUE(QDir(store() + u".damaged"_s).exists());
}

}  // namespace
