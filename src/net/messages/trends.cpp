/*
 * Tables the messages of four paged queries: for each, a request, its pages and the message that
 * ends the list. ProtoManager stores decoded pages under the protocol named last in their row,
 * then moves their items into that final message, so both must hold the same item type. The
 * request cmd_peopleadjusteyelist_req has two such pairs of page and final.
 */
#include "net/messages/trends.h"

#include "net/messages/catalogue.h"

std::span<const MessageType> trendMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_peopleadjustlist_req),
        PAGE(cmd_peopleadjustlist_suc, Model_cmd_peopleadjustlist_sucItem, 0, cmd_peopleadjustlist_over),
        FINAL(cmd_peopleadjustlist_over, Model_cmd_peopleadjustlist_over, cmd_peopleadjustlist_req),
        REQUEST(cmd_peopleadjusteyelist_req),
        PAGE(cmd_peopleeyelist_suc, Model_cmd_peopleeyelist_sucItem, 0, cmd_peopleeyelist_over),
        FINAL(cmd_peopleeyelist_over, Model_cmd_peopleeyelist_over, cmd_peopleadjusteyelist_req,
              cmd_peopleadjusteyelist_over),
        PAGE(cmd_peopleadjusteyelist_suc, Model_cmd_peopleadjustlist_sucItem, 0,
             cmd_peopleadjusteyelist_over),
        FINAL(cmd_peopleadjusteyelist_over, Model_cmd_peopleadjusteyelist_over, cmd_peopleadjusteyelist_req),
        REQUEST(cmd_peopleronghelist_req),
        PAGE(cmd_peopleronghelist_suc, Model_cmd_peopleronghelist_sucItem, 0, cmd_peopleronghelist_over),
        FINAL(cmd_peopleronghelist_over, Model_cmd_peopleronghelist_over, cmd_peopleronghelist_req),
        REQUEST(cmd_peoplelitishilist_req),
        PAGE(cmd_peoplelitishilist_suc, Model_cmd_peoplelitishilist_sucItem, 0, cmd_peoplelitishilist_over),
        FINAL(cmd_peoplelitishilist_over, Model_cmd_peoplelitishilist_over, cmd_peoplelitishilist_req),
    };
    // The span only points at the array, which is static so that it outlives the call.
    return types;
}
