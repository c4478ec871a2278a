// What we write, read by others: Python's dbfread gets the records and memos, Perl's XBase::Index
// walks the tags. What they must find is kept apart here, never taken from our own reading.
#include "support/other_programs.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryDir>
#include <numeric>

#include "folders.h"
#include "tables/file.h"
#include "tables/structure.h"
#include "tables/table.h"
#include "tables/table_rules.h"
#include "tables/unit.h"

namespace tables {
namespace {

constexpr char Scripts[] = TEST_DATA "/../tables/other_programs/";

using namespace other_programs;

using Content =
    std::vector<QJsonObject>;  // the records in the order of entry; "*" tells deleted ones

// A tag as its readers see it: stored ascending, equal keys in the order of entry.
struct Walked {
    QString tag;
    char type;  // C for texts, N for numbers and dates
    std::function<QVariant(const QJsonObject&)> key;
    std::function<bool(const QJsonObject&)> holds = [](const QJsonObject&) { return true; };
};

bool isLess(const QVariant& a, const QVariant& b) {
    return a.typeId() == QMetaType::QString ? a.toString() < b.toString()
                                            : a.toDouble() < b.toDouble();
}

std::function<QVariant(const QJsonObject&)> field(const QString& name) {
    return [name](const QJsonObject& record) { return record[name].toVariant(); };
}

std::function<QVariant(const QJsonObject&)> date(const QString& name) {
    return [name](const QJsonObject& record) {
        const QDate date = QDate::fromString(record[name].toString(), Qt::ISODate);
        return date.isValid() ? double(date.toJulianDay()) : 0;
    };
}

class OtherPrograms : public testing::Test {
   protected:
    void SetUp() override {
        if (!run(python_, {"-c", "import dbfread"}).isFine)
            GTEST_SKIP() << "Python's dbfread is not installed";
        if (!run(perl_, {"-MXBase::Index", "-e", "1"}).isFine)
            GTEST_SKIP() << "Perl's XBase::Index is not installed";
        File::withoutFlush = true;
    }
    void TearDown() override { File::withoutFlush = false; }

    QString path(const QString& name) const { return folder_.filePath(name); }

    Content read(const QString& table) const {
        const Answer answer = run(python_, {QString(Scripts) + "records.py", table});
        EXPECT_TRUE(answer.isFine) << answer.errors;
        Content content;
        for (const QJsonValue& record : QJsonDocument::fromJson(answer.output).array())
            content.push_back(record.toObject());
        return content;
    }

    void check(const QString& table, const Content& expected, const QString& index,
               const std::vector<Walked>& tags, const char* when) const {
        const Content found = read(table);
        ASSERT_EQ(found.size(), expected.size()) << when;
        for (std::size_t record = 0; record < found.size(); ++record)
            ASSERT_EQ(QJsonDocument(found[record]).toJson().toStdString(),
                      QJsonDocument(expected[record]).toJson().toStdString())
                << when << ", record " << record + 1;

        // Only .cdx files are understood as what they are.
        const QString copy = path("walked.cdx");
        QFile::remove(copy);
        ASSERT_TRUE(QFile::copy(index, copy));
        for (const Walked& tag : tags) {
            const Answer answer =
                run(perl_, {QString(Scripts) + "walk.pl", copy, tag.tag, QString(QChar(tag.type))});
            ASSERT_TRUE(answer.isFine) << answer.errors;
            EXPECT_EQ(answer.output.toStdString(), order(expected, tag))
                << when << ", tag " << tag.tag.toStdString();
        }
    }

    static std::string order(const Content& content, const Walked& tag) {
        std::vector<std::pair<QVariant, std::size_t>> keys;
        for (std::size_t record = 0; record < content.size(); ++record)
            if (tag.holds(content[record])) keys.emplace_back(tag.key(content[record]), record + 1);
        std::stable_sort(keys.begin(), keys.end(),
                         [](const auto& a, const auto& b) { return isLess(a.first, b.first); });
        std::string order;
        for (const auto& [key, number] : keys)
            order += std::to_string(number) + '\n';
        return order;
    }

    const QString python_ = interpreter("python3"), perl_ = interpreter("perl");
    QTemporaryDir folder_;
};

// Sets what the readers will be asked for.
void set(Record& record, const QJsonObject& content) {
    for (const Field& field : record.layout().fields()) {
        const QJsonValue value = content[QString::fromLatin1(field.name)];
        if (value.isNull())
            record.clear(field);
        else if (field.type == 'D')
            record.set(field, QDate::fromString(value.toString(), Qt::ISODate));
        else if (field.type == 'T')
            record.set(field, QDateTime::fromString(value.toString(), Qt::ISODate));
        else if (value.isString())
            record.set(field, value.toString());
        else if (value.isBool())
            record.set(field, value.toBool());
        else
            record.set(field, Value(value.toDouble()));
    }
}

TEST_F(OtherPrograms, ReadTablesThatWeCreateChangeAndPack) {
    const QString table = path("OWN.DBF"), index = path("OWN.CDX");
    createTable(table,
                *Layout::parse("ACNO C(20), ACNA C(40), AMT N(17,2), DAY D, AT T, OPEN L, PK I, "
                               "RATE B(4), CASH Y, NOTE M"),
                {{.name = "ACNO", .key = "UPPER(ACNO)"},
                 {.name = "ACNA", .key = "UPPER(ALLTRIM(ACNA))", .descending = true},
                 {.name = "AMT", .key = "AMT"},
                 {.name = "DAY", .key = "DTOS(DAY)"},
                 {.name = "PK", .key = "PK", .filter = "PK>100"}});
    const std::vector<Walked> tags = {
        {"ACNO", 'C', [](const auto& record) { return record["ACNO"].toString().toUpper(); }},
        {"ACNA", 'C', [](const auto& record) { return record["ACNA"].toString().toUpper(); }},
        {"AMT", 'N', field("AMT")},
        {"DAY", 'C', [](const auto& record) { return record["DAY"].toString(); }},
    };

    const auto content = [](int i) {
        const QDate day = QDate(2024, 1, 1).addDays(i * 37 % 366);
        return QJsonObject{
            {"ACNO", QString("%1-%2").arg(1000 + i * 7919 % 5000).arg(i % 3 ? "a" : "B")},
            {"ACNA", QString("Caf\u00E9 %1 \u20AC").arg(i * 31 % 17)},
            {"AMT", i % 11 ? QJsonValue((i * 7907 % 100000 - 50000) / 100.0) : QJsonValue()},
            {"DAY", i % 7 ? QJsonValue(day.toString(Qt::ISODate)) : QJsonValue()},
            {"AT", i % 5 ? QJsonValue(day.toString(Qt::ISODate) + "T23:59:59") : QJsonValue()},
            {"OPEN", i % 4 ? QJsonValue(i % 2 == 0) : QJsonValue()},
            {"PK", i},
            {"RATE", i / 8.0},
            {"CASH", -i * 0.0625},
            {"NOTE", i % 6 ? QJsonValue()
                           : QJsonValue(QString("Line one of %1\r\n").arg(i).repeated(i % 40 + 1))},
            {"*", false}};
    };
    Content expected;
    {
        const Table own(table);
        for (int unit = 0; unit < 3; ++unit) {
            Unit::run(own, [&](Unit& work) {
                for (int i = 0; i < 200; ++i) {
                    expected.push_back(content(int(expected.size()) + 1));
                    Record record = own.newRecord();
                    set(record, expected.back());
                    work.append(own, record);
                }
            });
        }
    }
    check(table, expected, index, tags, "appended");

    {
        const Table own(table);
        for (std::size_t i = 0; i < expected.size(); i += 9) {
            const Record before = own.record(RecordNumber(i + 1));
            Record after = before;
            expected[i] = content(int(i) + 3000);
            set(after, expected[i]);
            ASSERT_EQ(change(own, before, after), Written::Done);
        }
        for (std::size_t i = 0; i < expected.size(); i += 13) {
            ASSERT_EQ(erase(own, RecordNumber(i + 1)), Written::Done);
            expected[i]["*"] = true;
        }
    }
    check(table, expected, index, tags, "changed and deleted");

    packTable(table);
    std::erase_if(expected, [](const QJsonObject& record) { return record["*"].toBool(); });
    check(table, expected, index, tags, "packed");
}

// An index that lies beside its table without being announced.
struct IndexBeside : TableRules {
    QString path;
    std::optional<Index> indexOf(const QString&) const override {
        if (path.isEmpty()) return {};
        return Index{path, {}};
    }
};

struct Sample {
    const char* folder;
    std::vector<const char*> files;  // the table first, its index last
    bool isAnnounced;
    std::vector<Walked> tags;
};

class OtherProgramsSamples : public OtherPrograms {
   protected:
    void TearDown() override {
        setTableRules(nullptr);
        OtherPrograms::TearDown();
    }

    // Records take over each other's values, some are deleted, some are appended.
    void update(const Sample& sample) {
        for (const char* file : sample.files) {
            QFile::copy(QString(sample.folder) + file, path(file));
            QFile::setPermissions(path(file), QFile::ReadOwner | QFile::WriteOwner);
        }
        const QString table = path(sample.files.front()), index = path(sample.files.back());
        rules_.path = sample.isAnnounced ? QString() : index;
        setTableRules(&rules_);
        Content expected = read(table);
        check(table, expected, index, sample.tags, sample.files.front());
        const std::size_t count = expected.size();
        {
            const Table opened(table);
            for (std::size_t i = 0; i < count; i += 3) {
                const Record before = opened.record(RecordNumber(i + 1));
                Record after = before;
                expected[i] = expected[(i * 7 + 5) % count];
                expected[i]["*"] = before.isDeleted();
                set(after, expected[i]);
                ASSERT_EQ(change(opened, before, after), Written::Done);
            }
            Unit::run(opened, [&](Unit& work) {
                for (std::size_t i = 0; i < count; i += 2) {
                    expected.push_back(expected[i]);
                    expected.back()["*"] = false;
                    Record record = opened.newRecord();
                    set(record, expected.back());
                    work.append(opened, record);
                }
            });
            for (std::size_t i = 1; i < count; i += 10) {
                if (expected[i]["*"].toBool()) continue;
                ASSERT_EQ(erase(opened, RecordNumber(i + 1)), Written::Done);
                expected[i]["*"] = true;
            }
        }
        check(table, expected, index, sample.tags, sample.files.front());
    }

    IndexBeside rules_;
};

TEST_F(OtherProgramsSamples, ReadTheAccountsAfterOurUpdate) {
    const auto upper = [](const char* name, int length) {
        return [=](const QJsonObject& record) {
            return record[name].toString().toUpper().leftJustified(length, ' ', true);
        };
    };
    update({TEST_DATA "/",
            {"accounts.dbf", "accounts.fpt", "accounts.b2x"},
            false,
            {{"PK", 'N', field("PK")},
             {"ACNO", 'C', upper("ACNO", 20)},
             {"ACNA", 'C', upper("ACNA", 15)},
             {"AMT", 'N', field("AMT")},
             {"SETUP_D", 'N', date("SETUP")}}});
}

TEST_F(OtherProgramsSamples, ReadTheirOwnTablesAfterOurUpdate) {
    if (!QDir(SHARED_SAMPLES).exists()) GTEST_SKIP() << "the samples are not here";
    const auto has = [](const char* facility) {
        return [facility](const QJsonObject& record) {
            return record["FACILITY"].toString().toUpper() == facility;
        };
    };
    update({SHARED_SAMPLES "/perl-dbd-xbase/",
            {"rooms.dbf", "rooms.cdx"},
            true,
            {{"ROOMNAME", 'C', field("ROOMNAME")},
             {"FACILITY", 'C', field("FACILITY")},
             {"AUDIO", 'C', field("ROOMNAME"), has("AUDIO")},
             {"MAIN", 'C', field("ROOMNAME"), has("MAIN")},
             {"FILM", 'C', field("ROOMNAME"), has("FILM")}}});
    update({SHARED_SAMPLES "/codebase-for-dbf/",
            {"INFO.DBF", "INFO.CDX"},
            true,
            {{"INF_AGE", 'N', field("AGE")}, {"INF_BRTH", 'N', date("BIRTH_DATE")}}});
    update({SHARED_SAMPLES "/codebase-for-dbf/",
            {"CB6DEMO.DBF", "CHARTAGS.CDX"},
            false,
            {{"LOCTAG", 'C', field("LOCATION")}, {"COLTAG", 'C', field("COLOUR")}}});
    QFile::remove(path("CB6DEMO.DBF"));
    update({SHARED_SAMPLES "/codebase-for-dbf/",
            {"CB6DEMO.DBF", "NUMTAGS.CDX"},
            false,
            {{"LENTAG", 'N', field("LENGTH")},
             {"WIDTAG", 'N', field("WIDTH")},
             {"HEITAG", 'N', field("HEIGHT")},
             {"WEITAG", 'N', field("WEIGHT")},
             {"QUATAG", 'N', field("QUANTITY")}}});
}

}  // namespace
}  // namespace tables
