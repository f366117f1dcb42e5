#pragma once

#include "core/networkqualityinfo.h"
#include "core/pooled.h"
#include "core/ui/screen.h"

// The strip that warns of a bad network, and the dialog for none at all.

// What the network-warning strip shows. CommonTools opens and closes it.
class NetWarnPanelParam {
public:
    static std::shared_ptr<NetWarnPanelParam> Get() { return pooled<NetWarnPanelParam>(); }

    NetWarnPanelParam& Init(const QString& content, const NetworkQualityInfo& info);
    NetWarnPanelParam& Dispose() { return Init({}, {}); }

    NetworkQualityInfo NetInfo;
    QString Content;
};

extern const Screen NetWarnScreen;
extern const Screen NoNetTipScreen;  // advice on what to do without a network
