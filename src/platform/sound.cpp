#include "platform/sound.h"

#include <QAudioDevice>
#include <QCoreApplication>
#include <QDataStream>
#include <QFile>
#include <QMediaDevices>
#include <QSoundEffect>
#include <cmath>
#include <numbers>

#include "platform/text.h"

static void (*player)(Sound::Source, const QString&) = nullptr;

void Sound::set(void (*replacement)(Source, const QString&)) { player = replacement; }

// What sounds where no clip is deployed: a click for an effect, a longer and lower tone for the voice.
static QUrl tone(Sound::Source source) {
    constexpr quint32 rate = 22'050;
    constexpr quint32 samples = rate / 2;  // mostly silence, without which a short sound is cut off
    double pitch = source == Sound::Effects ? 1'200 : 660;
    double decay = source == Sound::Effects ? 0.015 : 0.08;

    QByteArray wave;
    QDataStream stream(&wave, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    constexpr quint16 pcm = 1, channels = 1, bytes = 2;
    stream.writeRawData("RIFF", 4);
    stream << 36 + samples * bytes;
    stream.writeRawData("WAVEfmt ", 8);
    stream << quint32{16} << pcm << channels << rate << rate * bytes << bytes << quint16{8 * bytes};
    stream.writeRawData("data", 4);
    stream << samples * bytes;
    for (quint32 i = 0; i < samples; ++i) {
        double time = static_cast<double>(i) / rate;
        stream << static_cast<qint16>(8'000 * std::exp(-time / decay) *
                                      std::sin(2 * std::numbers::pi * pitch * time));
    }
    return QUrl(u"data:audio/wav;base64,"_s + QString::fromLatin1(wave.toBase64()));
}

void Sound::play(Source source, const QString& clip) {
    if (player) return player(source, clip);
    if (QMediaDevices::defaultAudioOutput().isNull()) return;
    // Each time anew: one effect can't sound twice at once.
    auto* effect = new QSoundEffect(QCoreApplication::instance());
    QString file = u":/packaged/"_s + clip + u".wav"_s;
    effect->setSource(QFile::exists(file) ? QUrl(u"qrc"_s + file) : tone(source));
    effect->play();
    auto endWhenSilent = [effect] {
        if (!effect->isPlaying()) effect->deleteLater();
    };
    QObject::connect(effect, &QSoundEffect::playingChanged, effect, endWhenSilent);
    QObject::connect(effect, &QSoundEffect::statusChanged, effect, endWhenSilent);
}
