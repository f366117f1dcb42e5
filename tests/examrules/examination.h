/*
 * Drives one examination of a patient through the request handlers and a local database, as a
 * client would. begin() starts it and keeps its index in examination; next(), report() and lists()
 * all send or look up that index, so begin() has to come first.
 */
#pragma once

#include "examrules/examinationhandlers.h"
#include "localdb/offline.h"
#include "net/messages/examinations.h"

// Patient 1 is being examined.
struct Examination : Offline {
    quint32 examination = 0;

    void SetUp() override {
        Offline::SetUp();
        addHandlers(examinationHandlers());
        execute(u"INSERT INTO kd_people (peopleid, pupillarydispro, checkdays) VALUES (1, 61, 3)"_s);
    }
    void begin(const QString& checks) {
        // Clears the open mark, so that a test can begin again while an earlier examination is
        // unfinished.
        execute(u"UPDATE kd_people SET checkstatuspro = 0"_s);
        examination =
            askFor<Model_cmd_peoplestartcheck_suc, REQ_cmd_peoplestartcheck_req>(1, checks, 1).checkIndex;
    }
    Model_cmd_peoplenextcheckarg_suc next() {
        return askFor<Model_cmd_peoplenextcheckarg_suc, REQ_cmd_peoplenextcheckarg_req>(1, examination);
    }
    // Gives whether a check follows.
    bool report(quint32 check, const QString& fields = {}) {
        // The message carries the check as its number plus 2000: check 5 goes out as 2005.
        auto request = NewRequest<REQ_cmd_peoplecheckmsgup_req>(1, 2000 + check, examination, u"aa:bb"_s);
        fillIn(*request, fields);
        return replyTo<Model_cmd_peoplecheckmsgup_suc>(request).next;
    }
    QString lists() {
        return text(
            format(u"ifnull(temparg, '') || '/' || ifnull(realsortarg, '') FROM kdvex_peoplecheckhis"
                   u" WHERE id = {0}",
                   examination));
    }
    bool isOpen() { return count(u"kd_people WHERE checkstatuspro = 1"_s); }
};
