#include "patients/patientdialogs.h"

#include "patients/usermanager.h"
#include "platform/widgets.h"

QString titleAbout(quint32 pid, const QString& words) {
    constexpr qsizetype longest = 30;  // fills the second line
    PlayerUnit* player = UserManager::hasLeft ? nullptr : UserManager::GetPlayerUnit(pid);
    if (!player || player->Name.isEmpty()) return words;
    QString name = player->Name;
    if (name.size() > longest) name = name.first(longest) + u'…';
    return format(u"{0} {1}", words, asMarkup(name));
}

void tellAbout(quint32 pid, const QString& msg, CommonTools::Action act) {
    CommonTools::OneBtnTip(titleAbout(pid, u"提示"_s), msg, u"确认"_s, std::move(act));
}
