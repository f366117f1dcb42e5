#pragma once

#include "core/notifier.h"
#include "core/singleton.h"
#include "net/resp.h"

struct Model_cmd_msg_sent;

// What the link does itself when the clinic server speaks of the operator's login, whichever screen is open.
class LoginReplies : public VQSingleton<LoginReplies> {
public:
    void listen();

private:
    void OnLogonScuess(const Resp& reply);
    void OnLogonFailed(const Resp& reply);
    void OnLogonSqueeze(const Resp& reply);
    void OnServerMsg(const Model_cmd_msg_sent& message);
    void OnLoginScreen(const EventArguments&);
};
