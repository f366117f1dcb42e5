#pragma once

#include "net/messages/examinations.h"

// What the report of an examination is opened with (PANEL_CHECK_RECORD_INFO_VIEW_OPEN): one examination, or a
// preview of chosen results.
struct CheckRecordInfoViewData {
    bool IsPreview = false;
    std::optional<Model_cmd_peoplechecklist_sucItem> Item = {};  // the row that was chosen
    quint32 peopleid = 0;
    quint32 id = 0;
    quint16 Sign = 0;  // 1: the clinic server knows it, 0: the tablet
    std::shared_ptr<REQ_cmd_peoplechecktypelist_req> Req = {};
};
