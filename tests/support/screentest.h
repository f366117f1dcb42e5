#pragma once

#include <QCoreApplication>
#include <QRegularExpression>

#include "core/overlays/tippanel.h"
#include "core/records/json.h"
#include "net/innernetbridge.h"
#include "net/messages/devicelink.h"
#include "net/netlink.h"
#include "platform/log.h"
#include "support/screens.h"
#include "support/support.h"

// Screens without a link: the test reads what they send, and answers by hand.
struct ScreenTest : testing::Test, Owner {
    explicit ScreenTest(const QList<const Screen*>& some) {
        static QList<const Screen*> screens = QList{&TipPanelScreen} + some;
        takeQtMessages();
        openScreens(screens);
        netLink.send = [this](auto request) {
            requests += request;
            if (auto* asked = dynamic_cast<TcpRequest*>(request.get()))
                newest.insert(request->GetProtocol(), asked->TcpIndex);
        };
    }
    ~ScreenTest() override {
        netLink.send = [](auto) {};
    }

    // A reply of the server to the newest request of its kind, or a message of a device: the usual one,
    // unless the JSON names another "Mac".
    static void receive(int protocol, QAnyStringView json) {
        const MessageType* type = messageType(protocol);
        std::shared_ptr<Record> model = type->record()->make();
        if (auto* message = dynamic_cast<BluetoothIModelCmd*>(model.get())) message->Mac = usualMac;
        ASSERT_TRUE(fromJsonText(*model, json.toString().toUtf8())) << json.toString().toStdString();
        InnerNetBridge::Instance().Invoke(
            {.type = type, .Index = newest.value(type->answers), .model = model});
    }

    // What has left the tablet since the last call, as protocols and their own fields: "10121 7; 25006 1",
    // and "25006 to B 1" for another device than the usual one.
    std::string sent() {
        QStringList all;
        for (const auto& request : std::exchange(requests, {})) {
            QStringList words = {QString::number(request->GetProtocol())};
            const auto& fields = request->recordType().fields();
            auto* toDevice = dynamic_cast<BluetoothRequest*>(request.get());
            if (toDevice && toDevice->Mac != usualMac) words += u"to "_s + toDevice->Mac;
            auto* base = toDevice ? BluetoothRequest::staticType() : TcpUserRequest::staticType();
            for (size_t i = base->fields().size(); i < fields.size(); ++i)
                if (fields[i].type.isPlain())
                    words += visitPlain(fields[i].type.kind, fields[i].in(std::as_const(*request)),
                                        [](const auto& value) { return format(u"{0}", value); });
            all += words.join(u' ');
        }
        return all.join(u"; "_s).toStdString();
    }

    static SceneObject viewOf(const Screen& screen) {
        return UIPanelManager::IsOpen(screen.panel) ? UIPanelManager::panel(screen.panel)->Root
                                                    : SceneObject();
    }
    template <class Widget = SceneObject>
    static Widget at(const char* path, const SceneObject& in) {
        auto found = in.find<Widget>(QString::fromUtf8(path));
        EXPECT_TRUE(found) << path;
        return found;
    }
    static bool shows(const char* path, const SceneObject& in) { return at(path, in).activeInHierarchy(); }
    static std::string textAt(const char* path, const SceneObject& in) {
        static const QRegularExpression marks(u"</?span.*?>"_s);
        return at<Text>(path, in).text().remove(marks).toStdString();
    }

    // Clicks at the widget's place in the window, so that what is hidden or covered isn't reached.
    static void press(const char* path, const SceneObject& in) {
        layOut();
        QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(at(path, in)));
    }
    static void drag(const SceneObject& object, const SceneObject& onto) {
        QPoint from = middleOf(object), to = middleOf(onto);
        QTest::mousePress(Scene::window(), Qt::LeftButton, {}, from);
        for (int step = 1; step <= 4; ++step)
            QTest::mouseMove(Scene::window(), from + (to - from) * step / 4);
        QTest::mouseRelease(Scene::window(), Qt::LeftButton, {}, to);
        tick(20);
    }

    // Errors and warnings since the last call, also those of the templates.
    static std::string complaints() {
        static const QRegularExpression complaint(u"^.(Error|Warning.(?!设备状态))"_s);
        return takeLog().filter(complaint).join(u'\n').toStdString();
    }

    // The window, also at a tablet's smaller size.
    static void savePicture(const QString& name) {
        for (auto [size, ending] :
             {std::pair{QSize(1280, 800), u"-small"_s}, {Scene::size.toSize(), QString()}}) {
            Scene::window()->resize(size);
            QCoreApplication::processEvents();
            saveWindow(name + ending);
        }
    }

    static inline QString usualMac;
    static inline QHash<int, quint16> newest;  // indexes, by protocol
    QList<std::shared_ptr<Request>> requests;
};
