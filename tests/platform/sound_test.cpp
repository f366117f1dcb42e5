/*
 * Plays clips through Qt's sound effects and checks that none of them outlives its sound, and that
 * the clips' generated waves differ.
 */
#include "platform/sound.h"

#include <gtest/gtest.h>

#include <QAudioDevice>
#include <QCoreApplication>
#include <QMediaDevices>
#include <QSoundEffect>

#include "platform/text.h"
#include "support/support.h"

TEST(Sound, PlaysWhereThereIsADeviceAndLeavesNothingBehind) {
    // Playing effects are counted as children of the application object. Two calls with the same
    // clip must give two of them, or none where the machine has no audio output.
    auto sounding = [] { return qApp->findChildren<QSoundEffect*>().size(); };
    Sound::set(nullptr);
    Sound::play(Sound::Effects, u"Video/button"_s);
    Sound::play(Sound::Effects, u"Video/button"_s);
    EXPECT_EQ(sounding(), QMediaDevices::defaultAudioOutput().isNull() ? 0 : 2);
    EXPECT_TRUE(pumpUntil([&] { return sounding() == 0; }));
}

TEST(Sound, NoTwoClipsSoundAlike) {
    const QStringList clips =
        u"button ConnectSuceed open_keyboard close_keyboard open_voice close_voice WillBeUpdate PlayTooQuick"_s
            .split(u' ');
    QSet<QByteArray> waves;
    for (const QString& clip : clips) waves += Sound::tones(u"Video/"_s + clip);
    // The set drops equal waves, so a smaller size means that two clips sound the same.
    EXPECT_EQ(waves.size(), clips.size());
}
