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

    // Says why what was typed can't stand, when its editing ends. Not over a question: behind that he goes on
    // typing, and hears it when he leaves.
    static void refuse(const QString& why);
    // Is a common dialog open? Whoever stores a form asks first: his very press may have ended an editing
    // that was refused.
    static bool isDialogOpen();

    // Ends when no common dialog is open. A late answer is told after this, and takes no question's place.
    static Routine untilRead();

    // Opens it, until it has gone. False: not by one of its buttons; another dialog may have taken its place.
    static Task<bool> show(std::shared_ptr<TipPanelParam> dialog);
    static Task<bool> show(const QString& msg, const QString& title = u"提示"_s);  // with the words of tell

    static void NetWarnTipShow(const QString& content,
                               const NetworkQualityInfo& info = {NetworkWarningLevel::ReConnect});
    static void NetWarnTipHide();
};
