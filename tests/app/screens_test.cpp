#include "app/screens.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

#include "core/ui/panel.h"
#include "platform/log.h"
#include "support/support.h"
#include "views/livehost.h"
#include "views/livepopup.h"

// Every view finds what it looks up in its template, and the template has nothing to complain about.
TEST(Screens, HaveWhatTheirViewsAskFor) {
    takeQtMessages();
    declareGameViews();
    QList<const Screen*> screens(allScreens.begin(), allScreens.end());
    for (const GameView& row : TypeBaseViewFactory::Instance().all() + GameItemSections::Instance().all())
        screens += row.screen;
    for (const Screen* screen : screens) {
        auto view = screen->newView ? screen->newView(*screen) : newView<BasePanel>(*screen);
        EXPECT_TRUE(view->Preload()) << screen->prefab.data();
    }
    EXPECT_EQ(takeLog().filter(QRegularExpression(u"^.(Error|Warning)"_s)).join(u'\n').toStdString(), "");
}
