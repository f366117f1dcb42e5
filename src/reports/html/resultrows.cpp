/*
 * Turns one finding into rows of the A4 report's HTML table. The entry of rowGroups for the
 * finding's kind says how: GroupWriter looks it up, drops the lines that get no row, and then
 * builds the rows in one of three ways. Small helpers make the cells and put a slash where a text
 * is empty. The heading and the results go through the same choice of column order, so reference
 * and result stay under their headings whichever side the operator wants.
 */
#include "reports/html/resultrows.h"

static QString colourClass(bool isAbnormal) { return isAbnormal ? u"text-red"_s : u"text-black"_s; }

QString SafeValue(const QString& val) { return val.isEmpty() ? u"/"_s : val; }

// The limits themselves count as normal: for 10 to 20, a value of 20 is black and 20.5 is red.
QString ColorByRange(double val, double min, double max) { return colourClass(val > max || val < min); }

namespace {

struct RowGroup {
    // OneRow prints the first line alone, with the name across both check columns. SharedReference
    // stretches the first row's reference over all rows, OwnReferences gives each row its own, and
    // Flipper makes two blocks, cycles and times.
    enum Shape { OneRow, SharedReference, OwnReferences, Flipper };
    // Unmarked drops the colours, NoneIsBlack keeps a red 无 black, and SlashLikeItsNumber gives
    // the text behind a red number that number's colour.
    enum Marks { Usual, Unmarked, NoneIsBlack, SlashLikeItsNumber };

    Finding::Kind kind;
    Html name;
    Shape shape;
    // Has no effect on OneRow, whose lines are not filtered.
    bool keepsUnmeasured = false;
    Marks marks = Usual;
    QString reference = {};  // in place of the finding's
    QString advice = {};     // likewise
};

// clang-format off
const RowGroup rowGroups[] = {
    {.kind = Finding::NearVision, .name = html(u"近视力"), .shape = RowGroup::SharedReference,
     .marks = RowGroup::Unmarked, .reference = u"\\"_s},
    {Finding::Worth4,           html(u"Worth-4点"),                RowGroup::OneRow},
    {Finding::NearEyePosition,  html(u"近眼位(Pn)"),               RowGroup::OwnReferences},
    {.kind = Finding::FarEyePosition, .name = html(u"远眼位(Pd)"), .shape = RowGroup::OwnReferences,
     .advice = u"--"_s},
    {Finding::ACA,              html(u"调节性集合/调节<br>(AC/A)"), RowGroup::OneRow},
    {.kind = Finding::Fusion, .name = html(u"近融合(VA)"), .shape = RowGroup::OwnReferences,
     .keepsUnmeasured = true, .marks = RowGroup::SlashLikeItsNumber},
    {.kind = Finding::Stereo, .name = html(u"随机点立体视（RDS）"), .shape = RowGroup::OneRow,
     .marks = RowGroup::NoneIsBlack},
    {Finding::VergenceFacility, html(u"聚散灵敏度"),                RowGroup::OneRow},
    {.kind = Finding::Titmus, .name = html(u"Titmus立体视"), .shape = RowGroup::OwnReferences,
     .keepsUnmeasured = true},
    {Finding::NRA,              html(u"负相对调节</br>(NRA)"),      RowGroup::SharedReference},
    {Finding::BCC,              html(u"调节反应(BCC)"),             RowGroup::OneRow},
    {Finding::PRA,              html(u"正相对调节</br>(PRA)"),      RowGroup::SharedReference},
    {Finding::Amplitude,        html(u"调节幅度(AMP)"),             RowGroup::SharedReference},
    {Finding::Facility,         html(u"调节灵敏度<br>（Flipper）"), RowGroup::Flipper},
};
// clang-format on

Html tableRow(const Html& cells) { return html(u"<tr>{0}</tr>\n", cells); }
Html textCell(const QString& text) { return html(u"<td>{0}</td>", SafeValue(text)); }
// The count must equal the rows that the cell is to cover, or the cells of later rows shift to
// other columns.
Html tallCell(const QString& text, qsizetype rows) {
    return html(u"<td rowspan='{0}'>{1}</td>", rows, SafeValue(text));
}
Html labelCell(const QString& label) { return html(u"<td><b>{0}</b></td>", label); }
Html checkCell(const Html& name, qsizetype rows) {
    return html(u"<td rowspan='{0}'><b>{1}</b></td>", rows, name);
}

Html inOrder(const PrintSettings& settings, const Html& reference, const Html& value) {
    return settings.isLeftReference ? reference + value : value + reference;
}

// A span for each number and the text behind it. Behind a red number the text is black, unless the marks say
// otherwise.
Html valueCell(const MarkedValue& value, RowGroup::Marks marks = RowGroup::Usual) {
    if (marks == RowGroup::Unmarked) return html(u"<td colspan='2'>{0}</td>", SafeValue(value.text()));
    Html spans;
    // Numbers stand at even places and the text behind them at odd ones. The last number may have
    // no text behind it; value() then gives an empty piece instead of reading past the end.
    for (qsizetype i = 0; i < value.pieces.size(); i += 2) {
        auto [text, isRed] = value.pieces[i];
        if (marks == RowGroup::NoneIsBlack && text == u"无") isRed = false;
        QString between = value.pieces.value(i + 1).text;
        // For a red 12, a slash and a black 8, the slash gets a span of its own without a colour
        // class, or joins the 12 under SlashLikeItsNumber. The exchange empties the text as it is
        // taken, so it isn't written twice.
        if (!isRed || marks == RowGroup::SlashLikeItsNumber) text += std::exchange(between, {});
        spans += html(u"<span class='{0}'>{1}</span>", colourClass(isRed), SafeValue(text));
        if (!between.isEmpty()) spans += html(u"<span>{0}</span>", between);
    }
    return html(u"<td colspan='2'>{0}</td>", spans);
}

QString withoutEmptyLines(const QString& text) { return text.split(u'\n', Qt::SkipEmptyParts).join(u'\n'); }

// The rows of one finding.
class GroupWriter {
public:
    // The finding's kind must have an entry in rowGroups, as the entry found is dereferenced at
    // once. The advice is chosen by that entry, so m_group has to stay declared before m_advice.
    GroupWriter(const Finding& finding, const PrintSettings& settings)
        : m_group(*std::ranges::find(rowGroups, finding.kind, &RowGroup::kind)),
          m_settings(settings),
          m_lines(finding.lines),
          m_advice(m_group.advice.isEmpty() ? withoutEmptyLines(finding.advice) : m_group.advice) {
        // Filtering comes before any row is built, because the row spans are counted from the
        // lines that remain.
        if (m_group.shape != RowGroup::OneRow && !m_group.keepsUnmeasured)
            m_lines.removeIf(
                [](const FindingLine& line) { return !line.isMeasured() || line.value.text().isEmpty(); });
    }

    Html rows() const {
        // block() takes the first of its rows, so an empty list has to end here.
        if (m_lines.isEmpty()) return {};
        if (m_group.shape == RowGroup::OneRow) return oneRow();
        return m_group.shape == RowGroup::Flipper ? flipperRows() : labelledRows();
    }

private:
    Html oneRow() const {
        const FindingLine& line = m_lines.first();
        Html result = inOrder(m_settings, textCell(line.reference), valueCell(line.value, m_group.marks));
        Html advice = m_settings.isSuggest ? textCell(m_advice) : Html();
        return tableRow(html(u"<td colspan='2'><b>{0}</b></td>", m_group.name) + result + advice);
    }

    Html labelledRows() const {
        QList<Html> rows;
        for (const FindingLine& line : m_lines) {
            QString text = m_group.reference.isEmpty() ? line.reference : m_group.reference;
            // With three lines, the first row carries a reference cell three rows high and the
            // other two leave theirs out; a further cell there would make the row one column too
            // wide.
            Html reference = m_group.shape == RowGroup::OwnReferences ? textCell(text)
                             : rows.isEmpty()                         ? tallCell(text, m_lines.size())
                                                                      : Html();
            rows +=
                labelCell(line.label) + inOrder(m_settings, reference, valueCell(line.value, m_group.marks));
        }
        return block(m_group.name, rows, adviceCell(rows.size()));
    }

    // Two rows of each eye's cycles, then one of its times; the advice stands beside them all.
    Html flipperRows() const {
        QList<Html> cycles, times;
        for (const FindingLine& eye : m_lines) {
            cycles +=
                labelCell(eye.label) + inOrder(m_settings, textCell(eye.reference), valueCell(eye.value));
            // Label, text, label and text fill the same four columns as the label, the reference
            // and the two-column result above, so the chosen column order doesn't matter here.
            cycles +=
                labelCell(u"困难镜片"_s) + textCell(eye.lens) + labelCell(u"视标参数"_s) + textCell(eye.size);
            times +=
                labelCell(eye.label) + inOrder(m_settings, textCell(eye.timeReference), valueCell(eye.times));
        }
        // Two measured eyes give four rows of cycles and two of times. The advice cell is then six
        // rows high and reaches over the second block, which therefore gets none.
        return block(m_group.name, cycles, adviceCell(cycles.size() + times.size())) +
               block(html(u"(+)/(-)<br>反应时间"), times, {});
    }

    Html adviceCell(qsizetype rows) const { return m_settings.isSuggest ? tallCell(m_advice, rows) : Html(); }

    // The name and the advice go with the first row.
    static Html block(const Html& name, const QList<Html>& rows, const Html& advice) {
        Html all = tableRow(checkCell(name, rows.size()) + rows.first() + advice);
        for (const Html& cells : rows.sliced(1)) all += tableRow(cells);
        return all;
    }

    const RowGroup& m_group;
    // Refers to the caller's settings, so a writer must not outlive them.
    const PrintSettings& m_settings;
    QList<FindingLine> m_lines;  // that get a row
    QString m_advice;
};

}  // namespace

// The columns add up to 2 + 1 + 2, and one more with advice; the result rows have to match this.
Html headingRow(const PrintSettings& settings) {
    return html(u"<tr class='jcl'><td class='tr1-td1' colspan='2'><b>检查项</b></td>{0}{1}</tr>\n",
                inOrder(settings, html(u"<td class='tr1-td2'><b>参考值</b></td>"),
                        html(u"<td class='tr1-td2' colspan='2'><b>检查结果</b></td>")),
                settings.isSuggest ? html(u"<td class='tr1-td3'><b>建议</b></td>") : Html());
}

Html resultRows(const Finding& finding, const PrintSettings& settings) {
    return GroupWriter(finding, settings).rows();
}
