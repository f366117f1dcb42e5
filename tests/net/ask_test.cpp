/*
 * Plays the replies to requests by hand and checks which waiting coroutine each one resumes.
 * `follow` asks and suspends; `reply` puts a message on the InnerNetBridge under the request's
 * TcpIndex, and that index decides whose question it answers. The coroutines and the registered
 * handler `hear` write into the same `order`, so one list shows who came first. The remaining
 * tests cover a list that ends behind another, a wait that runs out, and the search for the newest
 * unanswered change.
 */
#include "net/ask.h"

#include <gmock/gmock.h>

#include "net/innernetbridge.h"
#include "net/messages/patients.h"
#include "net/messages/plans.h"
#include "net/messages/trends.h"
#include "net/netlink.h"
#include "support/support.h"

using testing::ElementsAre;

namespace {

struct Asking : testing::Test, Owner {
    Routine follow(std::string name, std::shared_ptr<TcpRequest> request) {
        Answer<Resp> answer = ask(request);
        Resp reply = co_await answer;
        // Null when the reply carries no such record, as after a refusal.
        auto* patient = reply.as<Model_cmd_peopleinfo_suc>();
        order.push_back(patient ? name + " " + std::to_string(patient->peopleid) : name + " without");
    }
    void hear() { order.push_back("screen"); }

    static void reply(const TcpRequest& request, quint32 pid, quint16 code = 0) {
        auto patient = std::make_shared<Model_cmd_peopleinfo_suc>();
        patient->peopleid = pid;
        InnerNetBridge::Instance().Invoke({.type = messageType(cmd_peopleinfo_suc),
                                           .Index = request.TcpIndex,
                                           .Code = code,
                                           .model = patient});
    }
    static quint32 newestLock(quint32 pid) {
        auto change =
            newestChange<REQ_cmd_peoplelockscheme_req>([=](auto& sent) { return sent.peopleid == pid; });
        // 99 says that no unanswered change was found; the locks sent below are 0 or 1.
        return change ? change->is_lockscheme : 99;
    }

    std::vector<std::string> order;
};

TEST_F(Asking, EachQuestionGetsItsOwnAnswerBehindTheScreens) {
    InnerNetBridge::Instance().Regist(cmd_peopleinfo_suc, {this, &Asking::hear});
    auto first = NewRequest<REQ_cmd_peopleinfo_req>(1), second = NewRequest<REQ_cmd_peopleinfo_req>(2);
    start(*this, follow("first", first));
    start(*this, follow("second", second));
    reply(*second, 2);
    reply(*first, 1, Error::SendAgain);  // it is on its way anew
    // `reply` attaches a record here too, yet the coroutine gets none: an error code ends the
    // question without it. The reply after this one finds nobody waiting, so only the screen hears
    // it.
    reply(*first, 1, Error::NotYourPatient);
    reply(*first, 1);
    EXPECT_THAT(order, ElementsAre("screen", "second 2", "screen", "screen", "first without", "screen"));
}

TEST_F(Asking, TheListThatWasAskedForMayFollowAnother) {
    auto request = NewRequest<REQ_cmd_peopleadjusteyelist_req>();
    Answer<Resp> answer = ask(request);
    // Both messages bear the request's index. The first ends a different list and must leave the
    // question open.
    for (int protocol : {cmd_peopleeyelist_over, cmd_peopleadjusteyelist_over}) {
        EXPECT_FALSE(answer.settled());
        InnerNetBridge::Instance().Invoke({.type = messageType(protocol),
                                           .Index = request->TcpIndex,
                                           .model = std::make_shared<EmptyModel>()});
    }
    EXPECT_TRUE(answer.settled());
}

TEST_F(Asking, PatienceEnds) {
    auto request = NewRequest<REQ_cmd_peopleinfo_req>(1);
    // Empty while the coroutine still waits, false once it resumed without a record.
    std::optional<bool> hasRecord;
    auto wait = [](std::shared_ptr<TcpRequest> request, std::optional<bool>& hasRecord) -> Routine {
        Resp reply = co_await askWithin(10, request);
        hasRecord = reply.model != nullptr;
    };
    start(*this, wait(request, hasRecord));
    tick(9, 1);
    EXPECT_FALSE(hasRecord);
    // 9 + 2 = 11 seconds, past the limit of 10.
    tick(2, 1);
    EXPECT_EQ(hasRecord, false);
    // Comes after the wait has ended and must do no harm.
    reply(*request, 1);
}

// Of what the operator has changed, and only until it is answered.
TEST_F(Asking, TheNewestChangeIsTheLastWithoutAnAnswer) {
    SendRequest<REQ_cmd_peoplelockscheme_req>(7, 1);
    auto last = NewRequest<REQ_cmd_peoplelockscheme_req>(7, 0);
    last->Send();
    last->Send();  // again after a lost link
    SendRequest<REQ_cmd_peoplelockscheme_req>(8, 1);
    EXPECT_EQ(newestLock(7), 0u);
    // One answer settles the request although it was sent twice, so the older change for patient 7
    // is the newest again.
    answered(cmd_peoplelockscheme_req, {.Index = last->TcpIndex, .model = nullptr});
    EXPECT_EQ(newestLock(7), 1u);
    EXPECT_EQ(newestLock(9), 99u);
}

}  // namespace
