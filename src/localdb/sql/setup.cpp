#include "localdb/sql/setup.h"

#include <QFile>
#include <QRegularExpression>

#include "core/ciphers.h"
#include "core/logger.h"
#include "core/records/json.h"
#include "platform/folders.h"

namespace {

const QString SCHEMA_FILE_NAME = u"VeduzOvaziz.scf"_s;
const QString SCHEMA_DATA_FILE_NAME = u"VeduzOvaziz_Software.scf"_s;
const QString SCHEMA_FILE_NAME_JSON = u"VeduzOvazizJson.scf"_s;

RECORD(AboutVQJsonColumnsData, Record, (QString, checksql, condition, runsql));
RECORD(AboutVQJsonData, Record, (QList<AboutVQJsonColumnsData>, addcolumns));

QRegularExpression pattern(const QString& text, QRegularExpression::PatternOptions more = {}) {
    return QRegularExpression(text, QRegularExpression::CaseInsensitiveOption | more);
}

bool tableExists(SqlConnection& database, const QString& tableName) {
    return database.scalar<int>(u"SELECT COUNT(*) FROM sqlite_master WHERE type='table' AND name=?"_s,
                                tableName) > 0;
}

}  // namespace

QByteArray readSetUpAsset(const QString& name) {
    QFile file(Folders::packaged() + u'/' + name);
    if (file.open(QIODevice::ReadOnly)) return FileCryptoTool::DecryptBytes(file.readAll());
    Logger::LogError(file.errorString() + u"...ERROR"_s);
    throw SqlFailed{{}, file.errorString()};
}

void setUpDatabase(SqlConnection& database) {
    // In one piece: a new tablet waits for one write, and when the power goes nothing is half done.
    database.transaction([](SqlConnection& database) {
        try {
            createTables(database, QString::fromUtf8(readSetUpAsset(SCHEMA_FILE_NAME)));
            insertDefaultRows(database, QString::fromUtf8(readSetUpAsset(SCHEMA_DATA_FILE_NAME)));
            runMigrations(database, readSetUpAsset(SCHEMA_FILE_NAME_JSON));
        } catch (const SqlFailed&) {
        } catch (const std::exception& error) {
            Logger::LogException(error);
        }
    });
}

static constexpr int offlineMark = 0x4F46464C;

void markAsOffline(SqlConnection& database) {
    database.execute(format(u"PRAGMA application_id = {0}", offlineMark));
}

bool isMarkedAsOffline(SqlConnection& database) {
    return database.scalar<int>(u"PRAGMA application_id"_s) == offlineMark;
}

void createTables(SqlConnection& database, const QString& schemaSql) {
    static const auto name = pattern(uR"(CREATE TABLE(?:\s+IF\s+NOT\s+EXISTS)?\s+`?(\w+)`?)"_s);
    for (const QString& statement : ExtractCreateTableStatements(schemaSql)) {
        QString tableName = name.match(statement).captured(1);
        if (tableName.isEmpty()) continue;
        Logger::Log(u"tableName:"_s + tableName);
        if (tableExists(database, tableName)) {
            Logger::Log(format(u"Table '{0}' already exists.", tableName));
        } else {
            database.execute(statement);
            Logger::Log(format(u"Table '{0}' created successfully.", tableName));
        }
    }
}

void insertDefaultRows(SqlConnection& database, const QString& schemaDataSql) {
    for (const QString& statement : ExtractInsertStatements(schemaDataSql)) {
        QString tableName = GetTableNameFromInsert(statement);
        QString checkSql = u"SELECT COUNT(*) FROM "_s + tableName;
        int rowCount = database.scalar<int>(checkSql);
        Logger::Log(format(u"checkSql:{0},rowCount:{1}", checkSql, rowCount));
        if (rowCount != 0) {
            Logger::Log(format(u"表 {0} 已有数据，跳过默认插入.", tableName));
        } else {
            int rows = database.execute(statement);
            Logger::Log(format(u"表 {0} 插入默认数据，受影响行数: {1}", tableName, rows));
        }
    }
}

void runMigrations(SqlConnection& database, const QByteArray& schemaDataJsonSql) {
    AboutVQJsonData data;
    if (!fromJsonText(data, schemaDataJsonSql)) throw std::runtime_error("the migrations are no JSON");
    for (const auto& [checksql, condition, runsql] : data.addcolumns) {
        int value = 0;
        if (!checksql.trimmed().isEmpty()) {
            value = database.scalar<int>(checksql);
            Logger::Log(format(u"查询{0}，受影响行数: {1}", checksql, value));
        }
        if (EvalCondition(value, condition) && !runsql.trimmed().isEmpty()) {
            int rows = database.execute(runsql);
            Logger::Log(format(u"执行{0}，受影响行数: {1}", runsql, rows));
        }
    }
}

QStringList ExtractCreateTableStatements(const QString& schemaSql) {
    QStringList statements, current;
    for (QStringView line : QStringView(schemaSql).split(u'\n')) {
        line = line.trimmed();
        auto begins = [&](QStringView start) { return line.startsWith(start, Qt::CaseInsensitive); };
        if (begins(u"/*") || begins(u"--") || begins(u"SET ") || begins(u"USE ")) continue;
        bool first = current.isEmpty();
        if (first && !begins(u"CREATE TABLE")) continue;
        current += line.toString();
        if (first || !line.endsWith(u';')) continue;
        statements += ConvertMySQLToSQLite(current.join(u' '));
        current.clear();
    }
    return statements;
}

QString ConvertMySQLToSQLite(QString sql) {
    static const std::pair<QRegularExpression, QString> steps[] = {
        {pattern(u"`"_s), {}},
        {pattern(uR"(\s*COMMENT\s+'.*?')"_s), {}},
        {pattern(uR"(int\(\d+\))"_s), u"INTEGER"_s},
        {pattern(uR"(varchar\(\d+\))"_s), u"TEXT"_s},
        {QRegularExpression(u"tinyINTEGER|smallINTEGER"_s), u"INTEGER"_s},
        {QRegularExpression(u"AUTO_INCREMENT"_s), {}},
        {pattern(uR"(,\s*(UNIQUE\s+)?KEY\s+\w+\s*\([^)]*\))"_s), {}},  // SQLite has indexes apart from tables
        {pattern(uR"(\)\s*ENGINE=.*?;)"_s), u");"_s},
        {pattern(uR"(,\s*\))"_s), u")"_s},
    };
    for (const auto& [from, to] : steps) sql.replace(from, to);
    return sql.trimmed();
}

QStringList ExtractInsertStatements(const QString& sqlData) {
    static const auto insert = pattern(uR"(insert\s+into\s+[`"]?\w+[`"]?\s*\(.*?\)\s*values\s*\(.*?\);)"_s,
                                       QRegularExpression::DotMatchesEverythingOption);
    QStringList statements;
    for (const auto& match : insert.globalMatch(sqlData)) statements += match.captured().trimmed();
    return statements;
}

QString GetTableNameFromInsert(const QString& insertStatement) {
    static const auto name = pattern(uR"(insert\s+into\s+[`"]?(\w+)[`"]?)"_s);
    return name.match(insertStatement).captured(1);
}

bool EvalCondition(int checkValue, const QString& condition) {
    Logger::Log(format(u"EvalCondition checkValue:{0},condition:{1}", checkValue, condition));
    if (condition.trimmed().isEmpty()) return false;
    if (condition == u"true") return true;
    static const QRegularExpression comparison(uR"(^(>=|<=|==|=|>|<)\s*(-?\d+)$)"_s);
    auto match = comparison.match(condition.trimmed());
    if (!match.hasMatch()) {
        Logger::LogError(u"条件格式不正确: "_s + condition);
        return false;
    }
    bool fits;
    int number = match.captured(2).toInt(&fits);
    if (!fits) throw std::out_of_range("the number of a migration's condition is too large");
    QString op = match.captured(1);
    if (op == u">") return checkValue > number;
    if (op == u">=") return checkValue >= number;
    if (op == u"<") return checkValue < number;
    if (op == u"<=") return checkValue <= number;
    return checkValue == number;
}
