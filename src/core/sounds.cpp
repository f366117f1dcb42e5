#include "core/sounds.h"

#include "core/playerprefs.h"
#include "platform/text.h"

void SourceManager::PlayButtonAudio() {
    if (PlayerPrefsTool::MusicState()) Sound::play(Sound::Effects, u"Video/button"_s);
}

void SourceManager::PlayConnectSuceed() { play(PlayConnectSuceedTm, 6, "Video/ConnectSuceed", Sound::Voice); }

void SourceManager::PlayChangeInputControl(int v) {
    static constexpr const char* clips[] = {"", "Video/close_keyboard", "Video/close_voice",
                                            "Video/open_keyboard", "Video/open_voice"};
    play(PlayDisconnectedTm, 2, clips[v >= 1 && v <= 4 ? v : 0]);
}

void SourceManager::PlayWillBeUpdate() { play(PlayDisconnectedTm, 6, "Video/WillBeUpdate"); }

void SourceManager::PlayTooQuick() { play(PlayTooQuickTm, 6, "Video/PlayTooQuick"); }

void SourceManager::play(QDateTime& last, int pause, const char* clip, Sound::Source source) {
    QDateTime now = Clock::now();
    if (!PlayerPrefsTool::MusicState() || last.msecsTo(now) < pause * 1000) return;
    if (*clip) Sound::play(source, QString::fromLatin1(clip));
    last = now;
}
