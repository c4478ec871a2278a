// Tables made and repaired from their description, and the helpers for such tables.
#include "core/configuration/table_master.h"

#include <gtest/gtest.h>

#include <QFile>

#include "core/table_helpers.h"
#include "platform/folders.h"
#include "support/client.h"
#include "tables/structure.h"
#include "tables/text_table.h"
#include "tables/unit.h"

namespace core {

using tables::Layout;
using tables::Table;
using tables::TableError;
using tables::Trouble;

namespace {

// G1 begins G10, and LIST.DBF begins the name of no table but its own.
constexpr char Master[] = R"(
fields: TNAME C(40), RECSIZE N(13), RTYPE C(1), FNAME C(15), FTYPE C(1), FLEN N(3), FDEC N(2),
    INAME C(15), IKEY C(100), IORDER C(10)
tag: TNAME = TNAME+RTYPE

columns: RTYPE, FNAME, FTYPE, FLEN, FDEC, INAME, IKEY, IORDER
TNAME: LIST.DBF2
F | OTHER | L |    |   |      |           |
TNAME: LIST.DBF
| | | | | | |
F | G1    | C |  8 |   |      |           |
F | G10   | C |  4 |   |      |           |
F | AMT   | N | 12 | 2 |      |           |
F | SETUP | D |    |   |      |           |
I |       |   |    |   | G1   | UPPER(G1) |
I |       |   |    |   | AMT  | AMT       | DESCENDING
)";

class TableMasterTest : public testing::Test {
   protected:
    TableMasterTest() {
        tables::TextTable::parse(Master, "master").write(user.path("TABLE_MASTER.DBF"));
        platform::setProgramFolder(user.folder.path());
    }

    void makeList(const char* fields, const std::vector<tables::TagSpec>& tags = {}) {
        tables::createTable(list, *Layout::parse(fields), tags);
        const Table table(list);
        tables::Record record = table.newRecord();
        for (const tables::Field& field : table.layout().fields())
            if (field.isText()) record.set(field, QString("value").left(field.width));
        tables::append(table, record);
    }
    static std::string fieldsOf(const QString& path) {
        const Table table(path);
        std::string all;
        for (const tables::Field& field : table.layout().fields())
            all += QString("%1 %2(%3,%4) ")
                       .arg(QString::fromLatin1(field.name))
                       .arg(field.type)
                       .arg(field.width)
                       .arg(field.decimals)
                       .toStdString();
        return all;
    }
    static std::string tagsOf(const QString& path) {
        std::string all;
        for (const tables::TagSpec& tag : Table(path).tags())
            all += (tag.name + "=" + tag.key + (tag.descending ? " down " : " ")).toStdString();
        return all;
    }

    NewUser user;
    const QString list = user.path("LIST.DBF");
    const std::string fields = "G1 C(8,0) G10 C(4,0) AMT N(12,2) SETUP D(8,0) ";
    const std::string tags = "G1=UPPER(G1) AMT=AMT down ";
};

}  // namespace

TEST_F(TableMasterTest, MakesWhatIsMissing) {
    EXPECT_FALSE(VALIDATE_FS(list));
    EXPECT_EQ(fieldsOf(list), fields);
    EXPECT_EQ(tagsOf(list), "");
    VALIDATE_IK(list);
    EXPECT_EQ(tagsOf(list), tags);

    QFile::remove(list);
    EXPECT_FALSE(VALIDATE_FS(list, Validate::Repair));
    EXPECT_EQ(fieldsOf(list), fields);
    EXPECT_EQ(tagsOf(list), tags);

    EXPECT_FALSE(VALIDATE_FS(user.path("UNKNOWN.DBF"), Validate::Repair));
    EXPECT_FALSE(QFile::exists(user.path("UNKNOWN.DBF")));
}

TEST_F(TableMasterTest, FindsEveryDifferenceAndRepairsIt) {
    const struct {
        const char* fields;
        const char* G1;
        const char* G10;  // null: not compared
    } cases[] = {
        {"G10 C(4), AMT N(12,2), SETUP D", "", "valu"},                        // no G1
        {"G10 C(4), AMT N(12,2), SETUP D, X C(8)", "", "valu"},                // of the right size
        {"G1 C(8), G10 C(4), AMT N(12,2), SETUP D, G C(1)", "value", "valu"},  // one too many
        {"G1 C(3), G10 C(9), AMT N(12,2), SETUP D", "val", "valu"},  // too narrow, too wide
        {"G1 C(8), G10 C(4), AMT N(12,3), SETUP D", "value", "valu"},
        {"G1 C(8), G10 C(4), AMT N(12,2), SETUP C(8)", "value", "valu"},
    };
    for (const auto& [before, G1, G10] : cases) {
        makeList(before);
        EXPECT_TRUE(VALIDATE_FS(list)) << before;
        EXPECT_FALSE(VALIDATE_FS(list, Validate::Repair));
        EXPECT_EQ(fieldsOf(list), fields) << before;
        EXPECT_EQ(tagsOf(list), tags) << before;
        const Table table(list);
        EXPECT_EQ(table.record(1).text(table.field("G1")), G1) << before;
        EXPECT_EQ(table.record(1).text(table.field("G10")), G10) << before;
        EXPECT_FALSE(VALIDATE_FS(list));
        QFile::remove(list);
        QFile::remove(user.path("LIST.CDX"));
    }
    makeList("SETUP D, AMT N(12,2), G10 C(4), G1 C(8)");
    EXPECT_FALSE(VALIDATE_FS(list));
}

TEST_F(TableMasterTest, ATableInUseStaysAsItIs) {
    makeList("G10 C(4)", {{"G10", "G10"}});
    const Table held(list);
    EXPECT_THROW(VALIDATE_FS(list, Validate::Repair), TableError);
    VALIDATE_IK(list, true);
    EXPECT_EQ(fieldsOf(list), "G10 C(4,0) ");
    EXPECT_EQ(tagsOf(list), "G10=G10 ");
}

TEST_F(TableMasterTest, IndexesAreComparedByTheirWholeNames) {
    makeList("G1 C(8), G10 C(4), AMT N(12,2), SETUP D",
             {{"G10", "UPPER(G1)"}, {"AMT", "AMT"}, {"OLD", "SETUP"}});
    VALIDATE_IK(list);
    EXPECT_EQ(tagsOf(list), tags);
    const QDateTime written = QFileInfo(user.path("LIST.CDX")).lastModified();
    VALIDATE_IK(list);
    EXPECT_EQ(QFileInfo(user.path("LIST.CDX")).lastModified(), written);
}

TEST_F(TableMasterTest, KeysCountWithDigitsAndLetters) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "00001"},      {"00009", "0000A"},   {"0000Z", "0000a"},  {"0000z", "00010"},
        {"zzzzy", "zzzzz"}, {"00zzzz", "010000"}, {"000000", "000001"}};
    for (const auto& [highest, next] : cases) {
        const QString path = user.path("KEYS.DBF");
        tables::createTable(path, *Layout::parse(qstrlen(next) == 5 ? "PK C(5)" : "PK C(6)"));
        const Table table(path);
        for (const char* key : {highest, "00000"}) {
            if (!*highest) break;
            tables::Record record = table.newRecord();
            record.set(table.field("PK"), key);
            tables::append(table, record);
        }
        EXPECT_EQ(GEN_PK(table, "PK"), next) << highest;
        QFile::remove(path);
    }
}

TEST_F(TableMasterTest, TheLastKeyHasNoNext) {
    tables::createTable(user.path("KEYS.DBF"), *Layout::parse("PK C(5)"));
    const Table table(user.path("KEYS.DBF"));
    tables::Record record = table.newRecord();
    record.set(table.field("PK"), "zzzzz");
    tables::append(table, record);
    EXPECT_THROW(GEN_PK(table, "PK"), TableError);
    tables::erase(table, 1);
    EXPECT_EQ(GEN_PK(table, "PK"), "00001");
}

TEST_F(TableMasterTest, FieldsAreWrittenDownAsRows) {
    tables::createTable(user.path("STRUCTURE.DBF"),
                        *Layout::parse("FIELD_NAME C(10), FIELD_TYPE C(1), FIELD_LEN N(3), "
                                       "FIELD_DEC N(3)"));
    const Table table(user.path("STRUCTURE.DBF"));
    tables::Record placeholder = table.newRecord();
    placeholder.set(table.field("FIELD_NAME"), "FIELD1");
    tables::append(table, placeholder);

    tables::Cursor structure(table);
    structure.first();
    EXPECT_TRUE(AddField(structure, "FIELD10", "C", 20));
    EXPECT_TRUE(AddField(structure, "AMT", "N", 17, 2));
    EXPECT_EQ(table.recordCount(), 2u);
    EXPECT_EQ(table.record(1).text(table.field("FIELD_NAME")), "FIELD10");
    EXPECT_EQ(table.record(2).integer(table.field("FIELD_DEC")), 2);
}

}  // namespace core
