// An entry that was broken off while other programs went on posting to the same account.
#include "core/ledger/posted_totals.h"

#include <gtest/gtest.h>

#include "support/client.h"
#include "support/processes.h"
#include "tables/file.h"
#include "tables/storage/table_file.h"
#include "tables/unit.h"

using namespace core;
using tables::File;
using tables::Money;
using tables::Record;
using tables::RecordNumber;
using tables::Table;
using tables::TableFile;
using tables::Unit;

namespace {

QString numberText(std::int64_t number) { return QString("%1").arg(number, 5, 10, QChar('0')); }

Record headerOf(const Table& headers, const QString& htno, const char* books) {
    Record header = headers.newRecord();
    header.set(headers.field("HTNO"), htno);
    header.set(headers.field("POST2BOOK"), books);
    return header;
}

Record lineOf(const Table& lines, const QString& htno, const QString& dtno, Money amount) {
    Record line = lines.newRecord();
    line.set(lines.field("HTNO"), htno);
    line.set(lines.field("DTNO"), dtno);
    line.set(lines.field("ACNO"), "A1");
    line.set(lines.field("AMT"), amount);
    return line;
}

// One account with a journal entry of 5 in book 1, and one that is not posted. The client keeps two
// books; in the third stands what was left from another year.
void makeAccount(const QString& stem) {
    const Table accounts = openMember(stem, Member::COA);
    Record account = accounts.newRecord();
    account.set(accounts.field("PK"), 1);
    account.set(accounts.field("ACNO"), "a1");
    const std::pair<const char*, int> balances[] = {
        {"BB1", 100}, {"JE1", 5}, {"EB1", 105}, {"BB2", 200}, {"EB2", 200}, {"TR3", 7}, {"EB3", 9}};
    for (const auto& [field, units] : balances)
        account.set(accounts.field(field), Money::fromUnits(units));
    tables::append(accounts, account);

    const Table headers = openMember(stem, Member::JTH), lines = openMember(stem, Member::JTD);
    for (const int amount : {5, 1000}) {
        const QString number = numberText(amount);
        Record header = headerOf(headers, number, "100");
        header.set(headers.field("STATUS"), amount == 5);
        tables::append(headers, header);
        Record line = lineOf(lines, number, number, Money::fromUnits(amount));
        tables::append(lines, line);
    }
}

// A receipt of 1.00 in both books.
void post(const QString& stem) {
    const Table accounts = openMember(stem, Member::COA), headers = openMember(stem, Member::CTH),
                lines = openMember(stem, Member::CTD);
    Unit::run(accounts, [&](Unit& unit) {
        const QString number =
            numberText(unit.highest(headers, headers.field("HTNO"), Unit::Deleted::Count) + 1);
        unit.append(headers, headerOf(headers, number, "110"));
        unit.append(lines, lineOf(lines, number, number, Money::fromUnits(1)));
        for (const char* balance : {"TR1", "EB1", "TR2", "EB2"})
            unit.add(accounts, 1, accounts.field(balance), Money::fromUnits(1));
    });
}

// The same of 0.10 by a program that knows nothing of units and undoes none.
void postElsewhere(const QString& stem) {
    const auto open = [&](Member member) {
        return TableFile::open(memberPath(stem, member), {.ask = false}, false);
    };
    const auto append = [](TableFile& file, const Record& record) {
        const TableFile::Locks lock = file.lockHeader();
        file.append(1, record.bytes().data());
        const tables::IndexFile::Change change{file.count(), nullptr, record.bytes().data()};
        file.updateIndexes({&change, 1});
    };
    const auto headers = open(Member::CTH), lines = open(Member::CTD), accounts = open(Member::COA);
    const QString number = numberText(headers->count() + 1000);
    Record header(headers->layout());
    header.set(headers->layout()->field("HTNO"), number);
    header.set(headers->layout()->field("POST2BOOK"), "110");
    header.set(headers->layout()->field("DESC"), "From the other program");
    append(*headers, header);
    Record line(lines->layout());
    line.set(lines->layout()->field("HTNO"), number);
    line.set(lines->layout()->field("DTNO"), number);
    line.set(lines->layout()->field("ACNO"), "A1");
    line.set(lines->layout()->field("AMT"), Money::fromCents(10));
    append(*lines, line);

    const TableFile::Locks lock = accounts->lockRecords(1, 1);
    Record account;
    accounts->read(1, account);
    for (const char* balance : {"TR1", "EB1", "TR2", "EB2"}) {
        const tables::Field& field = accounts->layout()->field(balance);
        account.set(field, account.money(field) + Money::fromCents(10));
    }
    accounts->write(1, 1, account.bytes().data());
}

TEST(PostedTotals, AreRightAgainAfterAnEntryWasBrokenOff) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    makeAccount(stem);
    int broken = 0;
    for (int change = 1; tables::isKilledAt(change, [&] { post(stem); }); ++change) {
        broken += QFileInfo::exists(sideFileOf(stem));
        postElsewhere(stem);

        const Table accounts = openMember(stem, Member::COA), lines = openMember(stem, Member::CTD);
        Money posted;
        for (RecordNumber number = 1; number <= lines.recordCount(); ++number)
            if (const Record line = lines.record(number); !line.isDeleted())
                posted += line.money(lines.field("AMT"));
        const Record account = accounts.record(1);
        const std::pair<const char*, Money> balances[] = {{"TR1", posted},
                                                          {"JE1", Money::fromUnits(5)},
                                                          {"EB1", Money::fromUnits(105) + posted},
                                                          {"TR2", posted},
                                                          {"JE2", Money()},
                                                          {"EB2", Money::fromUnits(200) + posted},
                                                          {"TR3", Money::fromUnits(7)},
                                                          {"EB3", Money::fromUnits(9)}};
        for (const auto& [field, amount] : balances)
            ASSERT_EQ(account.money(accounts.field(field)), amount)
                << field << " after change " << change;
    }
    EXPECT_GT(broken, 3);
}

}  // namespace
