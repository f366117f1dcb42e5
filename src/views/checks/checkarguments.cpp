/*
 * Passes check settings that the server has just stored on to the device that is running that
 * check. An accepted reply leads from the patient to the bound device, and the device's game type
 * then picks a row of the relay table. The relay updates the running parameters in place and sends
 * the request that carries the same values. Nothing is heard until relayCheckArguments has
 * registered the handler.
 */
#include "views/checks/checkarguments.h"

#include "core/logger.h"
#include "core/records/json.h"
#include "device/devicedatamanager.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/records/checkparams.h"
#include "patients/checkarg.h"
#include "patients/gametypes.h"
#include "views/devicepanel.h"

namespace {

RECORD(MyData_NRAPRA, Record, (Int32, picSize));

void takeSizes(auto& param, const CheckArg& stored) {
    param.LeftPicsize = stored.leftpicsize;
    param.RightPicsize = stored.rightpicsize;
    param.BothPicsize = stored.bothpicsize;
}

// Only bothpicsize matters for this check. It goes into the known parameters and the JSON text
// alike, so that the two agree.
auto messageFor(const QString& mac, SubGameNRAPRACheckParam& param, const CheckArg& stored) {
    MyData_NRAPRA data;
    data.picSize = param.Picsize = stored.bothpicsize;
    return NewDeviceRequest<REQ_cmd_req_bt_right_side_check_train>(mac, QString::fromUtf8(toJsonText(data)));
}

auto messageFor(const QString& mac, SubGameAdjustCheckParam& param, const CheckArg& stored) {
    takeSizes(param, stored);
    return NewDeviceRequest<REQ_cmd_req_bt_adjust_check>(mac, stored.arg, stored.leftpicsize,
                                                         stored.rightpicsize, stored.bothpicsize,
                                                         stored.checktime, stored.isload);
}

auto messageFor(const QString& mac, SubGameAMPCheckParam& param, const CheckArg& stored) {
    takeSizes(param, stored);
    return NewDeviceRequest<REQ_cmd_req_bt_amp_check>(mac, stored.arg, stored.leftpicsize,
                                                      stored.rightpicsize, stored.bothpicsize);
}

// arg is the decimal text of the direction bits that EyePosSection puts together, for instance 6
// when bits 1 and 2 are both set.
auto messageFor(const QString& mac, SubGameEyePosCheckParam& param, const CheckArg& stored) {
    param.Sort = stored.arg;
    return NewDeviceRequest<REQ_cmd_req_bt_botheye_check>(mac, stored.arg);
}

template <class Param>
void relay(const ConnectedDeviceData& device, const CheckArg& stored) {
    // The kind of parameter selects the messageFor overload. When nothing is known of the device,
    // or its parameters are of another kind, nothing is sent.
    if (auto* param = runningParam<Param>(device)) messageFor(device.Mac, *param, stored)->Send();
}

// A check that isn't listed here is passed over without a log entry. A new row needs a messageFor
// overload for its parameter type.
constexpr std::pair<quint32, void (*)(const ConnectedDeviceData&, const CheckArg&)> relays[] = {
    {GAME_TYPE_ENUM::NRA_CHECK, relay<SubGameNRAPRACheckParam>},
    {GAME_TYPE_ENUM::PRA_CHECK, relay<SubGameNRAPRACheckParam>},
    {GAME_TYPE_ENUM::ADJUST_CHECK, relay<SubGameAdjustCheckParam>},
    {GAME_TYPE_ENUM::AMP_CHECK, relay<SubGameAMPCheckParam>},
    {GAME_TYPE_ENUM::EYE_POS_CHECK, relay<SubGameEyePosCheckParam>},
};

struct CheckArguments : VQSingleton<CheckArguments> {
    void OnPeopleCheckArgUpSuc(const Resp& reply) {
        auto* stored = reply.as<CheckArg>();
        if (!stored || !reply.isAccepted()) return;
        auto device =
            devices().GetBluetoothConnectedData(devices().BoundBluetoothDeviceMac(stored->Peopleid));
        // The patient may be running another check by now, and its parameters must not be touched.
        // checktype has a numbering of its own, so it is converted before the comparison.
        if (!device || checkGameType(stored->checktype) != device->GameType)
            return Logger::Log(
                format(u"No device runs check {0} of patient {1}, whose arguments have changed",
                       stored->checktype, stored->Peopleid));
        // Within the loop, relay is the function of the row and hides the template of that name.
        for (auto [type, relay] : relays)
            if (type == device->GameType) relay(*device, *stored);
    }
};

}  // namespace

void relayCheckArguments() {
    InnerNetBridge::Instance().Regist(cmd_peoplecheckargup_suc,
                                      {&CheckArguments::Instance(), &CheckArguments::OnPeopleCheckArgUpSuc});
}
