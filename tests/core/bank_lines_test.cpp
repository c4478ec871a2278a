#include <gtest/gtest.h>

#include "small_books.h"
#include "tables/cursor.h"

namespace core {
namespace {

using tables::Cursor;
using tables::Table;

struct BankLines : SmallBooks {
    Ledger ledger{stem};

    std::string lines() const {
        QStringList lines;
        const Table table = openMember(stem, Member::CTD);
        for (Cursor line(table); line.next();)
            lines +=
                line.text(table.field("ACNO")) + " " + line.money(table.field("AMT")).toString();
        return lines.join("; ").toStdString();
    }
};

TEST_F(BankLines, MoveWithWhatTheyHavePosted) {
    add(receipt("R1", "100.00", {{"4000", money("130.00")}, {"6000", money("-30.00")}}));
    add(receipt("R2", "-10.00", {{"4000", money("-10.00")}}, "110"));  // a cheque came back
    add(disbursement("D1", "5.00", {{"6000", money("5.00")}}));
    EXPECT_EQ(balances("1000"), "585.00 490.00 0.00");
    EXPECT_EQ(ledger.moveBankLines("02", "1000", "1500"), 2);
    EXPECT_EQ(
        lines(),
        "1500 100.00; 4000 -130.00; 6000 30.00; 1500 -10.00; 4000 10.00; 1000 -5.00; 6000 5.00");
    EXPECT_EQ(balances("1000"), "495.00 500.00 0.00");
    EXPECT_EQ(balances("1500"), "990.00 890.00 0.00");

    // Whose bank account is another one already, or of another kind.
    EXPECT_EQ(ledger.moveBankLines("02", "1000", "2000"), 0);
    EXPECT_EQ(ledger.moveBankLines("02", "150", "2000"), 0);
    EXPECT_EQ(ledger.moveBankLines("01", "1500", "2000"), 0);
    EXPECT_EQ(ledger.moveBankLines("03", "1000", "1500"), 1);
    EXPECT_EQ(balances("1500"), "985.00 890.00 0.00");
}

TEST_F(BankLines, AreKnownByTheirNumberAndStayWhereEntriesShareOne) {
    add(receipt("R1", "1.00", {{"4000", money("1.00")}}));
    add(disbursement("D1", "2.00", {{"6000", money("2.00")}}));
    setField(stem, Member::CTH, 2, "HTNO", "00001");
    // From the bank account to itself; numbers that were free again have put its lines out of order.
    add(receipt("R2", "4.00", {{"1000", money("4.00")}}));
    setField(stem, Member::CTD, 5, "AMT", money("-4.00"));
    setField(stem, Member::CTD, 6, "AMT", money("4.00"));
    setField(stem, Member::CTD, 5, "DTNO", "00009");
    EXPECT_EQ(ledger.moveBankLines("02", "1000", "1500"), 1);
    EXPECT_EQ(lines(), "1000 1.00; 4000 -1.00; 1000 -2.00; 6000 2.00; 1000 -4.00; 1500 4.00");
}

}  // namespace
}  // namespace core
