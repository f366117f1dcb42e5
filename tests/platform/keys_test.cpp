#include "platform/keys.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QKeyEvent>

#include "support/support.h"

TEST(Keys, AReleaseIsSeenForOneFrame) {
    tick();
    EXPECT_FALSE(keyReleased(Qt::Key_W));
    QObject window;
    QKeyEvent pressed(QEvent::KeyPress, Qt::Key_A, {}), released(QEvent::KeyRelease, Qt::Key_W, {});
    QCoreApplication::sendEvent(&window, &pressed);
    QCoreApplication::sendEvent(&window, &released);
    tick();
    EXPECT_TRUE(keyReleased(Qt::Key_W));
    EXPECT_FALSE(keyReleased(Qt::Key_A));
    tick();
    EXPECT_FALSE(keyReleased(Qt::Key_W));
}
