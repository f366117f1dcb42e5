// 打印 while a report still waits for its record.

#include "net/messages/trainings.h"
#include "patients/checkrecordinfo.h"
#include "records/screens/recordtest.h"
#include "reports/printroad.h"

namespace {

struct PrintButtons : RecordTest {
    PrintButtons()
        : RecordTest({&CheckRecordInfoScreen, &CheckSelfRecordInfoScreen, &UserTrianRecordInfoScreen,
                      &PrinterContentScreen}) {}

    template <class Param>
    static void pressesAtOnce(const Screen& screen, const char* button) {
        sendCommand(screen.open, std::make_shared<Param>());
        press(button, viewOf(screen));
    }
};

TEST_F(PrintButtons, BeginNothingBeforeTheRecordHasCome) {
    pressesAtOnce<CheckRecordInfoViewData>(CheckRecordInfoScreen, "PrintBtn");
    pressesAtOnce<Model_cmd_manualentryt_listsucItem>(CheckSelfRecordInfoScreen, "PrintBt");
    EXPECT_EQ(dialog(), "");

    pressesAtOnce<Model_cmd_peopletraindaylist_sucItem>(UserTrianRecordInfoScreen, "PrintBtn");
    EXPECT_EQ(dialog("group/SureButton"), "请选择打印方式！！");
    press("PrintBtn", viewOf(UserTrianRecordInfoScreen));
    EXPECT_EQ(dialog("group/CancelButton"), "请选择打印方式！！");
    EXPECT_EQ(dialog(), "没有训练数据，请搜索出训练数据再试！！");

    EXPECT_FALSE(viewOf(PrinterContentScreen));
    EXPECT_FALSE(PrintRoad::refuses());
}

}  // namespace
