#pragma once

#include "core/timer.h"
#include "net/messages/account.h"
#include "support/replies.h"
#include "support/screentest.h"

// A person at the small screens of the console. Paths count from the screen that was opened last.
struct FormTest : ScreenTest {
    explicit FormTest(const QList<const Screen*>& screens) : ScreenTest(screens) {
        Frames::instance().add({this, &FormTest::tickTimer});
    }
    void tickTimer(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }

    static SceneObject front() {
        SceneObject top;
        for (const SceneObject& view : UICanvasManager::Canvas().children())
            if (view.activeSelf()) top = view;
        return top;
    }
    static std::string frontName() { return front().name().toStdString(); }

    static void type(const char* path, const char* text) {
        at<InputField>(path, front()).setText(QString::fromUtf8(text));
    }
    static std::string reads(const char* path) { return textAt(path, front()); }
    // Gives what the dialog says then, and confirms it.
    static std::string presses(const char* path) {
        tick();
        press(path, front());
        return dialog();
    }

    // Keeps what was sent since the last call for answer().
    std::string asked() {
        if (auto* request = requests.isEmpty() ? nullptr : dynamic_cast<TcpRequest*>(requests.last().get()))
            index = request->TcpIndex;
        return sent();
    }
    // What the dialog has said, and then what was sent.
    std::string andAsked(const std::string& said) { return said + asked(); }

    template <class Model = EmptyModel>
    void answer(NetProtocols protocol, quint16 code = 0, const Model& model = {}) const {
        arrive(protocol, model, index, code);
    }
    template <class Model, class... Values>
    static Model with(Values... values) {
        Model model;
        model.set(values...);
        return model;
    }
    void sendsCode(const QString& code, quint32 userid = 42, quint16 status = 0) const {
        answer(cmd_telphonecode_suc, status, with<Model_cmd_telphonecode_suc>(userid, code, 1));
    }

    static constexpr quint16 refusal = 0x0019;
    quint16 index = 0;  // of the last request
};
