#include "journeys/journey.h"

#include <QCoreApplication>
#include <QFile>

#include "support/support.h"

namespace {

TEST(Start, TheApplicationNeedsNoServerToComeUp) {
    Clinic clinic;
    Operator wang(clinic);
    EXPECT_EQ(wang.does(u"wait Canvas\nsay Good morning"_s), QStringList{u"Good morning"_s});
    wang.leaves();
    clinic.stop();
    wang.does(u"wait Canvas\nshot alone.png"_s);
}

TEST(Start, WithoutAnUpdateServerNothingWarns) {
    Clinic clinic;
    Operator wang(clinic);
    wang.settings.remove(u"Url"_s);
    wang.logsIn();
    // Time for three probes in a row
    wang.does(
        u"wait Canvas/M_CommonPanel\nframes 720\ngone TopCanvas/TipPanel 0\ngone TopCanvas/NetWarnPanel 0"_s);
}

// As when its icon is clicked once more
TEST(Start, ASecondOneLeavesTheFilesToTheFirst) {
    Clinic clinic;
    Operator wang(clinic), again(clinic);
    wang.does(u"wait Canvas"_s);
    EXPECT_THROW(again.does(u"wait Canvas"_s), std::runtime_error);
    wang.logsIn();
}

// A link on a desktop has a name of its own, and the patients must be there all the same.
TEST(Start, ItsFilesStayUnderAnotherName) {
    const QString folder = testFolder(), link = folder + u"/视功能训练"_s;
    ASSERT_TRUE(QFile::link(QCoreApplication::applicationDirPath() + u"/tablet"_s, link));
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert(u"XDG_DATA_HOME"_s, folder);
    environment.insert(u"QT_QPA_PLATFORM"_s, u"offscreen"_s);
    QProcess tablet;
    tablet.setProcessEnvironment(environment);
    tablet.start(link, QStringList());
    EXPECT_TRUE(pumpUntil([&] { return QFile::exists(folder + u"/tablet/Logs/Tolvane_log.log"_s); }));
    tablet.kill();
    tablet.waitForFinished();
}

}  // namespace
