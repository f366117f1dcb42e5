/*
 * Lists the tests whose results are typed in by hand, and turns the typed text into checked and
 * stored text. judge looks at one input and answers with the text to keep or with a message; store
 * joins the texts of a test into one string and marks in the record whether it holds anything.
 * store doesn't apply the rules, so a refused text has to be kept from it by the caller.
 */
#include "patients/manualtests.h"

#include <QRegularExpression>

#include "core/records/fields.h"
#include "platform/text.h"

using enum ManualEntry::Rule;

// Of the prism entries, only the break points of the near range have a sign rule, BI up to zero
// and BO from zero; the others take either sign.
const QList<ManualTest>& manualTests() {
    // clang-format off
    static const QList<ManualTest> tests = {
        {"JMYGFGo", u"hirschbeng"_s, u"角膜映光法"_s,
         {{"DSCInput_f", u"远 裸眼 sc"_s}, {"DCCInput_f", u"远 戴镜 cc"_s},
          {"NSCInput_f", u"近 裸眼 sc"_s}, {"NCCInput_f", u"近 戴镜 cc"_s}}},
        {"ZGSYGo", u"covertest"_s, u"遮盖试验"_s,
         {{"DACTInput_f", u"远 ACT"_s}, {"DUCTInput_f", u"远 UCT"_s},
          {"NACTInput_f", u"近 ACT"_s}, {"NUCTInput_f", u"近 UCT"_s}}},
        {"YJSPYXSGo", u"dlp"_s, u"远距水平隐斜"_s,
         {{"YJPACTInput_f", u"PACT"_s, Prism}, {"YJvonGraefeInput_f", u"von Graefe"_s, Prism}}},
        {"JJSPYXSGo", u"nlp"_s, u"近距水平隐斜"_s,
         {{"JJPACTInput_f", u"PACT"_s, Prism}, {"JJvonGraefeInput_f", u"von Graefe"_s, Prism}}},
        {"ACAGo", u"aca"_s, u"AC/A"_s,
         {{"ACAInput_f", u"AC/A"_s}, {"Z100DInput_f", u"+1.00D"_s}, {"F100DInput_f", u"-1.00D"_s}}},
        {"BCCGo", u"bcc"_s, u"调节反应"_s, {{"BCCInput_f", u"BCC"_s}}},
        {"NRAPRAGo", u"nrapra"_s, u"相对调节"_s, {{"NRAInput_f", u"NRA"_s}, {"PRAInput_f", u"PRA"_s}}},
        {"AMPGo", u"amp"_s, u"调节幅度"_s,
         {{"AMPODInput_f", u"右眼 OD"_s}, {"AMPOSInput_f", u"左眼 OS"_s}, {"AMPOUInput_f", u"双眼 OU"_s}}},
        {"TJLMDGo", u"senadjustment"_s, u"调节灵敏度"_s,
         {{"TJLMDODInput_f", u"右眼 OD"_s, FromZero}, {"TJLMDOSInput_f", u"左眼 OS"_s, FromZero},
          {"TJLMDOUInput_f", u"双眼 OU"_s, FromZero}}},
        {"NPCGo", u"npc"_s, u"集合近点"_s, {{"NPCInput_f", u"NPC"_s}}},
        {"YJRXFWGo", u"rifr"_s, u"远距融像范围（5m）"_s,
         {{"5MBI01Input_f", u"BI 模糊点"_s, Prism}, {"5MBI02Input_f", u"BI 破裂点"_s, Prism},
          {"5MBI03Input_f", u"BI 恢复点"_s, Prism}, {"5MBO01Input_f", u"BO 模糊点"_s, Prism},
          {"5MBO02Input_f", u"BO 破裂点"_s, Prism}, {"5MBO03Input_f", u"BO 恢复点"_s, Prism}}},
        {"JJRXFWGo", u"crfr"_s, u"近距融像范围（50cm）"_s,
         {{"50CMBI01Input_f", u"BI 模糊点"_s, Prism}, {"50CMBI02Input_f", u"BI 破裂点"_s, PrismUpToZero},
          {"50CMBI03Input_f", u"BI 恢复点"_s, Prism}, {"50CMBO01Input_f", u"BO 模糊点"_s, Prism},
          {"50CMBO02Input_f", u"BO 破裂点"_s, PrismFromZero}, {"50CMBO03Input_f", u"BO 恢复点"_s, Prism}}},
        {"Worth4DotsGo", u"worth4"_s, u"Worth 4点"_s,
         {{"Worth33CMInput_f", u"33cm"_s, WorthDots}, {"Worth1MInput_f", u"1m"_s}, {"Worth2MInput_f", u"2m"_s},
          {"Worth3MInput_f", u"3m"_s}, {"Worth4MInput_f", u"4m"_s}, {"Worth5MInput_f", u"5m"_s}}},
    };
    // clang-format on
    return tests;
}

// The text as it is stored, without spaces and without ";", which ends an entry there. Two values stay two:
// "-1.00 -2.00" becomes "-1.00/-2.00", since "-1.00-2.00" would read like a range.
static QString withoutGaps(QString text) {
    // The lookbehind and the lookahead consume nothing, so just the gap is replaced. A unit may
    // follow the first number: "4Δ 6" becomes "4Δ/6". In "R 5" no digit stands before the gap, so
    // the loop below removes it.
    static const QRegularExpression betweenValues(
        uR"((?<=\p{Nd}|\p{Nd}[Δ△∆D°])[ ;\r\n]+(?=[-+−－＋]?\.?\p{Nd}))"_s);
    // This must come before the loop, which would take away the gaps it looks for.
    text.replace(betweenValues, u"/"_s);
    for (QChar gap : {u' ', u'\n', u'\r', u';'}) text.remove(gap);
    return text;
}

ManualEntry::Judged ManualEntry::judge(const QString& typed) const {
    constexpr QChar prism = u'Δ';
    bool isPrism = rule == Prism || rule == PrismUpToZero || rule == PrismFromZero;
    QString text = typed;
    if (isPrism) text.replace(u'△', prism).replace(u'∆', prism);  // as input methods write it
    // The checks run on this copy; text keeps its gaps and its unit.
    QString plain = asciiNumber(withoutGaps(text));
    if (isPrism) plain.remove(prism);
    double number = plain.toDouble();  // a text that is no number passes like 0
    bool isWhole = false;
    int whole = plain.toInt(&isWhole);

    if (rule == PrismUpToZero && number > 0) return {{}, u"请输入小于等于零的参数"_s};
    if ((rule == PrismFromZero || rule == FromZero) && number < 0) return {{}, u"请输入大于等于零的参数"_s};
    // The range is tested for whole numbers alone: 6 is refused, 2.5 passes.
    if (rule == WorthDots && isWhole && (whole < 2 || whole > 5))
        return {{}, u"请输入正确的参数的参数[2,5]"_s};
    if (!isPrism) return {text};
    // A lone Δ counts as empty input and comes back as nothing.
    if (plain.trimmed().isEmpty()) return {};
    // 4 and 4△ both come out as 4Δ.
    return {text.contains(prism) ? text : text + prism};
}

bool ManualTest::store(Record& record, const QStringList& texts) const {
    bool isFilled = false;
    QString joined;
    for (const QString& typed : texts) {
        QString text = withoutGaps(typed);
        isFilled |= !text.trimmed().isEmpty();
        // An empty text still adds its ";", so a value is known by its position: "4", "" and "6"
        // are stored as "4;;6;".
        joined += text + u';';
    }
    // The field itself gets 1 or 0, and the joined text goes to the field of the same name with
    // "arg" at its end.
    setFieldNumber(record, field, isFilled);
    setFieldText(record, QString(field + u"arg"_s), joined);
    return isFilled;
}
