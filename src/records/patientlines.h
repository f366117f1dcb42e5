#pragma once

#include "core/gametool.h"
#include "platform/widgets.h"

// How a report shows the patient's name, sex, age and birthday.

inline QString sexText(const QString& stored) {
    return stored == u"0" || stored == u"男" ? u"男"_s : u"女"_s;
}

inline QString ageText(quint32 birthday, const QString& unit = {}) {
    auto age = Tool::knownAge(birthday);
    return age ? QString::number(*age) + unit : u"-"_s;
}

inline QString birthdayText(quint32 birthday) {
    return Tool::knownAge(birthday) ? Tool::birthdayOf(birthday).toString(u"yyyy年MM月dd日"_s) : u"-"_s;
}

// From any reply that has the patient's name, sex and birthday.
template <class Reply>
void showPatient(const SceneObject& head, const Reply& reply) {
    head.find<Text>(u"tx_name"_s).setText(u"姓名："_s + reply.realname);
    head.find<Text>(u"tx_sex"_s).setText(u"性别："_s + sexText(reply.sex));
    head.find<Text>(u"tx_age"_s).setText(u"年龄："_s + ageText(reply.birthday, u"岁"_s));
}
