#include "clinic-server/access.h"

#include "localdb/handlers/handlers.h"
#include "net/passwordrule.h"
#include "net/requestkinds.h"
#include "platform/clock.h"

namespace {

// Whose id may stand in the header.
enum class Asker {
    Anybody,
    Operator,   // who is logged in on the link
    Colleague,  // also another operator of the same clinic, whose request waited on the tablet
};

// Whether a request may be about what its values name. Their :userid is known to belong to the link's clinic.
using Reach = bool (*)(SqlConnection& database, const SqlRow& values);

bool ownPatient(SqlConnection& database, const SqlRow& values) {
    const SqlValue* patient = values.find(u"peopleid");
    if (!patient) patient = values.find(u"pid");
    if (!patient) return true;
    SqlRow key = values;
    key.set(u"patient"_s, *patient);
    return database.scalar<bool>(
        u"SELECT 1 FROM kd_peoplerelation WHERE peopleid = :patient AND ho_id = "_s + operatorsClinic, key);
}

// A result under a number that is still free would count for whoever is examined next.
bool ownExamination(SqlConnection& database, const SqlRow& values) {
    return ownPatient(database, values) &&
           database.scalar<bool>(
               u"SELECT 1 FROM kdvex_peoplecheckhis WHERE id = :checkindex AND peopleid = :peopleid"_s,
               values);
}

// In the database, since the binding may come over another link, or after a restart.
const QString makeFoundPatients =
    u"CREATE TABLE IF NOT EXISTS found_patients (userid INTEGER, peopleid INTEGER, PRIMARY KEY (userid, peopleid))"_s;

bool ownOrFoundPatient(SqlConnection& database, const SqlRow& values) {
    database.execute(makeFoundPatients);
    return ownPatient(database, values) ||
           database.scalar<bool>(
               u"SELECT 1 FROM found_patients WHERE userid = :userid AND peopleid = :peopleid"_s, values);
}

struct Rule {
    int request;
    Asker asker;
    Reach reach = ownPatient;
};

// Without a row here: questions and starts are the operator's own, results and changes may be a colleague's.
constexpr Rule rules[] = {
    {cmd_updateusername_req, Asker::Operator},
    {cmd_updateuserpwd_req, Asker::Operator},
    {cmd_updateuserface_req, Asker::Operator},
    {cmd_updateusertel_req, Asker::Operator},
    {cmd_peopleexam_req, Asker::Operator},
    {cmd_peoplestartcheck_req, Asker::Operator},
    {cmd_peoplestarttrain_req, Asker::Operator},
    {cmd_peoplecheckmsgup_req, Asker::Colleague, ownExamination},
    {cmd_peoplesomebind_req, Asker::Colleague, ownOrFoundPatient},
};

Rule ruleFor(int request) {
    auto* rule = std::ranges::find(rules, request, &Rule::request);
    if (rule != std::end(rules)) return *rule;
    if (!needsLogin(request)) return {request, Asker::Anybody};
    return {request, isLastingChange(request) ? Asker::Colleague : Asker::Operator};
}

bool mayAsk(SqlConnection& database, Asker asker, quint32 loggedIn, quint32 named) {
    if (asker == Asker::Anybody || named == loggedIn) return true;
    return asker == Asker::Colleague &&
           database.scalar<bool>(
               u"SELECT 1 FROM kd_users_msg a JOIN kd_users_msg b USING (ho_id) WHERE a.userid = ? AND b.userid = ?"_s,
               loggedIn, named);
}

// The id that a reply of this protocol begins with; 0 for other replies.
quint32 idIn(const QByteArray& reply, int protocol) {
    constexpr int header = 14;
    if (reply.size() < header + 4 || qFromBigEndian<quint16>(reply.constData()) != protocol) return 0;
    return qFromBigEndian<quint32>(reply.constData() + header);
}

void noteFoundPatient(SqlConnection& database, quint32 userid, const Bodies& replies) {
    quint32 patient = idIn(replies.value(0), cmd_peoplesome_suc);
    if (!patient) return;
    database.execute(makeFoundPatients);
    database.execute(u"REPLACE INTO found_patients (userid, peopleid) VALUES (?, ?)"_s, userid, patient);
}

}  // namespace

void Visitor::learnFrom(const QByteArray& reply) {
    if (quint32 userid = idIn(reply, cmd_login_scuess)) m_userid = userid;
    if (quint32 userid = idIn(reply, cmd_telphonecode_suc)) m_codes.insert(userid, Clock::now());
}

// A code is good for ten minutes and for one password.
quint16 Visitor::admitNewPassword(const OfflineResp& resp) {
    QDateTime sent = m_codes.value(resp.UserID());
    if (!sent.isValid() || sent.secsTo(Clock::now()) > 10 * 60) return Error::CodeExpired;
    if (!followsPasswordRule(resp.values()[u"SzPassword"].text())) return Error::UnfitPassword;
    m_codes.remove(resp.UserID());
    return 0;
}

// Also what is refused at once is answered from the database's thread: answers keep their order.
OfflineResp::Around Visitor::guard(const OfflineResp& resp) {
    const Rule rule = ruleFor(resp.ClientTcpRequest->GetProtocol());
    quint16 refusal = 0;
    if (rule.request == cmd_register_req && !m_mayRegister) refusal = Error::NoRegistration;
    if (rule.request == cmd_changepwd_req) refusal = admitNewPassword(resp);

    return [rule, refusal, loggedIn = m_userid, named = resp.UserID(), request = resp.ClientTcpRequest,
            values = resp.values(),
            around = resp.around](SqlConnection& database, const std::function<Bodies()>& answer) {
        if (refusal) return refusalOf(*request, refusal);
        if (!mayAsk(database, rule.asker, loggedIn, named)) return refusalOf(*request, Error::LogIn);
        if (!rule.reach(database, values)) return refusalOf(*request, Error::NotYourPatient);
        Bodies replies = around(database, answer);
        // For a patient who was removed nothing is selected. Without any reply, a tablet would take the link
        // for dead.
        if (replies.isEmpty()) return refusalOf(*request, Error::NotYourPatient);
        noteFoundPatient(database, named, replies);
        return replies;
    };
}

// The request's own error message where it has one, else the header of its answer and no more.
Bodies refusalOf(const TcpRequest& request, quint16 code) {
    QList<const MessageType*> answers;
    for (const MessageType* type : messageTypes())
        if (type->answers == request.GetProtocol() && type->kind != MessageKind::Page) answers += type;
    if (answers.isEmpty()) return {};
    if (code == Error::LogIn || answers.size() == 1 || answers.last()->kind != MessageKind::Reply)
        return {writeReply(answers.first()->protocol, request.TcpIndex, code)};

    SqlRow reason;
    reason.set(u"err"_s, u"该用户不属于本机构"_s);
    Reply error = newReply(answers.last()->protocol, reason);
    return {writeReply(error.protocol, request.TcpIndex, code, *error.model)};
}
