#pragma once

#include "core/networkqualityinfo.h"
#include "core/tippanel.h"

// Shortcuts to the common dialog and the network-warning strip.
struct CommonTools {
    using Action = TipPanelParam::Action;

    // Every dialog has its actions, if only to go away.
    static void OneBtnTip(
        const QString& msg, Action act = [] {});
    static void OneBtnTip(
        const QString& title, const QString& msg, const QString& sureBtnStr, Action act = [] {});
    static void TwoBtnTip(
        const QString& msg, Action sureAct, Action cancelAct = [] {});
    static void TwoBtnTip(const QString& title, const QString& msg, const QString& sureBtnStr,
                          const QString& cancelBtnStr, Action sureAct, Action cancelAct);

    static void NetWarnTipShow(const QString& content,
                               const NetworkQualityInfo& info = {NetworkWarningLevel::ReConnect});
    static void NetWarnTipHide();
};
