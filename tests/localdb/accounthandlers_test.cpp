/*
 * Sends the requests about an operator's account to the offline handlers: login, registration,
 * password, profile, print settings, bound devices and the list of games. The Offline fixture runs
 * them as operator 7, "kim", whose password is "pw". A change is checked by asking again or by
 * counting rows, because the reply alone doesn't show what was stored. Some tests add a second
 * operator or break a table on purpose, to see that a change stays with its owner or is undone.
 */
#include "localdb/offline.h"
#include "net/messages/account.h"
#include "net/messages/patients.h"
#include "patients/trainparamunit.h"
#include "platform/clock.h"

namespace {

struct Account : Offline {
    // What a login as this account gives: the operator's id, or the refusal.
    QString login(const QString& account, const QString& password) {
        auto replies = ask<REQ_cmd_login_req>(account, password, u"{}"_s);
        // Leaves early unless there is exactly one reply, so that replies[0] below exists.
        if (replies.size() != 1) return u"no reply"_s;
        // as() gives null for a reply of another model, so a reply that isn't the refusal is read
        // as the success.
        if (auto* refusal = replies[0].as<Model_cmd_login_fialed>()) return refusal->szDescribe;
        return QString::number(replies[0].as<Model_cmd_login_scuess>()->userid);
    }
    // An operator is spread over two tables: kd_users has the account and password, kd_users_msg
    // the phone number and the state, where 0 is in service and 1 has left. The statements aren't
    // awaited; the test relies on the database running them before the requests that follow.
    void addOperator(int id, const QString& account, const QString& phone, int userstat) {
        database.ExecuteAsync(u"INSERT INTO kd_users (userid, account, password) VALUES (?,?,'pw')"_s, id,
                              account);
        database.ExecuteAsync(u"INSERT INTO kd_users_msg (userid, telphone, userstat) VALUES (?,?,?)"_s, id,
                              phone, userstat);
    }
};

TEST_F(Account, OnlyTheRightPasswordOfAnOperatorInServiceLogsIn) {
    addOperator(3, u"old"_s, u"13800000007"_s, 1);  // left, and the phone number went to operator 7
    addOperator(8, u"lee"_s, u"13800000008"_s, 0);
    // An operator who has left gets the same text as an account that doesn't exist; the other text
    // is for a known account with a wrong password.
    const QString unknown = u"您的帐号不存在，请查证后再次尝试登录！"_s;
    const QString wrong = u"您的密码输入有误，请查证后再次尝试登录！"_s;
    // The phone number belongs to operators 3 and 7, and must lead to 7, who is in service.
    // Account and password are compared with their case, and SQL typed as an account is just an
    // unknown name.
    const QString cases[][3] = {
        {u"kim"_s, u"pw"_s, u"7"_s},
        {u"13800000007"_s, u"pw"_s, u"7"_s},
        {u"lee"_s, u"pw"_s, u"8"_s},
        {u"kim"_s, u"PW"_s, wrong},
        {u"kim"_s, u""_s, wrong},
        {u"old"_s, u"pw"_s, unknown},
        {u"Kim"_s, u"pw"_s, unknown},
        {u""_s, u"pw"_s, unknown},
        {u"' OR 1=1 --"_s, u"pw"_s, unknown},
    };
    for (const auto& [account, password, expected] : cases)
        EXPECT_EQ(login(account, password), expected) << account.toStdString();
    // The first three cases log in and leave a row each; the six refusals leave none.
    EXPECT_EQ(count(u"kd_loginlog"_s), 3);
}

TEST_F(Account, ALoginTellsWhatTheOperatorHasSet) {
    // With a fixed clock the time of the login can be compared to the second.
    Clock::set([] { return QDateTime::fromSecsSinceEpoch(1'700'000'000); });
    auto user = askFor<Model_cmd_login_scuess, REQ_cmd_login_req>(u"13800000007"_s, u"pw"_s, u"{}"_s);
    EXPECT_EQ(user.account, u"kim"_s);
    EXPECT_EQ(user.password, u"pw"_s);
    EXPECT_EQ(user.realname, u"金"_s);
    EXPECT_EQ(user.logintime, 1'700'000'000u);
    EXPECT_EQ(user.lastloginip, u"127.0.0.1"_s);
    // The fixture's rows don't set these columns, so the values up to is_nearfarcheck are those of
    // an operator who has changed nothing.
    EXPECT_EQ(user.voicecontrol, 1u);
    EXPECT_EQ(user.keyboardcontrol, 1u);
    EXPECT_EQ(user.voiceTipSpeed, 2u);
    EXPECT_EQ(user.fuzzypoint, 2u);
    EXPECT_EQ(user.is_nearfarcheck, 1u);

    // The three values are voice control, keyboard control and speed of the voice tips. The second
    // login shows that they were stored and not just echoed.
    auto control = askFor<Model_cmd_peoplechangecontrol_suc, REQ_cmd_peoplechangecontrol_req>(0, 1, 0);
    EXPECT_EQ(control.userid, 7u);
    EXPECT_EQ(control.Keyboardcontrol, 1u);
    user = askFor<Model_cmd_login_scuess, REQ_cmd_login_req>(u"kim"_s, u"pw"_s, u"{}"_s);
    EXPECT_EQ(user.voicecontrol, 0u);
    EXPECT_EQ(user.voiceTipSpeed, 0u);
}

TEST_F(Account, RegistersAnAccountWholeOrNotAtAll) {
    // Gives the refusal's number: 1 when the phone number is taken, even if the account is too,
    // and 2 when it's just the account.
    auto refusal = [&](const QString& account, const QString& phone) {
        return askFor<Model_cmd_register_err, REQ_cmd_register_req>(account, u"李"_s, u"secret"_s, phone)
            .szDescribe;
    };
    EXPECT_EQ(refusal(u"kim"_s, u"13800000007"_s), 1u);
    EXPECT_EQ(refusal(u"kim"_s, u"13800000009"_s), 2u);

    // Without its second table a registration fails halfway. There must be no reply then, and
    // kd_users must still have its one row. scalar() is used here because it waits for the
    // statement.
    scalar<int>(u"ALTER TABLE kd_users_msg RENAME TO elsewhere"_s);
    auto add = [&] {
        return ask<REQ_cmd_register_req>(u"lee"_s, u"李"_s, u"secret"_s, u"13800000009"_s).size();
    };
    EXPECT_EQ(add(), 0);
    scalar<int>(u"ALTER TABLE elsewhere RENAME TO kd_users_msg"_s);
    EXPECT_EQ(count(u"kd_users"_s), 1);
    EXPECT_EQ(add(), 1);
    // The new operator gets 8, the number after 7, so the failed try has used up none.
    EXPECT_EQ(login(u"lee"_s, u"secret"_s), u"8"_s);
}

TEST_F(Account, APasswordChangesWithTheOldOne) {
    // The new password comes first in the request, then the old one. "Pw" differs from "pw" just
    // in case and is refused with 1, after which the old password still has to work.
    EXPECT_EQ((askFor<Model_cmd_updateuserpwd_err, REQ_cmd_updateuserpwd_req>(u"new"_s, u"Pw"_s).szDescribe),
              1u);
    EXPECT_EQ(login(u"kim"_s, u"pw"_s), u"7"_s);
    // There is nothing to read in the reply, but askFor still checks that exactly one came.
    askFor<EmptyModel, REQ_cmd_updateuserpwd_req>(u"new"_s, u"pw"_s);
    EXPECT_EQ(login(u"kim"_s, u"new"_s), u"7"_s);
}

TEST_F(Account, NoSecretReachesTheLog) {
    // Takes away what was logged up to here, so that the check below sees the log of these four
    // requests.
    takeLog();
    login(u"kim"_s, u"pa55"_s);
    ask<REQ_cmd_telphonecode_req>(u"13800000007"_s);
    ask<REQ_cmd_changepwd_req>(u"pa55"_s);
    ask<REQ_cmd_userinfo_req>();
    QString log = takeLog().join(u'\n');
    EXPECT_FALSE(log.contains(u"pa55")) << log.toStdString();
    EXPECT_FALSE(log.contains(u"270519")) << log.toStdString();
}

TEST_F(Account, ChangesTheProfileOfWhoAsks) {
    // The second operator is there to show a change that reaches more rows than that of the asker.
    addOperator(8, u"lee"_s, u"13800000008"_s, 0);
    ask<REQ_cmd_updateusername_req>(u"金医生"_s);
    ask<REQ_cmd_updateuserface_req>(4);
    ask<REQ_cmd_updateusertel_req>(u"13900000007"_s);
    auto user = askFor<Model_cmd_userinfo_suc, REQ_cmd_userinfo_req>();
    EXPECT_EQ(user.realname, u"金医生"_s);
    EXPECT_EQ(user.faceid, 4u);
    EXPECT_EQ(user.telphone, u"13900000007"_s);

    auto print = askFor<Model_cmd_userprintarg_suc, REQ_cmd_userprintarg_req>();
    EXPECT_EQ(print.printfontsize, 15u);
    // The third value is the font size, which was 15 until now; the first two are switches, and
    // isSuggest is read back as 0.
    EXPECT_EQ(ask<REQ_cmd_userprintargchange_req>(0, 0, 18).size(), 1);
    print = askFor<Model_cmd_userprintarg_suc, REQ_cmd_userprintarg_req>();
    EXPECT_EQ(print.isSuggest, 0u);
    EXPECT_EQ(print.printfontsize, 18u);
    // Both changes belong on the row of operator 7, which makes one row; had either reached
    // operator 8 too, the count would be 2.
    EXPECT_EQ(count(u"kd_users_msg WHERE faceid = 4 OR printfontsize = 18"_s), 1);
}

TEST_F(Account, BindsADeviceOnce) {
    // Requests name a device by its mac, while the relation stores its apparatusid, here 5.
    database.ExecuteAsync(u"INSERT INTO kd_apparatus (apparatusid, mac) VALUES (5, 'aa:bb')"_s);
    // Binding again is answered like the first time but must not add a second row. Unbinding below
    // is repeated in the same way.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(ask<REQ_cmd_userapparatus_req>(u"1"_s, u"aa:bb"_s).size(), 1);
    EXPECT_EQ(count(u"kd_apparatusrelation WHERE userid = 7 AND apparatusid = 5"_s), 1);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(ask<REQ_cmd_userapparatusdel_req>(u"1"_s, u"aa:bb"_s).size(), 1);
    EXPECT_EQ(count(u"kd_apparatusrelation"_s), 0);
}

TEST_F(Account, ListsAGameForEveryKindOfTraining) {
    auto games = askFor<Model_cmd_gameinfo_over, REQ_cmd_gameinfo_req>();
    EXPECT_EQ(games.totalnum, games.itemList.size());
    QMap<Int32, QStringList> names;
    for (const auto& game : games.itemList) names[game.type] += game.gamename;
    // A kind added to trainKinds() without a game in the database fails here, and the message
    // tells its number.
    for (const TrainKind& training : trainKinds())
        EXPECT_FALSE(names[training.kind].isEmpty()) << training.kind;
    // Index 1 is the second game of kind 1, so this also pins the order in which the games are
    // listed.
    EXPECT_EQ(names[1].value(1), u"老鼠吃饼干"_s);
}

}  // namespace
