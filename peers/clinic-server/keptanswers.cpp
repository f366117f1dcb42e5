/*
 * Wraps the transaction step of a response so that a repeated request gets its first answer back.
 * onlyOnce works out a key from the request, and the wrapper looks it up in kept_answers before it
 * lets the real work run. A new answer is written as text through the same connection that made
 * the change, so the two stand or fall together.
 */
#include "clinic-server/keptanswers.h"

#include <QCryptographicHash>

#include "net/requestkinds.h"
#include "platform/clock.h"

static SqlRow keyOf(const OfflineResp& resp) {
    const TcpRequest& request = *resp.ClientTcpRequest;
    // The digest covers the whole body, so a tablet that starts counting its indexes again isn't
    // given the answer to a different request.
    DataStream content;
    request.writeBody(content);
    QByteArray digest = QCryptographicHash::hash(content.ToByteArray(), QCryptographicHash::Sha256);
    SqlRow key;
    key.set(u"userid"_s, resp.UserID());
    key.set(u"protocol"_s, request.GetProtocol());
    key.set(u"index"_s, request.TcpIndex);
    key.set(u"digest"_s, QString::fromLatin1(digest.toHex()));
    key.set(u"now"_s, Clock::now());
    return key;
}

static QString textOf(const Bodies& bodies) {
    QStringList parts;
    // Base64 has no spaces, so a space can part the bodies, and bodiesOf can split the text there
    // again.
    for (const QByteArray& body : bodies) parts += QString::fromLatin1(body.toBase64());
    return parts.join(u' ');
}

static Bodies bodiesOf(const QString& text) {
    Bodies bodies;
    for (const QString& part : text.split(u' ', Qt::SkipEmptyParts))
        bodies += QByteArray::fromBase64(part.toLatin1());
    return bodies;
}

static std::optional<SqlRow> lookUp(SqlConnection& database, const SqlRow& key) {
    database.executeAll(
        uR"(
        CREATE TABLE IF NOT EXISTS kept_answers (
            userid INTEGER, protocol INTEGER, tcp_index INTEGER, digest TEXT, createtime TEXT, replies TEXT,
            PRIMARY KEY (userid, protocol, tcp_index, digest));
        CREATE INDEX IF NOT EXISTS kept_answers_age ON kept_answers (createtime))"_s);
    // Old answers go before the search, so one that is past its 30 days isn't found even if
    // nothing else has cleared it away.
    database.execute(u"DELETE FROM kept_answers WHERE createtime < datetime(:now, '-30 days')"_s, key);
    return database.querySingle(
        uR"(
        SELECT replies FROM kept_answers
        WHERE (userid, protocol, tcp_index, digest) = (:userid, :protocol, :index, :digest))"_s,
        key);
}

OfflineResp::Around onlyOnce(const OfflineResp& resp) {
    int protocol = resp.ClientTcpRequest->GetProtocol();
    if (!needsLogin(protocol) || !changesData(protocol)) return resp.around;
    // The key and the earlier step are copied into the wrapper, which therefore doesn't depend on
    // resp still being there when it runs.
    return [key = keyOf(resp), around = resp.around](SqlConnection& database,
                                                     const std::function<Bodies()>& answer) {
        // Here answer isn't called at all, which is what keeps the change from being made twice.
        if (auto kept = lookUp(database, key)) return bodiesOf(kept->at(0).text());
        Bodies bodies = around(database, answer);
        SqlRow row = key;
        row.set(u"replies"_s, textOf(bodies));
        database.execute(
            u"INSERT INTO kept_answers (userid, protocol, tcp_index, digest, createtime, replies)"
            u" VALUES (:userid, :protocol, :index, :digest, :now, :replies)"_s,
            row);
        return bodies;
    };
}
