#include "net/protomanager.h"

#include "core/gametool.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/messages/devicelink.h"
#include "net/messages/examinations.h"
#include "net/netconfig.h"
#include "net/netlink.h"
#include "net/trace.h"
#include "net/wire.h"

// A device's message that is too short must not take the end of its frame for a value.
static QByteArray withoutFrameEnd(const QByteArray& body) {
    return Resp::isFromDevice(body) && body.endsWith("\r\n") ? body.chopped(2) : body;
}

// What every message begins with. False for the server's sign of life and for what no table knows.
static bool readStart(DataStream& reader, const QByteArray& body, Resp& message) {
    int protocol = reader.ReadInt16();
    if (protocol == cmd_heart) return false;
    message.subProtocol = reader.ReadInt16();
    message.version = reader.ReadInt16();

    const MessageType* type = messageType(protocol);
    bool hasSecret = type && type->record() && type->record()->hasSecret();
    Logger::Log(format(u"TryDeserialize protocol:{0}", protocol));
    if (!hasSecret) Logger::Log(u"<===="_s + hexText(body));
    if (protocol != cmd_resp_bt_heart) Logger::Log(format(u"{0},{1}", protocol, message.subProtocol));
    if (!type || type->kind == MessageKind::Request) {
        Logger::Log(format(u"no register protocol : {0}!please reg to RegisterResp.", protocol));
        return false;
    }
    message.type = type;
    return true;
}

static void readHeader(DataStream& reader, Resp& message) {
    if (message.isFromDevice()) {
        if (message.version > 1) message.Index = reader.ReadInt16();
        Logger::Log(format(u"protocol:{0},index:{1},Curt:{2}", message.GetProtocol(), message.Index,
                           GameTool::GetCurrentTimestamp()));
        return;
    }
    message.Index = reader.ReadInt16();
    message.Timestamp = reader.ReadInt32();
    message.Code = reader.ReadInt16();
    netLink.dealWithCode(message);
    // New indexes go on from the server's, unless newer ones were given since the login was sent.
    if (message.type->answers == cmd_login_req) NetConfig::numberBehind(message.Index);
}

static std::unique_ptr<Record> readModel(DataStream& reader, const MessageType& type) {
    if (!type.record()) return nullptr;
    auto model = type.record()->make();
    if (auto* fromDevice = dynamic_cast<BluetoothIModelCmd*>(model.get()))
        fromDevice->GetData(reader);
    else if (!readRecord(reader, *model))
        Logger::LogError(format(u"{0}: the last item is cut short", type.name));
    return model;
}

static void logCheckSettings(qsizetype count) {
    for (qsizetype i = 0; i < count; ++i)
        Logger::Log(u"收到一条检查设置！！！！！！！！！！！！！！！！！！"_s);
    Logger::Log(format(u"请求获取用户当前检查参数内容:::::::::::::::{0}", count));
}

// A refusal is the server's last reply to a request, even when it is only a header.
static bool isRefusal(const Resp& reply) {
    return !reply.isAccepted() && !(reply.Code & (Error::SendAgain | Error::LogIn | Error::Quit));
}

// Gives a list's last message the items of its pages. Pages of another list of the same kind may wait here
// too: of one from the tablet, or of one that the server broke off. A list that the server pushes answers no
// request, and has no index to go by.
void ProtoManager::addPages(const Resp& last, Record* model) {
    auto belongs = [&](const Page& page) {
        return page.isLocal == last.isLocal() && (page.index == last.Index || last.type->answers == 0);
    };
    auto& pages = m_pages[last.GetProtocol()];
    for (const Page& page : pages) {
        if (!model || !belongs(page)) continue;
        const Field *all = model->recordType().field(u"itemList"),
                    *some = page.model->recordType().field(u"itemList");
        all->type.list->take(all->in(*model), some->in(*page.model));
    }
    std::erase_if(pages, belongs);
}

void ProtoManager::dropServerPages() {
    for (auto& [final, pages] : m_pages) std::erase_if(pages, [](auto& page) { return !page.isLocal; });
}

std::optional<Resp> ProtoManager::TryDeserialize(const QByteArray& body) {
    if (body.isEmpty()) {
        Logger::LogError(format(u"TryDeserialize received {0} buffer", body.isNull() ? "null" : "empty"));
        return {};
    }
    Resp message;
    std::unique_ptr<Record> model;
    bool isWhole = false;
    try {
        DataStream reader(withoutFrameEnd(body));
        if (!readStart(reader, body, message)) return {};
        readHeader(reader, message);
        model = readModel(reader, *message.type);
        isWhole = true;
    } catch (const std::exception& failure) {
        Logger::LogError(format(u"c#读取来自服务器的byte错误e：{0}", failure.what()));
        if (!message.type) return {};
    }

    switch (message.type->kind) {
        case MessageKind::Page:
            if (!model) break;
            if (auto* settings = dynamic_cast<ListPage<Model_cmd_peoplecheckarg_sucItem>*>(model.get()))
                logCheckSettings(settings->itemList.size());
            m_pages[message.type->completeProtocol].push_back(
                {std::move(model), message.isLocal(), message.Index});
            break;
        case MessageKind::Final:
            addPages(message, model.get());
            message.model = std::move(model);
            InnerNetBridge::Instance().Invoke(message);
            break;
        default:
            message.model = std::move(model);
            if (isWhole) {
                InnerNetBridge::Instance().Invoke(message);
            } else if (isRefusal(message)) {
                netLink.settle(message);
                answered(message.type->answers, message);
            }
    }
    return message;
}
