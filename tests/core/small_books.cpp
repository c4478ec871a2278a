#include "small_books.h"

namespace core {

using tables::Record;
using tables::Table;

QString makeBooks(NewUser& user, int bookCount) {
    const QString stem = user.makeClient("ABC");
    setField(stem, Member::COPRO, 1, "NO_BOOKS", bookCount);

    const Table chart = openMember(stem, Member::COA);
    int key = 0;
    for (const auto& [number, type, begins] : {std::tuple{"1000", 10, "500.00"},
                                               {"1500", 30, "900.00"},
                                               {"2000", 50, "-400.00"},
                                               {"3000", 110, "-1000.00"},
                                               {"4000", 130, "0.00"},
                                               {"6000", 170, "0.00"},
                                               {"A100", 170, "0.00"}}) {
        Record account = chart.newRecord();
        account.set(chart.field("PK"), ++key);
        account.set(chart.field("ACNO"), number);
        account.set(chart.field("ACTNO"), type);
        for (const char* balance : {"BB1", "EB1", "BB2", "EB2", "BB3", "EB3"})
            account.set(chart.field(balance), money(begins));
        tables::append(chart, account);
    }
    for (const tables::RecordNumber cash : {2, 3})
        setField(stem, Member::JRLS, cash, "ACNO", "1000");
    return stem;
}

namespace {

Entry cashEntry(EntryKind kind, const char* JCODE, const char* REFNO, const char* AMT,
                const std::vector<EntryLine>& distribution, const char* POST2BOOK) {
    Entry entry;
    entry.kind = kind;
    entry.JCODE = JCODE;
    entry.REFNO = REFNO;
    entry.DATE = QDate(2025, 3, 5);
    entry.AMT = money(AMT);
    entry.POST2BOOK = POST2BOOK;
    distribute(entry, "1000", distribution);
    return entry;
}

}  // namespace

Entry receipt(const char* REFNO, const char* AMT, const std::vector<EntryLine>& distribution,
              const char* POST2BOOK) {
    return cashEntry(EntryKind::Receipt, "02", REFNO, AMT, distribution, POST2BOOK);
}

Entry disbursement(const char* REFNO, const char* AMT, const std::vector<EntryLine>& distribution,
                   const char* POST2BOOK) {
    return cashEntry(EntryKind::Disbursement, "03", REFNO, AMT, distribution, POST2BOOK);
}

Entry journalEntry(const char* REFNO, const std::vector<EntryLine>& lines, const char* POST2BOOK) {
    Entry entry;
    entry.JCODE = "01";
    entry.REFNO = REFNO;
    entry.DATE = QDate(2025, 12, 31);
    entry.POST2BOOK = POST2BOOK;
    entry.lines = lines;
    return entry;
}

StoredEntry SmallBooks::add(Entry entry) {
    Ledger ledger(stem);
    const auto objection = ledger.add(entry);
    EXPECT_FALSE(objection) << objection->message.text.toStdString();
    return ledger.read(entry.kind, entry.header);
}

std::string SmallBooks::balances(const char* ACNO) const {
    QStringList balances;
    for (const tables::Money balance : Ledger(stem).balancesWith(ACNO, {}, ""))
        balances += balance.toString();
    return balances.join(' ').toStdString();
}

}  // namespace core
