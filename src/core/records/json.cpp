#include "core/records/json.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <utility>

#include "platform/text.h"

using Json = nlohmann::ordered_json;

static Json plainToJson(const QString& text) { return text.toStdString(); }
template <class Number>
static Json plainToJson(Number number) {
    return number;
}

static Json valueToJson(const ValueType& type, const void* value, JsonFields which) {
    if (type.record) return toJson(*static_cast<const Record*>(value), which);
    if (type.isPlain())
        return visitPlain(type.kind, value, [](const auto& plain) { return plainToJson(plain); });
    Json list = Json::array();
    for (qsizetype i = 0, n = type.list->size(value); i < n; ++i)
        list.push_back(valueToJson(type.list->element, type.list->at(value, i), which));
    return list;
}

Json toJson(const Record& record, JsonFields which) {
    Json json = Json::object();
    for (const Field& field : record.recordType().fields()) {
        if (field.secret && which == JsonFields::WithoutSecrets) continue;
        json[field.name] = valueToJson(field.type, field.in(record), which);
    }
    return json;
}

QByteArray toJsonText(const Record& record, JsonFields which) {
    return QByteArray::fromStdString(
        toJson(record, which).dump(-1, ' ', false, Json::error_handler_t::replace));
}

template <class Number, class Whole>
static bool take(Whole whole, Number& value) {
    if (!std::in_range<Number>(whole)) return false;
    value = static_cast<Number>(whole);
    return true;
}

// Numbers may come as numbers, as texts of digits or as true and false.
template <class Number>
static bool readPlain(const Json& json, Number& value) {
    double number;
    if (json.is_number_integer()) {
        if constexpr (std::is_integral_v<Number>)
            return json.is_number_unsigned() ? take(json.get<quint64>(), value)
                                             : take(json.get<qint64>(), value);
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
    if constexpr (std::is_integral_v<Number>) {
        return std::abs(number) < 9.2e18 && take(static_cast<qint64>(number), value);
    } else {
        value = static_cast<Number>(number);
        return true;
    }
}

static bool readPlain(const Json& json, bool& value) {
    double number = 0;
    if (!readPlain(json, number)) return false;
    value = number != 0;
    return true;
}

static bool readPlain(const Json& json, QString& text) {
    if (!json.is_string() && !json.is_number() && !json.is_boolean()) return false;
    text = QString::fromStdString(json.is_string() ? json.get<std::string>() : json.dump());
    return true;
}

static bool valueFromJson(const ValueType& type, void* value, const Json& json,
                          Qt::CaseSensitivity letterCase) {
    if (json.is_null()) return true;
    if (type.record) return fromJson(*static_cast<Record*>(value), json, letterCase);
    if (type.isPlain())
        return visitPlain(type.kind, value, [&](auto& plain) { return readPlain(json, plain); });
    if (!json.is_array()) return false;
    type.list->clear(value);
    for (const Json& element : json)
        if (!valueFromJson(type.list->element, type.list->append(value), element, letterCase)) return false;
    return true;
}

bool fromJson(Record& record, const Json& json, Qt::CaseSensitivity letterCase) {
    if (!json.is_object()) return false;
    bool good = true;
    for (const auto& [key, value] : json.items()) {
        if (const Field* field = record.recordType().field(QString::fromStdString(key), letterCase))
            good = valueFromJson(field->type, field->in(record), value, letterCase) && good;
    }
    return good;
}

// The library copies nested values by recursion, also while it parses: deep nesting would overflow the stack.
static bool isTooDeep(const QByteArray& text) {
    constexpr int deepest = 64;
    int depth = 0;
    bool isInText = false;
    for (qsizetype i = 0; i < text.size() && depth <= deepest; ++i) {
        char c = text[i];
        if (c == '"')
            isInText = !isInText;
        else if (isInText)
            i += c == '\\';
        else
            depth += (c == '[' || c == '{') - (c == ']' || c == '}');
    }
    return depth > deepest;
}

Json parseJson(const QByteArray& text, QString* problem) {
    auto refuse = [problem](const QString& why) {
        if (problem) *problem = why;
        return Json(Json::value_t::discarded);
    };
    if (isTooDeep(text)) return refuse(u"it is nested too deeply"_s);
    try {
        return Json::parse(text.begin(), text.end());
    } catch (const Json::parse_error& error) {
        bool isCut = std::cmp_greater(error.byte, text.size());
        return refuse(isCut ? format(u"unterminated object at byte {0}", text.size())
                            : format(u"no JSON at byte {0}", error.byte));
    } catch (const Json::out_of_range&) {
        return refuse(u"a number is too large"_s);
    }
}

bool fromJsonText(Record& record, const QByteArray& text, Qt::CaseSensitivity letterCase) {
    return fromJson(record, parseJson(text), letterCase);
}
