#pragma once

#include <QString>
#include <initializer_list>

using namespace Qt::StringLiterals;

// format(u"{0} of {1}", 3, name): numbered places, as all texts of the application have them. A place
// without an argument stays as it is.
namespace detail {
QString fill(QStringView pattern, std::initializer_list<QString> arguments);

inline QString asText(const QString& value) { return value; }
inline QString asText(QStringView value) { return value.toString(); }
inline QString asText(const char* value) { return QString::fromUtf8(value); }
inline QString asText(bool value) { return value ? u"true"_s : u"false"_s; }
QString asText(double value);  // the shortest text that reads back as the same number
inline QString asText(float value) { return QString::number(value); }
template <class T>
requires std::is_integral_v<T> || std::is_enum_v<T> QString asText(T value) {
    if constexpr (std::is_enum_v<T>)
        return QString::number(static_cast<std::underlying_type_t<T>>(value));
    else
        return QString::number(value);
}
}  // namespace detail

template <class... Arguments>
QString format(QStringView pattern, const Arguments&... arguments) {
    return detail::fill(pattern, {detail::asText(arguments)...});
}

// What was typed as a number, with the signs and digits that toDouble() reads. Input methods and pasted texts
// have others, as in "－２" and "−2".
QString asciiNumber(const QString& typed);
