#include "core/records/dataserializer.h"

#include <QFile>
#include <QXmlStreamReader>
#include <QXmlStreamWriter>

#include "core/ciphers.h"
#include "core/deployment.h"
#include "platform/folders.h"
#include "platform/text.h"

static QString valueText(const ValueType& type, const void* value) {
    switch (type.kind) {
        case ValueKind::Bool: return *static_cast<const bool*>(value) ? u"true"_s : u"false"_s;
        case ValueKind::Text: return *static_cast<const QString*>(value);
        default: throw std::logic_error("the XML store has no such values");
    }
}

static bool readValue(const ValueType& type, void* value, const QString& text) {
    if (type.kind == ValueKind::Text) {
        *static_cast<QString*>(value) = text;
        return true;
    }
    QString word = text.trimmed();
    bool yes = word == u"true" || word == u"1";
    *static_cast<bool*>(value) = yes;
    return yes || word == u"false" || word == u"0";
}

QString DataSerializer::toXml(const void* list, const ListAccess& access) {
    const RecordType& type = *access.element.record();
    QByteArray text;  // bytes, so that the document names its encoding
    QXmlStreamWriter xml(&text);
    xml.writeStartDocument();
    xml.writeStartElement(u"ArrayOf"_s + QLatin1StringView(type.name()));
    for (qsizetype i = 0; i < access.size(list); ++i) {
        auto* record = static_cast<const Record*>(access.at(list, i));
        xml.writeStartElement(QString::fromLatin1(type.name()));
        for (const Field& field : type.fields())
            xml.writeTextElement(QString::fromLatin1(field.name), valueText(field.type, field.in(*record)));
        xml.writeEndElement();
    }
    xml.writeEndDocument();
    return QString::fromUtf8(text);
}

void DataSerializer::fromXml(void* list, const ListAccess& access, const QString& text) {
    const RecordType& type = *access.element.record();
    QXmlStreamReader xml(text);
    if (!xml.readNextStartElement() || xml.name() != QString(u"ArrayOf"_s + QLatin1StringView(type.name())))
        xml.raiseError(u"it has another root"_s);
    while (xml.readNextStartElement()) {
        if (xml.name() != QLatin1StringView(type.name())) {
            xml.skipCurrentElement();
            continue;
        }
        auto* record = static_cast<Record*>(access.append(list));
        while (xml.readNextStartElement()) {
            const Field* field = type.field(xml.name());
            if (!field)
                xml.skipCurrentElement();
            else if (!readValue(field->type, field->in(*record), xml.readElementText()))
                xml.raiseError(u"a value doesn't fit"_s);
        }
    }
    if (xml.hasError())
        throw DocumentError(format(u"not a list of {0}: {1}", type.name(), xml.errorString()).toStdString());
}

void DataSerializer::CreateXML(const QString& fileName, const QString& dataString) {
    if (!writeWhole(fileName, Encrypt(dataString).toLatin1()))
        throw std::runtime_error(format(u"{0} can't be written", fileName).toStdString());
}

QString DataSerializer::LoadXML(const QString& fileName) {
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw std::runtime_error(
            format(u"{0} can't be read: {1}", fileName, file.errorString()).toStdString());
    return Decrypt(QString::fromLatin1(file.readAll()));
}

static QByteArray key() { return Deployment::text("savedLoginsKey").toUtf8(); }

QString DataSerializer::Encrypt(const QString& text) {
    return QString::fromLatin1(aesEncrypt(text.toUtf8(), key()).toBase64());
}

QString DataSerializer::Decrypt(const QString& text) {
    auto data =
        QByteArray::fromBase64Encoding(text.trimmed().toLatin1(), QByteArray::AbortOnBase64DecodingErrors);
    if (!data) throw CipherError("the text isn't Base64");
    return QString::fromUtf8(aesDecrypt(*data, key()));
}
