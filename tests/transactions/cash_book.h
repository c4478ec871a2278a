// The small chart with two banks and two cash journals of each kind, for tests that run for receipts and
// for disbursements. The first journal of a kind goes through 1000, the second through 1010.
#pragma once

#include <gmock/gmock.h>

#include <QRegularExpression>

#include "core/ledger/ledger.h"
#include "small_chart.h"
#include "tables/cursor.h"
#include "transactions/cash/cash_screen.h"

namespace transactions {

struct CashBook : SmallChart, testing::WithParamInterface<core::EntryKind> {
    CashBook() {
        addAccount("1010", "Savings");
        setBank("02", "1000"), setBank("03", "1000");
        addJournal("05", core::EntryKind::Receipt), addJournal("06", core::EntryKind::Disbursement);
    }

    bool isReceipts() const { return GetParam() == core::EntryKind::Receipt; }
    const char* first() const { return isReceipts() ? "02" : "03"; }
    const char* second() const { return isReceipts() ? "05" : "06"; }
    QString ofKind(const char* receipts, const char* disbursements) const {
        return isReceipts() ? receipts : disbursements;
    }

    tables::RecordNumber journalRow(const char* JCODE) const {
        tables::Cursor journal(core::openMember(stem, core::Member::JRLS), "JCODE");
        EXPECT_TRUE(journal.seekWhole(JCODE));
        return journal.number();
    }
    void setBank(const char* JCODE, const char* ACNO) {
        setField(stem, core::Member::JRLS, journalRow(JCODE), "ACNO", ACNO);
    }
    void addJournal(const char* JCODE, core::EntryKind kind) {
        const tables::Table JRLS = core::openMember(stem, core::Member::JRLS);
        tables::Record journal = JRLS.newRecord();
        journal.set(JRLS.field("JCODE"), JCODE);
        journal.set(JRLS.field("TYPE"), int(kind));
        journal.set(JRLS.field("DESC"), "SAVINGS");
        journal.set(JRLS.field("ACNO"), "1010");
        tables::append(JRLS, journal);
    }

    struct Made {
        const char* REFNO;
        std::vector<core::EntryLine> lines = {{"4000", money("100.00"), "Goods"}};
        const char *PAYEE = "Acme", *DESC = "Invoice";
        QDate DATE = QDate(2025, 6, 30);
        const char *POST2BOOK = "111", *JCODE = nullptr;
    };
    void store(const Made& made) {
        core::Ledger ledger(stem);
        core::Entry entry = ledger.proposal(GetParam(), made.JCODE ? made.JCODE : first());
        entry.REFNO = made.REFNO, entry.PAYEE = made.PAYEE, entry.DESC = made.DESC;
        entry.DATE = made.DATE, entry.POST2BOOK = made.POST2BOOK;
        entry.AMT = core::sumOf(made.lines);
        core::distribute(entry, ledger.cashAccount(entry.JCODE), made.lines);
        EXPECT_FALSE(ledger.add(entry));
    }
    core::Entry stored(tables::RecordNumber header) {
        return core::Ledger(stem).read(GetParam(), header).entry();
    }

    void inScreen(const std::function<void()>& steps) {
        CashScreen screen(stem, GetParam());
        in(screen, steps);
    }
    bool isBrowsing() { return text("cmdAdd") == "&Add" && text("cmdEdit") == "&Edit"; }
    std::string lines() {
        return QString::fromStdString(rowsOf("grdEntry"))
            .replace(QRegularExpression(R"(\|\|(.*)\|\n)"), "|\\1\n")  // the buttons' columns
            .toStdString();
    }
    QString balances() {
        return text("txtCashBalance1") + " " + text("txtCashBalance2") + " " +
               text("txtCashBalance3");
    }
    Content files() { return contentOf(core::settings().gcDataDir); }
};

inline const auto BothKinds =
    testing::Values(core::EntryKind::Receipt, core::EntryKind::Disbursement);
inline std::string nameOfKind(const testing::TestParamInfo<core::EntryKind>& kind) {
    return kind.param == core::EntryKind::Receipt ? "Receipts" : "Disbursements";
}

}  // namespace transactions
