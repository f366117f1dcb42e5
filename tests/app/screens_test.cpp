#include "app/screens.h"

#include <gtest/gtest.h>

#include "core/panel.h"
#include "support/support.h"

// Every view finds what it looks up in its template.
TEST(Screens, HaveWhatTheirViewsAskFor) {
    for (const Screen* screen : allScreens) {
        auto view = screen->newView ? screen->newView(*screen) : newView<BasePanel>(*screen);
        EXPECT_TRUE(view->Preload()) << screen->prefab.data();
    }
    EXPECT_EQ(takeLog().filter(u"[Error]"_s).join(u'\n').toStdString(), "");
}
