#pragma once

#include "net/messages/examinations.h"
#include "net/messages/trainings.h"
#include "records/trends.h"

// Reports as pictures in the album, a sheet of A4 each. With `isPrint` they are printed as one document, else
// the operator is told that they are saved. Each returns at once and needs its arguments no longer; until the
// report is done the loading overlay stands and PrintRoad refuses.
struct ReportViewScreenshot {
    static void PrintCheckRecordInfo(bool isPrint, bool isInsertChart,
                                     const Model_cmd_peoplecheckid_over& record, const TrendRows& trends);
    static void PrintTrainRecord(bool isPrint, const Model_cmd_peopletraindaylist_sucItem& day,
                                 const Model_cmd_peopletrainlist_over& results);
    static void PrintCheckSelfRecordInfo(bool isPrint, const Model_cmd_manualentryt_idsuc& record);

    // One chart of the patient of this name. It needs at least one row, and has the newest first.
    static void PrintAdjustCheckChart(bool isPrint, const QString& realname,
                                      const QList<Model_cmd_peopleadjustlist_sucItem>& rows);
    static void PrintRongheCheckChart(bool isPrint, const QString& realname,
                                      const QList<Model_cmd_peopleronghelist_sucItem>& rows);
    static void PrintLitiCheckChart(bool isPrint, const QString& realname,
                                    const QList<Model_cmd_peoplelitishilist_sucItem>& rows);
};
