#include "views/checks/checkarguments.h"

#include "core/logger.h"
#include "core/records/json.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/records/checkparams.h"
#include "net/messages/examinations.h"
#include "patients/gametypes.h"
#include "views/devicepanel.h"

namespace {

using Reply = Model_cmd_peoplecheckargup_suc;

RECORD(MyData_NRAPRA, Record, (Int32, picSize));

void takeSizes(auto& param, const Reply& reply) {
    param.LeftPicsize = reply.leftpicsize;
    param.RightPicsize = reply.rightpicsize;
    param.BothPicsize = reply.bothpicsize;
}

void tell(const DevicePanel& view, SubGameNRAPRACheckParam& param, const Reply& reply) {
    MyData_NRAPRA data;
    data.picSize = param.Picsize = reply.bothpicsize;
    view.send<REQ_cmd_req_bt_right_side_check_train>(QString::fromUtf8(toJsonText(data)));
}

void tell(const DevicePanel& view, SubGameAdjustCheckParam& param, const Reply& reply) {
    takeSizes(param, reply);
    view.send<REQ_cmd_req_bt_adjust_check>(reply.arg, reply.leftpicsize, reply.rightpicsize,
                                           reply.bothpicsize, reply.checktime, reply.isload);
}

void tell(const DevicePanel& view, SubGameAMPCheckParam& param, const Reply& reply) {
    takeSizes(param, reply);
    view.send<REQ_cmd_req_bt_amp_check>(reply.arg, reply.leftpicsize, reply.rightpicsize, reply.bothpicsize);
}

void tell(const DevicePanel& view, SubGameEyePosCheckParam& param, const Reply& reply) {
    param.Sort = reply.arg;
    view.send<REQ_cmd_req_bt_botheye_check>(reply.arg);
}

template <class Param>
void relay(const DevicePanel& view, const Reply& reply) {
    if (auto* param = runningParam<Param>(*view.device)) tell(view, *param, reply);
}

constexpr std::pair<quint32, void (*)(const DevicePanel&, const Reply&)> relays[] = {
    {GAME_TYPE_ENUM::NRA_CHECK, relay<SubGameNRAPRACheckParam>},
    {GAME_TYPE_ENUM::PRA_CHECK, relay<SubGameNRAPRACheckParam>},
    {GAME_TYPE_ENUM::ADJUST_CHECK, relay<SubGameAdjustCheckParam>},
    {GAME_TYPE_ENUM::AMP_CHECK, relay<SubGameAMPCheckParam>},
    {GAME_TYPE_ENUM::EYE_POS_CHECK, relay<SubGameEyePosCheckParam>},
};

}  // namespace

void relayCheckArguments(const DevicePanel& view, const Reply& reply) {
    const ConnectedDeviceData& device = *view.device;
    if (reply.Peopleid != device.Pid || checkGameType(reply.checktype) != device.GameType)
        return Logger::Log(format(u"The arguments of check {0} for patient {1} aren't those of {2}",
                                  reply.checktype, reply.Peopleid, device.Mac));
    for (auto [type, relay] : relays)
        if (type == device.GameType) relay(view, reply);
}
