#include "net/messages/plans.h"

#include "net/messages/catalogue.h"

// Lens reading uses fields of other kinds of training. `eye` stands for an eye and a sign, and `eyeSize` is
// the lens, which goes into their field.
void REQ_cmd_peopletrainchange_req::SetRead(Int32 eye, Int32 PicSize, Int32 eyeSize, Int32 step,
                                            Int32 signKind, Int32 count, Int32 maxDegree, Int32 trainMode,
                                            Int32 lockGlass) {
    std::tie(eyeNMT, ppicsize, stepspan, sightingmarktype, fusiontraintype, fusiontype, iinhibitionarg,
             tj_lockglass) = std::tie(eye, PicSize, step, signKind, count, maxDegree, trainMode, lockGlass);
    Int32* lenses[] = {&lefteyepositive, &lefteyenegative, &righteyepositive, &righteyenegative};
    if (eye < std::size(lenses)) *lenses[eye] = eyeSize;
}

std::span<const MessageType> planMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_peopletrainchange_req),
        REPLY(cmd_peopletrainchange_suc, Model_cmd_peopletrainchange_suc, cmd_peopletrainchange_req),
        REQUEST(cmd_peopletraindel_req),
        REPLY(cmd_peopletraindel_suc, Model_cmd_peopletraindel_suc, cmd_peopletraindel_req),
        REQUEST(cmd_peopletraininfo_req),
        PAGE(cmd_peopletraininfo_suc, PlanItem, 0, cmd_peopletraininfo_over),
        FINAL(cmd_peopletraininfo_over, Model_cmd_peopletraininfo_over, cmd_peopletraininfo_req),
        REQUEST(cmd_peopletrainoldinfo_req),
        PAGE(cmd_peopletrainoldinfo_suc, PlanItem, cmd_peopletrainoldinfo_req, cmd_peopletrainoldinfo_over),
        FINAL(cmd_peopletrainoldinfo_over, Model_cmd_peopletrainoldinfo_over, cmd_peopletrainoldinfo_req),
    };
    return types;
}
