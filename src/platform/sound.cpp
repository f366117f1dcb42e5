#include "platform/sound.h"

#include <QAudioDevice>
#include <QCoreApplication>
#include <QDataStream>
#include <QHash>
#include <QIODevice>
#include <QMediaDevices>
#include <QSoundEffect>
#include <cmath>
#include <numbers>

#include "platform/bundles.h"
#include "platform/text.h"

static void (*player)(Sound::Source, const QString&) = nullptr;

void Sound::set(void (*replacement)(Source, const QString&)) { player = replacement; }

// The pitches of a clip's notes. They rise when something connects or is switched on, and fall when it is
// switched off, higher for the keyboard than for the voice. A warning repeats one note.
static QList<double> melodyOf(const QString& clip) {
    static const QHash<QString, QList<double>> melodies = {
        {u"Video/ConnectSuceed"_s, {523, 659, 784}}, {u"Video/open_keyboard"_s, {880, 1319}},
        {u"Video/close_keyboard"_s, {1319, 880}},    {u"Video/open_voice"_s, {440, 659}},
        {u"Video/close_voice"_s, {659, 440}},        {u"Video/WillBeUpdate"_s, {784, 784, 784}},
        {u"Video/PlayTooQuick"_s, {294, 294}},
    };
    return melodies.value(clip);
}

QByteArray Sound::tones(const QString& clip) {
    constexpr quint32 rate = 22'050, ofANote = rate / 7;
    QList<double> notes = melodyOf(clip);
    double decay = notes.isEmpty() ? 0.015 : 0.06;
    if (notes.isEmpty()) notes = {1'200};  // a click
    // With silence behind it, without which a short sound is cut off.
    const quint32 samples = static_cast<quint32>(notes.size()) * ofANote + rate / 3;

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
        double level = 0;
        for (quint32 note = 0; note < notes.size() && note * ofANote <= i; ++note) {
            double time = static_cast<double>(i - note * ofANote) / rate;
            level += std::exp(-time / decay) * std::sin(2 * std::numbers::pi * notes[note] * time);
        }
        stream << static_cast<qint16>(8'000 * level);
    }
    return wave;
}

void Sound::play(Source source, const QString& clip) {
    if (player) return player(source, clip);
    if (QMediaDevices::defaultAudioOutput().isNull()) return;
    // Each time anew: one effect can't sound twice at once.
    auto* effect = new QSoundEffect(QCoreApplication::instance());
    QUrl file = Bundles::soundFile(clip);
    effect->setSource(file.isEmpty()
                          ? QUrl(u"data:audio/wav;base64,"_s + QString::fromLatin1(tones(clip).toBase64()))
                          : file);
    effect->play();
    auto endWhenSilent = [effect] {
        if (!effect->isPlaying()) effect->deleteLater();
    };
    QObject::connect(effect, &QSoundEffect::playingChanged, effect, endWhenSilent);
    QObject::connect(effect, &QSoundEffect::statusChanged, effect, endWhenSilent);
}
