#include "support/worked_year.h"

#include <gtest/gtest.h>

#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/ledger/ledger.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"

using core::EntryKind;
using tables::Money;

QString selectSampleClient() {
    const Answers unheard;
    const Quickly quickly;
    core::MAKE_CFG();  // which brings him along
    const QString stem = core::settings().gcDataDir + "ABC";
    selectClient(stem);
    return stem;
}

QString selectWorkedYear() {
    const QString stem = selectSampleClient();
    const Quickly quickly;
    core::Ledger ledger(stem);
    const auto cents = Money::fromCents;
    const auto cash = [&](EntryKind kind, const char* REFNO, const char* books, const char* PAYEE,
                          const char* DESC, const std::vector<core::EntryLine>& distribution) {
        core::Entry entry = ledger.proposal(kind, kind == EntryKind::Receipt ? "02" : "03");
        entry.REFNO = REFNO;
        entry.DATE = QDate(2024, 12, 30);
        entry.POST2BOOK = books;
        entry.PAYEE = PAYEE;
        entry.DESC = DESC;
        entry.AMT = sumOf(distribution);
        distribute(entry, "1001", distribution);
        EXPECT_FALSE(ledger.add(entry));
    };
    const auto adjust = [&](const char* REFNO, const char* books, bool isPosted, const char* DESC,
                            const char* debit, const char* credit, Money amount) {
        core::Entry entry = ledger.proposal(EntryKind::JournalEntry, "01");
        entry.REFNO = REFNO;
        entry.DATE = QDate(2024, 12, 31);
        entry.POST2BOOK = books;
        entry.STATUS = isPosted;
        entry.DESC = DESC;
        entry.lines = {{debit, amount}, {credit, -amount}};
        EXPECT_FALSE(ledger.add(entry));
    };
    cash(EntryKind::Receipt, "116", "110", "Counter sales", "Last deposit of the year",
         {{"4001", cents(120065)}, {"4051", cents(5050), "Interest"}});
    cash(EntryKind::Disbursement, "2032", "110", "Fairview Savings", "Loan payment",
         {{"2051", cents(300000), "Principal"}, {"6005", cents(40040), "Interest"}});
    cash(EntryKind::Disbursement, "2033", "010", "Fairview Power", "Utilities",
         {{"6014", cents(31030)}});
    adjust("AJE003", "110", true, "Accrued utilities", "6014", "2001", cents(12045));
    adjust("AJE004", "010", true, "Accrued fees", "6008", "2001", cents(80010));
    adjust("AJE005", "110", false, "Unbilled sales", "1003", "4001", cents(99999));
    return stem;
}
