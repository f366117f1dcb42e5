/*
 * Checks both directions of the exchange with the device for thirteen checks: the JSON argument it
 * is handed, and the columns in which its report ends up. The tests begin an examination first and
 * change the stored argument afterwards, because the row they update is there only from then on.
 * The arguments are compared as text, while the results are read back from the database and
 * compared column by column.
 */
#include <QRegularExpression>

#include "examrules/examination.h"
#include "examrules/results.h"

namespace {

TEST_F(Examination, EachCheckHasItsDeviceArgument) {
    // One argument for each check from 1 to 13, with shared runs of fields in braces. As the whole
    // text is compared, the order of fields and their quotes count: Sort is the number 6 in checks
    // 1, 2 and 4 but the text "6" wherever else it appears. The stored time of 45 reaches check 5
    // alone; check 12 has 60 and the others 65535.
    const char* const arguments[] = {
        R"({head},"Keyboardcontrol":0,"Voicecontrol":1,"GameId":0,"GameTotalSecond":65535,{16},"IsWatchDemo":1,"IsOpen12E":5,"Sort":6,"VoiceTipSpeed":2)",
        R"({head},"VoiceTipSpeed":2,{controls},"GameTotalSecond":65535,{304},"Picsize":5,"IsWatchDemo":1,"Sort":6,"LeftPicsize":3,"RightPicsize":4)",
        R"({head},"VoiceTipSpeed":2,{controls},"GameTotalSecond":65535,{4624},"IsWatchDemo":1)",
        R"({head},{controls},"GameTotalSecond":65535,{112},"Picsize":5,"IsWatchDemo":1,"Sort":6,"LeftPicsize":3,"RightPicsize":4,"VoiceTipSpeed":2)",
        R"({head},"VoiceTipSpeed":2,{controls},"LefteyePositive":528,"LefteyeNegative":1040,"RighteyePositive":528,"RighteyeNegative":1040,"Pupillarydis":61,"LeftPicsize":3,"RightPicsize":4,"BothPicsize":5,"GameTotalSecond":45,"IsWatchDemo":1,"Sort":"6")",
        R"({head},"VoiceTipSpeed":2,"GameTotalSecond":65535,{controls},{1680},"LeftPicsize":3,"RightPicsize":4,"BothPicsize":5,"Sort":"6","IsWatchDemo":1,"MirrorSpan":7)",
        R"({head},"VoiceTipSpeed":2,"GameTotalSecond":65535,{controls},{5136},"IsWatchDemo":1,"IsSkip":0)",
        R"({head},"VoiceTipSpeed":2,{controls},"GameTotalSecond":65535,{5136},"Sort":"6","IsWatchDemo":1,"IsSkip":0,"BothPicsize":5)",
        R"({head},"VoiceTipSpeed":2,"GameTotalSecond":65535,{controls},{5264},"Horizontal":"-4\"","IsWatchDemo":1,"IsSkip":0)",
        R"({head},"VoiceTipSpeed":2,{controls},"GameTotalSecond":65535,{5136},"Sort":"6","IsWatchDemo":1,"mode":7,"IsSkip":0)",
        R"({head},"VoiceTipSpeed":2,{controls},"GameTotalSecond":65535,{5136},"Sort":"6","IsWatchDemo":1,"IsSkip":0,"BothPicsize":5)",
        R"({head},"VoiceTipSpeed":2,"GameTotalSecond":60,{controls},{5136},"Sort":"6","IsWatchDemo":1,"IsSkip":0)",
        R"({head},"VoiceTipSpeed":2,{controls},"GameTotalSecond":65535,{5136},"Sort":"6","IsWatchDemo":1,"IsSkip":0,"BothPicsize":5)",
    };
    // A number in braces stands for all four lens fields and the patient's pupillary distance, so
    // {16} gives 16 four times and then 61. Check 5 spells its lenses out, because its positive
    // and negative ones differ.
    auto spelledOut = [](const char* argument, int type) {
        return u'{' +
               QString::fromUtf8(argument)
                   .replace(u"{head}"_s, format(uR"("PeopleId":1,"GameType":{0})", type))
                   .replace(u"{controls}"_s, uR"("Keyboardcontrol":0,"Voicecontrol":1,"GameId":0)"_s)
                   .replace(QRegularExpression(uR"(\{(\d+)\})"_s),
                            uR"("LefteyePositive":\1,"LefteyeNegative":\1,"RighteyePositive":\1,)"
                            uR"("RighteyeNegative":\1,"Pupillarydis":61)"_s) +
               u'}';
    };
    // The UPDATE below needs a row to fill, and beginning makes it. The examinations begun in the
    // loop keep the values.
    begin(u"1"_s);
    execute(
        uR"(UPDATE kdvex_peoplecheckarg
                SET (arg, leftpicsize, rightpicsize, bothpicsize, checktime, isload) = ('6', 3, 4, 5, 45, 7))"_s);
    execute(u"UPDATE kd_users_msg SET keyboardcontrol = 0, fuzzypoint = 7"_s);
    // The value ends in a quotation mark, which has to be escaped in the JSON of check 9.
    execute(u"UPDATE kd_people SET levelpos = '-4\"'"_s);
    for (int check = 1; check <= 13; ++check) {
        begin(QString::number(check));
        EXPECT_EQ(next().checktype, 2000 + check);
        // Asking a second time gives the same check, since only a report moves the examination on.
        EXPECT_EQ(next().arg.toStdString(), spelledOut(arguments[check - 1], 2000 + check).toStdString());
    }

    // With isload at 1, check 5 goes out as type 2000, without Sort or the pictures of the single
    // eyes, and with 65535 seconds instead of 45.
    execute(u"UPDATE kdvex_peoplecheckarg SET isload = 1"_s);
    begin(u"5"_s);
    EXPECT_EQ(
        next().arg,
        spelledOut(
            R"({head},"VoiceTipSpeed":2,{controls},"LefteyePositive":528,"LefteyeNegative":1040,"RighteyePositive":528,"RighteyeNegative":1040,"Pupillarydis":61,"BothPicsize":5,"GameTotalSecond":65535)",
            2000));
}

TEST_F(Examination, ABlankOrMissingArgumentIsNoBrokenJson) {
    // Where Sort is a bare number, a blank would leave a gap in the JSON. Checks 2 and 4 put 8
    // there; check 1 puts quotes around what isn't a number, "1,2" as well as the blank. The comma
    // in each expected text fixes where the value ends.
    const struct {
        int check;
        const char *stored, *sort;
    } cases[] = {{1, "' '", R"("Sort":"",)"},
                 {1, "'1,2'", R"("Sort":"1,2",)"},
                 {2, "NULL", R"("Sort":8,)"},
                 {4, "' '", R"("Sort":8,)"},
                 {6, "NULL", R"("Sort":"",)"}};
    for (auto [check, stored, sort] : cases) {
        begin(QString::number(check));
        // The stored text brings its own SQL quotes, so that NULL is a null and not a word.
        execute(format(u"UPDATE kdvex_peoplecheckarg SET arg = {0}", stored));
        EXPECT_THAT(next().arg.toStdString(), testing::HasSubstr(sort));
    }
    begin(u"10,11"_s);
    // Without its row, check 10 still gets an argument with an empty Sort, but check 11, which is
    // due after it, gets no reply.
    execute(u"DELETE FROM kdvex_peoplecheckarg"_s);
    EXPECT_THAT(next().arg.toStdString(), testing::HasSubstr(R"("Sort":"",)"));
    report(10);
    EXPECT_TRUE(ask<REQ_cmd_peoplenextcheckarg_req>(1, examination).isEmpty());
}

TEST_F(Examination, EachResultGoesToItsColumns) {
    // What each check keeps of one and the same message. The field leftpostime becomes left in
    // check 1, result in check 3, sepblur in check 10 and divide in check 12, and keeps its name
    // in check 5. Checks 7 and 11 take their result from left. Check 10 also rewrites its values:
    // +2.50 becomes 2.5 and 999 becomes "-".
    const char* const stored[] = {
        "left=+2.50 right=999 both=12.5(重影)",
        "checktype=2002 result=+2.50 left=999 right=12.5(重影) picsize=23 rightpicsize=21 leftpicsize=22",
        "result=+2.50",
        "checktype=2004 result=+2.50 left=999 right=12.5(重影)",
        "left=1 right=2 eyes=3 leftneg=5 eyesneg=9 leftpostime=+2.50 bothnegtime=16 checktime=60 sort=2",
        "left=+2.50 right=999 eyes=12.5(重影) sort=2 eyepicsize=23",
        "result=1",
        "horizontal=+2.50 vertical=999 sort=2",
        "horizontal=+2.50 result=999",
        "sepblur=2.5 sepbreak=12.5(重影) seprecovery=15 cvgblur=- cvgbreak=14 cvgrecovery=16 sort=2",
        "result=1",
        "result=1 divide=+2.50 converge=999",
        "flyresult=+2.50 animalresult=999 squareresult=12.5(重影)",
    };
    begin(u"1,2,3,4,5,6,7,8,9,10,11,12,13"_s);
    for (int check = 1; check <= 13; ++check)
        report(check,
               uR"(
            left=1 right=2 eyes=3 leftneg=5 eyesneg=9 leftpostime=+2.50 leftnegtime=999 rightpostime=12.5(重影)
            rightnegtime=14 bothpostime=15 bothnegtime=16 rightpicsize=21 leftpicsize=22 eyepicsize=23
            checktime=60 sort=2 cratetimestamp=1709251200)"_s);
    // Reads through a connection of its own what the handlers have written to the file.
    SqlConnection stores(testFolder() + u"/test.db"_s);
    auto results = takenResults(stores, examination);
    ASSERT_EQ(results.size(), 13u);
    for (const auto& [check, row] : results) {
        ASSERT_TRUE(row) << check.number;
        // The reported timestamp is midnight UTC, so 08:00 is the device's time in a zone eight
        // hours ahead.
        EXPECT_EQ((*row)[u"createtime"].text(), u"2024-03-01 08:00:00"_s);
        for (const auto& [column, value] : columnsOf(u"userid=7 mac=aa:bb "_s + stored[check.number - 1]))
            EXPECT_EQ((*row)[column].text().toStdString(), value.toStdString()) << check.number;
    }
}

}  // namespace
