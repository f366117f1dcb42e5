/*
 * Checks which sounds are played and which are held back by a pause or by the setting. The fixture
 * puts soundTime in place of the clock and a recorder in place of the player. Tests move the time
 * by hand, call the manager and compare the clips gathered in played.
 */
#include "core/sounds.h"

#include <gtest/gtest.h>

#include "platform/preferences.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

QDateTime soundTime;
std::string played;

struct Sounds : testing::Test {
    Sounds() {
        soundTime = QDateTime(QDate(2024, 3, 5), QTime(7, 8, 9));
        Clock::set([] { return soundTime; });
        Sound::set([](Sound::Source source, const QString& clip) {
            // Drops the first six characters of the clip's path, so that only the name is
            // compared.
            played += (source == Sound::Voice ? "voice:" : "") + clip.mid(6).toStdString() + ' ';
        });
        sounds = &SourceManager::Instance();
    }
    SourceManager* sounds;
};

TEST_F(Sounds, KeepTheirPause) {
    // The steps add up: the calls come at 0, 3 and 7 seconds, and two of them sound.
    for (int seconds : {0, 3, 4}) {
        soundTime = soundTime.addSecs(seconds);
        sounds->PlayConnectSuceed();
    }
    EXPECT_EQ(played, "voice:ConnectSuceed voice:ConnectSuceed ");
}

TEST_F(Sounds, OfInputControlAndUpdateShareTheirPause) {
    sounds->PlayChangeInputControl(1);
    EXPECT_EQ(played, "") << "too early after the start";
    soundTime = soundTime.addSecs(6);
    sounds->PlayWillBeUpdate();
    soundTime = soundTime.addSecs(3);
    sounds->PlayChangeInputControl(4);
    soundTime = soundTime.addSecs(4);
    sounds->PlayWillBeUpdate();
    sounds->PlayChangeInputControl(5);  // no clip, but the pause begins again
    soundTime = soundTime.addSecs(1);
    sounds->PlayChangeInputControl(1);
    EXPECT_EQ(played, "WillBeUpdate open_voice ");
}

TEST_F(Sounds, AreSilentWhenSwitchedOff) {
    Preferences::set(u"MUSIC_STATE"_s, 0);
    soundTime = soundTime.addSecs(10);
    sounds->PlayButtonAudio();
    sounds->PlayTooQuick();
    // The clock has not moved since the silenced calls, so those must not have begun a pause that
    // holds these back.
    Preferences::set(u"MUSIC_STATE"_s, 1);
    sounds->PlayButtonAudio();
    sounds->PlayTooQuick();
    EXPECT_EQ(played, "button PlayTooQuick ");
}

}  // namespace
