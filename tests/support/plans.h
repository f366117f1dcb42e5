#pragma once

#include "net/messages/plans.h"
#include "platform/widgets.h"
#include "support/records.h"
#include "support/scene.h"

// A request's own numbers as "name=value", in the order in which they travel. Those that are 0 are left out.
inline std::string valuesOf(const Request& request) {
    QStringList words;
    for (const Field& field : request.recordType().wire()) {
        quint32 value = field.type.kind == ValueKind::Int32 ? fieldNumber(request, field.name) : 0;
        if (field.sent && value) words += format(u"{0}={1}", field.name, value);
    }
    return words.join(u' ').toStdString();
}

// The other way round: an item with such values.
inline PlanItem itemWith(const std::string& values) {
    PlanItem item;
    fillIn(item, QString::fromStdString(values));
    return item;
}

// Works the widgets of a form as a person does: "path=option" chooses or slides, a path alone ticks.
inline void fillIn(const SceneObject& form, const char* steps) {
    for (const QString& step : QString::fromUtf8(steps).split(u' ', Qt::SkipEmptyParts)) {
        SceneObject widget = form.find(step.section(u'=', 0, 0));
        const QString value = step.section(u'=', 1);
        ASSERT_TRUE(widget.activeInHierarchy() && widget.item()->isEnabled()) << step.toStdString();
        if (auto list = widget.as<Dropdown>()) {
            int option = static_cast<int>(list.options().indexOf(value));
            ASSERT_GE(option, 0) << step.toStdString();
            list.setIndex(option);
            QMetaObject::invokeMethod(list.item(), "activated", Q_ARG(int, option));
        } else if (auto slider = widget.as<Slider>()) {
            slider.setValue(value.toDouble());
            raise(slider, "moved");
        } else {
            widget.as<Toggle>().setOn(!widget.as<Toggle>().isOn());
            raise(widget, "toggled");
        }
    }
}

// What a dropdown of a form reads.
inline std::string chosen(const SceneObject& form, const char* path) {
    return form.find(QString::fromUtf8(path)).property("displayText").toString().toStdString();
}
