/*
 * Turns short texts into examination reports for tests. Each text is split into fields that are
 * set by name on one block, and a table of such texts becomes a whole record together with a
 * person's details. The blocks get their numbers from their place in the table, so its order
 * matters. Nothing is kept between calls, but the birthday follows the clock.
 */
#pragma once

#include <QDateTime>

#include "core/records/fields.h"
#include "net/messages/examinations.h"
#include "platform/clock.h"
#include "platform/text.h"

// A block of a report: "left=2|leftpostime=2.5 S/3 S". It has a conclusion, unless the fields name another.
inline Model_cmd_peoplecheckid_sucItem reportItem(quint32 checktype, const QString& fields) {
    Model_cmd_peoplecheckid_sucItem item;
    item.checktype = checktype;
    // Set before the fields, so that a field of the same name replaces it. "suggestion=" with
    // nothing behind it thus gives a block without a conclusion.
    item.suggestion = format(u"建议{0}", checktype);
    // The value is all that follows the first equals sign, so it may contain further ones. Empty
    // pieces between bars are skipped.
    for (const QString& field : fields.split(u'|', Qt::SkipEmptyParts))
        setFieldText(item, field.section(u'=', 0, 0), field.section(u'=', 1));
    return item;
}

// All thirteen checks of a girl of ten, most with poor findings, in the order of their numbers.
inline Model_cmd_peoplecheckid_over fullExamination() {
    const char* const items[] = {
        "rightnegtime=0.8|leftpostime=0.6|bothpostime=1.0|suggestion=",
        "bothpostime=+1.50|rightnegtime=+2.00|leftpostime=+2.75|leftrelaxvalue=+1.50D~+2.50D",
        "leftpostime=+1.00|leftrelaxvalue=+0.25~+0.75D(非老视)",
        "bothpostime=-1.25|rightnegtime=-1.75|leftpostime=-2.50|leftrelaxvalue=>-1.50D",
        "right=9|left=12|eyes=7|rightdif=2|eyesdif=3|rightpicsize=2|leftpicsize=3|eyepicsize=4|"
        "rightnegtime=2.45S/4.2S|leftpostime=2.3S/2.62S|bothpostime=5.1S/5.5S|rightcpmvalue=≥11cpm|"
        "leftcpmvalue=≥11cpm|bothcpmvalue=≥8cpm|rightrelaxvalue=≤2.72S|leftrelaxvalue=≤2.72S|"
        "bothrelaxvalue=≤3.75S|suggestion=您的(左眼)调节灵敏度正常。\n\n您的(右眼、双眼)"
        "调节灵敏度异常，可能存在调节反应迟钝、"
        "聚焦速度慢、容易引起远近交替视物模糊及视觉疲劳、阅读障碍等风险，建议调节(灵敏度)训练。\n",
        "rightnegtime=9.5|leftpostime=13|bothpostime=10.5(重影)|leftrelaxvalue=最小调节幅度：12.50 "
        "(15-0.25*年龄)",
        "left=4|leftrelaxvalue=4点",
        "leftpostime=-8,-1|rightnegtime=-0.5,1.5|leftrelaxvalue=-6△~+3△|rightrelaxvalue=-1△~+1△|"
        "leftcpmvalue=-1△~+1△|rightcpmvalue=-1△~+1△",
        "leftpostime=2.5|leftrelaxvalue=3~5△/D",
        "left=2|leftpostime=12/20/11|rightnegtime=-/14/6|leftrelaxvalue=13±4/21±4/13±5|"
        "rightrelaxvalue=17±5/21±6/11±7",
        "left=100|leftrelaxvalue=≤60\"",
        "left=11|leftpostime=11cpm↓/BI:2.1sBO:3.35s|leftrelaxvalue=≥13cpm/≤2.3s",
        "leftpostime=7200\"(+)|rightnegtime=100\"|bothpostime=80\"|leftrelaxvalue=7200\"(+)|"
        "rightrelaxvalue=100\"|bothrelaxvalue=≤60\"",
    };
    Model_cmd_peoplecheckid_over record;
    // The size is read before the block is added, so the first text gets 2001 and the thirteenth
    // 2013.
    for (const char* item : items)
        record.itemList +=
            reportItem(static_cast<quint32>(2001 + record.itemList.size()), QString::fromUtf8(item));
    const auto seconds = [](const QDateTime& time) { return static_cast<quint32>(time.toSecsSinceEpoch()); };
    // The birthday is 31 January ten years before the current year, so the difference of the years
    // stays ten whenever the test runs.
    record.set(1, 7, seconds(QDateTime({2026, 3, 16}, {10, 24, 8})), u"周雨桐"_s, u"女"_s,
               seconds(QDate(Clock::now().date().year() - 10, 1, 31).startOfDay()), u"15900137712"_s,
               u"0.8"_s, u"1.0"_s, u"-0.25"_s, u"-1.25"_s, u"10"_s, u"175"_s, u"-0.50"_s, u"-1.75"_s, 13,
               u"建议集合、立体视、调节训练。"_s, u"MZ2025031607"_s, record.itemList);
    return record;
}
