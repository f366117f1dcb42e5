#include "console/logout.h"

#include "console/board/cardrules.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panellogic.h"
#include "device/devicedatamanager.h"
#include "engine/openwork.h"
#include "net/link/clientserverproxy.h"
#include "net/link/statuscodes.h"
#include "patients/usermanager.h"
#include "platform/frames.h"

namespace {

bool isOperatorIn = false;

bool isAtWork(const ConnectedDeviceData& device) {
    return workOperators().isOpen(device.Pid) || isUnderWay(factsOf(&device));
}

bool isAnybodyAtWork() {
    return std::ranges::any_of(devices().BluetoothConnectedDeviceDataDict(),
                               [](const auto& entry) { return isAtWork(*entry.Value); });
}

Routine askAboutLogout() {
    bool hasUnsent = false;
    try {
        hasUnsent = co_await ClientServerProxy::Current().hasUploads(0);
    } catch (const SqlFailed&) {
    }
    if (UserManager::hasLeft) co_return;
    QStringList lines;
    if (isAnybodyAtWork()) lines += u"仍有用户在检查或训练，退出后会继续进行。"_s;
    if (hasUnsent) lines += u"还有结果未上传，已保存在本机，之后会自动上传。"_s;
    lines += u"是否确认退出？"_s;
    CommonTools::ask(lines.join(u'\n'), LogInAgain);
}

// The next picture of a live view closes the question, which then comes back. When another dialog has taken
// its place, it doesn't: it would lie over the report that the operator has just asked for.
Routine askAboutQuitting() {
    bool isAnswered = false;
    do {
        QString question = u"是否确定退出应用？"_s;
        if (isAnybodyAtWork()) question.prepend(u"仍有用户在检查或训练，再次登录后才会进行下一项。\n"_s);
        auto dialog = TipPanelParam::Get();
        dialog->Init(u"<b>提示</b>"_s, question, u"确定"_s, u"取消"_s, quitApplication,
                     CommonTools::justClose);
        isAnswered = co_await CommonTools::show(dialog);
        co_await nextFrame();  // what closes the question may log the operator out
    } while (!isAnswered && isOperatorIn && !CommonTools::isDialogOpen());
}

// Work that was started but hasn't begun loses its device here, and so its start is taken back.
void forgetIdlePatients() {
    for (const auto& [mac, device] : devices().BluetoothConnectedDeviceDataDict())
        if (device->HadPlayerUnit() && !isAtWork(*device)) devices().unbind(mac);
    UserManager::forgetPlayers([](quint32 pid) {
        return workOperators().isOpen(pid) || !devices().BoundBluetoothDeviceMac(pid).isEmpty();
    });
}

bool isBeforeLogin(const Screen& screen) {
    using enum E_LogicName;
    return screen.logic == PasswordLogic || screen.logic == AgainPasswordLogic ||
           screen.logic == SuccsePasswordLogic || screen.logic == RegisterLogic;
}

}  // namespace

void askToLogOut() { start(UILogicController::Instance(), askAboutLogout()); }

void askToQuit() { start(UILogicController::Instance(), askAboutQuitting()); }

// While a question is open, the operator answers that first.
void closeWindow() {
    if (!isOperatorIn) return quitApplication();
    if (!CommonTools::isDialogOpen()) askToQuit();
}

// The operator's screens exist only while he is logged in: none keeps anything of him, and none opens over
// the login screen.
void clearAwayOperator() {
    if (!std::exchange(isOperatorIn, false)) return;
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    auto& screens = UILogicController::Instance();
    screens.drop([](const Screen& screen) {
        return screen.scene == E_LogicSceneType::Hall && screen.logic != E_LogicName::LoginLogic;
    });
    screens.create(isBeforeLogin);
    forgetIdlePatients();
}

void receiveOperator() {
    if (std::exchange(isOperatorIn, true)) return;
    forgetIdlePatients();  // work may have ended meanwhile
    UILogicController::Instance().create([](const Screen&) { return true; });
}
