#pragma once

#include <QByteArray>

// On a stream each message body stands between its length and CR LF. The length is that of the whole frame.
QByteArray frameOf(const QByteArray& body);
QByteArray bareFrameOf(const QByteArray& body);  // without CR LF, as a few messages of the devices travel
int protocolOf(const QByteArray& frame);         // 0: it has none

// Cuts the received bytes of one connection into message bodies, which keep their CR LF:
//
//     holder.PushData(bytes, count);
//     for (; holder.IsFinished(); holder.RemoveFromHead()) queue(holder.mRecvData);
//     if (holder.isBroken()) ...
class DataHolder {
public:
    static constexpr qint32 maxFrame = 64 * 1024 * 1024;

    // The longest frame that a protocol may have, where the other side isn't trusted with maxFrame.
    qint32 (*limit)(int protocol) = [](int) { return maxFrame; };

    void PushData(const char* data, qsizetype length) { m_cache.append(data, length); }
    bool IsFinished();  // a whole frame stands at the head, and its body is in mRecvData
    void RemoveFromHead();
    void Reset();
    qsizetype Count() const { return m_cache.size() - m_head; }

    // The length at the head is impossible. Nothing says where the next frame begins, so the connection has
    // to begin afresh.
    bool isBroken() const { return m_broken; }

    QByteArray mRecvData;

private:
    QByteArray m_cache;
    qsizetype m_head = 0;
    qint32 m_length = 0;
    bool m_broken = false;
};
