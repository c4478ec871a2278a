#include "core/client/conversion.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>

#include "core/client/client_files.h"
#include "support/another_user.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "tables/cursor.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {
namespace {

using tables::File;
using tables::Table;

constexpr tables::OpenOptions Plain = {.readOnly = true, .withIndex = false};

// Older releases had the first fields of today's. What is left of the length is a field that is no
// more.
std::vector<tables::Field> fieldsOf(Member member, int recordLength) {
    const auto current = tables::Layout::parse(memberTable(member).fields);
    std::vector<tables::Field> fields;
    int left = recordLength - 1;
    for (const tables::Field& field : current->fields()) {
        if (field.width > left) break;
        fields.push_back(field);
        left -= field.width;
    }
    for (int n = 1; left > 0; ++n) {
        const int width = std::min(left, 254);
        fields.push_back({.name = "GONE" + QByteArray::number(n), .type = 'C', .width = width});
        left -= width;
    }
    return fields;
}

struct Conversion : testing::Test {
    Quickly quickly;
    NewUser user;
    const QString stem = user.makeClient("ABC");

    Conversion() {
        const auto fill = [&](Member member, auto... rows) {
            const Table table = openMember(stem, member);
            for (const QStringList& row : {rows...}) {
                tables::Record record = table.newRecord();
                for (const QString& value : row) {
                    const qsizetype sign = value.indexOf('=');
                    const tables::Field& field = table.field(value.first(sign).toLatin1());
                    if (field.isNumber())
                        record.set(field, *tables::Decimal::parse(value.sliced(sign + 1)));
                    else
                        record.set(field, value.sliced(sign + 1));
                }
                tables::append(table, record);
            }
        };
        using Row = QStringList;
        fill(Member::COA, Row{"PK=1", "ACNO=1053", "ACNA=Machinery", "ACTNO=30", "BB1=500.00"},
             Row{"PK=2", "ACNO=1056", "ACTNO=30", "BB1=-200.00", "EB1=-200.00"},
             Row{"PK=3", "ACNO=1057", "ACTNO=30"}, Row{"PK=4", "ACNO=1001", "ACTNO=10"},
             Row{"PK=5", "ACNO=2051", "ACTNO=60"}, Row{"PK=6", "ACNO=6011", "ACTNO=170", "G1=X"});
        fill(Member::LUPS, Row{"FTYPE=G1", "CODE=X"}, Row{"FTYPE=G2", "CODE=Y"});
        fill(Member::CTH, Row{"HTNO=00001", "JCODE=02", "AMT=12.34"});
        fill(Member::CTD, Row{"HTNO=00001", "DTNO=00001", "ACNO=1001", "AMT=12.34"},
             Row{"HTNO=00001", "DTNO=00002", "ACNO=6011", "AMT=-12.34"});
        fill(Member::JTH, Row{"HTNO=00001", "JCODE=01", "REFNO=a"});
        fill(Member::JTD, Row{"HTNO=00001", "DTNO=00001", "ACNO=1001", "AMT=1.00"});
        fill(Member::JRLS, Row{"JCODE=01", "DESC=JOURNAL ENTRIES"});
        tables::erase(openMember(stem, Member::LUPS), 1);
        setField(stem, Member::COPRO, 1, "DEFSORT", 2);
        setField(stem, Member::COPRO, 1, "DEFBOOK", 1);
    }

    void makeOlder(Member member, int recordLength) {
        tables::changeFields(memberPath(stem, member), fieldsOf(member, recordLength),
                             tables::Cut::Texts);
    }
    int recordLength(Member member) {
        return openMember(stem, member, Plain).layout().recordLength();
    }

    // What the records hold in the fields that this release of the table has.
    std::string values(Member member, int recordLength) {
        const Table table = openMember(stem, member, Plain);
        QString all;
        for (tables::Cursor record(table); record.next();)
            for (const tables::Field& field : fieldsOf(member, recordLength))
                if (const tables::Field* found = table.findField(field.name);
                    found && !field.name.startsWith("GONE"))
                    all += field.name + '=' + record.text(*found) + '\n';
        return all.toStdString();
    }
    QString value(Member member, const char* field, tables::RecordNumber record = 1) {
        const Table table = openMember(stem, member, Plain);
        return table.record(record).text(table.field(field));
    }

    Content files() const { return contentOf(settings().gcDataDir); }
    void putBack(const Content& files) const { restore(settings().gcDataDir, files); }
    void neverAsk() const { writeFile(settings().gcSysFiles + "NOASK2UPDATE.MEM", {}); }
    void convert() const {
        neverAsk();
        const Answers answers;
        EXPECT_TRUE(CORRECT_VERSION(stem));
    }
};

// Fails the test when anything is written while it lives.
struct NothingIsWritten {
    NothingIsWritten() {
        File::onChange = [](const File::Change& change) {
            ADD_FAILURE() << change.what << ' ' << change.path.toStdString();
        };
    }
    ~NothingIsWritten() { File::onChange = nullptr; }
};

TEST_F(Conversion, ACurrentFileIsTakenWithoutAWordOrAWrite) {
    Answers answers;
    const NothingIsWritten nothing;
    EXPECT_TRUE(ALL_FILES_PRESENT(stem));
    EXPECT_EQ(answers.standingNotice, "");
    EXPECT_TRUE(CORRECT_VERSION(stem));
    EXPECT_EQ(GetVersionB1(stem), "6.0");
}

#ifdef Q_OS_LINUX
std::int64_t bytesRead() {
    QFile counts("/proc/self/io");
    if (!counts.open(QIODevice::ReadOnly)) return 0;
    return counts.readLine().mid(qstrlen("rchar: ")).trimmed().toLongLong();
}

// It is looked at with every selection.
TEST_F(Conversion, LooksAtHeadersAlone) {
    {
        const Table accounts = openMember(stem, Member::COA);
        tables::Unit::run(accounts, [&](tables::Unit& unit) {
            for (int i = 0; i < 1000; ++i)
                unit.append(accounts, accounts.newRecord());
        });
    }
    Answers answers;
    const std::int64_t before = bytesRead();
    EXPECT_TRUE(ALL_FILES_PRESENT(stem));
    EXPECT_TRUE(CORRECT_VERSION(stem));
    EXPECT_LT(bytesRead() - before, 100'000);
}
#endif

TEST_F(Conversion, BringsEveryOlderLayoutToThisRelease) {
    struct Older {
        Member member;
        int recordLength;
        const char* release = "6.0";
    };
    const std::vector<std::vector<Older>> cases = {
        {{Member::COPRO, 1918, "5.0"}},
        {{Member::COPRO, 1916, "4.0"}},
        {{Member::COPRO, 1166, "3.0"}},
        {{Member::COPRO, 1165, "2.0"}},
        {{Member::COPRO, 1157, "1.0"}},
        {{Member::COPRO, 949, "1.0"}},
        {{Member::COPRO, 1500, ""}},
        {{Member::COA, 1597}},  // without documents
        {{Member::COA, 1596}},  // and cash-flow classes
        {{Member::LUPS, 30}},
        {{Member::CTH, 91}},
        {{Member::CTD, 48}},
        {{Member::JTH, 112}},
        {{Member::JTD, 60}},  // longer than today's
        {{Member::JRLS, 52}},
        {{Member::COPRO, 1918, "5.0"}, {Member::CTD, 48}, {Member::JRLS, 52}},
        {{Member::COPRO, 949, "1.0"},
         {Member::COA, 1596},
         {Member::LUPS, 30},
         {Member::CTH, 91},
         {Member::CTD, 48},
         {Member::JTH, 112},
         {Member::JTD, 60},
         {Member::JRLS, 52}}};
    const Content current = files();
    for (const std::vector<Older>& older : cases) {
        SCOPED_TRACE(QString("%1 tables, .B%2 of %3")
                         .arg(older.size())
                         .arg(int(older.front().member))
                         .arg(older.front().recordLength)
                         .toStdString());
        putBack(current);
        for (const Older& table : older)
            makeOlder(table.member, table.recordLength);
        ASSERT_EQ(GetVersionB1(stem), older.front().release);
        std::vector<std::string> before;
        for (const Older& table : older)
            before.push_back(values(table.member, table.recordLength));
        const Content old = files();

        Answers answers;
        answers.expect("FILE_ASK2UPDATE", Button::Yes);
        EXPECT_TRUE(ALL_FILES_PRESENT(stem));
        EXPECT_TRUE(CORRECT_VERSION(stem));
        EXPECT_EQ(answers.texts.back(), stem);

        for (std::size_t i = 0; i < older.size(); ++i)
            EXPECT_EQ(values(older[i].member, older[i].recordLength), before[i]);
        const Content now = files();
        EXPECT_EQ(now.size(), current.size());
        for (const auto& [name, content] : now) {
            const auto isOfThis = [&](const Older& table) {
                return stemOf(name) + memberTable(table.member).extension == name ||
                       stemOf(name) + memberTable(table.member).indexExtension() == name;
            };
            if (std::ranges::any_of(older, isOfThis)) continue;
            EXPECT_EQ(content, old.at(name)) << name.toStdString();
        }
        // The indexes fit: none is built anew at its first use.
        const NothingIsWritten nothing;
        for (const MemberTable& member : memberTables()) {
            const Table table = openMember(stem, member.member);
            EXPECT_EQ(table.layout().recordLength(), member.recordLength) << member.alias;
            for (const tables::TagSpec& tag : member.tags) {
                tables::RecordNumber found = 0;
                for (tables::Cursor record(table, tag.name); record.next();)
                    ++found;
                EXPECT_EQ(found, table.liveCount()) << member.alias << ' ' << tag.name.data();
            }
        }
    }
}

TEST_F(Conversion, FillsInWhatOlderReleasesDidNotKnow) {
    makeOlder(Member::COPRO, 1166);
    makeOlder(Member::COA, 1596);
    convert();
    EXPECT_EQ(value(Member::COPRO, "COMPANY"), "Miller & Sons");
    EXPECT_EQ(value(Member::COPRO, "FS_FOOTER"), "See accompanying notes and accountants' report.");
    EXPECT_EQ(value(Member::COPRO, "FS_SS_PAGE").trimmed(), "6");
    EXPECT_EQ(value(Member::COPRO, "FS_CF"), "T");
    EXPECT_EQ(value(Member::COPRO, "FS_LJSTFY"), "F");
    EXPECT_EQ(value(Member::COPRO, "DEFSORT"), "1");
    EXPECT_EQ(value(Member::COPRO, "DEFBOOK"), "1");
    QString classes;
    for (tables::RecordNumber account = 1; account <= 6; ++account)
        classes += value(Member::COA, "CASHFLOW", account).leftJustified(1);
    EXPECT_EQ(classes, "IZOOF ");
}

TEST_F(Conversion, KeepsWhatTheUserHasChosen) {
    setField(stem, Member::COA, 1, "CASHFLOW", "C");
    makeOlder(Member::COPRO, 1918);
    makeOlder(Member::COA, 1597);
    convert();
    EXPECT_EQ(value(Member::COPRO, "DEFSORT"), "2");
    EXPECT_EQ(value(Member::COA, "CASHFLOW", 1), "C");
    EXPECT_EQ(value(Member::COA, "CASHFLOW", 2), "");
}

TEST_F(Conversion, AFailureAtAnyStepLeavesAllAsItWas) {
    for (const auto& [member, recordLength] :
         {std::pair(Member::COPRO, 1918), {Member::COA, 1596}, {Member::JRLS, 52}})
        makeOlder(member, recordLength);
    neverAsk();
    const Content old = files();

    struct : Answers {
        Button show(const Message& message) override {
            messages.push_back(message);
            return Button::Ok;
        }
    } answers;
    int refused = 0, finished = 0;
    for (const bool goesOn : {false, true}) {
        for (int step = 1;; ++step) {
            SCOPED_TRACE(std::to_string(step) + (goesOn ? " and all later ones" : ""));
            putBack(old);
            answers.messages.clear();
            int steps = 0;
            File::onChange = [&](const File::Change& change) {
                if (++steps == step || (goesOn && steps > step))
                    throw tables::TableError(tables::Trouble::Full, change.path, "no more room");
            };
            const bool isConverted = CORRECT_VERSION(stem);
            File::onChange = nullptr;
            EXPECT_EQ(isConverted, answers.messages.empty());
            if (!isConverted) {
                EXPECT_EQ(answers.messages.front().title, "UNABLE TO UPDATE FILE STRUCTURES!");
                ++refused;
            }
            // Only where the very exchange of the files broke off and could not be taken up again, the
            // next opening finishes it.
            if (goesOn) IS_DATA_FILE(stem);
            const bool isNew = recordLength(Member::COPRO) == 2058;
            if (isNew) {
                EXPECT_TRUE(isConverted || goesOn);
                EXPECT_EQ(recordLength(Member::COA), 1971);
                EXPECT_EQ(recordLength(Member::JRLS), 72);
                EXPECT_EQ(files().size(), old.size());
                ++finished;
            } else {
                EXPECT_EQ(files(), old);
            }
            if (steps < step || HasFailure()) break;
        }
    }
    EXPECT_GT(refused, 20);
    EXPECT_GT(finished, 2);
}

TEST_F(Conversion, IsWholeOrNothingWhereverTheProgramIsKilled) {
    makeOlder(Member::COPRO, 1918);
    makeOlder(Member::COA, 1596);
    neverAsk();
    Answers answers;
    const Content old = files();
    std::vector<Content> left;
    File::onChange = [&](const File::Change&) { left.push_back(files()); };
    ASSERT_TRUE(CORRECT_VERSION(stem));
    File::onChange = nullptr;
    const Content converted = files();
    int undone = 0, finished = 0;
    for (const Content& files : left) {
        putBack(files);
        IS_DATA_FILE(stem);
        const Content now = this->files();
        ASSERT_TRUE(now == old || now == converted) << "after " << undone + finished << " changes";
        ++(now == old ? undone : finished);
    }
    EXPECT_GT(undone, 10);
    EXPECT_GE(finished, 3);
}

TEST_F(Conversion, IsNotDoneUnasked) {
    makeOlder(Member::CTD, 48);
    const Content old = files();
    Answers answers;
    answers.expect("FILE_ASK2UPDATE", Button::No);
    EXPECT_FALSE(CORRECT_VERSION(stem));
    EXPECT_TRUE(answers.isStatusPanelShown);
    EXPECT_EQ(files(), old);
}

TEST_F(Conversion, MayHaveBeenDoneBySomebodyElseMeanwhile) {
    makeOlder(Member::CTD, 48);
    struct : Answers {
        std::function<bool()> convert;
        bool FILE_ASK2UPDATE(const QString&) override { return convert(); }
    } answers;
    answers.convert = [&] {
        neverAsk();
        return CORRECT_VERSION(stem);
    };
    EXPECT_TRUE(CORRECT_VERSION(stem));
    EXPECT_EQ(recordLength(Member::CTD), 88);
}

TEST_F(Conversion, LeavesFilesOfNewerReleasesAlone) {
    makeOlder(Member::COPRO, 2100);
    neverAsk();
    Answers answers;
    answers.expect("FILE HAS BEEN CONVERTED TO A NEW VERSION!?");
    const NothingIsWritten nothing;
    EXPECT_FALSE(CORRECT_VERSION(stem));
    EXPECT_EQ(GetVersionB1(stem), "N");
}

TEST_F(Conversion, ChangesNothingThatSomebodyHasOpen) {
    makeOlder(Member::LUPS, 30);
    neverAsk();
    const Content old = files();
    for (const char* extension : {".B1", ".B5", ".B3X"}) {
        const auto open = File::open(stem + extension);
        Answers answers;
        answers.expect("Unable to Open File Exclusively!");
        EXPECT_FALSE(CORRECT_VERSION(stem)) << extension;
        EXPECT_EQ(files(), old) << extension;
    }
}

TEST_F(Conversion, LosesNoValueThatHasNoRoom) {
    tables::changeFields(memberPath(stem, Member::LUPS),
                         tables::parseFields("FTYPE C(4), CODE C(40), SCODE C(25)"));
    {
        const Table codes(memberPath(stem, Member::LUPS), {});
        tables::Record code = codes.newRecord();
        code.set(codes.field("CODE"), "a code that is longer than 25");
        tables::append(codes, code);
    }
    neverAsk();
    const Content old = files();
    Answers answers;
    answers.expect("VALUE DOES NOT FIT!");
    answers.expect("UNABLE TO UPDATE FILE STRUCTURES!");
    EXPECT_FALSE(CORRECT_VERSION(stem));
    EXPECT_TRUE(answers.texts[0].contains("ABC.B3\n( record 3: CODE:"));
    EXPECT_TRUE(answers.texts[1].contains(stem + "  -  ( File id: LUPS )"));
    EXPECT_EQ(files(), old);
}

TEST_F(Conversion, IsNotStoppedByOneOddValue) {
    makeOlder(Member::COA, 1596);
    makeOlder(Member::LUPS, 30);
    const auto write = [&](Member member, tables::RecordNumber record, const char* field,
                           const QByteArray& bytes) {
        const Table table = openMember(stem, member, Plain);
        const tables::Layout& layout = table.layout();
        File::open(table.path())
            ->write(layout.headerLength() + (record - 1) * layout.recordLength() +
                        layout.field(field).offset,
                    bytes.constData(), std::size_t(bytes.size()));
    };
    write(Member::COA, 1, "BB1", QByteArray(17, '*'));  // a balance that had no room
    write(Member::LUPS, 2, "CODE", "\xFB");             // a tick, which today's code page lacks
    File::open(stem + ".B3")->write(29, "\x01", 1);
    convert();
    EXPECT_EQ(value(Member::COA, "BB1"), QString(17, '*'));
    EXPECT_EQ(value(Member::COA, "CASHFLOW"), "O");
    EXPECT_EQ(value(Member::LUPS, "CODE"), u"\u221A");
}

TEST_F(Conversion, NamesMissingTables) {
    QFile::remove(stem + ".B3");
    QFile::remove(stem + ".B7");
    QFile::remove(stem + ".B11");
    Answers answers;
    answers.expect("UNABLE TO SELECT FILE BECAUSE SOME FILES ARE MISSING!");
    EXPECT_FALSE(ALL_FILES_PRESENT(stem));
    EXPECT_EQ(answers.texts.back(), "Unable to select the file:  " + stem +
                                        "\nbecause the following files are missing!\n\n"
                                        "B3 (Lookup file for various fields)\n\n"
                                        "B7 (Journal Entries Details File)");
    EXPECT_TRUE(QFile::exists(stem + ".B11"));
}

TEST_F(Conversion, CarriesTheClosingAccountOfAnOlderProfile) {
    setField(stem, Member::COPRO, 1, "ACCLOSE", "3003");
    QFile::remove(stem + ".B11");
    const Content old = files();
    Answers answers;
    // Not as long as the profile cannot be read: there would be no second time.
    writeFile(stem + ".B1", old.at("ABC.B1").first(1000));
    answers.expect("UNABLE TO SELECT FILE!");
    EXPECT_FALSE(ALL_FILES_PRESENT(stem));
    EXPECT_FALSE(QFile::exists(stem + ".B11"));
    putBack(old);
    EXPECT_TRUE(ALL_FILES_PRESENT(stem));
    EXPECT_EQ(value(Member::ACCLOSE, "ACNO"), "3003");
    EXPECT_EQ(value(Member::ACCLOSE, "PCT").trimmed(), "100.0000");
}

TEST_F(Conversion, NamesTablesThatCannotBeRead) {
    const Content whole = files();
    const struct {
        const char* extension;
        std::function<void(QByteArray&)> damage;
    } cases[] = {{".B1", [](QByteArray& file) { file.clear(); }},
                 {".B1", [](QByteArray& file) { file.chop(100); }},
                 {".B2", [](QByteArray& file) { file.chop(4000); }},
                 {".B4", [](QByteArray& file) { file = "Dear Sir or Madam, this is a letter."; }},
                 {".B8", [](QByteArray& file) { file.truncate(100); }},
                 {".B11", [](QByteArray& file) { file.truncate(20); }}};
    for (const auto& [extension, damage] : cases) {
        putBack(whole);
        QByteArray content = whole.at(QString("ABC") + extension);
        damage(content);
        writeFile(stem + extension, content);
        writeFile(stem + extension + 'Z', "the only good copy");
        const Content old = files();
        Answers answers;
        answers.expect("UNABLE TO SELECT FILE!");
        EXPECT_FALSE(ALL_FILES_PRESENT(stem)) << extension;
        EXPECT_TRUE(answers.texts.back().contains(stem + extension + '\n')) << extension;
        EXPECT_TRUE(answers.texts.back().endsWith(stem + extension + 'Z')) << extension;
        EXPECT_EQ(files(), old);
    }
}

TEST_F(Conversion, LeftoversOfOlderReleasesGoWithTheConversion) {
    makeOlder(Member::CTD, 48);
    writeFile(stem + ".B2Z", "a copy of a table that is there");
    writeFile(stem + ".B5T", "half a table");
    convert();
    EXPECT_FALSE(QFile::exists(stem + ".B2Z"));
    EXPECT_FALSE(QFile::exists(stem + ".B5T"));
}

TEST_F(Conversion, BuildsMissingIndexes) {
    makeOlder(Member::CTH, 91);
    for (const char* extension : {".B2X", ".B4X", ".B8X"})
        QFile::remove(stem + extension);
    Answers answers;
    EXPECT_TRUE(ALL_FILES_PRESENT(stem));
    EXPECT_EQ(answers.texts, QStringList({" VERIFYING ALL FILES ARE PRESENT ... ",
                                          " RE-CREATING MISSING INDEX FILE FOR CHART OF ACCOUNTS ",
                                          " RE-CREATING MISSING INDEX FILE FOR JOURNALS "}));
    EXPECT_TRUE(QFile::exists(stem + ".B2X"));
    EXPECT_TRUE(QFile::exists(stem + ".B8X"));
}

TEST_F(Conversion, NamesTheTableThatMayNotBeWritten) {
    makeOlder(Member::COA, 1596);
    neverAsk();
    ASSERT_EQ(chmod(QFile::encodeName(user.folder.path()), 0755), 0);
    for (const QString& file : filesOf(stem))
        ASSERT_EQ(chmod(QFile::encodeName(file), file.endsWith(".B3") ? 0444 : 0666), 0);
    const AnotherUser other;
    Answers answers;
    answers.expect("UNABLE TO UPDATE FILE STRUCTURES!");
    EXPECT_FALSE(CORRECT_VERSION(stem));
    EXPECT_TRUE(answers.texts.back().contains("( File id: LUPS )"));
    EXPECT_TRUE(answers.texts.back().contains(stem + ".B3"));
}

TEST_F(Conversion, RefusesAProfileThatMayNotBeWritten) {
    ASSERT_EQ(chmod(QFile::encodeName(user.folder.path()), 0755), 0);
    ASSERT_EQ(chmod(QFile::encodeName(stem + ".B1"), 0444), 0);
    const AnotherUser other;
    Answers answers;
    answers.expect("FILE ACCESS DENIED");
    EXPECT_FALSE(ALL_FILES_PRESENT(stem));
    EXPECT_TRUE(answers.texts.back().startsWith("The company information file (" + stem + ".B1) "));
}

// Else an entry would be refused when it has been typed.
TEST_F(Conversion, RefusesAClientInAFolderThatTakesNoNewFiles) {
    ASSERT_EQ(chmod(QFile::encodeName(user.folder.path()), 0755), 0);
    for (const QString& file : filesOf(stem))
        ASSERT_EQ(chmod(QFile::encodeName(file), 0666), 0);
    const QByteArray folder = QFile::encodeName(QFileInfo(stem).path());
    ASSERT_EQ(chmod(folder, 0555), 0);
    const auto restored = qScopeGuard([&] { chmod(folder, 0755); });
    const AnotherUser other;
    Answers answers;
    answers.expect("FILE ACCESS DENIED");
    EXPECT_FALSE(ALL_FILES_PRESENT(stem));
}

}  // namespace
}  // namespace core
