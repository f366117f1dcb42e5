#include "app/screens.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

#include "core/panel.h"
#include "platform/log.h"
#include "support/support.h"

// Every view finds what it looks up in its template, and the template has nothing to complain about.
TEST(Screens, HaveWhatTheirViewsAskFor) {
    takeQtMessages();
    for (const Screen* screen : allScreens) {
        auto view = screen->newView ? screen->newView(*screen) : newView<BasePanel>(*screen);
        EXPECT_TRUE(view->Preload()) << screen->prefab.data();
    }
    EXPECT_EQ(takeLog().filter(QRegularExpression(u"^.(Error|Warning)"_s)).join(u'\n').toStdString(), "");
}
