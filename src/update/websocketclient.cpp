/*
 * Sends each request over a WebSocket connection of its own and reads one text message back.
 * SendPostAsync wraps its body for SendBatchPostAsync, which like SendGetAsync ends in
 * SendRequestInternalAsync; that one builds the envelope, connects, sends, receives, closes and
 * deciphers, in this order. Waiting is polling: the helpers look at the socket once a frame until
 * a Patience runs out. For posts, ParseAckArray then turns the plain answer into acknowledgements.
 */
#include "update/websocketclient.h"

#include "core/ciphers.h"
#include "core/logger.h"
#include "core/records/json.h"
#include "platform/frames.h"
#include "platform/websocket.h"

namespace {

using Envelope = PureSyncWebSocketClient::Json;
using Ack = PureSyncWebSocketClient::AckMessage;

constexpr int envelopeKeySize = 32, envelopeIvSize = 16, closingMs = 2000;

// Lasts until the time is over or the caller cancels.
struct Patience {
    // The division by 1000.0 keeps fractions: 1500 ms become 1.5 seconds on the frame clock.
    Patience(int milliseconds, std::stop_token token)
        : end(Frames::instance().time() + milliseconds / 1000.0), token(std::move(token)) {}
    bool lasts() const { return Frames::instance().time() < end && !token.stop_requested(); }

    double end;
    std::stop_token token;
};

// Returns as soon as the socket has left Connecting, whatever state follows. A connection that
// failed is noticed by ReceiveSingleTextMessageAsync, which looks at the error and at Closed.
Routine connectWithin(const WebSocket* ws, int timeoutMs, std::stop_token ct) {
    for (Patience patience(timeoutMs, ct); ws->state() == WebSocket::Connecting; co_await nextFrame())
        if (!patience.lasts())
            throw PureSyncWebSocketClient::ConnectTimeout(
                format(u"WebSocket connect timed out after {0}ms.", timeoutMs).toStdString());
}

// The message is looked for before the error and the state, so an answer that came just before the
// server closed still counts.
Task<QString> ReceiveSingleTextMessageAsync(const WebSocket* ws, int timeoutMs, std::stop_token ct) {
    for (Patience patience(timeoutMs, ct); !ws->firstMessage(); co_await nextFrame()) {
        if (!ws->error().isEmpty()) throw std::runtime_error(ws->error().toStdString());
        if (ws->state() == WebSocket::Closed)
            throw std::runtime_error("WebSocket closed before a full message was received.");
        // Running out of time and a stop by the caller end in the same exception here.
        if (!patience.lasts()) throw PureSyncWebSocketClient::Cancelled();
    }
    co_return *ws->firstMessage();
}

// The "encrypted" member of this object, else the first one further down. nullptr: there is none.
const Envelope* encryptedIn(const Envelope& json) {
    // A member of this object wins over deeper ones; otherwise the search goes depth first through
    // objects and arrays, so {"data":[{"encrypted":…}]} is found too. The pointer leads into json
    // and is valid only as long as that lives.
    if (json.contains("encrypted")) return &json["encrypted"];
    if (!json.is_structured()) return nullptr;
    for (const Envelope& member : json)
        if (const Envelope* found = encryptedIn(member)) return found;
    return nullptr;
}

// Rejects empty text as well as characters outside the alphabet; the name of the argument becomes
// the exception's message.
QByteArray strictBase64(const QByteArray& text, const char* name) {
    auto bytes = QByteArray::fromBase64Encoding(text, QByteArray::AbortOnBase64DecodingErrors);
    if (text.isEmpty() || !bytes) throw std::invalid_argument(name);
    return *bytes;
}

RECORD(AckFields, Record, (QString, RecordUUID, Result), (SInt64, ServerSeq), (QString, ServerId, Message));

Ack ackOf(const Envelope& json) {
    AckFields read;
    bool isAck = fromJson(read, json);
    Ack ack{read.RecordUUID, read.Result, read.ServerSeq, {}, read.Message};
    // ServerId is read as text and converted here: "17" gives 17, a missing or empty one leaves
    // the optional empty, and "x7" makes the whole acknowledgement invalid.
    if (isAck && !read.ServerId.isEmpty()) ack.ServerId = read.ServerId.toLongLong(&isAck);
    if (!isAck) throw std::runtime_error("this is no acknowledgement");
    return ack;
}

// A null string becomes JSON null, while an empty one stays "".
QString ackText(const Ack& ack) {
    auto text = [](const QString& value) {
        return value.isNull() ? Envelope() : Envelope(value.toStdString());
    };
    return QString::fromStdString(Envelope{
        {"RecordUUID", text(ack.RecordUUID)},
        {"Result", text(ack.Result)},
        {"ServerSeq", ack.ServerSeq},
        {"ServerId", ack.ServerId ? Envelope(*ack.ServerId) : Envelope()},
        {"Message",
         text(ack.Message)}}.dump());
}

// The acknowledgements as an array. The server has several forms for them.
Envelope acksIn(const Envelope& json) {
    // The forms are tried in a fixed order: a bare array, an array under a known name, a single
    // acknowledgement, and last an object with numbers as keys. Anything else gives an empty
    // array.
    if (!json.is_object()) return json.is_array() ? json : Envelope::array();
    // A name whose value is no array is passed over, so {"items":null,"data":[…]} yields the data.
    for (const char* name : {"items", "acks", "resultList", "data"})
        if (json.contains(name) && json[name].is_array()) return json[name];
    if (AckFields own; fromJson(own, json) && !own.RecordUUID.isEmpty()) return Envelope::array({json});
    // Takes {"0":{…},"1":{…}} in the order of the text, not by number, and skips keys such as
    // "msg".
    Envelope numbered = Envelope::array();
    for (const auto& [name, value] : json.items()) {
        bool isNumber = false;
        QString::fromStdString(name).toInt(&isNumber);
        if (isNumber) numbered += value;
    }
    return numbered;
}

Envelope answerAsJson(const QString& text) {
    QString problem;
    Envelope json = parseJson(text.toUtf8(), &problem);
    if (json.is_discarded()) throw std::runtime_error(problem.toStdString());
    return json;
}

}  // namespace

PureSyncWebSocketClient::PureSyncWebSocketClient(const QString& wsUrl, const Headers& fixedHeaders,
                                                 const std::optional<QByteArray>& aesKey)
    : _serverUri(wsUrl, QUrl::StrictMode), _aesKey(aesKey), _fixedHeaders(fixedHeaders) {
    // A relative address is refused here, and so is a key of the wrong length, so envelopeOf can
    // use the key without checking it again.
    if (!_serverUri.isValid() || _serverUri.isRelative()) throw std::invalid_argument("wsUrl");
    if (aesKey && aesKey->size() != envelopeKeySize)
        throw std::invalid_argument("AES key must be 32 bytes (AES-256).");
}

Task<QString> PureSyncWebSocketClient::SendGetAsync(QString path, int timeoutMs, std::stop_token ct) const {
    return SendRequestInternalAsync(u"GET"_s, path, nullptr, timeoutMs, ct);
}

Task<std::optional<QString>> PureSyncWebSocketClient::SendPostAsync(QString path, Json body, int timeoutMs,
                                                                    std::stop_token ct) const {
    Json items = Json::array();
    // Appending keeps a body that is itself an array as one item.
    items += body;
    QList<AckMessage> acks = co_await SendBatchPostAsync(path, items, timeoutMs, ct);
    // Nothing comes back both when the server sent no acknowledgement and when its answer could
    // not be read.
    co_return acks.isEmpty() ? std::nullopt : std::optional(ackText(acks.first()));
}

auto PureSyncWebSocketClient::SendBatchPostAsync(QString path, Json items, int timeoutMs,
                                                 std::stop_token ct) const -> Task<QList<AckMessage>> {
    if (!items.is_array()) throw std::invalid_argument("items");
    QString answer = co_await SendRequestInternalAsync(u"POST"_s, path, items, timeoutMs, ct);
    co_return ParseAckArray(answer);
}

Task<QString> PureSyncWebSocketClient::SendRequestInternalAsync(QString method, QString path, Json body,
                                                                int timeoutMs, std::stop_token ct) const {
    const QString envelope = envelopeOf(method, path, body);
    WebSocket ws(_serverUri, longestAnswer);
    co_await connectWithin(&ws, timeoutMs, ct);
    // The connection may be ready in the same frame in which the caller stops; then nothing must
    // be sent any more.
    if (ct.stop_requested()) throw Cancelled();
    ws.send(envelope);
    QString answer = co_await ReceiveSingleTextMessageAsync(&ws, timeoutMs, ct);
    ws.close(u"bye"_s);
    // Gives the closing handshake up to 2 seconds before the socket goes out of scope. The empty
    // token keeps a late stop by the caller from cutting this short or losing the answer already
    // received.
    for (Patience patience(closingMs, {}); ws.state() != WebSocket::Closed && patience.lasts();)
        co_await nextFrame();
    co_return TryDecryptIfEncrypted(answer);
}

QString PureSyncWebSocketClient::envelopeOf(const QString& method, const QString& path,
                                            const Json& body) const {
    Json envelope = {{"method", method.toUpper().toStdString()}, {"path", path.toStdString()}};
    // The "headers" member comes into being with the first header, so without any it is missing.
    // Of two headers with the same name the later one wins.
    for (const auto& [name, value] : _fixedHeaders)
        envelope["headers"][name.toStdString()] = value.toStdString();
    // A body travels either as "encrypted" or as "body", never as both; a null one, as from
    // SendGetAsync, adds neither.
    if (!body.is_null() && _aesKey) {
        auto [iv, data] = EncryptAes256CbcToBase64(QString::fromStdString(body.dump()), *_aesKey);
        envelope["encrypted"] = {{"iv", iv.toStdString()}, {"data", data.toStdString()}};
    } else if (!body.is_null()) {
        envelope["body"] = body;
    }
    return QString::fromStdString(envelope.dump());
}

QString PureSyncWebSocketClient::TryDecryptIfEncrypted(const QString& responseRaw) const {
    // A cheap look at the text spares plain answers the parsing.
    if (!responseRaw.contains(u"\"encrypted\"")) return responseRaw;
    try {
        const Json json = answerAsJson(responseRaw);
        const Json* encrypted = encryptedIn(json);
        if (!encrypted || !_aesKey) return responseRaw;
        // value() throws when "encrypted" is no object or a member is no string; the handler below
        // then returns the raw answer.
        auto iv = QByteArray::fromStdString(encrypted->value("iv", "")),
             data = QByteArray::fromStdString(encrypted->value("data", ""));
        return iv.isEmpty() || data.isEmpty() ? responseRaw : DecryptAes256CbcFromBase64(iv, data, *_aesKey);
    } catch (const std::exception& error) {
        Logger::LogWarning(format(u"[TryDecryptIfEncrypted] parse/decrypt failed: {0}", error.what()));
        return responseRaw;
    }
}

// All or nothing: a single element that ackOf refuses empties the whole list, with a warning in
// the log.
auto PureSyncWebSocketClient::ParseAckArray(const QString& plainJson) -> QList<AckMessage> {
    if (plainJson.trimmed().isEmpty()) return {};
    try {
        QList<AckMessage> acks;
        for (const Json& ack : acksIn(answerAsJson(plainJson))) acks += ackOf(ack);
        return acks;
    } catch (const std::exception& error) {
        Logger::LogWarning(format(u"[ParseAckArray] parse failed: {0}", error.what()));
        return {};
    }
}

auto PureSyncWebSocketClient::EncryptAes256CbcToBase64(const QString& plainText, const QByteArray& key)
    -> Enciphered {
    // Each message gets a fresh IV, so equal bodies do not give equal cipher texts under the same
    // key. The receiver needs it to decipher, hence it travels along.
    QByteArray iv = randomBytes(envelopeIvSize);
    return {iv.toBase64(), aesEncrypt(plainText.toUtf8(), key, iv).toBase64()};
}

QString PureSyncWebSocketClient::DecryptAes256CbcFromBase64(const QByteArray& ivBase64,
                                                            const QByteArray& cipherBase64,
                                                            const QByteArray& key) {
    QByteArray iv = strictBase64(ivBase64, "ivBase64"), data = strictBase64(cipherBase64, "cipherBase64");
    if (key.size() != envelopeKeySize) throw std::invalid_argument("Key must be 32 bytes");
    // The length is checked after decoding: 16 bytes, which are 24 characters of Base64.
    if (iv.size() != envelopeIvSize) throw std::invalid_argument("ivBase64");
    return QString::fromUtf8(aesDecrypt(data, key, iv));
}

QByteArray PureSyncWebSocketClient::GenerateRandomAes256Key() { return randomBytes(envelopeKeySize); }
