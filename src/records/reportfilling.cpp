/*
 * Writes findings, trends and manual forms into the nodes of a report. A finding goes either into
 * a group that the column already has or into a block newly made from a template; two tables
 * describe both in the same terms, so one loop in showFinding fills either. Groups are hidden and
 * used again, while blocks are destroyed, so the column has to be cleared before it is filled anew
 * or the old blocks stay. Trends and manual forms are handed over whole, as properties of their
 * nodes.
 */
#include "records/reportfilling.h"

#include "core/gametool.h"
#include "platform/widgets.h"

namespace {

// The names of the nodes that show a line of a finding. An empty name means that there is no such node.
struct LineNodes {
    QString value;
    QString reference = u"tx_reference"_s;
    QString label = {};
    QString row = {};  // holds the value and the label, and is hidden when there is no line for it
};

// The lines are matched to those of the finding by position, so they have to stand in its order,
// such as horizontal before vertical.
struct ResultLayout {
    QString name;  // of a group in the column, or of a block's template
    QList<LineNodes> lines;
    QString advice = u"tx_suggestion"_s;
};

// Gives one line for each name in `rows`, all with the same node names inside: "one two" with the
// value "tx_os" gives two lines that both write to "tx_os", each within its own row.
QList<LineNodes> blockRows(const QString& rows, const QString& label, const QString& value,
                           const QString& reference = u"tx_reference"_s) {
    QList<LineNodes> lines;
    for (const QString& row : rows.split(u' ')) lines += {value, reference, label, row};
    return lines;
}

const QMap<Finding::Kind, ResultLayout>& resultGroups() {
    static const QList<LineNodes> single = {{u"tx_result"_s}},
                                  eyePosition = {
                                      {u"tx_eyepos_horizontal"_s, u"tx_eyepos_horizontal_reference"_s},
                                      {u"tx_eyepos_vertical"_s, u"tx_eyepos_vertical_reference"_s}};
    // Near vision, NRA and PRA have no entry here and so always become blocks. Amplitude and
    // facility are in both tables; showFinding takes the group when all their lines were measured.
    static const QMap<Finding::Kind, ResultLayout> groups = {
        {Finding::Worth4, {u"Worth4"_s, {{u"tx_worth4"_s}}}},
        {Finding::NearEyePosition, {u"Eyepos"_s, eyePosition}},
        {Finding::FarEyePosition, {u"FarEyepos"_s, eyePosition}},
        {Finding::ACA, {u"ACA"_s, single}},
        {Finding::Fusion,
         {u"Blend"_s,
          {{u"tx_spread"_s, u"tx_spread_reference"_s}, {u"tx_gather"_s, u"tx_gather_reference"_s}}}},
        {Finding::Stereo, {u"Stereoscopic"_s, {{u"tx_stereoscopic"_s, u"tx_stereoscopic_reference"_s}}}},
        {Finding::VergenceFacility, {u"PolyacidSensitivity"_s, single}},
        {Finding::Titmus,
         {u"Titmus"_s,
          {{u"tx_fly_result"_s, u"tx_fly_reference"_s},
           {u"tx_animal_result"_s, u"tx_animal_reference"_s},
           {u"tx_ring_result"_s, u"tx_ring_reference"_s}}}},
        {Finding::BCC, {u"BCC"_s, single}},
        {Finding::Amplitude, {u"AMP"_s, {{u"tx_od"_s}, {u"tx_os"_s}, {u"tx_ou"_s}}}},
        {Finding::Facility, {u"Adjust"_s, blockRows(u"OD OS OU"_s, u"tx_title"_s, u"tx_cycle"_s, {})}},
    };
    return groups;
}

// For the checks of single eyes: a row for each eye that was measured.
const QMap<Finding::Kind, ResultLayout>& resultBlocks() {
    static const ResultLayout relative = {u"CRPRA"_s,
                                          blockRows(u"one two three"_s, u"tx_eye"_s, u"tx_result"_s)};
    // Two rows are enough for amplitude, since three measured eyes go to its group instead.
    static const QMap<Finding::Kind, ResultLayout> blocks = {
        {Finding::NearVision,
         {u"CRNearVision"_s, blockRows(u"one two three"_s, u"tx_title"_s, u"tx_result"_s, {}),
          u"tx_sugesst"_s}},
        {Finding::NRA, relative},
        {Finding::PRA, relative},
        {Finding::Amplitude, {u"CRAMP"_s, blockRows(u"one two"_s, u"tx_title"_s, u"tx_os"_s)}},
        {Finding::Facility, {u"CRAdjust"_s, resultGroups()[Finding::Facility].lines}},
    };
    return blocks;
}

// Tells clearFindings which children of the column to destroy; the column's own groups don't have
// it.
constexpr char blockProperty[] = "isResultBlock";

SceneObject newBlock(const SceneObject& column, const ResultLayout& layout, Finding::Kind kind) {
    SceneObject block = Scene::instantiate(u"UI/UserManager/CheckRecord/CheckItem/"_s + layout.name);
    block.setProperty(blockProperty, true);
    // NRA and PRA come from one template, so this property and the name below tell them apart.
    block.setProperty("isPra", kind == Finding::PRA);
    if (kind == Finding::NRA) block.setName(u"CRNRA"_s);
    block.setParent(column);
    block.setProperty("x", 0);  // the column only says how far down it stands
    return block;
}

void writeAt(const SceneObject& in, const QString& node, const QString& text) {
    if (!node.isEmpty()) in.find<Text>(node).setText(text);
}

// Unlike the overload for plain text, this one doesn't skip an empty name, so each line of a
// layout has to name its value node.
void writeAt(const SceneObject& in, const QString& node, const MarkedValue& value) {
    auto text = in.find<Text>(node);
    // Black is set too, because a group's nodes are used again and would keep the red of an
    // earlier finding.
    text.setColor(value.isAbnormal() ? Qt::red : Qt::black);
    // Markup is for a value that is abnormal only in part: of "12", "/" and "8", the "8" alone can
    // be red. When the whole is abnormal, the colour of the node already says so.
    if (!value.isAbnormal() && std::ranges::any_of(value.pieces, &MarkedValue::Piece::isAbnormal))
        text.setMarkup(value.markup());
    else
        text.setText(value.text());
}

// Cycles and times each have a reference within the row, which is why facility's layout names no
// common reference node.
void writeFacility(const SceneObject& row, const FindingLine& line) {
    writeAt(row, u"tx_normal_value"_s, line.reference);
    writeAt(row, u"tx_Esize"_s, line.size);
    writeAt(row, u"tx_lens"_s, line.lens);
    writeAt(row, u"tx_title_1"_s, line.label);
    writeAt(row, u"tx_time"_s, line.times);
    writeAt(row, u"tx_time_reference"_s, line.timeReference);
}

}  // namespace

// The finding needs at least one line. Kinds without a block layout show all their lines, measured
// or not; the others show the measured ones.
SceneObject showFinding(const SceneObject& column, const Finding& finding) {
    QList<FindingLine> lines =
        resultBlocks().contains(finding.kind) ? finding.measuredLines() : finding.lines;
    // Has to be settled before the next step adds a line: with nothing measured, 0 of 3 lines
    // means a block, which then shows the last line alone, such as OU.
    const bool isGroup = resultGroups().contains(finding.kind) && lines.size() == finding.lines.size();
    if (lines.isEmpty()) lines += finding.lines.last();
    const ResultLayout layout = (isGroup ? resultGroups() : resultBlocks())[finding.kind];
    const SceneObject shown = isGroup ? column.find(layout.name) : newBlock(column, layout, finding.kind);

    // Two eyes of facility stand in the lower rows.
    const qsizetype first = finding.kind == Finding::Facility && lines.size() == 2 ? 1 : 0;
    for (qsizetype i = 0; i < layout.lines.size(); ++i) {
        const LineNodes& nodes = layout.lines[i];
        const SceneObject row = shown.find(nodes.row);
        // With OD and OU of facility measured, `first` is 1: row 0 is hidden, row 1 takes lines[0]
        // and row 2 takes lines[1]. With OS of amplitude alone, row 0 takes it and row 1 is
        // hidden.
        const bool isUsed = i >= first && i - first < lines.size();
        if (row != shown) row.setActive(isUsed);
        if (!isUsed) continue;
        const FindingLine& line = lines[i - first];
        writeAt(row, nodes.label, line.label);
        writeAt(row, nodes.value, line.value);
        // Looked up in the whole finding, not in the row, as several lines may share one reference
        // node; the last one written stays.
        writeAt(shown, nodes.reference, line.reference);
        if (finding.kind == Finding::Facility) writeFacility(row, line);
    }
    const bool saysNothing = finding.kind == Finding::NearVision && finding.advice.trimmed().isEmpty();
    writeAt(shown, layout.advice, saysNothing ? u"/"_s : finding.advice);
    // The groups already stand somewhere in the column, so moving each to the end makes the order
    // of calls the order of the report.
    shown.setAsLastSibling();
    shown.setActive(true);
    return shown;
}

void clearFindings(const SceneObject& column) {
    for (const ResultLayout& group : resultGroups()) column.find(group.name).setActive(false);
    for (const SceneObject& child : column.children())
        if (child.property(blockProperty).toBool()) child.destroy();
}

void showTrend(const SceneObject& group, const Trend& trend, const AxisMapper& mapper) {
    QStringList categories;
    for (quint32 time : trend.times) categories += Tool::GetDateStr(time, u"yyyy/MM/dd\nHH:mm:ss"_s);
    QVariantList lines;
    for (const TrendSeries& series : trend.series) {
        QVariantList heights, texts;
        for (qsizetype i = 0; i < series.values.size(); ++i) {
            // The height is a place on the axis, while the label below keeps the text to show, so
            // the two may differ for one point.
            heights += double{mapper(series.drawnValue(i))};
            texts += series.label(i);
        }
        lines += QVariantMap{{u"name"_s, series.name},
                             {u"heights"_s, heights},
                             {u"texts"_s, texts},
                             {u"smooth"_s, true},
                             {u"dashed"_s, series.isDivergence}};
    }
    const SceneObject chart = group.find(u"LineChart"_s);
    clearTrend(group);  // no point outlives its category
    // Categories go in before the series, so that the new points find theirs in place.
    chart.setProperty("categories", categories);
    chart.setProperty("series", lines);
    group.setActive(!trend.times.isEmpty());
}

// The series goes first, for the same reason as in showTrend: points are never left without
// categories.
void clearTrend(const SceneObject& group) {
    const SceneObject chart = group.find(u"LineChart"_s);
    chart.setProperty("series", QVariantList());
    chart.setProperty("categories", QStringList());
}

// The property is replaced as a whole, so nothing of an earlier form remains. The keys of the maps
// are what its reader has to look for.
void showManualForm(const SceneObject& form, const QList<FormGroup>& groups) {
    QVariantList shown;
    for (const FormGroup& group : groups) {
        QVariantList cells;
        for (const FormCell& cell : group.cells)
            cells += QVariantMap{{u"node"_s, cell.node}, {u"label"_s, cell.label}, {u"text"_s, cell.text}};
        shown += QVariantMap{{u"title"_s, group.title}, {u"cells"_s, cells}};
    }
    form.setProperty("groups", shown);
}
