/*
 * Turns records into JSON and back by walking the field descriptions of their type, so a new field
 * needs no code here. Both directions recurse through nested records and lists, and valueToJson()
 * and valueFromJson() choose the C++ type by ValueKind. Reading changes the record in place and
 * reports by its result whether the values fitted; fields that the JSON doesn't name stay as they
 * are.
 */
#include "core/json.h"

#include <cmath>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

// The pointer must lead to exactly the type that the kind names, as the casts check nothing.
static Json valueToJson(const ValueType& type, const void* value, JsonFields which) {
    switch (type.kind) {
        case ValueKind::Bool: return *static_cast<const bool*>(value);
        case ValueKind::Int16: return *static_cast<const quint16*>(value);
        case ValueKind::SInt16: return *static_cast<const qint16*>(value);
        case ValueKind::Int32: return *static_cast<const quint32*>(value);
        case ValueKind::SInt32: return *static_cast<const qint32*>(value);
        case ValueKind::Int64: return *static_cast<const quint64*>(value);
        case ValueKind::SInt64: return *static_cast<const qint64*>(value);
        case ValueKind::Float: return *static_cast<const float*>(value);
        case ValueKind::Double: return *static_cast<const double*>(value);
        case ValueKind::Text: return static_cast<const QString*>(value)->toStdString();
        case ValueKind::Record: return toJson(*static_cast<const Record*>(value), which);
        case ValueKind::List: {
            Json list = Json::array();
            for (qsizetype i = 0, n = type.list->size(value); i < n; ++i)
                list.push_back(valueToJson(type.list->element, type.list->at(value, i), which));
            return list;
        }
    }
    return {};
}

Json toJson(const Record& record, JsonFields which) {
    Json json = Json::object();
    for (const Field& field : record.recordType().fields()) {
        // Nested records and lists get the same choice, so secrets are left out at each depth.
        if (field.secret && which == JsonFields::WithoutSecrets) continue;
        json[field.name] = valueToJson(field.type, field.in(record), which);
    }
    return json;
}

// Gives one line without indentation. Invalid UTF-8 is replaced, where the default handler would
// throw.
QByteArray toJsonText(const Record& record, JsonFields which) {
    return QByteArray::fromStdString(
        toJson(record, which).dump(-1, ' ', false, Json::error_handler_t::replace));
}

// Whole numbers may come as numbers, as texts of digits or as true and false.
template <class T>
static bool readNumber(const Json& json, void* value) {
    double number;
    // Integers skip the way through double, which is exact only up to 2^53: 9007199254740993 would
    // end in 2.
    if (json.is_number_integer()) {
        if constexpr (std::is_integral_v<T>) {
            *static_cast<T*>(value) = json.get<T>();
            return true;
        }
        number = json.get<double>();
    } else if (json.is_number()) {
        number = json.get<double>();
    } else if (json.is_boolean()) {
        number = json.get<bool>();
    } else if (json.is_string()) {
        bool ok;
        number = QString::fromStdString(json.get_ref<const std::string&>()).toDouble(&ok);
        if (!ok) return false;
    } else {
        return false;
    }
    if constexpr (std::is_integral_v<T>) {
        // Written as a negation so that NaN is refused too. Within the limit the number fits
        // qint64, and that step makes negative ones defined for unsigned fields: -1.0 becomes
        // 65535 in a quint16, and 12.7 becomes 12.
        if (!(std::abs(number) < 9.2e18)) return false;
        *static_cast<T*>(value) = static_cast<T>(static_cast<qint64>(number));
    } else {
        *static_cast<T*>(value) = static_cast<T>(number);
    }
    return true;
}

static bool valueFromJson(const ValueType& type, void* value, const Json& json) {
    // Null counts as good and leaves the old value.
    if (json.is_null()) return true;
    switch (type.kind) {
        case ValueKind::Bool: {
            // Numbers and texts of numbers are read through double: "0" is false, "2" is true.
            double number = 0;
            if (!json.is_boolean() && !readNumber<double>(json, &number)) return false;
            *static_cast<bool*>(value) = json.is_boolean() ? json.get<bool>() : number != 0;
            return true;
        }
        case ValueKind::Int16: return readNumber<quint16>(json, value);
        case ValueKind::SInt16: return readNumber<qint16>(json, value);
        case ValueKind::Int32: return readNumber<quint32>(json, value);
        case ValueKind::SInt32: return readNumber<qint32>(json, value);
        case ValueKind::Int64: return readNumber<quint64>(json, value);
        case ValueKind::SInt64: return readNumber<qint64>(json, value);
        case ValueKind::Float: return readNumber<float>(json, value);
        case ValueKind::Double: return readNumber<double>(json, value);
        // Other kinds are kept as their JSON text: the number 12 becomes "12".
        case ValueKind::Text:
            *static_cast<QString*>(value) = QString::fromStdString(
                json.is_string() ? json.get<std::string>()
                                 : json.dump(-1, ' ', false, Json::error_handler_t::replace));
            return true;
        case ValueKind::Record: return fromJson(*static_cast<Record*>(value), json);
        case ValueKind::List:
            if (!json.is_array()) return false;
            // The old elements go first, so a list is replaced and not extended. The first bad
            // element ends the reading, and those before it stay in the list.
            type.list->clear(value);
            for (const Json& element : json)
                if (!valueFromJson(type.list->element, type.list->append(value), element)) return false;
            return true;
    }
    return false;
}

// Unknown keys are skipped. A bad value makes the result false but doesn't undo the fields already
// read, nor stop the ones after it: valueFromJson() stands before the && so that it runs in any
// case.
bool fromJson(Record& record, const Json& json) {
    if (!json.is_object()) return false;
    bool good = true;
    for (const auto& [key, value] : json.items()) {
        if (const Field* field = record.recordType().field(QString::fromStdString(key)))
            good = valueFromJson(field->type, field->in(record), value) && good;
    }
    return good;
}

bool fromJsonText(Record& record, const QByteArray& text) {
    // With exceptions off, broken text parses to a discarded value. That is no object, so
    // fromJson() returns false and leaves the record untouched.
    return fromJson(record, Json::parse(text.begin(), text.end(), nullptr, false));
}
