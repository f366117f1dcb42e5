/*
 * Checks which record belongs to which game, and how records turn into JSON and back.
 * readGameParam and readCheckResult choose by the type of the game, readLiveState by type and id,
 * and each of them returns the base record where a game has none of its own. fill puts values into
 * an empty record, so that a round trip through the text has something to lose. The last tests pin
 * down the exact text, and the answer to text that doesn't fit.
 */
#include <gmock/gmock.h>

#include "core/records/json.h"
#include "device/records/checkstates.h"
#include "device/records/gamerecords.h"
#include "device/records/trainingstates.h"
#include "net/filled.h"
#include "patients/gametypes.h"

namespace {

QString nameOf(const Record& record) { return QString::fromLatin1(record.recordType().name()); }

// The readers return a shared base type, so the name of the actual record is what tells the
// choice. Type 0 stands for one that isn't known and gets the base records.
TEST(GameRecords, EachGameTypeHasItsOwn) {
    struct Case {
        quint32 type;
        const char *param, *result;
    };
    const char *baseParam = "SubGameBaseCheckParam", *baseResult = "SubGameCheckSaveBaseData";
    for (auto [type, param, result] : {
             Case{1001, "SubGameAdjustTrainingParam", baseResult},
             Case{1003, "SubGameExamTrainingParam", baseResult},
             Case{1005, baseParam, baseResult},
             Case{1021, "SubGamePNReadingTrainingParam", baseResult},
             Case{2000, "SubGameAdjustPreCheckParam", "SubGameAdjustCheckSaveData"},
             Case{2003, baseParam, "SubGameBCCCheckSaveData"},
             Case{2004, "SubGameNRAPRACheckParam", "SubGameNRAPRANewCheckSaveData"},
             Case{2005, "SubGameAdjustCheckParam", "SubGameAdjustCheckSaveData"},
             Case{2007, baseParam, "SubGameSimultaneousCheckSaveData"},
             Case{2013, "SubGameTitmusCheckParam", "SubGameTitmusCheckSaveData"},
             Case{2014, baseParam, baseResult},
             Case{0, baseParam, baseResult},
         }) {
        SCOPED_TRACE(type);
        EXPECT_EQ(nameOf(*readGameParam(type, u"{}"_s)), QLatin1StringView(param));
        EXPECT_EQ(nameOf(*readCheckResult(type, u"{}"_s)), QLatin1StringView(result));
    }
}

TEST(GameRecords, EachGameHasItsOwnLiveState) {
    struct Case {
        quint32 type, id;
        const char* state;
        // False where the id isn't known for a type of game that tells its games apart: then the
        // text isn't read at all.
        bool isRead = true;
    };
    for (auto [type, id, name, isRead] : {
             Case{1001, 0, "SubGameSysAdjustTrainingData"},
             Case{1001, 5, "SubGameSysBaseData", false},
             Case{1001, 8, "SubGameSysAdjustMulETrainingData"},
             Case{1001, 9, "SubGameSysAdjustMulETrainingData"},
             Case{1002, 1003, "SubGameSysScanDocotorData"},
             Case{1003, 2002, "SubGameSysVariableData"},
             Case{1003, 1, "SubGameSysBaseData", false},
             Case{1004, 77, "SubGameSysStereoData"},
             Case{1014, 14002, "SubGameEyeFollowData"},
             Case{1014, 14003, "SubGameSysBaseData", false},
             Case{2003, 0, "SubGameSysBCCCheckData"},
             Case{2012, 3, "SubGameSysSensitivityCheckData"},
             Case{2014, 0, "SubGameSysBaseData"},
         }) {
        SCOPED_TRACE(format(u"{0} {1}", type, id).toStdString());
        // The text names another game than the arguments do. A record that is read takes 4711 and
        // 1 from it; one that isn't read keeps the id and type that were asked for. So 2014 and
        // 1003 with id 1 both give the base record, but with different contents.
        auto state = readLiveState(type, id, u"{\"gameid\":4711,\"GameType\":1}"_s);
        EXPECT_EQ(nameOf(*state), QLatin1StringView(name));
        EXPECT_EQ(state->GameID, isRead ? 4711 : id);
        EXPECT_EQ(state->GameType, isRead ? 1 : type);
    }
}

TEST(GameRecords, EveryRecordReadsBackAsWritten) {
    int count = 0;
    // Fills the record it is given, writes it, and lets read make a new one from the text. The two
    // texts must be equal, so a field that is written but not read back is noticed.
    auto expectSame = [&](std::shared_ptr<Record> empty, auto read) {
        SCOPED_TRACE(empty->recordType().name());
        fill(*empty);
        QByteArray text = toJsonText(*empty);
        EXPECT_EQ(toJsonText(*read(QString::fromUtf8(text))).toStdString(), text.toStdString());
        ++count;
    };
    for (const GameType& game : gameTypes()) {
        quint32 type = game.type;
        expectSame(readGameParam(type, u"{}"_s),
                   [&](const QString& text) { return readGameParam(type, text); });
        expectSame(readCheckResult(type, u"{}"_s),
                   [&](const QString& text) { return readCheckResult(type, text); });
        // A type with training games of its own has a live state for each id. The loop below takes
        // those, and this one the types for which id 0 will do.
        if (std::ranges::count(trainingGames(), type, &TrainingGame::type)) continue;
        expectSame(readLiveState(type, 0, u"{}"_s),
                   [&](const QString& text) { return readLiveState(type, 0, text); });
    }
    for (const TrainingGame& game : trainingGames())
        expectSame(readLiveState(game.type, game.id, u"{}"_s),
                   [&](const QString& text) { return readLiveState(game.type, game.id, text); });
    // Guards against tables that are empty or nearly so, with which the loops would pass without
    // checking much.
    EXPECT_GT(count, 80);
}

TEST(GameRecords, TextsAreCompactAndNamesExact) {
    SubGameExamTrainingParam param, next;
    // Both items get the same values, so their signs can differ only because each call makes a new
    // one.
    for (auto* item : {&param, &next}) item->setCommon(1, 1003, 0, 70000, 60, 0, 1, 0, 2);
    EXPECT_EQ(param.RandOnlyOneSign.size(), 36);
    EXPECT_NE(param.RandOnlyOneSign, next.RandOnlyOneSign);
    // A fixed sign makes the text below predictable.
    param.RandOnlyOneSign = u"s"_s;
    param.set(1, 2, 3, 4, 5, QString(), u"3"_s, 6, 7, 8);
    // GameTotalSecond has 16 bits: 70000 - 65536 = 4464. A null text is written as "", and the
    // fields keep this order.
    EXPECT_EQ(
        toJsonText(param),
        R"({"PeopleId":1,"GameType":1003,"GameId":0,"GameTotalSecond":4464,"Pupillarydis":60,)"
        R"("Keyboardcontrol":0,"Voicecontrol":1,"IsWatchDemo":0,"VoiceTipSpeed":2,"RandOnlyOneSign":"s",)"
        R"("Fucou":1,"Divide":2,"isNear":3,"ESize":4,"ExamRH":5,"LevelPos":"","VerticalPos":"3",)"
        R"("SightingMarkType":6,"Speed":7,"Fusiontraintype":8})");
    // The cast relies on the choice by type that is checked above. Names must match in case, so
    // peopleid leaves PeopleId at 0, and an unknown name such as Foo is ignored.
    auto read = std::static_pointer_cast<SubGameWatchTrainingParam>(
        readGameParam(GAME_TYPE_ENUM::WATCH_TRAIN, u"{\"PicSize\":3,\"peopleid\":9,\"Foo\":1}"_s));
    EXPECT_EQ(read->PicSize, 3u);
    EXPECT_EQ(read->PeopleId, 0u);
}

// No text at all gives a null pointer, whereas bad text throws: a cut object, a list, a number,
// and values of the wrong kind for a number. A caller has to handle both.
TEST(GameRecords, AnythingElseIsNoRecord) {
    EXPECT_FALSE(readGameParam(1001, {}));
    for (auto text : {u"{"_s, u"[]"_s, u"7"_s, u"{\"PeopleId\":\"x\"}"_s, u"{\"PeopleId\":[1]}"_s})
        EXPECT_THROW(readGameParam(1001, text), std::invalid_argument);
}

}  // namespace
