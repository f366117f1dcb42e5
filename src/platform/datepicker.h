/*
 * Reads and sets the day of an item that has a date property.
 */
#pragma once

#include <QDateTime>

#include "platform/scene.h"

// A day from 1970 until today.
class DatePicker : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item) { return SceneObject(item).property("date").isValid(); }

    QDateTime date() const { return property("date").toDateTime(); }
    // A later date becomes today, one in 1969 becomes 1 January 1970. today itself must not be
    // before 1970, as clamp needs ordered limits.
    void setDate(const QDateTime& date, const QDateTime& today) const {
        setProperty("today", today);
        setProperty("date", std::clamp(date, QDate(1970, 1, 1).startOfDay(), today));
    }
    void onChoose(std::function<void()> function) const { hear("chosen()", std::move(function)); }
};
