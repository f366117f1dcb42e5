/*
 * Checks how records declared by macros are written as JSON and read back, and in which order
 * their fields go over the wire. Everything adds fields of many kinds to those of Base, among them
 * a nested record and lists. The tests fill such a record or read foreign JSON into it, then
 * compare the text, the fields or the names of the wire order.
 */
#include "core/records/record.h"

#include <gtest/gtest.h>

#include "core/records/json.h"
#include "platform/text.h"

namespace {

RECORD(Point, Record, (SInt32, x, y));

RECORD(Base, Record, (Int16, first), (Secret, password));

// wireMoves puts late right behind text on the wire, while JSON keeps it beside number as
// declared.
struct Everything : Base {
    FIELDS(Everything, Base, (Int32, number, late), (String32, text), (Unsent<Int32>, local), (bool, yes),
           (double, real), (Point, place), (QList<Point>, path), (QList<QString>, words))
    static constexpr WireMove wireMoves[] = {{"late", "text"}};
};

TEST(Record, JsonHasTheFieldsInTheirOrderBaseFirst) {
    Everything record;
    record.first = 7;
    record.password = u"hidden"_s;
    // Takes only the fields declared in Everything, so those of Base are set before. 4294967295 is
    // the largest unsigned 32-bit number.
    record.set(4294967295u, 2u, u"近用\"视力"_s, 3u, true, 0.5, Point(), QList<Point>(2),
               QList<QString>{u"a"_s});
    record.place.set(-1, 2);
    QByteArray json =
        R"({"first":7,"number":4294967295,"late":2,"text":"近用\"视力","local":3,"yes":true,"real":0.5,)"
        R"("place":{"x":-1,"y":2},"path":[{"x":0,"y":0},{"x":0,"y":0}],"words":["a"]})";
    // The password is left out, but local is written: Unsent keeps a field off the wire, not out
    // of JSON.
    EXPECT_EQ(toJsonText(record, JsonFields::WithoutSecrets), json);

    Everything copy;
    ASSERT_TRUE(fromJsonText(copy, toJsonText(record)));
    EXPECT_EQ(toJsonText(copy), toJsonText(record));
}

TEST(Record, ReadsForeignJsonAsFarAsItGoes) {
    Everything record;
    record.late = 9;
    // Names match in either case, "12" counts as a number and 1 as true. The null leaves late at
    // 9.
    EXPECT_TRUE(fromJsonText(record, R"({"NUMBER":"12","unknown":[1],"Text":null,"yes":1,"late":null})"));
    EXPECT_EQ(record.number, 12u);
    EXPECT_EQ(record.late, 9u);
    EXPECT_TRUE(record.yes);
    // The wrong path makes the result false, yet real behind it is still read.
    EXPECT_FALSE(fromJsonText(record, R"({"path":3,"real":"2.5"})"));
    EXPECT_EQ(record.real, 2.5);
    EXPECT_FALSE(fromJsonText(record, "{\"number\":"));
    // 4294967296 is one more than the field holds; a refused number leaves the old 12.
    for (auto tooWide : {R"({"number":4294967296})", R"({"number":-1})", R"({"number":"1e10"})"})
        EXPECT_FALSE(fromJsonText(record, tooWide)) << tooWide;
    EXPECT_EQ(record.number, 12u);
}

TEST(Record, ATextFieldTakesNoListAndNoObject) {
    Everything record;
    for (QByteArray value : {"2.5", "true", "7"}) {
        EXPECT_TRUE(fromJsonText(record, "{\"text\":" + value + '}'));
        EXPECT_EQ(record.text.toLatin1(), value);
    }
    // Reading must end in a plain false even at 100000 levels, where one call per level could
    // exhaust the stack.
    const QByteArray nested = QByteArray(100'000, '[') + QByteArray(100'000, ']');
    for (const QByteArray& value : {QByteArray("{\"a\":1}"), QByteArray("[1]"), nested})
        EXPECT_FALSE(fromJsonText(record, "{\"text\":" + value + ",\"more\":1}"));
    EXPECT_EQ(record.text.toLatin1(), "7");
    // Within a string the same brackets are mere text, also behind an escaped quote.
    EXPECT_TRUE(fromJsonText(record, "{\"text\":\"\\\"" + nested + "\"}"));
}

TEST(Record, WireOrderMovesFieldsAndLeavesOutLocalOnes) {
    QStringList names;
    for (const Field& field : Everything::staticType()->wire()) names += QString::fromLatin1(field.name);
    EXPECT_EQ(names.join(u' ').toStdString(), "first password number text late yes real place path words");
}

}  // namespace
