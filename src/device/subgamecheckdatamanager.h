#pragma once

#include <QHash>
#include <QSet>

#include "core/singleton.h"

// What the tablet knows of the examinations that run on its devices.

struct Model_cmd_resp_bt_blend_confirm;
struct Model_cmd_resp_bt_sys_blend_init_param;

// Near fusion: what the operator asks for (0 to 3), and what the device confirms.
struct BlendState {
    enum Value { Idle, Begin, Mark, Reset, Paused, Resumed, MarkedByPatient };
};

// Which examinations are under way, and where the near-fusion check of each device stands.
class SubGameCheckDataManager : public VQSingleton<SubGameCheckDataManager> {
public:
    void Init();

    // The patient's examination is in the tablet's database, and can go on.
    bool HadCheckParam(quint32 pid) const { return mSubGameCheckDict.contains(pid); }
    void setCheckIndex(quint32 pid, quint32 checkIndex) { mSubGameCheckDict.insert(pid, checkIndex); }
    void ClearCheck(quint32 pid);
    bool BeginCheck(quint32 pid) const;  // asks for its next step; false: there is no such examination
    void ReconnectRequestCheckData(quint32 pid);  // asks the server for it, once until the tablet restarts

    // From an examination's end until the next one starts, whatever still arrives for it leads to nothing.
    void setEnded(quint32 pid, bool hasEnded);
    bool hasEnded(quint32 pid) const { return m_ended.contains(pid); }
    bool isOver(quint32 pid, quint32 checkIndex) const {
        return hasEnded(pid) || mSubGameCheckDict.value(pid, checkIndex) != checkIndex;
    }

    // What a device reported last in its running step; nullptr: nothing.
    using BlendInitParam = std::shared_ptr<const Model_cmd_resp_bt_sys_blend_init_param>;
    using BlendConfirm = std::shared_ptr<const Model_cmd_resp_bt_blend_confirm>;
    BlendInitParam GetCurBlendInitParam(const QString& mac) const;
    void SetCurBlendInitParam(const QString& mac, const BlendInitParam& model);
    BlendConfirm GetBendConfirmParam(const QString& mac) const { return BlendConfirmParamDict.value(mac); }
    void SetBendConfirmParam(const QString& mac, const BlendConfirm& model);
    // The last start, pause or resumption that the device confirmed.
    BlendConfirm lastBlendMotion(const QString& mac) const { return m_blendMotions.value(mac); }

private:
    QHash<quint32, quint32> mSubGameCheckDict;  // patient to examination
    QSet<quint32> mReconnectCheckDataList;
    QSet<quint32> m_ended;
    QHash<QString, BlendInitParam> BlendInitParamDict;
    QHash<QString, BlendConfirm> BlendConfirmParamDict, m_blendMotions;
};
