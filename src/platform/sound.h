#pragma once

#include <QString>

// Short clips, each played once. A machine without an audio device stays silent.
struct Sound {
    enum Source { Effects, Voice };

    // The clip's resource path without ending, such as "Video/button".
    static void play(Source source, const QString& clip);
    static void set(void (*player)(Source source, const QString& clip));  // nullptr: the loudspeaker

    // The WAV file that is played for a clip that isn't deployed.
    static QByteArray tones(const QString& clip);
};
