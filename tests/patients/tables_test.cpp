#include <gtest/gtest.h>

#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "patients/optiontables.h"
#include "patients/patients.h"
#include "support/support.h"

namespace {

TEST(TrainingParametersData, KeepsNothingOfTheChoiceBefore) {
    TrainingParametersData choice;
    choice.Paraser(uR"({"CurPDParameter": 7, "CurGrassLeftParameter": 2})"_s);
    choice.Paraser(uR"({"CurGrassLeftParameter": -1})"_s);
    EXPECT_EQ(choice.CurPDParameter, 0);
    EXPECT_EQ(choice.CurGrassLeftParameter, -1);
}

TEST(Lens, TextsBecomeWordsAndPowers) {
    struct {
        QString lens;
        quint32 word;
        QString power;
    } cases[] = {
        {u"+1.00"_s, 272, u"1.00"_s},
        {u"-2.5"_s, 1872, u"-2.50"_s},
        {u"0"_s, 16, u"0.00"_s},
        {u"空"_s, 16, u"0.00"_s},
        {u"-1.25D"_s, 1712, u"-1.25"_s},
        {u"+2.0"_s, 528, u"2.00"_s},
        {u"+0.25d"_s, 368, u"0.25"_s},
        {u"-2.25"_s, 16 + 9 * 32 + 3 * 512, u"-2.25"_s},  // -3 and +0.75, not -2 and -0.25
        {u"黑"_s, 5648, u"黑"_s},
        {u"遮挡"_s, 5648, u"黑"_s},
        {u"右红左蓝"_s, 5648, u"黑"_s},
    };
    for (const auto& [lens, word, power] : cases) {
        EXPECT_EQ(SubGameConfig::GetGlassIndexInt(lens), word) << lens.toStdString();
        EXPECT_EQ(SubGameConfig::GetGlassDegree(word), power) << lens.toStdString();
    }
    EXPECT_TRUE(takeLog().isEmpty());

    // Every lens that a plan can ask for is on the wheels.
    for (const QString& lens :
         GameConfig::ADJUST_POSITION_GLASS_LIST + GameConfig::ADJUST_NEGATIVE_GLASS_LIST +
             GameConfig::READ_POSITION_GLASS_LIST + GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE)
        EXPECT_EQ(SubGameConfig::GetGlassDegree(SubGameConfig::GetGlassIndexInt(lens)).toDouble(),
                  lens.toDouble());
}

TEST(Lens, WhatIsOnNoWheelIsAnError) {
    for (const QString& lens : {u"未知"_s, u""_s, u"+40"_s, u"nan"_s, u"0.1"_s}) {
        EXPECT_EQ(SubGameConfig::GetGlassIndexInt(lens), 0u);
        EXPECT_EQ(takeLog(), (QStringList{u"[Error]GetGlassIndexTuple Error.degree:"_s + lens,
                                          u"[Error]GetGlassIndexInt gIndex:4294967295,dIndex:4294967295"_s}));
    }
    EXPECT_EQ(SubGameConfig::GetGlassDegree(3), u"0.00"_s);  // of an old record
    EXPECT_EQ(takeLog().size(), 2);
    EXPECT_EQ(SubGameConfig::GetGlassDegree(16 + 15 * 512), u"7696"_s);
    EXPECT_EQ(SubGameConfig::GetGlassDegree(16 + 12 * 32), u"400"_s);
    EXPECT_EQ(takeLog().size(), 2);
    EXPECT_EQ(SubGameConfig::GetGlassDegree(16 + 10 * 512 + 32), u"-0.25"_s);  // a filter has no power
}

TEST(Lens, OfAnOldRecordHasAnArrowWhereItIsLow) {
    EXPECT_EQ(SubGameConfig::GetNRAContent(17, true), u"+1.50D↓"_s);
    EXPECT_EQ(SubGameConfig::GetNRAContent(17, false), u"+1.50D"_s);
    EXPECT_EQ(SubGameConfig::GetNRAContent(19, true), u"+2.00D"_s);
    EXPECT_EQ(SubGameConfig::GetPRAContent(18, true), u"-1.75D↓"_s);
    EXPECT_EQ(SubGameConfig::GetPRAContent(23, true), u">-3.00D"_s);
    for (quint32 none : {24, 999}) EXPECT_EQ(SubGameConfig::GetPRAContent(none, true), u"-"_s);
}

TEST(GameTypes, NamesAndHelp) {
    EXPECT_EQ(SubGameConfig::GetGameTypeName(2010), u"近融合(VA)"_s);
    EXPECT_EQ(SubGameConfig::GetGameTypeName(1011), u"AFTERIMAGE_TRAIN"_s);
    EXPECT_EQ(SubGameConfig::GetGameTypeName(9999), u"NONE"_s);
    EXPECT_EQ(SubGameConfig::GetGameTypeName(7), u"7"_s);

    auto help = SubGameConfig::GetDescribeStrs;
    QString common = help(1005, 0, 0);
    struct {
        quint32 type, game, sort;
        QString part;
    } cases[] = {
        {1001, 5, 0, common},
        {1001, 6, 0, u"依次回答E视标"_s},
        {1002, 1003, 0, u"白框"_s},
        {1002, 1, 0, common},
        {1003, 2002, 0, u"变成两个"_s},
        {1003, 2002, 2, u"向右移动图像"_s},
        {1014, 14001, 0, u"移动物体"_s},
        {1014, 14002, 0, u"正确连线"_s},
        {2011, 0, 0, u"3、图形"_s},
        {2011, 0, 1, u"向上确定答案"_s},
        {2011, 0, 2, u"E字开口"_s},
        {2010, 0, 9, u"2、当您看到"_s},
        {2014, 0, 0, common},
    };
    for (const auto& [type, game, sort, part] : cases)
        EXPECT_TRUE(help(type, game, sort).contains(part)) << type << ' ' << game << ' ' << sort;
    UserManager::Fuzzypoint = 7;
    EXPECT_TRUE(help(2010, 0, 0).contains(u"恢复点"_s));
}

TEST(GameConfig, Lists) {
    EXPECT_EQ(GameConfig::GetVisionCardStr_New(12), u"0.01"_s);
    EXPECT_EQ(GameConfig::GetVisionCardStr_New(13), u"未知"_s);
    EXPECT_EQ(GameConfig::GetVisionCardStr(-1), u"未知"_s);
    EXPECT_EQ(GameConfig::PD_LIST[3] + GameConfig::PD_LIST[26], u"1.5mm13mm"_s);
    EXPECT_EQ(GameConfig::JAW_SUPPORT_LIST.last(), u"40mm"_s);
    QMap<int, quint32> order;
    for (auto [type, place] : GameConfig::CHECK_SORT.asKeyValueRange()) order[place] = type;
    EXPECT_EQ(order.values(),
              (QList<quint32>{2001, 2007, 2008, 2009, 2010, 2011, 2012, 2013, 2002, 2003, 2004, 2006, 2005}));
}

TEST(PlanItem, Texts) {
    struct {
        quint32 code, eye;
        QString name, eyeName, parameters, size;
    } cases[] = {
        {11, 0, u"调节训练(左眼)"_s, u"左眼"_s, u"+1.00D/-1.50D"_s, u"0.12/0.03"_s},
        {12, 1, u"调节训练(右眼)"_s, u"右眼"_s, u"+2.0D/-2.5D"_s, u"0.12/0.03"_s},
        {13, 2, u"调节训练(双眼)"_s, u"双眼"_s, u"L:+1.00D/-1.50D\nR:+2.0D/-2.5D"_s, u"0.12/0.03"_s},
        {23, 2, u"同时视训练(交替抑制)"_s, u"交替抑制"_s, u"-"_s, u"未知"_s},
        {32, 0, u"融合训练(集合)"_s, u"近融合"_s, u"集合"_s, u"未知"_s},
        {34, 1, u"融合训练"_s, u"远融合"_s, u"集合"_s, u"未知"_s},
        {42, 1, u"立体视训练"_s, u"远立体"_s, u"-"_s, u"-"_s},
        {111, 0, u"后像训练(左眼)"_s, u"左眼后像"_s, u"旁黄斑注视"_s, u"-"_s},
        {121, 0, u"注视训练"_s, u"注视训练"_s, u"-"_s, u"0.12"_s},
        {212, 1, u"镜片阅读训练(左眼负镜)"_s, u"左眼负镜镜片阅读"_s, u"-1.5D"_s, u"0.12"_s},
        {214, 9, u"镜片阅读训练(右眼负镜)"_s, u"未知"_s, u"-2.5D"_s, u"0.12"_s},
    };
    for (const auto& [code, eye, name, eyeName, parameters, size] : cases) {
        PlanItem item = planItem(code);
        item.eyeNMT = eye;
        item.lefteyepositive = 1;
        item.lefteyenegative = 2;
        item.righteyepositive = 3;
        item.righteyenegative = 4;
        item.ppicsize = 9;
        item.npicsize = 11;
        item.fusiontype = 1;
        auto unit = trainKind(code)->make(item);
        EXPECT_EQ(unit->GetTrainKindName(), name);
        EXPECT_EQ(unit->GetEyeNMTName(), eyeName);
        EXPECT_EQ(unit->GetParamStr(), parameters);
        EXPECT_EQ(unit->GetPicSizeStr(), size);
    }

    std::pair<quint32, QString> names[] = {
        {12, u"右眼调节训练"_s},   {10, u"双眼调节训练"_s},      {23, u"交替抑制训练"_s},
        {35, u"远融合集合训练"_s}, {213, u"右眼正镜镜片阅读"_s}, {41, u"立体视训练"_s},
    };
    for (const auto& [code, name] : names) EXPECT_EQ(TrainParamUnit::GetTrainNameByTrainType(code), name);
    EXPECT_EQ(TrainParamUnit::GetTrainKindNameByTrainType(42), u"立体视训练"_s);
    EXPECT_EQ(TrainParamUnit::GetTrainKindNameByTrainType(111), u"未知类型111"_s);
}

// The occluder stands before what isn't trained.
TEST(PlanItem, Lenses) {
    auto lenses = [](auto unit) {
        return QStringList{unit.GetLeftPositiveGlassStr(), unit.GetLeftNegativeGlassStr(),
                           unit.GetRightPositiveGlassStr(), unit.GetRightNegativeGlassStr()}
            .join(u' ');
    };
    EXPECT_EQ(lenses(AdjustParamUnit(planItem(11))), u"+0.5 -0.5 黑 黑"_s);
    EXPECT_EQ(lenses(AdjustParamUnit(planItem(12))), u"黑 黑 +0.5 -0.5"_s);
    EXPECT_EQ(lenses(AdjustParamUnit(planItem(13))), u"+0.5 -0.5 +0.5 -0.5"_s);
    const QStringList reading = {u"+0.5 黑 黑 黑"_s, u"黑 -0.5 黑 黑"_s, u"黑 黑 +0.5 黑"_s,
                                 u"黑 黑 黑 -0.5"_s};
    for (quint32 eye = 0; eye < 4; ++eye) {
        PlanItem item = planItem(211 + eye);
        item.eyeNMT = eye;
        EXPECT_EQ(lenses(ReadParamUnit(item)), reading[eye]);
    }
}

TEST(PlaceMap, NewKeysTakeThePlaceFreedLast) {
    PlaceMap<int, int> map;
    auto keys = [&] {
        QList<int> keys;
        for (const auto& [key, value] : map) keys += key;
        return keys;
    };
    for (int key : {1, 2, 3, 4}) map.insert(key, key);
    map.insert(2, 20);
    map.remove(1);
    map.remove(3);
    map.remove(9);
    EXPECT_EQ(keys(), (QList{2, 4}));
    EXPECT_EQ(map.value(2), 20);
    for (int key : {5, 6, 7}) map.insert(key, key);
    EXPECT_EQ(keys(), (QList{6, 2, 5, 4, 7}));
    map.remove(6);
    map.clear();
    for (int key : {8, 9}) map.insert(key, key);
    EXPECT_EQ(keys(), (QList{8, 9}));
}

}  // namespace
