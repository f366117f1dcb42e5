/*
 * Reads training results from JSON text, turns each into the block that the report shows and
 * compares the block's texts by the name of their node. A case lists only the values it cares
 * about, and the rest keep what a new TrainingResult holds. Only the listed texts must be present,
 * so further texts in a block do not fail a case.
 */
#include "records/trainingrecords.h"

#include <gtest/gtest.h>

#include "core/records/json.h"

namespace {

// Times are seconds shown as minutes, so 100 becomes 1.67, and an accuracy of 0.87235 becomes
// 87.24%, while text that is no number is shown as it came. Lenses are steps of half a dioptre
// counted from 0, so 5 is 3.0D. Wrong answers of kind 1001 are total minus correct, 10 - 6 = 4,
// but 8 - 9 gives 0. In kind 1003, 999 means no value and 1000 means beyond 47, and which of its
// two values are present decides the type.
TEST(TrainingRecords, ReadByTheirKind) {
    // The result is a list of JSON members without the braces, and the texts are pairs of node and
    // text, separated by a bar.
    struct {
        const char *result, *texts;
    } cases[] = {
        {R"("traintype":1012,"sumtime":300,"traintime":600)", "tx_time=5/10(分钟)"},
        {R"("traintype":1013,"sumtime":100,"traintime":90,"correct":41,"wrong":6,"accuracy":"0.87235","score":7)",
         "tx_time=1.67/1.5(分钟)|tx_correct=41|tx_wrong=6|tx_correct_rate=87.24%|tx_score=7"},
        {R"("traintype":1014,"accuracy":"1")", "tx_time=0/0(分钟)|tx_correct_rate=100%"},
        {R"("traintype":1014,"accuracy":"很好","score":3)", "tx_correct_rate=很好|tx_score=3"},
        {R"("traintype":1014,"accuracy":"NaN")", "tx_correct_rate=NaN"},

        {R"("traintype":1001,"eyeNMT":2,"lefteyepositive":0,"righteyepositive":1,"lefteyenegative":2,
            "righteyenegative":3,"POriPicSize":1,"NOriPicSize":5,"picsize":0,"NPicSize":12,"averageperiod":9,
            "Relax":"2.8","Nervous":"3.4","PosCorrectCount":6,"PosTotalCount":10,"PosAccuracy":"0.5",
            "NegCorrectCount":9,"NegTotalCount":8,"NegAccuracy":" ")",
         "tx_title=双眼调节训练|tx_glass_positive=L:+0.5D R:+1.00D|tx_glass_negative=L:-1.50D R:-2.0D|"
         "tx_start_E_positive=0.8|tx_start_E_negative=0.3|tx_end_E_positive=1.0|tx_end_E_negative=0.01|"
         "tx_sensitivity=9cpm/分钟|tx_relax_tension_positive=2.8|tx_relax_tension_negative=3.4|"
         "tx_p_correct_number=6|tx_p_wrong_number=4|tx_correct_rate_positive=50%|"
         "tx_n_correct_number=9|tx_n_wrong_number=0|tx_correct_rate_negative="},
        {R"("traintype":1001,"eyeNMT":0,"lefteyepositive":5,"lefteyenegative":11,"righteyepositive":999)",
         "tx_title=左眼调节训练|tx_glass_positive=+3.0D|tx_glass_negative=-6.0D"},
        {R"("traintype":1001,"eyeNMT":1,"righteyepositive":6,"righteyenegative":1,"picsize":4294967295)",
         "tx_title=右眼调节训练|tx_glass_positive=参数错误|tx_glass_negative=-1.00D|tx_end_E_positive="
         "参数错误"},
        {R"("traintype":1001,"eyeNMT":3)", "tx_title=参数错误|tx_glass_positive="},

        {R"("traintype":1002,"eyeNMT":4,"accuracy":"0.9")", "tx_eye=(右眼抑制)|tx_correct_rate=90%"},

        {R"("traintype":1003,"exam_rh_fucou":1000,"exam_rh_divide":999,"score":5,"accuracy":"0")",
         "tx_gather=>47Δ|tx_spread=-|tx_type=(集合)|tx_picsize=5度|tx_score=-|tx_correct=-"},
        {R"("traintype":1003,"exam_rh_fucou":12,"exam_rh_divide":8,"picsize":3,"wrong":1,"accuracy":"0")",
         "tx_gather=+12Δ|tx_spread=-8Δ|tx_type=(调节)|tx_picsize=3度|tx_score=0|tx_correct=0%"},
        {R"("traintype":1003,"exam_rh_fucou":999,"exam_rh_divide":1000)",
         "tx_gather=-|tx_spread=<-47Δ|tx_type=(散开)"},
        {R"("traintype":1003,"exam_rh_fucou":999,"exam_rh_divide":999)", "tx_gather=-|tx_spread=-|tx_type="},

        {R"("traintype":1004,"exam_stere":999,"stere":60,"accuracy":"0.825")",
         "tx_startSte=-|tx_endSte=60\"|tx_correct=82.5%"},
        {R"("traintype":1004,"exam_stere":200,"stere":0)", "tx_startSte=200\"|tx_endSte=-"},

        {R"("traintype":1011,"eyeNMT":1,"FusionTrainType":2)", "tx_eye=右眼后像|tx_kind=周边注视"},
        {R"("traintype":1011,"eyeNMT":2,"FusionTrainType":3)", "tx_eye=参数错误|tx_kind=参数错误"},

        {R"("traintype":1021,"eyeNMT":3,"lefteyepositive":2,"lefteyenegative":16,"picsize":12,"PicsizeType":1,
            "correct":36,"wrong":4)",
         "tx_title=右眼负镜阅读训练|tx_start_glass=-1.5D|tx_end_glass=-8.5D|tx_E_size=0.01(三字符)|"
         "tx_correct=36|tx_wong=4"},
        {R"("traintype":1021,"eyeNMT":2,"lefteyepositive":999,"lefteyenegative":4,"picsize":2)",
         "tx_title=右眼正镜阅读训练|tx_start_glass=参数错误|tx_end_glass=+2.5D|tx_E_size=0.6(20/30)"},
        {R"("traintype":1021,"eyeNMT":4)", "tx_title=参数错误|tx_start_glass=参数错误"},
    };
    for (auto [values, texts] : cases) {
        TrainingResult result;
        ASSERT_TRUE(fromJsonText(result, '{' + QByteArray(values) + '}')) << values;
        auto block = trainingBlock(result);
        // A kind without a block gives nothing to look into, so the test stops here before the
        // block is used.
        ASSERT_TRUE(block) << values;
        QStringList shown;
        for (const auto& [node, text] : block->texts) shown += format(u"{0}={1}", node, text);
        // The whole pair has to match, so a wanted text that ends with the equals sign demands an
        // empty text, not just any.
        for (const QString& wanted : QString::fromUtf8(texts).split(u'|'))
            EXPECT_TRUE(shown.contains(wanted))
                << wanted.toStdString() << " in " << shown.join(u'|').toStdString();
    }
}

}  // namespace
