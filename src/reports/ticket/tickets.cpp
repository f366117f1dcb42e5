/*
 * Turns examination records, records entered by hand and a day's trainings into the flat records
 * that the printer's service reads. Each SetData() starts from what can be taken over as it is and
 * then sets the keys that need another format, name or calculation. For measured examinations,
 * findingsOf() supplies the findings, and the table findingKeys says under which keys each one is
 * written. job() finally packs a filled ticket as JSON together with its type.
 */
#include "reports/ticket/tickets.h"

#include "core/gametool.h"
#include "core/records/fields.h"
#include "core/records/json.h"
#include "patients/usermanager.h"
#include "records/findings.h"
#include "records/patientlines.h"
#include "records/trainingrecords.h"

namespace {

// Copies the keys that the model has too, with the same kind of value.
void copyNamesakes(Record& ticket, const Record& model) {
    // The ticket's own keys lead, so extra fields of the model are ignored. A key that the model
    // lacks, or has with another kind, keeps its value without any message, and so do keys that
    // aren't plain.
    for (const Field& key : ticket.recordType().fields()) {
        const Field* field = model.recordType().field(QString::fromLatin1(key.name));
        if (field && field->type.kind == key.type.kind && key.type.isPlain())
            setFieldText(ticket, key.name, fieldText(model, field->name));
    }
}

// What the tickets of examinations have in common, measured or entered by hand.
template <class Ticket, class Examination>
void fillHead(Ticket& ticket, TicketType type, const Examination& record) {
    // This has to come first: the model may have namesakes such as createtime and birthday, and
    // the formatted texts below must replace their raw values.
    copyNamesakes(ticket, record);
    ticket.PrintType = static_cast<int>(type);
    ticket.PrintDate = Tool::GetDateTime();
    ticket.createtime = Tool::GetDateStr(record.createtime, u"yyyy年MM月dd日 HH:mm:ss"_s);
    ticket.birthday = birthdayText(record.birthday);
    ticket.age = Tool::GetAge(record.birthday);
}

// One row for each kind of finding: the ticket's keys for its flag, its advice and its lines. The
// keys are plain texts that setFieldText() looks up, so the compiler doesn't notice a spelling
// that differs from the FIELDS in tickets.h.
struct FindingKeys {
    struct Line {
        const char* value;
        // Null where the value has no reference key of its own. NRA_left and NRA, for example,
        // share the NRAReference that is written with NRA_right.
        const char* reference = nullptr;
    };
    // Where the ticket words a value otherwise than the other reports.
    enum Wording { Usual, AsStored, OddPointsWithUnit, FacilityByEye };

    Finding::Kind kind;
    const char* flag;
    // Null if the ticket has no key for the advice, as with the far eye position.
    const char* advice;
    // Matched with the finding's lines by position, so the order here must be the order in which
    // findingsOf() gives them. Empty for Facility, whose keys fillFacility() builds.
    QList<Line> lines;
    Wording wording = Usual;
};

// clang-format off
const FindingKeys findingKeys[] = {
    {Finding::NearVision, "isNearVision", "nearversionSuggestion",
     {{"nearVisionOd"}, {"nearVisionOs"}, {"nearVisionOu"}}},
    {Finding::Worth4, "isWorth4", "worth4Suggestion", {{"worth4", "worth4Reference"}}},
    {Finding::NearEyePosition, "isEyePos", "eyePosSuggestion",
     {{"eyeposHorizontal", "eyeposHorizontalReference"}, {"eyeposVertical", "eyeposVerticalReference"}}},
    {Finding::FarEyePosition, "isEyePos_far", nullptr,
     {{"eyeposHorizontal_far", "eyeposHorizontalReference_far"},
      {"eyeposVertical_far", "eyeposVerticalReference_far"}}},
    {Finding::ACA, "isACA", "aCASuggestion", {{"ACA", "ACAReference"}}},
    {Finding::Fusion, "isBlend", "blendSuggestion",
     {{"blendSpread", "blendSpreadReference"}, {"blendGather", "blendGatherReference"}},
     FindingKeys::OddPointsWithUnit},
    {Finding::Stereo, "isStere", "stereSuggestion", {{"stereoscopic", "stereoscopicReference"}}},
    {Finding::VergenceFacility, "isPolyacidSensitivity", "polyacidSensitivitySuggestion",
     {{"polyacidSensitivity", "polyacidSensitivityReference"}}, FindingKeys::AsStored},
    {Finding::Titmus, "isTitmus", "titmusSuggestion",
     {{"titmusFly", "titmusFlyReference"}, {"titmusAnimal", "titmusAnimalReference"},
      {"titmusRing", "titmusRingReference"}}},
    {Finding::NRA, "isNRA", "nRASuggestion", {{"NRA_right", "NRAReference"}, {"NRA_left"}, {"NRA"}}},
    {Finding::BCC, "isBCC", "bCCSuggestion", {{"BCC", "BCCReference"}}},
    {Finding::PRA, "isPRA", "pRASuggestion", {{"PRA_right", "PRAReference"}, {"PRA_left"}, {"PRA"}}},
    {Finding::Amplitude, "isAMP", "aMPSuggestion", {{"AMPOd", "AMPReference"}, {"AMPOs"}, {"AMPOu"}}},
    {Finding::Facility, "isAdjust", "adjustSuggestion", {}, FindingKeys::FacilityByEye},
};
// clang-format on

// An eye that wasn't measured has empty keys, but the reference of both eyes is always there.
void fillFacility(PrinterCheckData& ticket, const QList<FindingLine>& eyes) {
    // The endings follow the order of the lines, so three lines are needed. "Time" and "Od" make
    // the key adjustTimeOd, "lens" and "Os" make adjustlensOs; the small l belongs to the key.
    for (int i = 0; const char* ending : {"Od", "Os", "Ou"}) {
        const FindingLine& eye = eyes[i++];
        const std::pair<const char*, QString> texts[] = {
            {"Time", eye.times.text()}, {"Esize", eye.size},       {"Cycle", eye.value.text()},
            {"lens", eye.lens},         {"Normal", eye.reference}, {"TimeReference", eye.timeReference}};
        for (const auto& [key, text] : texts)
            setFieldText(ticket, format(u"adjust{0}{1}", key, ending), eye.isMeasured() ? text : QString());
    }
    // After the loop, because for both eyes unmeasured the loop has just emptied this key.
    ticket.adjustTimeReferenceOu = eyes.last().timeReference;
}

QString worded(const MarkedValue& value, FindingKeys::Wording wording, const QString& stored) {
    // The stored text replaces the usual wording only for a measured value; in the other states
    // the text of the value itself is printed.
    if (wording == FindingKeys::AsStored && value.state == MarkedValue::Measured) return stored;
    QString text = value.text();
    // An unreadable value with a slash, say "x/12/8", is printed as "x/12/8△". Without a slash, or
    // in another state, the text stays as it is.
    bool hasOddPoints = value.state == MarkedValue::Unreadable && text.contains(u'/');
    return wording == FindingKeys::OddPointsWithUnit && hasOddPoints ? text + u'△' : text;
}

void fillFinding(PrinterCheckData& ticket, const Finding& finding, const QString& stored) {
    // The result is used without a check for the end, so each kind that findingsOf() can give
    // needs a row in the table.
    const FindingKeys& keys = *std::ranges::find(findingKeys, finding.kind, &FindingKeys::kind);
    setFieldText(ticket, keys.flag, u"1"_s);
    if (keys.advice) setFieldText(ticket, keys.advice, finding.advice);
    // The row of this wording has no lines, so the loop below does nothing for it.
    if (keys.wording == FindingKeys::FacilityByEye) fillFacility(ticket, finding.lines);
    for (int i = 0; const auto& [value, reference] : keys.lines) {
        // The finding must have at least as many lines as the row has, even where a value wasn't
        // measured.
        const FindingLine& line = finding.lines[i++];
        setFieldText(ticket, value, worded(line.value, keys.wording, stored));
        if (reference) setFieldText(ticket, reference, line.reference);
    }
}

}  // namespace

// PrintType comes from SetData(), which therefore has to run first.
PrinterContentData PrinterBaseData::job() const {
    return {static_cast<TicketType>(PrintType), QString::fromUtf8(toJsonText(*this))};
}

PrinterCheckData& PrinterCheckData::SetData(const Model_cmd_peoplecheckid_over& record) {
    fillHead(*this, TicketType::Examination, record);
    title = UserManager::HospitalName;
    // All items write into the same ticket. If two of them have the same kind of finding, the
    // later one replaces the earlier. The item's leftpostime goes along for the one row that is
    // worded AsStored.
    for (const auto& item : record.itemList)
        for (const Finding& finding :
             findingsOf(item, Tool::knownAge(record.birthday), UserManager::Fuzzypoint))
            fillFinding(*this, finding, item.leftpostime);
    return *this;
}

PrinterCheckSelfData& PrinterCheckSelfData::SetData(const Model_cmd_manualentryt_idsuc& record) {
    constexpr quint32 printsUnderHospitalName = 1;
    fillHead(*this, TicketType::ManualRecord, record);
    // User type 1 prints under the hospital's name, all others under the user's own name; the kind
    // of sheet is appended to either.
    title =
        UserManager::UserType == printsUnderHospitalName ? UserManager::HospitalName : UserManager::UserName;
    title += u"检查结果记录表"_s;
    return *this;
}

PrinterTrainItemData& PrinterTrainItemData::SetData(const TrainingResult& result) {
    // Takes over the keys spelled alike, such as score or picsize. The lines below set those that
    // have another name in the result or are worded for print, and must therefore follow.
    copyNamesakes(*this, result);
    createtime = Tool::GetDateStr(result.createtime, u"yyyy/MM/dd"_s);
    // The time of day starts with a blank, so that it can stand directly behind the date.
    createtimehour = Tool::GetDateStr(result.createtime, u" HH:mm:ss"_s);
    traintime = minutesText(result.traintime);
    sumtime = minutesText(result.sumtime);
    accuracy = rateText(result.accuracy);
    picsize_n = result.NPicSize;
    picOriSize_p = result.POriPicSize;
    picOriSize_n = result.NOriPicSize;
    accuracy_p = rateText(result.PosAccuracy);
    accuracy_n = rateText(result.NegAccuracy);
    correct_p = result.PosCorrectCount;
    correct_n = result.NegCorrectCount;
    // The result carries totals and correct answers, so the wrong ones are worked out from these
    // two, separately for the positive and the negative side.
    wrong_p = wrongCount(result.PosTotalCount, result.PosCorrectCount);
    wrong_n = wrongCount(result.NegTotalCount, result.NegCorrectCount);
    return *this;
}

PrinterTrainData& PrinterTrainData::SetData(const Model_cmd_peopletrainlist_over& day) {
    PrintType = static_cast<int>(TicketType::TrainingDay);
    HospitalName = UserManager::HospitalName;
    // Set one by one, because the keys of this ticket are spelled otherwise than the fields of the
    // day: Name for realname, Age worked out from birthday.
    Name = day.realname;
    PrintDate = Tool::GetDateTime();
    Sex = day.sex;
    Age = Tool::GetAge(day.birthday);
    Telphone = day.telphone;
    // Without this, filling the same ticket a second time would append the trainings to the old
    // ones.
    ItemList.clear();
    for (const TrainingResult& result : day.itemList) ItemList.emplaceBack().SetData(result);
    return *this;
}
