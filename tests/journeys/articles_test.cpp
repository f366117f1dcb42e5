/*
 * Puts one article into the templates that the clinic serves, has the tablet fetch them after
 * login, and follows the text until a training gives it to the device.
 */
#include <QDir>

#include "journeys/journey.h"
#include "platform/folders.h"
#include "support/support.h"

namespace {

TEST(Reading, GetsNewArticlesFromTheClinicsFolder) {
    Clinic clinic;
    QString served = clinic.folder + u"/www/MENDA2/read/"_s;
    const QStringList files = QDir(served).entryList({u"*_template.json"_s});
    // Every template gets the same text, so it doesn't matter which one is used.
    for (const QString& file : files) writeWhole(served + file, R"({"articles":[{"content":"新的文章"}]})");
    clinic.prescribe(1, {u"traintype=211 sumtime=240 inhibitionarg=1"_s});

    Operator wang(clinic);
    wang.settings[u"articleServer"_s] = clinic.address({});
    wang.logsIn();
    // The training starts only after the download, so its article can come from there.
    wang.waitsUntil(u"the articles"_s, [&] {
        return QFile::exists(wang.folder + u"/files/Game_PNLensReading_text/TemplateConfiguration.json"_s);
    });
    Device device(clinic);
    wang.startsTraining(1, device);
    wang.waitsUntil(u"an article"_s,
                    [&] { return !device.all(u"< REQ_cmd_req_bt_give_article"_s).isEmpty(); });
    EXPECT_TRUE(device.all(u"< REQ_cmd_req_bt_give_article"_s)[0].contains(u"新的文章"_s));
}

}  // namespace
