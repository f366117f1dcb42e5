/*
 * Checks how configured addresses become URLs that can be requested, and which ones are refused
 * with an exception.
 */
#include "update/urlhelpers.h"

#include <gtest/gtest.h>

#include "platform/text.h"

namespace {

TEST(UrlHelpers, MakesAWellFormedAddressOfWhatIsConfigured) {
    // Escapes already present keep their meaning: %2F doesn't become a slash, and %2520 isn't
    // decoded to %20. The fragment and the default port 443 go, while 8080 stays.
    const std::pair<const char*, const char*> cases[] = {
        {" clinic.example\\update\\ ", "http://clinic.example/update"},
        {"HTTPS://Clinic.example:443/a", "https://clinic.example/a"},
        {"http://clinic.example:8080", "http://clinic.example:8080/"},
        {"http://clinic.example/版本 1/a%20b%2Fc?key=a%20b#part",
         "http://clinic.example/%E7%89%88%E6%9C%AC%201/a%20b%2Fc?key=a%20b"},
        {"http://clinic.example/%B0%E6%b1%be/a%2520b", "http://clinic.example/%B0%E6%B1%BE/a%2520b"},  // GBK
        {"http://[::1]:9001/a", "http://[::1]:9001/a"},
        {"http://诊所.example/a", "http://xn--8oup83g.example/a"},
    };
    for (const auto& [raw, expected] : cases)
        EXPECT_EQ(UrlHelpers::NormalizeUrl(QString::fromUtf8(raw)).toStdString(), expected);
    for (const char* raw : {"", " ", "http://", "http://a b/c", "http://clinic:port"})
        EXPECT_ANY_THROW(UrlHelpers::NormalizeUrl(QString::fromUtf8(raw))) << raw;
}

TEST(UrlHelpers, AppendsPathAndQuery) {
    // The empty key is dropped, the null value leaves a bare key, and the & inside a value becomes
    // %26 so that it can't split the query.
    const UrlHelpers::QueryParams query{{u"v"_s, u"1&2"_s}, {u""_s, u"left out"_s}, {u"full"_s, {}}};
    EXPECT_EQ(UrlHelpers::NormalizeUrl(u"clinic/a?b=c"_s, u"/d e"_s, query),
              u"http://clinic/a/d%20e?b=c&v=1%262&full"_s);
}

}  // namespace
