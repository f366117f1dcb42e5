/*
 * Builds the parameters of the common dialog and of the network strip and sends them as panel
 * commands. The short forms fill in the usual words and end in the full forms, which take a
 * TipPanelParam, fill it with Init and dispatch PANEL_TIP_OPEN. The awaitable show wraps the
 * dialog's actions, so that whichever way the dialog goes away completes one Answer.
 */
#include "core/overlays/dialogs.h"

#include "core/overlays/netwarnpanel.h"
#include "core/ui/panelmanager.h"
#include "platform/frames.h"

void CommonTools::OneBtnTip(const QString& msg, Action act) {
    OneBtnTip(u"<b>提示</b>"_s, msg, u"确定"_s, std::move(act));
}

void CommonTools::OneBtnTip(const QString& title, const QString& msg, const QString& sureBtnStr, Action act) {
    auto param = TipPanelParam::Get();
    param->Init(title, msg, sureBtnStr, std::move(act));
    sendCommand(PanelEvents::PANEL_TIP_OPEN, param);
}

void CommonTools::TwoBtnTip(const QString& msg, Action sureAct, Action cancelAct) {
    TwoBtnTip(u"<b>提示</b>"_s, msg, u"确定"_s, u"取消"_s, std::move(sureAct), std::move(cancelAct));
}

void CommonTools::TwoBtnTip(const QString& title, const QString& msg, const QString& sureBtnStr,
                            const QString& cancelBtnStr, Action sureAct, Action cancelAct) {
    auto param = TipPanelParam::Get();
    // An empty action becomes justClose, because the dialog hides a cancel button without an
    // action, and a sure button without one when there is a cancel action.
    param->Init(title, msg, sureBtnStr, cancelBtnStr, sureAct ? sureAct : justClose,
                cancelAct ? cancelAct : justClose);
    sendCommand(PanelEvents::PANEL_TIP_OPEN, param);
}

void CommonTools::tell(const QString& msg, Action act) {
    OneBtnTip(u"提示"_s, msg, u"确认"_s, std::move(act));
}

void CommonTools::ask(const QString& question, Action sureAct) {
    TwoBtnTip(u"提示"_s, question, u"确认"_s, u"取消"_s, std::move(sureAct));
}

void CommonTools::refuse(const QString& why) {
    if (!isDialogOpen()) tell(why);
}

bool CommonTools::isDialogOpen() { return UIPanelManager::IsOpen(TipPanelScreen.panel); }

Routine CommonTools::untilRead() {
    while (isDialogOpen()) co_await nextFrame();
}

Task<bool> CommonTools::show(std::shared_ptr<TipPanelParam> dialog) {
    Answer<bool> isAnswered;
    // Gives the answer first and then runs the original action. The returned function holds its
    // own handle to the answer, as it is called long after this lambda is gone.
    auto answering = [&](const Action& action) {
        return [isAnswered, action] {
            isAnswered.give(true);
            action();
        };
    };
    dialog->OnSure = answering(dialog->OnSure ? dialog->OnSure : justClose);
    // Wrapped only if present: setting it would make the cancel and close buttons appear on a
    // dialog with one button.
    if (dialog->OnCancle) dialog->OnCancle = answering(dialog->OnCancle);
    dialog->OnClose = answering(justClose);
    dialog->OnLeave = [isAnswered] { isAnswered.give(false); };
    sendCommand(PanelEvents::PANEL_TIP_OPEN, std::move(dialog));
    co_return co_await isAnswered;
}

Task<bool> CommonTools::show(const QString& msg, const QString& title) {
    auto dialog = TipPanelParam::Get();
    dialog->Init(title, msg, u"确认"_s, justClose);
    return show(dialog);
}

void CommonTools::NetWarnTipShow(const QString& content, const NetworkQualityInfo& info) {
    bool isOpen = UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_NET_WARN_VIEW);
    auto param = NetWarnPanelParam::Get();
    param->Init(content, info);
    // An open strip gets new content through the refresh event instead of being opened again.
    sendCommand(isOpen ? PanelEvents::PANEL_NET_WARN_REFRESH : PanelEvents::PANEL_NET_WARN_OPEN, param);
}

void CommonTools::NetWarnTipHide() {
    if (UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_NET_WARN_VIEW))
        sendCommand(PanelEvents::PANEL_NET_WARN_CLOSE);
}
