#pragma once

#include <QList>
#include <QUrl>
#include <nlohmann/json.hpp>
#include <stop_token>

#include "platform/routine.h"

// Established, and without a caller here: use a Request (net/request.h) for the clinic server, or a WebSocket
// (platform/websocket.h), instead. Requests to a synchronisation server: each has a WebSocket connection of
// its own, goes in a JSON envelope, and is answered by one message.
//
// A task throws std::invalid_argument for what it was given, one of the two below, or std::runtime_error for
// the connection. The client has to outlive its tasks.
class PureSyncWebSocketClient {
public:
    using Json = nlohmann::ordered_json;
    using Headers = QList<std::pair<QString, QString>>;

    struct ConnectTimeout : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // By the caller's token, or because no answer came in time.
    struct Cancelled : std::runtime_error {
        Cancelled() : std::runtime_error("The request was cancelled.") {}
    };

    // What the server says of one record.
    struct AckMessage {
        QString RecordUUID;
        QString Result;
        qint64 ServerSeq = 0;
        std::optional<qint64> ServerId;
        QString Message;
    };

    static constexpr quint64 longestAnswer = 4 << 20;  // bytes

    // With a key, bodies travel enciphered.
    explicit PureSyncWebSocketClient(const QString& wsUrl, const Headers& fixedHeaders = {},
                                     const std::optional<QByteArray>& aesKey = {});

    // The time counts once for the connection, and once more for the answer.
    Task<QString> SendGetAsync(QString path, int timeoutMs = 15000, std::stop_token ct = {}) const;
    // Gives the first acknowledgement, as JSON.
    Task<std::optional<QString>> SendPostAsync(QString path, Json body, int timeoutMs = 15000,
                                               std::stop_token ct = {}) const;
    Task<QList<AckMessage>> SendBatchPostAsync(QString path, Json items, int timeoutMs = 20000,
                                               std::stop_token ct = {}) const;
    Task<QString> SendRequestInternalAsync(QString method, QString path, Json body, int timeoutMs,
                                           std::stop_token ct) const;  // a null body is none

    // The answer as it came, unless it can be deciphered.
    QString TryDecryptIfEncrypted(const QString& responseRaw) const;
    static QList<AckMessage> ParseAckArray(const QString& plainJson);

    struct Enciphered {
        QByteArray ivBase64, cipherBase64;
    };
    static Enciphered EncryptAes256CbcToBase64(const QString& plainText, const QByteArray& key);
    static QString DecryptAes256CbcFromBase64(const QByteArray& ivBase64, const QByteArray& cipherBase64,
                                              const QByteArray& key);
    static QByteArray GenerateRandomAes256Key();

private:
    QString envelopeOf(const QString& method, const QString& path, const Json& body) const;

    QUrl _serverUri;
    std::optional<QByteArray> _aesKey;
    Headers _fixedHeaders;
};
