/*
 * Handles the server's refusal of a new or changed patient: it finds the sent form that the
 * refusal answers and tells the operator the reason. A refusal that matches no form is ignored.
 */
#include "engine/formrefusals.h"

#include "core/logger.h"
#include "core/records/fields.h"
#include "engine/relays.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/messages/patients.h"
#include "net/netconfig.h"

void FormRefusals::Init() {
    for (int refusal : {cmd_newpeople_err, cmd_peopleupdate_err})
        InnerNetBridge::Instance().Regist(refusal, {this, &FormRefusals::OnRefused});
}

void FormRefusals::OnRefused(const Resp& reply) {
    // The index alone doesn't decide: the protocol must also be the one this refusal answers, so a
    // request of another kind with the same index isn't taken for the form.
    auto form = newestChange<TcpUserRequest>([&](const TcpUserRequest& sent) {
        return sent.TcpIndex == reply.Index && sent.GetProtocol() == reply.type->answers &&
               sent.Sign != NetConfig::SEND_TO_SERVER_SIGN;  // a change with that sign takes back a start
    });
    if (!form) return;
    Told told{.text = u"已存在该用户，请使用检索导入数据"_s};
    if (auto* refusal = reply.as<Model_cmd_peopleupdate_err>()) {
        Logger::Log(format(u"OnUpPeopleErr {0}", refusal->ErrorCode));
        auto& change = dynamic_cast<const REQ_cmd_peopleupdate_req&>(*form);
        // Done for every error code, since the change was refused in any case; only code 1 goes on
        // to a message.
        restoreDistance(change);
        if (refusal->ErrorCode != 1) return;
        told = {.text = u"修改的电话号码已存在"_s, .title = u"失败"_s};
    }
    // Only the newest press is remembered, so the refusal of an earlier form is told without one.
    const auto press = m_last.first == reply.Index ? m_last.second : std::nullopt;
    start(*this, tell(told, press, fieldText(*form, "realname")));
}
