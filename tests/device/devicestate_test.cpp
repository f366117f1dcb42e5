/*
 * Checks the text for a device's state: a coloured label for three of them, the bare name for
 * NONE, and the number itself, here 77, for a value that has no label.
 */
#include "device/devicestate.h"

#include <gtest/gtest.h>

#include "platform/text.h"

TEST(DeviceUtil, LabelsOfStates) {
    struct {
        DEVICE_STATE state;
        QString label;
    } cases[] = {
        {DEVICE_STATE::GAME_CHECKING, u"<color=#19a70a>工作中</color>"_s},
        {DEVICE_STATE::GAME_PAUSE, u"<color=#fe971e>暂停中</color>"_s},
        {DEVICE_STATE::GAME_CHECK_OVER, u"<color=#1a1a1a>检查结束</color>"_s},
        {DEVICE_STATE::NONE, u"NONE"_s},
        {static_cast<DEVICE_STATE>(77), u"77"_s},
    };
    for (auto& [state, label] : cases) EXPECT_EQ(DeviceUtil::GetBluetoothStateLanguage(state), label);
}
