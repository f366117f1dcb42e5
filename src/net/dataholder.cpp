/*
 * Builds outgoing frames and cuts incoming bytes into bodies. IsFinished reads the length at
 * m_head and copies the body out but consumes nothing; RemoveFromHead then steps over the frame by
 * the m_length found there, so it may only follow an IsFinished that returned true.
 */
#include "net/dataholder.h"

#include <QtEndian>

#include "core/logger.h"
#include "net/datastream.h"

static constexpr qint32 lengthSize = 4, endSize = 2;

QByteArray frameOf(const QByteArray& body) { return bareFrameOf(body + "\r\n"); }

QByteArray bareFrameOf(const QByteArray& body) {
    DataStream frame;
    // The length counts its own 4 bytes: a body of 10 with CR LF gives 4 + 12 = 16.
    frame.WriteInt32(static_cast<quint32>(lengthSize + body.size()));
    frame.WriteBytes(body);
    return frame.ToByteArray();
}

int protocolOf(const QByteArray& frame) {
    return frame.size() < lengthSize + 2 ? 0 : qFromBigEndian<quint16>(frame.constData() + lengthSize);
}

bool DataHolder::IsFinished() {
    if (m_broken || Count() < lengthSize) return false;
    m_length = qFromBigEndian<qint32>(m_cache.constData() + m_head);
    bool hasProtocol = Count() >= lengthSize + 2;
    qint32 most =
        hasProtocol ? limit(qFromBigEndian<quint16>(m_cache.constData() + m_head + lengthSize)) : maxFrame;
    if (m_length < lengthSize + endSize || m_length > most) {
        Logger::LogError(format(u"一个错误的包 for this.Count:{0} < packLen:{1}", Count(), m_length));
        Reset();
        // Set after Reset, which clears it.
        m_broken = true;
        return false;
    }
    if (Count() < m_length) return false;
    mRecvData = m_cache.mid(m_head + lengthSize, m_length - lengthSize);
    return true;
}

void DataHolder::RemoveFromHead() {
    m_head += m_length;
    // Moves the rest forward only once half is consumed: of 100 bytes, a head at 40 stays and one
    // at 50 is cut.
    if (m_head < m_cache.size() && m_head < m_cache.size() / 2) return;
    m_cache.remove(0, m_head);
    m_head = 0;
}

void DataHolder::Reset() {
    m_cache.clear();
    m_head = 0;
    m_broken = false;
}
