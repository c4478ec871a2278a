// Tables that other programs wrote: each is read with the content that its owner sees.
#include <gtest/gtest.h>

#include <QFileInfo>

#include "folders.h"
#include "tables/cursor.h"

namespace tables {
namespace {

std::string shown(const Record& record, const Field& field) {
    if (!record.isReadable(field)) return "unreadable";
    const Value value = record.value(field);
    if (const auto* day = std::get_if<QDate>(&value))
        return day->toString(Qt::ISODate).toStdString();
    if (const auto* time = std::get_if<QDateTime>(&value))
        return time->toString(Qt::ISODate).toStdString();
    return isMissing(value) ? "missing" : record.text(field).toStdString();
}

struct Content {
    const char* file;
    RecordNumber records;
    std::vector<std::tuple<int, const char*, const char*>> values;  // record, field, content
};

void check(const QString& folder, const Content& content) {
    const Table table(folder + content.file, {.readOnly = true, .withIndex = false});
    EXPECT_EQ(table.recordCount(), content.records) << content.file;
    Cursor cursor(table);
    for (const auto& [record, field, value] : content.values) {
        EXPECT_TRUE(cursor.goTo(RecordNumber(record)));
        EXPECT_EQ(shown(cursor.record(), table.field(field)), value)
            << content.file << ' ' << record << ' ' << field;
    }
}

TEST(Samples, AccountsAreReadWithTheirContent) {
    check(TEST_DATA "/", {"accounts.dbf",
                          400,
                          {{1, "ACNA", "Stock Equipment Dues"},
                           {1, "AMT", "21119.91"},
                           {1, "SETUP", "2007-10-18"},
                           {1, "AT", "2007-10-18T17:05:03"},
                           {8, "NOTE", "Note for account 8"},
                           {9, "NOTE", ""},
                           {17, "SETUP", "missing"},
                           {19, "AMT", "missing"}}});
}

TEST(Samples, TablesOfOtherProgramsAreReadWithTheirContent) {
    const QString folder = SHARED_SAMPLES "/";
    if (!QFileInfo::exists(folder)) GTEST_SKIP() << "no samples of other programs here";
    const Content samples[] = {
        {"perl-dbd-xbase/rooms.dbf", 42, {{1, "ROOMNAME", " None"}, {3, "FACILITY", "Main"}}},
        {"perl-dbd-xbase/memo-table.dbf",
         2,
         {{1, "DESC", "first desc."}, {2, "MESSAGE", "second mess."}, {2, "PRICE", "5"}}},
        {"perl-dbd-xbase/types.dbf",
         4,
         {{1, "PAYMENT", "1.0000"},
          {1, "T", "1970-01-01T00:00:00"},
          {2, "T", "2003-04-04T16:13:11"},
          {3, "PAYMENT", "-1.0002"},
          {4, "PAYMENT", "-858993.4592"}}},
        {"codebase-for-dbf/CB6DEMO.DBF", 1000, {{2, "LOCATION", "Moscow"}, {2, "QUANTITY", "15"}}},
        {"codebase-for-dbf/INFO.DBF", 17, {{2, "NAME", "Borgerson"}, {4, "AGE", "25"}}},
        {"php-xbase/all-types.dbf",
         3,
         {{1, "NAME", "Groot"},
          {1, "IS_MAN", "F"},
          {1, "BIO", ""},  // the memo file is missing
          {1, "MONEY", "12.1235"},
          {1, "RATE", "1.20"},
          {1, "CURRENCY", "1.2000"},
          {1, "DOUBLE", "2.3"},
          {3, "INTEGER", "2"},
          {3, "DOUBLE", "987.654"},
          {1, "VARCHAR", "qwe"},
          {2, "VARCHAR_BI", "asd"},
          {3, "VARCHAR_BI", ""}}},
        {"php-xbase/currency.dbf", 1, {{1, "AMOUNT", "10412.1241"}}},
        {"ruby-dbf/dbase_32.dbf", 1, {{1, "NAME", "Bad Meets Evil"}}},
        {"javadbf/continents_no_header_record_terminator.dbf",
         7,
         {{1, "Name", "North America"}, {7, "name", "Antarctica"}}},
        {"javadbf/wrong-exented-character-field.dbf",
         16,
         {{1, "NAME", "GEO_1"}, {1, "ID", "GeoFlg0061"}}},
    };
    for (const Content& sample : samples)
        check(folder, sample);
}

}  // namespace
}  // namespace tables
