#include <gtest/gtest.h>

#include "net/messages/account.h"
#include "net/messages/patients.h"
#include "net/messages/plans.h"
#include "net/netconfig.h"
#include "platform/clock.h"
#include "platform/text.h"

namespace {

QByteArray bytesOf(const Request& request) {
    DataStream writer;
    request.Serialize(writer);
    return writer.ToByteArray().toHex();
}

struct Messages : testing::Test {
    Messages() {
        Clock::set([] { return QDateTime::fromSecsSinceEpoch(0x01020304); });
    }
};

TEST_F(Messages, HeadersOfRequests) {
    NetConfig::TCPIndex = 6;
    TcpUserRequest::SetUserId(42);
    auto request = NewRequest<REQ_cmd_peopledel_req>(5);
    TcpUserRequest::SetUserId(43);  // another operator logs in before it is sent
    EXPECT_EQ(bytesOf(*request),
              "2851"
              "0000"
              "0009"
              "0007"
              "01020304"
              "0000002a"
              "00000005");

    NetConfig::TCPIndex = 65535;
    EXPECT_EQ(bytesOf(*NewRequest<REQ_cmd_login_req>(u"a"_s, u"b"_s, u""_s)),
              "2711"
              "0000"
              "0009"
              "0000"
              "01020304"
              "000000026100"
              "000000026200"
              "0000000100");
}

}  // namespace
