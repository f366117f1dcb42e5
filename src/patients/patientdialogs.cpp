/*
 * Shows messages about one patient and decides whether the title may carry the name. The coroutine
 * waits until no other dialog is open, checks the clinic and the press again, shows the dialog and
 * then sends the commands. A refusal goes through it with a text alone, and so is repeated until
 * it is read.
 */
#include "patients/patientdialogs.h"

#include "patients/usermanager.h"
#include "platform/frames.h"
#include "platform/widgets.h"

QString titleNaming(const QString& name, const QString& words) {
    constexpr qsizetype longest = 30;  // fills the second line
    if (name.isEmpty() || UserManager::hasLeft) return words;
    return format(u"{0} {1}", words, asMarkup(name.size() > longest ? name.first(longest) + u'…' : name));
}

QString titleAbout(quint32 pid, const QString& words) {
    const PlayerUnit* player = UserManager::GetPlayerUnit(pid);
    return player ? titleNaming(player->Name, words) : words;
}

void tellAbout(quint32 pid, const QString& msg, CommonTools::Action act) {
    CommonTools::OneBtnTip(titleAbout(pid, u"提示"_s), msg, u"确认"_s, std::move(act));
}

Routine tell(Told told, std::optional<Intent> press, QString patient) {
    // Kept from the start, because the clinic can change during the waits below.
    const QString clinic = UserManager::HospitalName;
    // When no command follows, as on a refusal, no screen shows the outcome. So the dialog comes again until
    // it is read.
    const bool isSeenAnyway = !told.closes.isEmpty() || !told.refreshes.isEmpty();
    for (bool isKnown = false; !isKnown;) {
        while (UserManager::hasLeft || CommonTools::isDialogOpen()) co_await nextFrame();
        if (UserManager::HospitalName != clinic) patient.clear();  // another clinic must not read the name
        // Asked anew in each round, after the wait, since the operator can go on while another
        // dialog is open.
        const bool hasGoneOn = !press || !press->holds();
        if (hasGoneOn) told.closes.clear();
        const QString title = hasGoneOn ? titleNaming(patient, told.title) : told.title;
        const bool isRead = co_await CommonTools::show(told.text, title);
        isKnown = isRead || isSeenAnyway;
        // A round is repeated only when both lists were empty from the start, so no command goes
        // out twice.
        for (QLatin1StringView command : told.closes + told.refreshes) sendCommand(command);
        co_await nextFrame();
    }
}

Routine tellRefusal(Resp reply, Intent press, QString patient) {
    if (reply.isAccepted() || reply.speaksForItself()) co_return;
    Told told{.text = u"数据异常"_s};
    co_await tell(told, press, patient);
}
