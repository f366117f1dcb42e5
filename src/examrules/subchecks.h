#pragma once

#include "examrules/conclusions.h"
#include "examrules/planrules.h"
#include "localdb/sql/rows.h"
#include "patients/gametypes.h"

// The catalogue of sub-checks: what a device is told to run each with, where its result goes, and what
// follows from it.

// A member of the JSON that starts a sub-check on a device.
struct ArgumentMember {
    enum Form {
        Number,
        Text,
        Bare,  // a stored text that is sent as a number, if it is one
    };

    const char* name;
    QString from = {};  // the value that it has, see deviceArgument()
    Form form = Number;
    SqlValue otherwise = {};  // when `from` is blank or missing; for a constant, the constant
};

struct SubCheck {
    quint32 number;    // as lists and stored arguments have it
    quint32 gameType;  // as devices have it

    QString table = {};          // of its results, one row an examination; empty: it has none
    QList<Column> columns = {};  // from the fields of REQ_cmd_peoplecheckmsgup_req; none: nothing is stored
    QList<Column> patient = {};  // what kd_people keeps of a result, from the same fields
    bool sharesTable = false;    // its rows have the game type as "checktype"
    bool maySkip = false;        // what a device reports with a skip is no result

    QList<ArgumentMember> argument = {};  // none: no device runs it

    PlanRule* plan = nullptr;  // none: it leaves the plan alone
    Conclusion* conclusion = nullptr;
};

const QList<SubCheck>& subChecks();        // in the order of their numbers, from 0
const SubCheck* subCheck(quint32 number);  // nullptr: there is none
// The values are the patient's stored argument of the check (a row of kdvex_peoplecheckarg) and "peopleid",
// "pupillarydis", "levelpos", "keyboardcontrol", "voicecontrol", "voicespeed", "fuzzypoint", "demo" and
// "suppressions". Nothing when one is missing that the check needs.
std::optional<QString> deviceArgument(const SubCheck& check, const SqlRow& values);
