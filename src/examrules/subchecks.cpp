/*
 * Holds the catalogue of checks and builds the JSON argument of a check for the device. An entry
 * says where a result is stored, which request values fill its columns, what goes into the
 * patient's row, and which rules draw the plan and the conclusion. deviceArgument() goes through
 * the entry's argument members, takes each from the given values or from its fallback, and writes
 * it in the form that the member asks for. The catalogue is built once, on first use, and only
 * read after that.
 */
#include "examrules/subchecks.h"

#include <nlohmann/json.hpp>

#include "patients/gametypes.h"

namespace {

using Members = QList<ArgumentMember>;
using enum ArgumentMember::Form;

Members number(const char* name, const char* from) { return {{name, QString::fromLatin1(from)}}; }
// Names no source, so that deviceArgument() falls back on `otherwise`, which is the constant
// itself.
Members constant(const char* name, int value) { return {{.name = name, .otherwise = value}}; }
// `blank` takes the place of a missing or blank arg. If it is left null there is no fallback, and
// a missing arg makes deviceArgument() return nothing.
Members sort(ArgumentMember::Form form, const SqlValue& blank = {}) {
    return {{"Sort", u"arg"_s, form, blank}};
}

// Codes of the device's lens wheels.
Members lenses(int plus, int minus) {
    // Both eyes get the same codes; the pupillary distance is the one member that comes from the
    // values.
    return constant("LefteyePositive", plus) + constant("LefteyeNegative", minus) +
           constant("RighteyePositive", plus) + constant("RighteyeNegative", minus) +
           number("Pupillarydis", "pupillarydis");
}
Members lenses(int all) { return lenses(all, all); }

QList<SubCheck> catalogue() {
    // These blocks are joined with + below, and the JSON keeps the members in that order. A name
    // that came twice would stay in its first place but take the last value.
    const Members head = number("PeopleId", "peopleid") + number("GameType", "gametype"),
                  voice = number("VoiceTipSpeed", "voicespeed"),
                  controls = number("Keyboardcontrol", "keyboardcontrol") +
                             number("Voicecontrol", "voicecontrol") + constant("GameId", 0),
                  endless = constant("GameTotalSecond", 65535), demo = number("IsWatchDemo", "demo"),
                  skip = number("IsSkip", "suppressions"),
                  eachSize = number("LeftPicsize", "leftpicsize") + number("RightPicsize", "rightpicsize"),
                  bothSize = number("BothPicsize", "bothpicsize");
    // A blank arg counts as 8 here and is written as a bare number.
    const Members relative = number("Picsize", "bothpicsize") + demo + sort(Bare, 8) + eachSize;
    // Shared by the eye position, stereo and Titmus checks, whose arguments differ only in
    // GameType.
    const Members binocular =
        head + voice + controls + endless + lenses(5136) + sort(Text) + demo + skip + bothSize;
    // In "result=leftpostime" the table's column comes first and the request's value second.
    // checktype is stored too, because storedResult() needs it to tell NRA from PRA in their
    // common table.
    const auto relativeColumns = columnsOf(
        uR"(
        checktype result=leftpostime right=rightpostime left=leftnegtime picsize=eyepicsize rightpicsize
        leftpicsize)"_s);

    using Type = GAME_TYPE_ENUM;
    // subCheck() uses the number as an index, so the entries must stand in the order of their
    // numbers, without a gap. An entry without a plan has no say in the training plan. Number 0
    // has neither a table nor a conclusion, so it has no stored result and no block in the
    // examination's report.
    return {
        {.number = 0,
         .gameType = Type::ADJUST_CHECK_PRE,
         .argument = head + voice + controls + lenses(528, 1040) + bothSize + endless},
        {.number = 1,
         .gameType = Type::NEAR_VISION_CHECK,
         .table = u"kdvex_peoplecheckvision"_s,
         .columns = columnsOf(u"left=leftpostime right=leftnegtime both=rightpostime"_s),
         .argument = head + controls + endless + lenses(16) + demo + number("IsOpen12E", "bothpicsize") +
                     sort(Bare) + voice,
         .conclusion = conclusions::nearVision},
        {.number = 2,
         .gameType = Type::NRA_CHECK,
         .table = u"kdvex_peoplechecknrapra"_s,
         .columns = relativeColumns,
         .sharesTable = true,
         .argument = head + voice + controls + endless + lenses(304) + relative,
         .plan = plans::nra,
         .conclusion = conclusions::nra},
        {.number = 3,
         .gameType = Type::BCC_CHECK,
         .table = u"kdvex_peoplecheckbcc"_s,
         .columns = columnsOf(u"result=leftpostime"_s),
         .argument = head + voice + controls + endless + lenses(4624) + demo,
         .conclusion = conclusions::bcc},
        {.number = 4,
         .gameType = Type::PRA_CHECK,
         .table = u"kdvex_peoplechecknrapra"_s,
         .columns = relativeColumns,
         .sharesTable = true,
         .argument = head + controls + endless + lenses(112) + relative + voice,
         .plan = plans::pra,
         .conclusion = conclusions::pra},
        {.number = 5,
         .gameType = Type::ADJUST_CHECK,
         .table = u"kdvex_peoplecheckadjust"_s,
         .columns = columnsOf(uR"(
             left right eyes leftpos leftneg rightpos rightneg eyespos eyesneg leftpostime leftnegtime
             rightpostime rightnegtime bothpostime bothnegtime rightpicsize leftpicsize eyepicsize checktime
             isload sort)"_s),
         .argument = head + voice + controls + lenses(528, 1040) + eachSize + bothSize +
                     number("GameTotalSecond", "checktime") + demo + sort(Text),
         .plan = plans::facility,
         .conclusion = conclusions::facility},
        {.number = 6,
         .gameType = Type::AMP_CHECK,
         .table = u"kdvex_peoplecheckamp"_s,
         .columns = columnsOf(
             u"left=leftpostime right=leftnegtime eyes=rightpostime sort rightpicsize leftpicsize eyepicsize"_s),
         .argument = head + voice + endless + controls + lenses(1680) + eachSize + bothSize + sort(Text) +
                     demo + number("MirrorSpan", "isload"),
         .plan = plans::amplitude,
         .conclusion = conclusions::amplitude},
        {.number = 7,
         .gameType = Type::SIMULTANEOUSVISION_CHECK,
         .table = u"kdvex_peoplecheckworth"_s,
         .columns = columnsOf(u"result=left"_s),
         .patient = columnsOf(u"exam_tongshishi=left"_s),
         .argument = head + voice + endless + controls + lenses(5136) + demo + skip,
         .plan = plans::worth,
         .conclusion = conclusions::worth},
        {.number = 8,
         .gameType = Type::EYE_POS_CHECK,
         .table = u"kdvex_peoplecheckeyepos"_s,
         .columns = columnsOf(u"horizontal=leftpostime vertical=leftnegtime sort"_s),
         .patient = columnsOf(u"levelpos=leftpostime verticalpos=leftnegtime"_s),
         .maySkip = true,
         .argument = binocular,
         .plan = plans::eyePosition,
         .conclusion = conclusions::eyePosition},
        {.number = 9,
         .gameType = Type::ACA_CHECK,
         .table = u"kdvex_peoplecheckaca"_s,
         .columns = columnsOf(u"horizontal=leftpostime result=leftnegtime"_s),
         .maySkip = true,
         .argument = head + voice + endless + controls + lenses(5264) +
                     Members{{"Horizontal", u"levelpos"_s, Text}} + demo + skip,
         .conclusion = conclusions::aca},
        {.number = 10,
         .gameType = Type::BLEND_CHECK,
         .table = u"kdvex_peoplecheckfusion"_s,
         .columns = columnsOf(uR"(
             sepblur=leftpostime sepbreak=rightpostime seprecovery=bothpostime cvgblur=leftnegtime
             cvgbreak=rightnegtime cvgrecovery=bothnegtime sort)"_s),
         .patient = columnsOf(u"exam_rh_fucou=rightnegtime exam_rh_divide=rightpostime"_s),
         .maySkip = true,
         .argument = head + voice + controls + endless + lenses(5136) + sort(Text, u""_s) + demo +
                     number("mode", "fuzzypoint") + skip,
         .plan = plans::fusion,
         .conclusion = conclusions::fusion},
        {.number = 11,
         .gameType = Type::STEREO_CHECK,
         .table = u"kdvex_peoplecheckstereopsis"_s,
         .columns = columnsOf(u"result=left"_s),
         .patient = columnsOf(u"exam_stere=left"_s),
         .maySkip = true,
         .argument = binocular,
         .plan = plans::stereo,
         .conclusion = conclusions::stereo},
        {.number = 12,
         .gameType = Type::POLYACID_SENSITIVITY_CHECK,
         .table = u"kdvex_peoplecheckpolyacid"_s,
         .columns = columnsOf(u"result=left divide=leftpostime converge=leftnegtime"_s),
         .maySkip = true,
         .argument = head + voice + constant("GameTotalSecond", 60) + controls + lenses(5136) + sort(Text) +
                     demo + skip,
         .conclusion = conclusions::vergenceFacility},
        {.number = 13,
         .gameType = Type::TITMUSCHECK,
         .table = u"kdvex_peoplechecktitmus"_s,
         .columns = columnsOf(u"flyresult=leftpostime animalresult=leftnegtime squareresult=rightpostime"_s),
         .maySkip = true,
         .argument = binocular,
         .plan = plans::titmus,
         .conclusion = conclusions::titmus},
        {.number = 14,
         .gameType = Type::RDSCHECK,
         .table = u"kdvex_peoplecheckrds"_s,
         .conclusion = conclusions::randomDots},
    };
}

nlohmann::ordered_json written(const SqlValue& value, ArgumentMember::Form form) {
    if (form == Number) return value.integer();
    QString text = value.text();
    if (form == Text) return text.toStdString();
    bool isNumber;
    // What is left here is Bare: "8" is written as the number 8, and " 1,2 " as the text "1,2".
    // The form Text, by contrast, keeps digits as a string and leaves spaces alone.
    qint64 number = text.toLongLong(&isNumber);
    if (isNumber) return number;
    return text.trimmed().toStdString();
}

}  // namespace

const QList<SubCheck>& subChecks() {
    // The list isn't changed after this, so pointers from subCheck() and the references in
    // TakenResult stay valid while the program runs.
    static const QList<SubCheck> checks = catalogue();
    return checks;
}

const SubCheck* subCheck(quint32 number) {
    // Numbers from 15 on lie past the last entry and give null, so callers have to test the
    // result.
    return number < subChecks().size() ? &subChecks()[number] : nullptr;
}

std::optional<QString> deviceArgument(const SubCheck& check, const SqlRow& values) {
    SqlRow all = values;
    // Replaces a gametype among the values, so that the type follows the check that was asked for.
    all.set(u"gametype"_s, check.gameType);
    nlohmann::ordered_json json;
    for (const ArgumentMember& member : check.argument) {
        const SqlValue* value = all.find(member.from);
        // A fallback also covers a value that is there but blank. Without a fallback, a blank
        // value is used as it stands.
        if (!member.otherwise.isNull() && (!value || value->text().trimmed().isEmpty()))
            value = &member.otherwise;
        // One member with neither value nor fallback voids the whole argument, so no half-filled
        // JSON is returned.
        if (!value) return std::nullopt;
        json[member.name] = written(*value, member.form);
    }
    return QString::fromStdString(json.dump());
}
