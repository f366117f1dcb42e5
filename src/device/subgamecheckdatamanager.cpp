/*
 * Keeps the state of examinations by patient and the near-fusion reports by device. An entry in
 * mSubGameCheckDict is what lets an examination go on: BeginCheck() sends its index, and without
 * one it only closes the loading panel. The near-fusion dictionaries are separate, and the end of
 * an examination doesn't clear them.
 */
#include "device/subgamecheckdatamanager.h"

#include "core/events.h"
#include "device/messages/examinations.h"
#include "net/messages/examinations.h"
#include "patients/playerunit.h"

void SubGameCheckDataManager::Init() {
    examinationData.ClearCheck = [this](quint32 pid) { ClearCheck(pid); };
    examinationData.ReconnectRequestCheckData = [this](quint32 pid) { ReconnectRequestCheckData(pid); };
    examinationData.HadCheckParam = [this](quint32 pid) { return HadCheckParam(pid); };
}

void SubGameCheckDataManager::ClearCheck(quint32 pid) {
    Logger::Log(
        format(u"ClearCheck pid:{0}，mSubGameCheckDict.ContainsKey(pid):{1}", pid, HadCheckParam(pid)));
    mSubGameCheckDict.remove(pid);
}

bool SubGameCheckDataManager::BeginCheck(quint32 pid) const {
    if (!HadCheckParam(pid)) {
        sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
        return false;
    }
    SendRequest<REQ_cmd_peoplenextcheckarg_req>(pid, mSubGameCheckDict[pid]);
    return true;
}

void SubGameCheckDataManager::ReconnectRequestCheckData(quint32 pid) {
    Logger::Log(format(u"ReconnectRequestCheckData pid:{0}", pid));
    if (mReconnectCheckDataList.contains(pid))
        return Logger::Log(format(u"ReconnectRequestCheckData pid:{0}.no need to send cmd", pid));
    mReconnectCheckDataList.insert(pid);
    SendRequest<REQ_cmd_peopleinfo_req>(pid);
    SendRequest<REQ_cmd_peoplechecking_req>(pid);
}

void SubGameCheckDataManager::setEnded(quint32 pid, bool hasEnded) {
    // The entry goes whichever way the flag is set, so a new start has to store its index again.
    // Until then isOver() accepts any index for a patient who isn't marked as ended; with 7
    // stored, a message for 6 is over.
    mSubGameCheckDict.remove(pid);
    if (hasEnded)
        m_ended.insert(pid);
    else
        m_ended.remove(pid);
}

auto SubGameCheckDataManager::GetCurBlendInitParam(const QString& mac) const -> BlendInitParam {
    if (!BlendInitParamDict.contains(mac))
        Logger::Log(format(u"GetCurBlendInitParam mac:{0},mode return null BlendInitParamDict.Count:{1}", mac,
                           BlendInitParamDict.size()));
    return BlendInitParamDict.value(mac);
}

void SubGameCheckDataManager::SetCurBlendInitParam(const QString& mac, const BlendInitParam& model) {
    Logger::Log(format(u"SetCurBlendInitParam mac:{0},mode:{1}", mac, model != nullptr));
    if (model)
        BlendInitParamDict.insert(mac, model);
    else
        BlendInitParamDict.remove(mac);
}

void SubGameCheckDataManager::SetBendConfirmParam(const QString& mac, const BlendConfirm& model) {
    using enum BlendState::Value;
    BlendConfirmParamDict.insert(mac, model);
    // A mark or a reset replaces the newest confirmation but not the last motion. After Begin and
    // then Mark, GetBendConfirmParam() gives Mark while lastBlendMotion() still gives Begin. A
    // null model empties both.
    if (!model || model->State == Begin || model->State == Paused || model->State == Resumed)
        m_blendMotions.insert(mac, model);
}
