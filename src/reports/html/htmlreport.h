#pragma once

#include "net/messages/examinations.h"
#include "records/trends.h"
#include "reports/html/html.h"
#include "reports/html/printsettings.h"

// An examination's report for A4, as one web page in the operator's layout.
class HtmlReportGenerator {
public:
    QString GenerateFullReportHtml(const Model_cmd_peoplecheckid_over& mParam, const TrendRows& trends,
                                   bool isInsertChart) const;

    // Writes the page among the persistent files and hands it to the A4 printer. The operator is told of a
    // failure, with the patient's name.
    static void SaveAndPrint(const QString& htmlContent, const QString& fileName, const QString& patient);

    Html GeneralChartHTML(const QString& title, const QString& idstr, const QString& subTitle = {}) const;

private:
    Html head(const QString& foot) const;  // the foot stands on each page
    Html conclusionRow(const QString& conclusion) const;

    PrintSettings m_settings = PrintSettings::ofOperator();
};
