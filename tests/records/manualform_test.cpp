// Which entry of a manual record stands in which cell.

#include "records/manualform.h"

#include "core/gametool.h"
#include "patients/manualtests.h"
#include "platform/clock.h"
#include "platform/text.h"
#include "support/records.h"
#include "support/support.h"

namespace {

std::string filledCells(const Model_cmd_manualentryt_idsuc& record) {
    // Lists node=text in the form's order and leaves out empty cells. The birthday is skipped
    // because it reads "-" even in an empty record.
    QStringList filled;
    for (const FormGroup& group : manualForm(record))
        for (const FormCell& cell : group.cells)
            if (!cell.text.isEmpty() && cell.node != u"tx_birthday") filled += cell.node + u'=' + cell.text;
    return filled.join(u' ').toStdString();
}

TEST(ManualForm, SplitsTheEntriesOfEachTest) {
    // Fields of a record, the cells they fill and the number of errors logged. Parts are split at
    // semicolons and keep their places: in "1;;3;4;" the second eye stays empty, the third gets 3
    // and the 4 has no cell. bccarg is shown whole, semicolons included. The five parts for
    // worth4arg fill no cell and cost one error, but the entry next to it is still shown.
    const std::tuple<const char*, const char*, int> cases[] = {
        {"lrighteye=a llefteye=b jrighteye=c jlefteye=d rds=e lquguang=f",
         "tx_nude_right=a tx_cav_right=c tx_Rds=e tx_nude_left=b tx_cav_left=d tx_Lquguang=f", 0},
        {"amparg=1;;3;4; dlparg=;;", "tx_AMP_OD=1 tx_AMP_OU=3", 0},
        {"bccarg=a;b; npcarg=8", "tx_BBC=a;b; tx_NPC=8", 0},
        {"worth4arg=1;2;3;4;5 nrapraarg=a;b", "tx_NPA=a tx_PRA=b", 1},
    };
    for (auto [fields, expected, errors] : cases) {
        Model_cmd_manualentryt_idsuc record;
        fillIn(record, QString::fromUtf8(fields));
        EXPECT_EQ(filledCells(record), expected);
        EXPECT_EQ(takeLog().filter(u"SetContentToText Error"_s).size(), errors) << fields;
    }
}

TEST(ManualForm, HasNoBirthdayWhereNoneIsStored) {
    Model_cmd_manualentryt_idsuc record;
    // Builds the form anew on each call, as it catches the record by reference and the birthday
    // changes in between.
    auto birthday = [&] { return manualForm(record)[0].cells[2].text.toStdString(); };
    EXPECT_EQ(birthday(), "-");
    // One day after the epoch, which keeps the smallest real date apart from the 0 that means
    // none.
    record.birthday = 86400;
    EXPECT_EQ(birthday(), "1970年01月02日");
    record.birthday = Tool::GetSecondByDateTime(Clock::now().addDays(1));  // no age, either
    EXPECT_EQ(birthday(), "-");
}

TEST(ManualForm, ShowsEachEntryUnderTheLabelThatItWasTypedAt) {
    Model_cmd_manualentryt_idsuc record;
    for (const ManualTest& test : manualTests()) {
        QStringList texts;
        // Each entry is given its own title and label as its text, without spaces. A cell filled
        // from the wrong place then names another label and fails below.
        for (const ManualEntry& entry : test.entries) texts += QString(test.title + entry.label).remove(u' ');
        test.store(record, texts);
    }
    int cells = 0;
    // The first three groups hold no entries of these tests.
    for (const FormGroup& group : manualForm(record).mid(3))
        for (const FormCell& cell : group.cells) {
            EXPECT_TRUE(cell.text.startsWith(QString(group.title + cell.label).remove(u' ')));
            ++cells;
        }
    // Without this count the loop would also pass if cells, or whole groups, were gone from the
    // form.
    EXPECT_EQ(cells, 43);
}

}  // namespace
