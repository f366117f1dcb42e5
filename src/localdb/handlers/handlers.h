#pragma once

#include "localdb/handlers/answering.h"
#include "net/messages/checktemplates.h"

// The requests that a database answers, one table a subject.
std::span<const OfflineHandler> accountHandlers();
std::span<const OfflineHandler> patientHandlers();
std::span<const OfflineHandler> planHandlers();
std::span<const OfflineHandler> trainingHandlers();
std::span<const OfflineHandler> templateHandlers();

// What handlers share. Their values are those of OfflineResp::values().

// The clinic of the operator :userid, as a part of a statement.
inline const QString operatorsClinic =
    u"ifnull((SELECT ho_id FROM kd_users_msg WHERE userid = :userid), 0)"_s;

// A reply that names the operator, although the tablet reads no field of it.
Reply operatorReply(int protocol, const SqlRow& values);

// Adds the operator whom the settings name to a clinic, and gives the new id.
qint64 addFirstOperator(SqlConnection& database, const QString& name, qint64 clinic);

// The statement that gives a patient the default arguments of all checks that have none yet.
QString copyOfDefaultArguments(const QString& patient, const QString& isload = u"isload"_s);

// Adds a patient with the values of a REQ_cmd_newpeople_req, and gives the new id.
qint64 addPatient(SqlConnection& database, SqlRow values);

// Adds a template with the values of a REQ_cmd_usernewchecktemplate_req.
void addCheckTemplate(SqlConnection& database, SqlRow values,
                      const QList<REQ_cmd_usernewchecktemplate_req_CheckItem>& items);

// Gives the three usual templates to an operator who has never had any.
void addFirstTemplates(SqlConnection& database, quint32 userid);

// Puts an item (columns of kdvex_peopletrain) into the plan and its history, in place of the one with the
// same code. Without a "sort", or with 0, it comes last.
void putPlanItem(SqlConnection& database, SqlRow item);

// Answers a REQ_cmd_peoplestarttrainpre_req, without statements.
Replies prepareTraining(SqlConnection& database, const SqlRow& values, const TcpRequest& request);

// The values of a reported result, with :now as the time of the report: an upload may come days later.
SqlRow asReported(SqlRow values);

// Stores the values of a REQ_cmd_peopletrainup_req, and adds their seconds to the day's.
void storeTrainingResult(SqlConnection& database, const SqlRow& values);
