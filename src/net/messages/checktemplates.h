/*
 * Declares the records for check templates: requests that read or change them, and the items and
 * completing messages of the two lists that come back.
 */
#pragma once

#include "net/request.h"

// Check templates: the operator's named selections of checks.

RECORD(REQ_cmd_userchecktemplate_req, TcpUserRequest, (Int32, curpage, pagecon));
RECORD(REQ_cmd_userchecktemplateid_req, TcpUserRequest, (Int32, templateid));
// Two pairs of template and sort value travel in one message, so two templates can change
// together.
RECORD(REQ_cmd_userchecktemplatesort_req, TcpUserRequest, (Int32, templateid, sort, templateid1, sort1));
RECORD(REQ_cmd_userchecktemplatedel_req, TcpUserRequest, (Int32, templateid));

RECORD(REQ_cmd_usernewchecktemplate_req_CheckItem, Record, (Int32, Id), (bool, IsSelect), (Int32, Sort));
RECORD(REQ_cmd_usernewchecktemplate_req, TcpUserRequest, (String32, templatename), (Int32, templatesort),
       (Counted<QList<REQ_cmd_usernewchecktemplate_req_CheckItem>>, list));
// Uses the item record of the request above, so a field added to that changes both messages.
// Unlike that request it has no templatesort.
RECORD(REQ_cmd_changechecktemplate_req, TcpUserRequest, (Int32, templateid), (String32, templatename),
       (Counted<QList<REQ_cmd_usernewchecktemplate_req_CheckItem>>, list));

RECORD(Model_cmd_userchecktemplate_sucItem, Record, (Int32, userid), (String32, templatename),
       (Int32, templateid, templatesort));
RECORD(Model_cmd_userchecktemplate_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_userchecktemplate_sucItem>>, itemList));
RECORD(Model_cmd_userchecktemplateid_sucItem, Record, (Int32, userid, checktype, is_selected, sort));
// The template's id and name come once, here, and not with each item.
RECORD(Model_cmd_userchecktemplateid_over, Record, (Int32, totalnum, templateid), (String32, templatename),
       (Unsent<QList<Model_cmd_userchecktemplateid_sucItem>>, itemList));
