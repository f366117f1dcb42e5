/*
 * Checks the JSON that tickets hand to the printer for examinations, records entered by hand and
 * training days. A test fills a record in memory, passes it to a ticket's SetData and reads the
 * job's JSON back with jsonOf. Where names, order and formatting all matter, keysOf flattens that
 * JSON to one line, so a single comparison covers them together. The expected texts rely on the
 * clock, hospital name and user name that the fixture sets before each test.
 */
#include "reports/ticket/tickets.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/records/json.h"
#include "patients/usermanager.h"
#include "support/examinations.h"

namespace {

struct Tickets : testing::Test {
    Tickets() {
        // PrintDate and the ages are worked out from this moment, so a real clock would make the
        // expected texts go stale.
        Clock::set([] { return QDateTime({2026, 3, 17}, {9, 5, 0}); });
        // The name holds a backslash and an n as two characters, not a line break. The tickets are
        // expected to pass them on unchanged.
        UserManager::HospitalName = u"明眸\\n眼科"_s;
        UserManager::UserName = u"王医生"_s;
        UserManager::Fuzzypoint = 7;
    }

    // "key=value|key=value" in their order; without `all`, only those that hold something.
    static std::string keysOf(const nlohmann::ordered_json& json, bool all = true) {
        std::string text;
        // Both comparisons are needed: JSON values of different types are unequal, so an empty
        // string passes the test against 0, and 0 passes the one against "". A "-" counts as
        // content and stays.
        for (const auto& [key, value] : json.items())
            if (all || (value != "" && value != 0))
                text += key + '=' + (value.is_string() ? value.get<std::string>() : value.dump()) + '|';
        return text;
    }
    // Goes through the finished print job rather than the ticket's fields, so the serialised text
    // is what gets tested.
    static nlohmann::ordered_json jsonOf(const PrinterBaseData& ticket) {
        return parseJson(ticket.job().printerJson.toUtf8());
    }
};

// Lists even the empty keys, such as nearversionSuggestion, so a field that is added, dropped,
// renamed or moved fails here.
TEST_F(Tickets, OfAFullExamination) {
    auto record = fullExamination();
    record.sex = u"0"_s;
    record.itemList[4].suggestion = u"建议2005"_s;
    // Arrows mark values outside their reference: NRA +2.75 lies above +1.50 to +2.50 and gets ↑,
    // and 9cpm lies below ≥11cpm and gets ↓, while 12cpm stays bare. The amplitude limit is 15 -
    // 0.25 * 10 = 12.50 at age 10, so 9.5 and 10.5 are marked but 13 isn't.
    EXPECT_EQ(
        keysOf(jsonOf(PrinterCheckData().SetData(record))),
        "PrintType=2|PrintDate=2026年03月17日 09:05:00|title=明眸\\n眼科|createtime=2026年03月16日 10:24:08|"
        "realname=周雨桐|sex=0|age=10|birthday=2016年01月31日|telphone=15900137712|"
        "jrighteye=0.8|jlefteye=1.0|ldc=-0.25|lds=-1.25|lquguang=10|rquguang=175|rdc=-0.50|rds=-1.75|"
        "nearVisionOd=0.8|nearVisionOs=0.6|nearVisionOu=1.0|worth4=5点|worth4Reference=4点|"
        "eyeposHorizontal=-8Δ↑|eyeposHorizontalReference=-6△~+3△|"
        "eyeposVertical=R/L 0.5Δ|eyeposVerticalReference=-1△~+1△|"
        "eyeposHorizontal_far=-1Δ|eyeposVertical_far=L/R 1.5Δ↑|"
        "eyeposHorizontalReference_far=-1△~+1△|eyeposVerticalReference_far=-1△~+1△|"
        "blendSpread=12△/20△/11△|blendSpreadReference=13±4/21±4/13±5|"
        "blendGather=-△/14△↓/6△|blendGatherReference=17±5/21±6/11±7|"
        "stereoscopic=100\"↓|stereoscopicReference=≤60\"|ACA=2.5△/D↓|ACAReference=3~5△/D|"
        "BCC=+1.00D|BCCReference=+0.25~+0.75D(非老视)|"
        "NRA=+2.75D↑|NRA_left=+2.00D|NRA_right=+1.50D↓|NRAReference=+1.50D~+2.50D|"
        "PRA=-2.50D|PRA_left=-1.75D|PRA_right=-1.25D↓|PRAReference=>-1.50D|"
        "AMPOd=9.5↓|AMPOs=13|AMPOu=10.5(重影)↓|AMPReference=最小调节幅度：12.50 (15-0.25*年龄)|"
        "adjustTimeOd=+2.45S/-4.2S|adjustEsizeOd=0.6(20/30)|adjustCycleOd=9cpm↓|adjustlensOd=-|"
        "adjustNormalOd=≥11cpm|adjustTimeReferenceOd=≤2.72S|"
        "adjustTimeOs=+2.3S/-2.62S|adjustEsizeOs=0.5(20/40)|adjustCycleOs=12cpm|adjustlensOs=/|"
        "adjustNormalOs=≥11cpm|adjustTimeReferenceOs=≤2.72S|"
        "adjustTimeOu=+5.1S/-5.5S|adjustEsizeOu=0.4(20/50)|adjustCycleOu=7cpm↓|adjustlensOu=±|"
        "adjustNormalOu=≥8cpm|adjustTimeReferenceOu=≤3.75S|"
        "polyacidSensitivity=11cpm↓/BI:2.1sBO:3.35s|polyacidSensitivityReference=≥13cpm/≤2.3s|"
        "titmusFly=7200\"(+)|titmusFlyReference=7200\"(+)|titmusAnimal=100\"|titmusAnimalReference=100\"|"
        "titmusRing=80\"↓|titmusRingReference=≤60\"|"
        "nearversionSuggestion=|worth4Suggestion=建议2007|nRASuggestion=建议2002|bCCSuggestion=建议2003|"
        "pRASuggestion=建议2004|adjustSuggestion=建议2005|aMPSuggestion=建议2006|eyePosSuggestion=建议2008|"
        "aCASuggestion=建议2009|blendSuggestion=建议2010|stereSuggestion=建议2011|"
        "polyacidSensitivitySuggestion=建议2012|titmusSuggestion=建议2013|suggestion="
        "建议集合、立体视、调节训练。|"
        "isNearVision=1|isWorth4=1|isNRA=1|isBCC=1|isPRA=1|isAdjust=1|isAMP=1|isEyePos=1|isEyePos_far=1|"
        "isACA=1|isBlend=1|isStere=1|isPolyacidSensitivity=1|isTitmus=1|");
}

TEST_F(Tickets, LeaveOutWhatIsMissingOrOdd) {
    // Each case pairs items with the keys they must add. Of two items of type 2011 the later one
    // wins. In type 2008 the number before the comma is the near value and the one after it the
    // far value; 999 stands for no value, so "999,4" prints only the far one. A picture size of 11
    // is out of range and prints an error text instead of a size.
    const std::pair<QList<Model_cmd_peoplecheckid_sucItem>, const char*> cases[] = {
        {{reportItem(2014, {}), reportItem(2007, u"suggestion="_s)}, ""},
        {{reportItem(2002, u"bothpostime=x|leftpostime=2"_s)}, "NRA=+2.00D|nRASuggestion=建议2002|isNRA=1|"},
        {{reportItem(2011, u"left=61"_s), reportItem(2011, u"left=1400|suggestion=后"_s)},
         "stereoscopic=无|stereSuggestion=后|isStere=1|"},
        {{reportItem(2012, u"leftpostime=999cpm/BI:999sBO:999s|suggestion=正常。\n注解：一。"_s)},
         "polyacidSensitivity=-|polyacidSensitivitySuggestion=注解：一。|isPolyacidSensitivity=1|"},
        {{reportItem(2006, u"leftpostime=9.5|leftrelaxvalue=最小调节幅度：1.00"_s)}, "AMPOs=9.5|isAMP=1|"},
        {{reportItem(2008, u"leftpostime=999,4|rightnegtime=999,999"_s)},
         "eyeposHorizontal_far=+4Δ↑|eyeposVertical_far=-|isEyePos_far=1|"},
        {{reportItem(2008, u"leftpostime=3,999|rightnegtime=1,999"_s)},
         "eyeposHorizontal=+3Δ|eyeposVertical=L/R 1Δ|eyePosSuggestion=建议2008|isEyePos=1|"},
        {{reportItem(2010, u"left=2|leftpostime=8/20|rightnegtime=x"_s)},
         "blendSpread=8/20△|blendGather=x|blendSuggestion=建议2010|isBlend=1|"},
        {{reportItem(2005,
                     u"right=999|eyes=999|left=11|leftpicsize=11|leftpostime=-S/2.6S|rightrelaxvalue=右|"
                     "bothrelaxvalue=双"_s)},
         "adjustTimeOs=-/-2.6S|adjustEsizeOs=参数错误|adjustCycleOs=11cpm|adjustlensOs=/|"
         "adjustTimeReferenceOu=双|adjustSuggestion=建议2005|isAdjust=1|"},
    };
    Model_cmd_peoplecheckid_over record;
    // What a record without items prints by itself. Each case is compared with this plus its own
    // keys, which works because the item keys follow those of the head.
    const std::string head = keysOf(jsonOf(PrinterCheckData().SetData(record)), false);
    for (const auto& [items, keys] : cases) {
        // Replaces the items of the case before, so the cases don't build on each other.
        record.itemList = items;
        EXPECT_EQ(keysOf(jsonOf(PrinterCheckData().SetData(record)), false), head + keys);
    }
}

TEST_F(Tickets, OfARecordEnteredByHand) {
    Model_cmd_manualentryt_idsuc record;
    // 86400 seconds print as 08:00 on the second day of 1970, so the expected times hold for a
    // zone eight hours ahead of UTC.
    fromJsonText(record, R"({"createtime": 86400, "birthday": 1770000000, "realname": "李", "llefteye": "0.5",
                             "rds": "-1", "hirschbeng": 1, "worth4": 2, "worth4arg": "4;4;"})");
    // The title starts with the user's name for type 0 and with the hospital's for type 1. The
    // fixture doesn't set this static, so the test does so before each title it checks.
    UserManager::UserType = 0;
    EXPECT_EQ(keysOf(jsonOf(PrinterCheckSelfData().SetData(record)), false),
              "PrintType=3|title=王医生检查结果记录表|PrintDate=2026年03月17日 09:05:00|age=1|"
              "createtime=1970年01月02日 08:00:00|realname=李|birthday=2026年02月02日|llefteye=0.5|rds=-1|"
              "hirschbeng=1|worth4=2|worth4arg=4;4;|");
    UserManager::UserType = 1;
    EXPECT_EQ(PrinterCheckSelfData().SetData(record).title, u"明眸\\n眼科检查结果记录表"_s);
    // A day before 1970 has negative seconds, here about -299.9 million, which wrap to about 3,995
    // million as quint32. The ticket must read them as signed again to get back to 1960.
    record.birthday = static_cast<quint32>(QDate(1960, 7, 1).startOfDay().toSecsSinceEpoch());
    EXPECT_EQ(PrinterCheckSelfData().SetData(record).birthday, u"1960年07月01日"_s);
}

TEST_F(Tickets, OfATrainingDay) {
    Model_cmd_peopletrainlist_over day;
    fromJsonText(day,
                 R"({"realname": "李", "sex": "1", "telphone": "139", "birthday": 1460000000, "itemList": [
        {"createtime": 1800, "traintype": 1001, "traintime": 100, "sumtime": 300, "eyeNMT": 2, "picsize": 3,
         "lefteyepositive": 4, "lefteyenegative": 5, "righteyepositive": 6, "righteyenegative": 7,
         "averageperiod": 8, "exam_tongshishi": 9, "exam_rh_fucou": 10, "exam_rh_divide": 11, "exam_stere": 12,
         "stere": 13, "accuracy": "0.855", "score": 14, "NPicSize": 15, "POriPicSize": 16, "NOriPicSize": 17,
         "PosAccuracy": "0.5", "NegAccuracy": " ", "PosCorrectCount": 18, "PosTotalCount": 37,
         "NegCorrectCount": 20, "NegTotalCount": 19, "Relax": "松", "Nervous": "紧", "FusionTrainType": 21,
         "correct": 22, "wrong": 23, "PicsizeType": 24},
        {"createtime": 86400}]})");
    auto json = jsonOf(PrinterTrainData().SetData(day));
    // Takes the list out and leaves a mark in its place, so the head can be compared without the
    // rows.
    const auto items = std::exchange(json["ItemList"], "…");
    EXPECT_EQ(keysOf(json),
              "PrintType=1|HospitalName=明眸\\n眼科|Name=李|PrintDate=2026年03月17日 09:05:00|Sex=1|"
              "Age=10|Telphone=139|ItemList=…|");
    // Stops the test if a row is absent, since the lines below index into a const array, which has
    // no check of its own.
    ASSERT_EQ(items.size(), 2u);
    // Times come in seconds and print as minutes: 100 gives 1.67 and 300 gives 5. Wrong answers
    // are the total less the correct ones, 37 - 18 = 19, but 19 - 20 prints 0 rather than a
    // negative number. A blank accuracy stays empty instead of turning into 0%.
    EXPECT_EQ(
        keysOf(items[0]),
        "createtime=1970/01/01|createtimehour= 08:30:00|traintype=1001|traintime=1.67|sumtime=5|eyeNMT=2|"
        "picsize=3|lefteyepositive=4|lefteyenegative=5|righteyepositive=6|righteyenegative=7|"
        "averageperiod=8|exam_tongshishi=9|exam_rh_fucou=10|exam_rh_divide=11|exam_stere=12|stere=13|"
        "accuracy=85.5%|score=14|picsize_n=15|picOriSize_p=16|picOriSize_n=17|accuracy_p=50%|accuracy_n=|"
        "correct_p=18|correct_n=20|wrong_p=19|wrong_n=0|relax=松|nervous=紧|fusionTrainType=21|correct=22|"
        "wrong=23|picsizeType=24|");
    EXPECT_EQ(items[1]["accuracy"], "");
}

TEST_F(Tickets, HaveNoBirthdayWhereNoneIsKnown) {
    auto record = fullExamination();
    // 0 stands for no birthday. The first day of 1900 is about -2,209 million seconds, below the
    // signed 32-bit range, and wraps to about 2,086 million. Read plainly that would be a day in
    // 2036, so "-" is expected for it as well.
    for (quint32 birthday : {0u, static_cast<quint32>(QDate(1900, 1, 1).startOfDay().toSecsSinceEpoch())}) {
        record.birthday = birthday;
        EXPECT_EQ(jsonOf(PrinterCheckData().SetData(record))["birthday"], "-");
    }
}

}  // namespace
