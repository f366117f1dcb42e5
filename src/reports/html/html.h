#pragma once

#include "platform/text.h"

// Markup of a web page. A text gets into it through html() alone, which escapes it and fills each place once:
//
//     Html cell = html(u"<td colspan='{0}'>{1}</td>", 2, name);
struct Html {
    QString markup;

    Html& operator+=(const Html& more) {
        markup += more.markup;
        return *this;
    }
    friend Html operator+(Html some, const Html& more) { return some += more; }
};

inline QString escaped(const Html& ours) { return ours.markup; }
inline QString escaped(const auto& text) {
    return format(u"{0}", text).toHtmlEscaped().replace(u'\'', u"&#39;"_s);
}

template <size_t size>
Html html(const char16_t (&pattern)[size], const auto&... arguments) {
    return {format(pattern, escaped(arguments)...)};
}
