// The lists behind the charts, the records that were entered by hand, and whose results a preview may show.

#include "examrules/examinationhandlers.h"
#include "localdb/offline.h"
#include "net/messages/examinations.h"
#include "net/messages/trends.h"

namespace {

// Writes results straight into their tables, so that a test can hold values no report would bring,
// then reads them back by request.
struct StoredResults : Offline {
    void SetUp() override {
        Offline::SetUp();
        addHandlers(examinationHandlers());
    }

    // Of patient 1, on one day after the other, and the same of patient 2.
    void store(const char* table, const char* columns, const QStringList& rows, int daysBetween = 1) {
        // Both patients get the same rows, so a list that mixed them up would show too many. Ids
        // run on from one patient to the next: with five rows each, those of patient 2 begin at 6.
        for (int patient : {1, 2})
            for (int day = 0; const QString& row : rows)
                execute(
                    format(u"INSERT INTO {0} (peopleid, createtime, {1}) "
                           "VALUES ({2}, datetime('2024-03-01 08:00:00', '+{3} days'), {4})",
                           table, columns, patient, daysBetween * day++, row));
    }

    // "total: a/b a/b"
    template <class Page, class... Fields>
    static std::string listed(const Page& page, Fields... fields) {
        // The total is the one the reply states, not a count of the rows, so it shows even when
        // the page is empty.
        QString text = format(u"{0}:", page.totalnum);
        for (const auto& row : page.itemList)
            text += u' ' + QStringList{QString::number(row.*fields)...}.join(u'/');
        return text.toStdString();
    }
};

TEST_F(StoredResults, OfStereopsisArePagedNewestFirstWithoutWhatWasNotMeasured) {
    // Of these seven, 999, 0, NULL and '-' don't count as measured, which leaves 800, 400 and 200.
    // At two to a page, page 1 has 200 and 400, and page 2 has 800.
    store("kdvex_peoplecheckstereopsis", "result", u"800 999 400 0 NULL '-' 200"_s.split(u' '));
    auto page = [&](int number) {
        return askFor<Model_cmd_peoplelitishilist_over, REQ_cmd_peoplelitishilist_req>(1, number, 2);
    };
    auto seconds = &Model_cmd_peoplelitishilist_sucItem::exam_stere;
    EXPECT_EQ(listed(page(1), seconds), "3: 200 400");
    EXPECT_EQ(listed(page(2), seconds), "3: 800");
    // Page 0 still tells the total but holds no rows.
    EXPECT_EQ(listed(page(0), seconds), "3:");
    EXPECT_EQ(page(2).itemList.value(0).createtime, QDateTime({2024, 3, 1}, {8, 0}).toSecsSinceEpoch());
}

TEST_F(StoredResults, OfFusionHaveTheirBreakPointsAsTheRulesReadThem) {
    // With 0 days between them all rows have the same time, and the one stored later still comes
    // first. Sign and fraction are dropped, so -15.8 becomes 15. A second value of '-', NULL, ''
    // or 1000 reads as 999, while a first value of 999, '-', '' or NULL keeps the row out of the
    // list. A first value of 0 is listed.
    store("kdvex_peoplecheckfusion", "cvgbreak, sepbreak",
          u"14,-12 -15.8,'-' 16,NULL 17,'' 999,20 '-',20 '',20 NULL,20 0,1000"_s.split(u' '), 0);
    using Row = Model_cmd_peopleronghelist_sucItem;
    EXPECT_EQ(listed(askFor<Model_cmd_peopleronghelist_over, REQ_cmd_peopleronghelist_req>(1, 1, 12),
                     &Row::exam_rh_fucou, &Row::exam_rh_divide),
              "5: 0/999 17/999 16/999 15/999 14/12");
}

TEST_F(StoredResults, OfFacilityAreListedByEyeAndSize) {
    store("kdvex_peoplecheckadjust", "`left`, `right`, eyes, leftpicsize, rightpicsize, eyepicsize",
          QStringList{u"0,999,4,5,3,3"_s, u"999,'-',999,1,1,1"_s} + QStringList(5, u"7,8,9,3,3,3"_s));
    using Row = Model_cmd_peopleadjustlist_sucItem;
    // Asks for page 2 at four rows to a page, so the first four matches are never seen here, only
    // counted.
    auto of = [&](quint32 eye, quint32 size) {
        return listed(
            askFor<Model_cmd_peopleadjusteyelist_over, REQ_cmd_peopleadjusteyelist_req>(1, 2, 4, eye, size),
            &Row::exam_period, &Row::eyeside, &Row::optotypesize);
    };
    // Both eyes have five 9s at size 3 and the 4 of the oldest row: six in all, of which the last
    // two are on page 2.
    EXPECT_EQ(of(2, 3), "6: 9/2/3 4/2/3");
    EXPECT_EQ(of(1, 3), "5: 8/1/3");
    // The left eye's 0 at size 5 counts as measured. It would be on page 1.
    EXPECT_EQ(of(0, 5), "1:");
    EXPECT_EQ(of(3, 3), "0:");

    auto overview = [&](quint32 patient, int page) {
        // One request brings several messages, and the order of the replies tells which list is
        // which. The first pairs each eye with the sizes it was measured at; the row whose values
        // are 999 and '-' at size 1 adds no pair.
        const QList<Resp> replies = ask<REQ_cmd_peopleadjustlist_req>(patient, page, 10);
        EXPECT_EQ(bodies.size(), 4);
        using Pair = Model_cmd_peopleeyelist_sucItem;
        return listed(*replies.at(0).as<Model_cmd_peopleeyelist_over>(), &Pair::eyeside,
                      &Pair::optotypesize) +
               ", " + listed(*replies.at(1).as<Model_cmd_peopleadjustlist_over>(), &Row::exam_period);
    };
    EXPECT_EQ(overview(1, 2), "4: 0/3 0/5 1/3 2/3, 2: 8 9");
    EXPECT_EQ(overview(3, 1), "0:, 0:");
}

TEST_F(StoredResults, EnteredByHandAreListedWithinTheirWindowAndReadWhole) {
    execute(
        u"INSERT INTO kd_people (peopleid, realname, birthday, llefteye) VALUES (1, '周', '2016-03-18', '0.8')"_s);
    store("kd_manualentry", "amp, amparg", QStringList(5, u"1, '10;9;11;'"_s));
    const auto first = static_cast<quint32>(QDateTime({2024, 3, 1}, {8, 0}).toSecsSinceEpoch());
    // The window runs from the time of the first row to that of the fifth, and both ends lie
    // outside it, which leaves ids 2 to 4. Here totalnum counts the rows of the page, hence 2 and
    // then 1.
    auto page = [&](int number) {
        return listed(askFor<Model_cmd_manualentryt_listover, REQ_cmd_manualentryt_listreq>(
                          1, first, first + 4 * 86400, number, 2),
                      &Model_cmd_manualentryt_listsucItem::id);
    };
    EXPECT_EQ(page(1), "2: 4 3");
    EXPECT_EQ(page(2), "1: 2");

    // A record that isn't found still gets a reply, with zeroes and empty texts.
    auto record = [&](quint32 patient, quint32 id) {
        auto found = askFor<Model_cmd_manualentryt_idsuc, REQ_cmd_manualentryt_idreq>(patient, id);
        return format(u"{0} {1} {2} {3} {4} {5}", found.peopleid, found.createtime == first, found.realname,
                      found.llefteye, found.amp, found.amparg)
            .toStdString();
    };
    EXPECT_EQ(record(1, 1), "1 true 周 0.8 1 10;9;11;");
    EXPECT_EQ(record(2, 6), "2 true   1 10;9;11;");  // whose patient is gone
    EXPECT_EQ(record(1, 6), "0 false   0 ");         // another patient's
}

TEST_F(StoredResults, OfAnotherPatientOrAnUnknownCheckHaveTheirTypeAloneInAPreview) {
    store("kdvex_peoplecheckhis", "realsortarg", {u"'11'"_s});
    execute(u"INSERT INTO kdvex_peoplecheckstereopsis (checkindex, result) VALUES (1, 40), (2, 800)"_s);
    QList<CheckTypeIdItem> chosen(4);
    // set() takes the examination, then the check. Examination 2 is patient 2's, so its 800 must
    // not reach patient 1: the block keeps its type and has 0 as its value.
    chosen[0].set(2, 11);
    chosen[1].set(1, 15);
    chosen[2].set(1, 0);
    chosen[3].set(1, 11);
    auto report = askFor<Model_cmd_peoplecheckid_over, REQ_cmd_peoplechecktypelist_req>(1, chosen);
    using Block = Model_cmd_peoplecheckid_sucItem;
    EXPECT_EQ(listed(report, &Block::checktype, &Block::left), "4: 2011/0 2015/0 2000/0 2011/40");
    // A result of 800 would have brought advice, so this also shows that it wasn't judged. 40 is
    // within the limit of 60.
    EXPECT_EQ(report.suggestion, u"无"_s);
}

}  // namespace
