/*
 * Compares record types with the tables that the set-up makes, column by column. For each it
 * builds two maps from name to whether the value is a text, one from the database and one from the
 * fields. They must be equal, so a column without a field fails just as a field without a column
 * does.
 */
#include "localdb/sql/tablerecords.h"

#include <gmock/gmock.h>

#include "localdb/sql/offlinesyncmanager.h"
#include "localdb/sql/setup.h"
#include "support/support.h"

namespace {

template <class... Records>
QList<const RecordType*> typesOf() {
    return {Records::staticType()...};
}

TEST(TableRecords, HaveTheColumnsOfTheirTables) {
    SqlConnection database(testFolder() + u"/test.db"_s);
    setUpDatabase(database);
    for (const RecordType* type :
         typesOf<DB_kd_peoplecheckarg, DB_kd_peoplecheckhis, DB_kd_manualentry, DB_kdvex_peopletrain,
                 DB_kd_peopletrain, DB_kd_peopletrainhis, DB_kd_gameinfo, DB_kd_people, DB_kd_peoplearg,
                 DB_kd_peoplearghis, DB_kd_peopleclinicalhis, DB_kd_peoplerelation, DB_kd_peoplerechargelist,
                 DB_kd_peopleeyelist, DB_kd_hospital, DB_kd_loginlog, DB_kd_apparatus,
                 DB_kd_apparatusrelation, DB_kd_comm_sms, DB_kd_msg, DB_sync_operations>()) {
        // Cuts off "DB_", which makes DB_kd_people the table kd_people.
        QString table = QString::fromLatin1(type->name()).sliced(3);
        SCOPED_TRACE(type->name());
        QMap<QString, bool> columns, fields;  // whether each is a text
        for (const SqlRow& column :
             database.query(u"SELECT name, lower(type) FROM pragma_table_info(?)"_s, table))
            columns[column.at(0).text()] =
                column.at(1).text() == u"text" || column.at(1).text() == u"datetime";
        for (const Field& field : type->fields())
            fields[QString::fromLatin1(field.name)] = field.type.kind == ValueKind::Text;
        if (type == DB_sync_operations::staticType())  // the database fills these
            for (const QString& column : {u"id"_s, u"created_at"_s, u"sync_time"_s}) columns.remove(column);
        // Names are compared with their case.
        EXPECT_THAT(fields.toStdMap(), testing::ContainerEq(columns.toStdMap()));
    }
}

}  // namespace
