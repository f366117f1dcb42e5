/*
 * Opens a screen from a typed command and reports the outcome as text: empty for success,
 * otherwise the reason. The command selects the screen, the first word after it selects a row of
 * parameterKinds, and that row turns the remaining words into the object sent along.
 */
#include "app/openings.h"

#include "core/ui/screen.h"
#include "device/devicedatamanager.h"
#include "patients/usermanager.h"

namespace {

// One kind of parameter: its first word, and how the others become it. False: they name nothing.
struct ParameterKind {
    QLatin1StringView word;
    bool (*send)(QLatin1StringView command, const QStringList& values);
};

template <class T>
bool sendWith(QLatin1StringView command, const std::shared_ptr<T>& parameter) {
    if (parameter) sendCommand(command, parameter);
    return parameter != nullptr;
}

const ParameterKind parameterKinds[] = {
    {"patient"_L1,  // ID
     [](QLatin1StringView command, const QStringList& values) {
         // A missing or non-numeric ID reads as 0, so the lookup is then for patient 0.
         return sendWith(command, UserManager::PlayerDic.value(values.value(0).toUInt()));
     }},
    {"device"_L1,  // MAC
     [](QLatin1StringView command, const QStringList& values) {
         return sendWith(command, devices().GetBluetoothConnectedData(values.value(0)));
     }},
};

}  // namespace

QString openScreen(const QString& command, const QStringList& words) {
    auto screens = TypeExt::SubTypes();
    auto screen = std::ranges::find_if(screens, [&](const Screen* each) { return each->open == command; });
    // An empty command is refused by itself, since it would match a screen whose own command is
    // empty.
    if (command.isEmpty() || screen == screens.end()) return u"no screen opens with this command"_s;
    if (words.isEmpty()) {
        sendCommand((*screen)->open);
        return {};
    }
    // For the words "patient 12" the first row matches and receives only "12". A null result from
    // its lookup sends nothing and becomes the message naming the kind.
    for (const ParameterKind& kind : parameterKinds)
        if (kind.word == words.first())
            return kind.send((*screen)->open, words.sliced(1)) ? QString()
                                                               : u"there is no such "_s + kind.word;
    return u"there is no such kind of parameter"_s;
}
