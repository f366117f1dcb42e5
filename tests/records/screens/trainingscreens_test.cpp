// The list of training days, and the report of one.

#include "records/screens/recordtest.h"
#include "records/trainingrecords.h"

namespace {

using Day = Model_cmd_peopletraindaylist_sucItem;

struct TrainingScreens : RecordTest {
    TrainingScreens() : RecordTest({&UserTrianRecordScreen, &UserTrianRecordInfoScreen}) {}
};

struct TrainingDays : TrainingScreens {
    static void open(quint32 patient) {
        sendCommand(PanelEvents::PANEL_USERTRIANRECORD_OPEN, std::make_shared<PlayerUnit>(patient));
    }
    static SceneObject view() { return viewOf(UserTrianRecordScreen); }
    static std::string days() { return column(UserTrianRecordScreen, "Time"); }

    // The index says which request is answered, so a test can also answer one that has been
    // overtaken.
    static void answer(quint16 index, quint32 total, const QList<int>& daysOfApril) {
        Model_cmd_peopletraindaylist_over reply;
        reply.totalnum = total;
        for (int day : daysOfApril) reply.itemList.emplaceBack().set(1, 7, onDay(4, day), 600, 1);
        arrive(cmd_peopletraindaylist_over, reply, index);
    }
    void answer(quint32 total, const QList<int>& days) { answer(lastRequest().TcpIndex, total, days); }

    // Both days are given as their midnight, and 86399 more seconds reach 23:59:59 of the last
    // one. Pages count from 1 and hold six days, so 13 days need three pages and the third has a
    // single row.
    static std::string asked(quint32 from, quint32 lastDay, int page = 1) {
        return format(u"10195 7 {0} {1} {2} 6", from, lastDay + 86399, page).toStdString();
    }
};

TEST_F(TrainingDays, AreSearchedInTheLastWeekOrBetweenTheChosenDays) {
    open(7);
    EXPECT_EQ(sent(), asked(onDay(4, 24), onDay(5, 1)));

    // Option 1 is February and the day stays, so the 24th of April becomes the 24th of February.
    choose("Top/Begin/DatePicker/Month", view(), 1);
    press("Top/SearchBt", view());
    EXPECT_EQ(sent(), asked(onDay(2, 24), onDay(5, 1)));

    // One end of the range takes the other along.
    choose("Top/End/DatePicker/Month", view(), 0);
    press("Top/SearchBt", view());
    // The end went to the first of January, before the chosen beginning, and pulled it back.
    // Below, the beginning goes to the tenth and pushes the end forward in the same way.
    EXPECT_EQ(sent(), asked(onDay(1, 1), onDay(1, 1)));
    choose("Top/Begin/DatePicker/Day", view(), 9);
    press("Top/SearchBt", view());
    answer(0, {});
    EXPECT_EQ(sent(), asked(onDay(1, 10), onDay(1, 10)));
    EXPECT_TRUE(shows("NoFind", view()));
    savePicture(u"records/days-none"_s);

    // Opening the list again forgets the chosen days and hides the note that nothing was found.
    open(7);
    EXPECT_EQ(sent(), asked(onDay(4, 24), onDay(5, 1)));
    EXPECT_FALSE(shows("NoFind", view()));
}

TEST_F(TrainingDays, CanBeChosenInAnyOrder) {
    struct Choice {
        const char* part;
        int option;
    };
    // Options count from 0 and the years start at 1970, so 45 is 2015 and 69 is 2039.
    const Choice y2015{"Year", 45}, y2016{"Year", 46}, february{"Month", 1}, the29th{"Day", 28};
    const Choice march{"Month", 2}, december{"Month", 11}, the31st{"Day", 30}, thisYear{"Year", 69};
    // A day that does not fit is cut for now but remembered: after the 29th and February 2039 the
    // end is the 28th, and choosing 2016 brings the 29th back. A day after today becomes today, so
    // December 2039 gives the first of May, while the 31st followed by March gives the 31st of
    // March.
    const std::pair<QList<Choice>, QDate> cases[] = {
        {{y2016, february, the29th}, {2016, 2, 29}},
        {{y2016, the29th, february}, {2016, 2, 29}},
        {{february, y2016, the29th}, {2016, 2, 29}},
        {{february, the29th, y2016}, {2016, 2, 29}},
        {{the29th, y2016, february}, {2016, 2, 29}},
        {{the29th, february, y2016}, {2016, 2, 29}},
        {{february, the29th}, {2039, 2, 28}},
        {{y2015, february, the29th}, {2015, 2, 28}},
        {{december}, {2039, 5, 1}},
        {{the31st}, {2039, 5, 1}},
        {{the31st, march}, {2039, 3, 31}},
        {{the31st, thisYear, march}, {2039, 3, 31}},
        {{december, thisYear}, {2039, 5, 1}},
        {{the31st, february}, {2039, 2, 28}},
    };
    for (int row = 0; const auto& [choices, day] : cases) {
        open(7);
        for (auto [part, option] : choices)
            choose(format(u"Top/End/DatePicker/{0}", part).toUtf8(), view(), option);
        sent();
        press("Top/SearchBt", view());
        quint32 end = static_cast<quint32>(day.startOfDay().toSecsSinceEpoch());
        // The beginning stays on the 24th of April unless the end lies before it, in which case
        // both are the same day.
        EXPECT_EQ(sent(), asked(std::min(end, onDay(4, 24)), end)) << row++;
    }
    EXPECT_EQ(textAt("Top/End/DatePicker/Day/Text", view()), "28日");  // although the 31st was chosen
}

TEST_F(TrainingDays, CanBeTypedHoweverFast) {
    open(7);
    at("Top/End/DatePicker/Year", view()).takeFocus();
    // The tabs move the focus from year to month to day. Events are processed only after the last
    // key, so no list gets a pause to catch up.
    for (const char* key = "2015\t3\t31\t"; *key; ++key) QTest::keyClick(Scene::window(), *key);
    QCoreApplication::processEvents();
    sent();
    press("Top/SearchBt", view());
    EXPECT_EQ(textAt("Top/End/DatePicker/Day/Text", view()), "31日");
    auto day = static_cast<quint32>(QDate(2015, 3, 31).startOfDay().toSecsSinceEpoch());
    EXPECT_EQ(sent(), asked(day, day));
}

struct Abroad {
    Abroad() { qputenv("TZ", "Europe/Berlin"); }
};
// Bases are constructed in this order, so the time zone is set before the fixture works with any
// date.
struct TrainingDaysAbroad : Abroad, TrainingDays {};

// Clocks in Berlin go back on the 31st of October 2038, so that day has 25 hours. Its last second
// is 89999 after its midnight, which is the extra 3600 here plus the 86399 that asked adds.
TEST_F(TrainingDaysAbroad, EndAtMidnightAlsoWhenSummerTimeDoes) {
    open(7);
    for (auto [part, option] : {std::pair{"Year", 68}, {"Month", 9}, {"Day", 30}})
        choose(format(u"Top/End/DatePicker/{0}", part).toUtf8(), view(), option);
    sent();
    press("Top/SearchBt", view());
    auto begin = static_cast<quint32>(QDate(2038, 10, 31).startOfDay().toSecsSinceEpoch());
    EXPECT_EQ(sent(), asked(begin, begin + 3600));
}

// The list stands open overnight.
TEST_F(TrainingDays, AreSearchedUntilToday) {
    open(7);
    // Each call moves the clock on by one day and drops earlier requests before it searches.
    auto searchedTheNextDay = [this] {
        pass(86400);
        sent();
        press("Top/SearchBt", view());
        return sent();
    };
    EXPECT_EQ(searchedTheNextDay(), asked(onDay(4, 24), onDay(5, 2)));
    // Choosing the beginning leaves the end free to follow today, which is now the third of May.
    choose("Top/Begin/DatePicker/Day", view(), 0);
    EXPECT_EQ(searchedTheNextDay(), asked(onDay(4, 1), onDay(5, 3)));
    // Once chosen, the end stays on the first of May although today is the fourth.
    choose("Top/End/DatePicker/Day", view(), 0);
    EXPECT_EQ(searchedTheNextDay(), asked(onDay(4, 1), onDay(5, 1)));
}

TEST_F(TrainingDays, StandNewestFirstOnEachPageAndOpenTheirReport) {
    open(7);
    answer(13, {25, 26, 27, 28, 29, 30});
    savePicture(u"records/days"_s);
    sent();
    press("PageSet/Container/Item/ThreeBt", view());
    answer(13, {3});
    EXPECT_EQ(sent(), asked(onDay(4, 24), onDay(5, 1), 3));
    EXPECT_EQ(days(), "2039年04月03日");

    press("PageSet/Container/Item/OneBt", view());
    // Sent out of order on purpose: the screen has to sort the days itself.
    answer(13, {28, 30, 29});
    EXPECT_EQ(days(), "2039年04月30日 2039年04月29日 2039年04月28日");
    sent();
    // The second row from the top is the 29th, and the report must ask for that day.
    press("Operate", at("Scroll View/Viewport/Content", view()).children()[1]);
    EXPECT_EQ(lastRequest().Sign, 1);
    EXPECT_EQ(sent(), format(u"10191 7 {0} 1 20 0", onDay(4, 29)).toStdString());
}

// The second search for patient 8 is still unanswered when patient 7 is opened. Its answer comes
// with an outdated index and must change nothing, and the row already shown for patient 8 must be
// gone too.
TEST_F(TrainingDays, AreOnlyThoseOfTheLatestRequest) {
    open(8);
    answer(1, {30});
    press("Top/SearchBt", view());
    quint16 late = lastRequest().TcpIndex;
    open(7);
    answer(late, 1, {29});
    EXPECT_EQ(days(), "");
    answer(1, {28});
    EXPECT_EQ(days(), "2039年04月28日");
}

// An empty list is not final while the server still keeps results of the patient. The screen asks
// for nothing during that time and repeats its search, unprompted, once they are through.
TEST_F(TrainingDays, AreAskedForAgainOnceTheServerHasThePatientsResults) {
    KeepingServer::keeps = true;
    open(7);
    answer(0, {});
    sent();
    tick(60);
    EXPECT_EQ(sent(), "");
    KeepingServer::keeps = false;
    tick(60);
    EXPECT_EQ(sent(), asked(onDay(4, 24), onDay(5, 1)));
}

struct TrainingReport : TrainingScreens {
    static void open(quint32 patient) {
        Day day;
        day.SetData(1, patient, onDay(4, 30), 0);
        sendCommand(PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN, day);
    }
    static SceneObject view() { return viewOf(UserTrianRecordInfoScreen); }
    static std::string titles() {
        // Removed blocks would otherwise still be counted among the children.
        tick();  // the blocks of the last page go
        QStringList texts;
        for (const SceneObject& row : at("Scroll View/Viewport/Content", view()).children())
            for (const SceneObject& block : row.children())
                if (block.activeInHierarchy()) texts += at<Text>("tx_title", block).text();
        return texts.join(u' ').toStdString();
    }
    static std::string head() {
        std::string lines;
        for (const char* line : {"tx_name", "tx_sex", "tx_age", "tx_Time"})
            lines += textAt(line, at("topTitle", view()));
        return lines;
    }

    // The results of these kinds, the oldest first.
    static void answer(quint16 index, quint32 total, const QList<quint32>& kinds,
                       const QString& sex = u"0"_s) {
        Model_cmd_peopletrainlist_over reply;
        reply.totalnum = total;
        // The markup in the name must appear as plain text, which the check of the head relies on.
        reply.realname = u"<b>李明轩"_s;
        reply.sex = sex;
        // Nine times 365 days leave out two leap days, so the birthday falls on the third of April
        // 2030 and the age at the end of April 2039 is nine.
        reply.birthday = onDay(4, 1) - 9 * 365 * 86400;
        for (quint32 kind : kinds) {
            TrainingResult& result = reply.itemList.emplaceBack();
            result.traintype = kind;
            // The minute is the number of results so far, 9:01 for the first, so each one is newer
            // than the one before it.
            result.createtime = onDay(4, 30, QTime(9, static_cast<int>(reply.itemList.size())));
        }
        arrive(cmd_peopletrainlist_over, reply, index);
    }
};

TEST_F(TrainingReport, HasABlockForEachKindNewestFirst) {
    open(7);
    EXPECT_EQ(lastRequest().Sign, 0);
    // Ten kinds but nine titles: 1005 gets no block. The others appear in reverse, as the last one
    // is the newest.
    answer(lastRequest().TcpIndex, 45, {1001, 1002, 1003, 1004, 1005, 1011, 1012, 1013, 1014, 1021});
    EXPECT_EQ(head(), "姓名：<b>李明轩性别：男年龄：9岁训练日期：2039 - 04 - 30");
    EXPECT_EQ(
        titles(),
        "左眼正镜阅读训练 跟随训练 扫视训练 注视训练 后像训练 立体视训练 融合训练 同时视训练 左眼调节训练");

    sent();
    press("PageSet/Container/Item/ThreeBt", view());
    // The old page is cleared as soon as another is asked for, not when its answer arrives.
    EXPECT_EQ(titles(), "");
    answer(lastRequest().TcpIndex, 45, {1004, 1012});
    EXPECT_EQ(sent(), format(u"10191 7 {0} 3 20 0", onDay(4, 30)).toStdString());
    EXPECT_EQ(titles(), "注视训练 立体视训练");

    press("TitleImg/BackBt", view());
    EXPECT_FALSE(view());
}

// The second page for patient 8 is under way when patient 7 is opened. Its late answer may fill
// neither head nor blocks, and saving finds no data until the right answer has come.
TEST_F(TrainingReport, IsEmptyUntilItsOwnAnswerComes) {
    open(8);
    answer(lastRequest().TcpIndex, 45, {1004});
    press("PageSet/Container/Item/NextPageBt", view());
    quint16 late = lastRequest().TcpIndex;
    open(7);
    answer(late, 45, {1012});
    EXPECT_EQ(head() + titles(), "");
    EXPECT_FALSE(shows("PageSet", view()));
    press("SaveBtn", view());
    EXPECT_EQ(dialog(), "没有训练数据，请搜索出训练数据再试！！");

    answer(lastRequest().TcpIndex, 0, {}, {});
    EXPECT_EQ(textAt("topTitle/tx_sex", view()), "性别：女");
    EXPECT_TRUE(shows("NoFind", view()));
    savePicture(u"records/day-empty"_s);
}

}  // namespace
