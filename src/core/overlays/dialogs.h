#pragma once

#include "core/networkqualityinfo.h"
#include "core/overlays/tippanel.h"
#include "platform/routine.h"

// Shortcuts to the common dialog and the network-warning strip.
struct CommonTools {
    using Action = TipPanelParam::Action;

    // For a button that does no more than close the dialog. A missing action does the same.
    static constexpr auto justClose = [] {};

    static void OneBtnTip(const QString& msg, Action act = justClose);
    static void OneBtnTip(const QString& title, const QString& msg, const QString& sureBtnStr,
                          Action act = justClose);
    static void TwoBtnTip(const QString& msg, Action sureAct, Action cancelAct = justClose);
    static void TwoBtnTip(const QString& title, const QString& msg, const QString& sureBtnStr,
                          const QString& cancelBtnStr, Action sureAct, Action cancelAct = justClose);

    // The usual words: "提示" above, "确认" and "取消" below. The short forms above say "确定".
    static void tell(const QString& msg, Action act = justClose);
    static void ask(const QString& question, Action sureAct);

    // For the end of an editing: tells the operator why the typed text isn't accepted. Does nothing while a
    // dialog is open: once that has gone, the operator goes on typing, and is told on leaving the field.
    static void refuse(const QString& why);
    // Is a common dialog open? A form asks this before it is stored: the press on its button may have ended
    // an editing whose text was refused.
    static bool isDialogOpen();

    // Ends when no common dialog is open. Await it before telling of a late answer: the new dialog would
    // replace an open question.
    static Routine untilRead();

    // Opens the dialog and waits until it has gone. False: it wasn't closed by one of its buttons, and
    // another dialog may have taken its place.
    static Task<bool> show(std::shared_ptr<TipPanelParam> dialog);
    static Task<bool> show(const QString& msg, const QString& title = u"提示"_s);  // with the words of tell

    static void NetWarnTipShow(const QString& content,
                               const NetworkQualityInfo& info = {NetworkWarningLevel::ReConnect});
    static void NetWarnTipHide();
};
