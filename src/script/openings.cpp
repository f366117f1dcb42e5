/*
 * Opens a screen for a script by sending the screen's own open command. The first word after the
 * command selects a row of parameterKinds, whose function makes the parameter from the remaining
 * words and sends it. Errors come back as text, and an empty text means that the command was sent.
 */
#include "script/openings.h"

#include "core/ui/screen.h"
#include "device/devicedatamanager.h"
#include "net/netconfig.h"
#include "patients/checkrecordinfo.h"
#include "patients/usermanager.h"

namespace {

// One kind of parameter: the word that names it, and how the values behind that word make one. False: the
// values name nothing.
struct ParameterKind {
    QLatin1StringView word;
    // A plain function pointer, so the lambdas in the table can't capture anything.
    bool (*send)(QLatin1StringView command, const QStringList& values);
};

template <class T>
bool sendWith(QLatin1StringView command, const std::shared_ptr<T>& parameter) {
    // Nothing is sent for a null parameter, so no screen opens without the data it was asked to
    // show.
    if (parameter) sendCommand(command, parameter);
    return parameter != nullptr;
}

// Missing words don't fail here: value() gives an empty text, and toUInt() makes 0 of that or of
// anything that is no number. "patient" alone thus looks for the ID 0.
const ParameterKind parameterKinds[] = {
    {"patient"_L1,  // ID
     [](QLatin1StringView command, const QStringList& values) {
         return sendWith(command, UserManager::PlayerDic.value(values.value(0).toUInt()));
     }},
    {"device"_L1,  // MAC
     [](QLatin1StringView command, const QStringList& values) {
         return sendWith(command, devices().GetBluetoothConnectedData(values.value(0)));
     }},
    {"examination"_L1,  // PATIENT ID
     [](QLatin1StringView command, const QStringList& values) {
         // Built from the IDs without looking them up, so this kind, like "manual", is always
         // sent, even if no such record exists.
         auto report = std::make_shared<CheckRecordInfoViewData>();
         report->peopleid = values.value(0).toUInt();
         report->id = values.value(1).toUInt();
         report->Sign = NetConfig::SEND_TO_SERVER_SIGN;
         return sendWith(command, report);
     }},
    {"manual"_L1,  // PATIENT ID, of a record that was entered by hand
     [](QLatin1StringView command, const QStringList& values) {
         auto row = std::make_shared<Model_cmd_manualentryt_listsucItem>();
         row->set(UserManager::UserId, values.value(0).toUInt(), values.value(1).toUInt(), 0);
         return sendWith(command, row);
     }},
};

}  // namespace

QString openScreen(const QString& command, const QStringList& words) {
    auto screens = TypeExt::SubTypes();
    auto screen = std::ranges::find_if(screens, [&](const Screen* each) { return each->open == command; });
    // The empty command is refused separately, because it would match a screen whose own open
    // command is empty.
    if (command.isEmpty() || screen == screens.end()) return u"no screen opens with this command"_s;
    if (words.isEmpty()) {
        sendCommand((*screen)->open);
        return {};
    }
    // For the words "patient 12", the row "patient" gets the list with just "12".
    for (const ParameterKind& kind : parameterKinds)
        if (kind.word == words.first())
            return kind.send((*screen)->open, words.sliced(1)) ? QString()
                                                               : u"there is no such "_s + kind.word;
    return u"there is no such kind of parameter"_s;
}
