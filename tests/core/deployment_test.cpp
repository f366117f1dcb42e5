/*
 * Loads small settings files and checks which values are accepted and what the error says for the
 * rest. Settings that a file leaves out keep their packaged values. The messages are compared by
 * their endings because they begin with the path of the test folder.
 */
#include "core/deployment.h"

#include <gmock/gmock.h>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

// Overwrites one file with the content, loads it and returns the error text, or an empty string if
// the file was accepted.
std::string problemWith(const char* content) {
    QString path = testFolder() + u"/clinic.json"_s;
    writeWhole(path, content);
    try {
        Deployment::load(path);
    } catch (const std::runtime_error& error) {
        return error.what();
    }
    return {};
}

TEST(Deployment, TheClinicsFileChangesWhatItNames) {
    // Everything here sits on the edge of what is allowed: an empty host, both ends of the port
    // range, and a code of six characters that takes 12 bytes in UTF-8.
    EXPECT_EQ(problemWith(R"({"clinicHost": "", "clinicPort": 0, "devicePort": 65535,
                              "verificationCode": "验证码2a9"})"),
              "");
    EXPECT_EQ(Deployment::integer("devicePort"), 65535);
    EXPECT_EQ(Deployment::text("fileCipherKey").size(), 32);
}

TEST(Deployment, SaysWhatIsWrongWithAFile) {
    using testing::EndsWith;
    EXPECT_THAT(problemWith("{"), EndsWith("clinic.json can't be used: unterminated object at byte 1"));
    EXPECT_THAT(problemWith("[]"), EndsWith("it holds no object"));
    // A misspelt name is an error, so a setting can't be ignored unnoticed.
    EXPECT_THAT(problemWith(R"({"savedLoginsKy": ""})"), EndsWith("there is no setting \"savedLoginsKy\""));
    EXPECT_THAT(problemWith(R"({"savedLoginsKey": 1})"), EndsWith("of another kind than the packaged one"));
    EXPECT_THAT(problemWith(R"({"fileCipherKey": "another"})"), EndsWith("so it is fixed by the build"));
    EXPECT_THAT(problemWith(R"({"savedLoginsKey": "another"})"),
                EndsWith("\"savedLoginsKey\" must be 32 bytes long"));
    // Cutting these to 16 bits would hide the mistake: 70000 would become 4464, and the last
    // number 65535.
    for (const char* port : {"70000", "-1", "8888.5", "18446744073709551615"})
        EXPECT_THAT(problemWith(format(uR"({"devicePort": {0}})", port).toUtf8()),
                    EndsWith("\"devicePort\" must be a port from 0 to 65535"));
    for (const char* host : {"192.168.1.5:9000", "http://clinic", "clinic "})
        EXPECT_THAT(problemWith(format(uR"({"clinicHost": "{0}"})", host).toUtf8()),
                    EndsWith("\"clinicHost\" must be a name or an address alone, without http:// or a port"));
    for (const char* blank : {"", "  "})
        for (const char* name : {"operatorAccount", "operatorPassword"})
            EXPECT_THAT(problemWith(format(uR"({"{0}": "{1}"})", name, blank).toUtf8()),
                        EndsWith(format(u"\"{0}\" must not be empty", name).toStdString()));
    // Lengths of 0, 4 and 7 fail, and the last code has six characters but one is a space.
    for (const char* code : {"", "2705", "2705190", "2705 9"})
        EXPECT_THAT(problemWith(format(uR"({"verificationCode": "{0}"})", code).toUtf8()),
                    EndsWith("\"verificationCode\" must have 6 characters, without spaces"));
    EXPECT_THROW(Deployment::load(u"/missing"_s), std::runtime_error);
}

}  // namespace
