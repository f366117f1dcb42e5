#pragma once

#include <QByteArray>
#include <nlohmann/json_fwd.hpp>

#include "core/records/record.h"

// Records as JSON: keys are the field names in declaration order, the base's first.
enum class JsonFields { All, WithoutSecrets };

nlohmann::ordered_json toJson(const Record& record, JsonFields which = JsonFields::All);
QByteArray toJsonText(const Record& record, JsonFields which = JsonFields::All);  // compact

// The one reader of JSON texts. What is no JSON, or is nested deeper than any of our formats, gives a value
// that is_discarded(), and the reason in `problem`.
nlohmann::ordered_json parseJson(const QByteArray& text, QString* problem = nullptr);

// Fills the record from the members of the same name. Members the record doesn't have are passed over, and
// fields without a member (or with null) keep their value. False when the text isn't a JSON object or a value
// can't be what its field holds; the other fields are filled.
bool fromJson(Record& record, const nlohmann::ordered_json& json,
              Qt::CaseSensitivity letterCase = Qt::CaseInsensitive);
bool fromJsonText(Record& record, const QByteArray& text,
                  Qt::CaseSensitivity letterCase = Qt::CaseInsensitive);
