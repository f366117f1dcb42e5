/*
 * Defines the bodies of the paged trend queries and of their answers. A request asks for one
 * patient's results with curpage and pagecon, and its header carries the operator. Answers arrive
 * as page items, followed by a final message with totalnum. Fields travel in the order in which
 * they stand here, so moving one changes the wire format.
 */
#pragma once

#include "net/request.h"

// Results over time, for the charts. The eye is 0 left, 1 right, 2 both.

RECORD(REQ_cmd_peopleadjustlist_req, TcpUserRequest, (Int32, peopleid, curpage, pagecon));
RECORD(REQ_cmd_peopleadjusteyelist_req, TcpUserRequest,
       (Int32, peopleid, curpage, pagecon, eyeside, optotypesize));
RECORD(REQ_cmd_peopleronghelist_req, TcpUserRequest, (Int32, peopleid, curpage, pagecon));
RECORD(REQ_cmd_peoplelitishilist_req, TcpUserRequest, (Int32, peopleid, curpage, pagecon));

RECORD(Model_cmd_peopleadjustlist_sucItem, Record,
       (Int32, userid, peopleid, createtime, exam_period, eyeside, optotypesize));
// itemList is not on the wire: ProtoManager::addPages finds it by this name and fills it from the
// pages.
RECORD(Model_cmd_peopleadjustlist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peopleadjustlist_sucItem>>, itemList));
// Takes the item type of the plain adjust list, exam_period included.
RECORD(Model_cmd_peopleadjusteyelist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peopleadjustlist_sucItem>>, itemList));

RECORD(Model_cmd_peopleeyelist_sucItem, Record, (Int32, userid, peopleid, createtime, eyeside, optotypesize));
RECORD(Model_cmd_peopleeyelist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peopleeyelist_sucItem>>, itemList));

RECORD(Model_cmd_peopleronghelist_sucItem, Record, (Int32, userid, peopleid, createtime, exam_rh_fucou),
       (SInt32, exam_rh_divide));
RECORD(Model_cmd_peopleronghelist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peopleronghelist_sucItem>>, itemList));

RECORD(Model_cmd_peoplelitishilist_sucItem, Record, (Int32, userid, peopleid, createtime, exam_stere));
RECORD(Model_cmd_peoplelitishilist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peoplelitishilist_sucItem>>, itemList));
