/*
 * Takes a tablet through its content update against the clinic's HTTP folder. The fixture points
 * the tablet's settings at a list of versions before its first start, because settings are read at
 * a start. The launcher then shows a message box, which each journey reads and answers until the
 * content is accepted or the application is left. One journey follows a served picture into a live
 * view, the other is held back by a missing server and by a path outside the content folder.
 */
#include <gmock/gmock.h>

#include "journeys/journey.h"
#include "support/content.h"

namespace {

using testing::HasSubstr;

struct Launching : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    const QString served = clinic.folder + u"/www/content"_s, box = u"TopCanvas/MessageBox/Frame/"_s;

    Launching() { wang.settings[u"contentUrl"_s] = clinic.address(u"content/versions.json"_s); }

    // Gives the text of the box. The frame after the press lets it take effect, since time stands
    // still between two calls.
    std::string answers(const char* picture) {
        return wang
            .does(format(
                u"wait {0}SureButton\ntext {0}ContentText\nshot {1}.png\npress {0}SureButton\nframes 1", box,
                picture))
            .join(u' ')
            .toStdString();
    }
};

TEST_F(Launching, BringsAClinicsPictureIntoALiveView) {
    const QString path = u"Texture/Blend/red.png"_s;
    const QColor colour(0x12, 0xC8, 0x34);
    ContentFiles files = {{path, plainPicture(colour)}};
    for (int i = 0; i < 24; ++i)
        files[format(u"Video/{0}.wav", i)] = QByteArray(128 << 10, 'w');  // a frame each at least
    offerContent(served, files);
    // The offer was made for the coloured picture, so the black one under the same name has to be
    // refused.
    writeWhole(served + u'/' + path, plainPicture(Qt::black));
    writeWhole(served + u"/notes.txt"_s, "1. 近融合换用<b>本院</b>的图片\n2. 新的按键音");
    wang.settings[u"releaseNotesUrl"_s] = clinic.address(u"content/notes.txt"_s);

    answers("first-offer");
    EXPECT_THAT(answers("wrong-file"), HasSubstr("获取服务器版本失败：Texture/Blend/red.png"));
    EXPECT_FALSE(QFile::exists(wang.folder + u"/files/Content/"_s + path));
    writeWhole(served + u'/' + path, plainPicture(colour));
    // 24 files of 128 KB are 3 MB, which is where the 3 comes from.
    EXPECT_THAT(answers("offer"), AllOf(HasSubstr("总计需要下载 3"), HasSubstr("换用<b>本院</b>的图片")));
    wang.does(
        u"wait Canvas/UpdateScreen/UpdateImage\nshot download.png\nwait Canvas/AccountPanel 60\ngone Canvas/UpdateScreen 0\ngone Canvas/ScenesCut 0"_s);
    wang.leaves();

    Device device(clinic);
    wang.logsIn();  // the launcher asks nothing
    wang.opensLiveView(wang.startsExamination(1, device, {10}));
    const QString view = u"Canvas/TrainingPanel/CheckBlendItem/model1/"_s,
                  shot = wang.folder + u"/view.png"_s;
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_blend_confirm"_s);
    wang.does(format(u"press {0}Down/BeginButton\nwait {0}Down/SignButton\nwait {0}Center/Red\nshot {1}",
                     view, shot));
    EXPECT_EQ(QImage(shot).pixelColor(640, 584), colour);
}

TEST_F(Launching, GoesNoFurtherWithoutItsServerOrWithAPathThatLeadsAstray) {
    offerContent(served, {{u"../astray.png"_s, plainPicture(Qt::red)}});
    // The first command starts the application, so the server has to be gone before it. It returns
    // before the box is answered, so that the next try gets as far as the path.
    clinic.stop();
    wang.does(format(u"wait {0}SureButton", box));
    clinic.start();
    EXPECT_THAT(answers("no-server"), HasSubstr("获取服务器版本失败："));
    wang.does(format(u"expect {0}ContentText 获取服务器版本失败：../astray.png：路径无效", box));
    EXPECT_TRUE(wang.leavesBy(format(u"press {0}CancelButton", box)));
    EXPECT_FALSE(QFile::exists(wang.folder + u"/files/astray.png"_s));
}

}  // namespace
