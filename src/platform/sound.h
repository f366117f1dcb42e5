#pragma once

#include <QString>

// Short clips, each played once. A machine without an audio device stays silent.
struct Sound {
    enum Source { Effects, Voice };

    // The clip's resource path without ending, such as "Video/button".
    static void play(Source source, const QString& clip);
    static void set(void (*player)(Source source, const QString& clip));  // nullptr: the loudspeaker

    static QByteArray tones(
        const QString& clip);  // the WAV file that stands in for a clip that isn't deployed
};
