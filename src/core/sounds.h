#pragma once

#include <QDateTime>

#include "core/singleton.h"
#include "platform/clock.h"
#include "platform/sound.h"

// The short sounds of the application; silent when sound is switched off. All but the click keep a pause
// after the last one of their kind, so that repeated events don't pile up.
class SourceManager : public VQSingleton<SourceManager> {
public:
    void PlayButtonAudio();
    void PlayConnectSuceed();
    void PlayChangeInputControl(int v);  // 1 keyboard off, 2 voice off, 3 keyboard on, 4 voice on
    void PlayWillBeUpdate();
    void PlayTooQuick();

private:
    static void play(QDateTime& last, int pause, const char* clip, Sound::Source source = Sound::Effects);

    QDateTime PlayConnectSuceedTm{QDate(2000, 1, 1), QTime(0, 0)};
    QDateTime PlayDisconnectedTm = Clock::now();  // of the last sound about input control or an update
    QDateTime PlayTooQuickTm = Clock::now();
};
