#include "core/client/sample_client.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QMap>
#include <QSet>

#include "core/client/conversion.h"
#include "core/configuration/configuration.h"
#include "core/ledger/posted_totals.h"
#include "folders.h"
#include "platform/folders.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "tables/cursor.h"

namespace core {
namespace {

using tables::Cursor;
using tables::Money;
using tables::Table;

constexpr int Books = 2;

// What a new user sees first must be right.
class SampleContents : public testing::Test {
   protected:
    SampleContents() { MAKE_CFG(); }

    // Calls `use` with each record and a reader of its texts.
    template <class Use>
    void each(Member member, Use use) const {
        const Table table = openMember(stem, member);
        Cursor row(table);
        while (row.next())
            use(row.record(), [&](const char* field) { return row.text(table.field(field)); });
    }
    static Money amount(const tables::Record& record, const QByteArray& field) {
        return record.money(record.layout().field(field));
    }

    // The headers' numbers with the sums of their lines, for an account or for all.
    QMap<QString, Money> sumsOfLines(Member lines, const QString& account = {}) const {
        QMap<QString, Money> sums;
        each(lines, [&](const tables::Record& line, auto text) {
            if (account.isEmpty() || text("ACNO") == account)
                sums[text("HTNO")] += amount(line, "AMT");
        });
        return sums;
    }

    NewUser user;
    Answers answers;
    const QString stem = settings().gcDataDir + "ABC";
};

TEST_F(SampleContents, HasTheLayoutsOfAClientFile) {
    EXPECT_TRUE(ALL_FILES_PRESENT(stem) && CORRECT_VERSION(stem));
    for (const MemberTable& member : memberTables())
        EXPECT_EQ(openMember(stem, member.member).layout().recordLength(), member.recordLength)
            << member.alias;
    const Table company = openMember(stem, Member::COPRO);
    ASSERT_EQ(company.recordCount(), 1u);
    COPRO2MEM(company.record(1));
    const SelectedClient& client = selectedClient();
    EXPECT_EQ(client.gcCompany, "ABC Custom Wheels, Inc.");
    EXPECT_EQ(client.gdYr_End, QDate(2024, 12, 31));
    EXPECT_EQ(client.gnNO_BOOKS, Books);
    EXPECT_EQ(client.gcACPIC, "9999");
}

TEST_F(SampleContents, IsInBalance) {
    const auto posted = postedTotals(stem, [](const QString& path) { return Table(path); });
    QSet<QString> accounts;
    QMap<QByteArray, Money> sums, results;  // of all accounts, and of the income statement's
    each(Member::COA, [&](const tables::Record& account, auto text) {
        const QString number = text("ACNO");
        EXPECT_FALSE(accounts.contains(number)) << number.toStdString();
        accounts.insert(number);
        const bool isIncome = account.integer(account.layout().field("ACTNO")) >= 130;
        for (int book = 1; book <= Books; ++book) {
            const auto of = [&](const char* field) {
                const QByteArray name = field + QByteArray::number(book);
                const Money value = amount(account, name);
                sums[name] += value;
                if (isIncome) results[name] += value;
                return value;
            };
            const Money tr = of("TR"), je = of("JE");
            EXPECT_EQ(of("EB"), of("BB") + tr + je) << number.toStdString();
            EXPECT_EQ(tr, posted[account.number()].TR[book]) << number.toStdString();
            EXPECT_EQ(je, posted[account.number()].JE[book]) << number.toStdString();
            of("PY1");
        }
    });
    for (auto sum = sums.begin(); sum != sums.end(); ++sum)
        EXPECT_EQ(sum.value(), Money()) << sum.key().toStdString();
    for (const Member lines : {Member::CTD, Member::JTD})
        each(lines, [&](const tables::Record&, auto text) {
            EXPECT_TRUE(accounts.contains(text("ACNO"))) << text("ACNO").toStdString();
        });

    // Profits are credits. Retained earnings have taken last year's.
    EXPECT_EQ(results["EB1"], Money::fromUnits(-7000));
    EXPECT_EQ(results["EB2"], Money::fromUnits(-6500));
    each(Member::COA, [&](const tables::Record& account, auto text) {
        if (text("ACNO") == "3003") {
            EXPECT_EQ(amount(account, "BB1"), amount(account, "PY11") + results["PY11"]);
        }
    });
}

TEST_F(SampleContents, HasEntriesThatFitTogether) {
    struct Journal {
        std::int64_t type;
        QString bank;
    };
    QMap<QString, Journal> journals;
    each(Member::JRLS, [&](const tables::Record& journal, auto text) {
        journals[text("JCODE")] = {journal.integer(journal.layout().field("TYPE")), text("ACNO")};
    });
    ASSERT_EQ(journals.keys(), QStringList({"01", "02", "03"}));

    for (const auto& [headers, lines] :
         {std::pair(Member::CTH, Member::CTD), std::pair(Member::JTH, Member::JTD)}) {
        const QMap<QString, Money> sums = sumsOfLines(lines), paid = sumsOfLines(lines, "1001");
        QStringList numbers, references;
        each(headers, [&](const tables::Record& header, auto text) {
            const std::string number = text("HTNO").toStdString();
            const QDate date = header.date(header.layout().field("DATE"));
            EXPECT_EQ(date.year(), 2024) << number;
            EXPECT_EQ(sums.value(text("HTNO"), Money::fromCents(1)), Money()) << number;
            const Journal journal = journals.value(text("JCODE"));
            if (headers == Member::CTH) {
                const Money received = amount(header, "AMT");
                EXPECT_EQ(journal.bank, "1001") << number;
                EXPECT_EQ(paid[text("HTNO")], journal.type == 1 ? received : -received) << number;
                EXPECT_FALSE(text("PAYEE").isEmpty()) << number;
            } else {
                EXPECT_EQ(journal.type, 3) << number;
            }
            numbers += text("HTNO");
            references += text("JCODE") + text("REFNO");
        });
        EXPECT_EQ(numbers, QStringList(sums.keys()));
        EXPECT_EQ(references.removeDuplicates(), 0);

        int last = 0;
        each(lines, [&](const tables::Record&, auto text) {
            EXPECT_EQ(text("DTNO"), QString("%1").arg(++last, 5, 10, QChar('0')));
        });
    }
}

TEST_F(SampleContents, NamesOnlyWhatIsThere) {
    QSet<QString> types, codes, used;
    {
        const Table shipped(SHIPPED_DATA "/ACCOUNT_TYPES.DBF", {.readOnly = true});
        Cursor type(shipped);
        while (type.next())
            types += type.text(shipped.field("ACTYPE")) + type.text(shipped.field("ACTNO"));
    }
    each(Member::LUPS, [&](const tables::Record&, auto text) {
        codes += text("FTYPE") + '/' + text("CODE") + '/' + text("SCODE");
    });
    QMap<QString, std::int64_t> accounts;
    each(Member::COA, [&](const tables::Record& account, auto text) {
        accounts[text("ACNO")] = account.integer(account.layout().field("ACTNO"));
        EXPECT_TRUE(types.contains(text("ACTYPE") + text("ACTNO"))) << text("ACNO").toStdString();
        if (!text("G1").isEmpty()) used += "G1/" + text("G1") + '/';
        if (!text("G1S").isEmpty()) used += "G1S/" + text("G1") + '/' + text("G1S");
    });
    EXPECT_EQ(used, codes);

    each(Member::ACCLOSE, [&](const tables::Record& closing, auto text) {
        ASSERT_TRUE(accounts.contains(text("ACNO")));
        EXPECT_LE(accounts[text("ACNO")], 120);
        EXPECT_EQ(closing.number(closing.layout().field("PCT")), tables::Decimal(100, 0));
    });
}

class SampleCopy : public testing::Test {
   protected:
    SampleCopy() {
        // A start without the sample.
        platform::setProgramFolder(user.path("program"));
        QDir(user.folder.path()).mkpath("program");
        for (const QString& file : QDir(SHIPPED_DATA).entryList({"_ABC.Z*", "TABLE_MASTER.*"}))
            EXPECT_TRUE(QFile::copy(SHIPPED_DATA "/" + file, user.path("program/" + file)));
        EXPECT_TRUE(QFile::rename(oneOfThem, oneOfThem + "_"));
        MAKE_CFG();
        EXPECT_TRUE(QFile::rename(oneOfThem + "_", oneOfThem));
    }

    NewUser user;
    Answers answers;
    const QString stem = settings().gcDataDir + "ABC";
    const QString oneOfThem = user.path("program/_ABC.Z11");
};

TEST_F(SampleCopy, NeedsAllTablesAndTheDataFolder) {
    EXPECT_TRUE(QDir(settings().gcDataDir).entryList({"ABC*"}, QDir::Files).isEmpty());
    EXPECT_EQ(settings().gcLastFile[1], "1.");

    ASSERT_TRUE(QFile::remove(oneOfThem));
    answers.expect("SAMPLE FILES NOT COPIED!");
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES(true));
    EXPECT_TRUE(answers.texts.back().contains("_ABC.Z11"));
    EXPECT_EQ(answers.standingNotice, "");

    settings().gcDataDir = user.path("nowhere/");
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES());
}

TEST_F(SampleCopy, LeavesAnABCAloneThatHasLostItsProfile) {
    const QString chart = user.makeClient("ABC") + ".B2";
    ASSERT_TRUE(QFile::remove(stem + ".B1"));
    const QByteArray before = readFile(chart);
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES(true, ExistingABC::Keep));
    answers.expect("OVERWRITE FILES?", Button::No);
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES(true));
    EXPECT_EQ(readFile(chart), before);
    EXPECT_FALSE(IS_DATA_FILE(stem + ".B1"));
    EXPECT_EQ(settings().gcLastFile[1], "1.");
}

TEST_F(SampleCopy, TellsAtTheFirstStartWhyItFailed) {
    tables::File::onChange = [&](const tables::File::Change& change) {
        throw tables::TableError(tables::Trouble::Full, change.path, "no room");
    };
    answers.expect("SAMPLE FILES NOT COPIED!");
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES(true, ExistingABC::Keep));
    tables::File::onChange = {};
}

TEST_F(SampleCopy, AsksAndTellsWhatComesNext) {
    answers.expect("COPY SAMPLE DATA FILES?", Button::No);
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES());
    EXPECT_FALSE(IS_DATA_FILE(stem));

    answers.expect("COPY SAMPLE DATA FILES?", Button::Yes);
    answers.expect("SAMPLE FILES COPIED!");
    EXPECT_TRUE(COPY_SAMPLE_DATA_FILES());
    EXPECT_TRUE(answers.texts.back().endsWith("will be automatically selected!"));
    EXPECT_EQ(settings().gcLastFile[1], "1. " + stem);
    CFG_TO_MEM();
    EXPECT_EQ(settings().gcLastFile[1], "1. " + stem);
    EXPECT_EQ(companyOf(stem), "ABC Custom Wheels, Inc.");
}

TEST_F(SampleCopy, ReplacesAnotherABCOnlyWhenTheUserAgrees) {
    user.makeClient("ABC", "Abbott Bakery Company");
    for (const char* extension : {".TXT", ".VTB"})
        writeFile(stem + extension, {});

    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES(true, ExistingABC::Keep));
    EXPECT_EQ(settings().gcLastFile[1], "1. " + stem);
    answers.expect("OVERWRITE FILES?", Button::No);
    EXPECT_FALSE(COPY_SAMPLE_DATA_FILES(true));
    EXPECT_EQ(answers.messages.back().preferred, Button::No);
    EXPECT_EQ(companyOf(stem), "Abbott Bakery Company");

    selectedClient().glFileSelected = true;
    selectedClient().gcFileSelected = stem;
    answers.expect("OVERWRITE FILES?", Button::Yes);
    EXPECT_TRUE(COPY_SAMPLE_DATA_FILES(true));
    EXPECT_EQ(companyOf(stem), "ABC Custom Wheels, Inc.");
    EXPECT_EQ(selectedClient().gcCompany, "ABC Custom Wheels, Inc.");
    EXPECT_EQ(answers.statusPanelUpdates, 1);
    EXPECT_TRUE(QFile::exists(stem + ".TXT"));
    EXPECT_FALSE(QFile::exists(stem + ".VTB"));
}

}  // namespace
}  // namespace core
