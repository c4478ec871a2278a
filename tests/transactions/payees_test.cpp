#include <QFileInfo>

#include "cash_book.h"
#include "core/clock.h"
#include "support/another_user.h"
#include "support/mouse.h"
#include "tables/structure.h"

namespace transactions {

namespace {

struct PayeeOffers : CashBook {
    ~PayeeOffers() override { core::stopClockAt({}); }

    void saves(const char* PAYEE) {
        core::stopClockAt(time = time.addSecs(1));
        alt('A'), type(qPrintable(QString("%1\t010125\t%2").arg(++entries).arg(PAYEE))), alt('S');
        EXPECT_TRUE(isBrowsing());
    }
    QListWidget* offers() { return window.findChild<QListWidget*>("lstPayees"); }
    QString offered() {
        QStringList texts;
        for (int row = 0; offers() && offers()->isVisible() && row < offers()->count(); ++row)
            texts += offers()->item(row)->text();
        return texts.join(',');
    }

    const QString path = core::settings().gcSysFiles + "ZRV_AC.DBF";
    QDateTime time = {{2025, 7, 1}, {9, 0}};
    int entries = 0;
};
INSTANTIATE_TEST_SUITE_P(Cash, PayeeOffers, BothKinds, nameOfKind);

}  // namespace

TEST_P(PayeeOffers, TheLatestComesFirstAndOnlyAPickTakesIt) {
    inScreen([&] {
        for (const char* PAYEE : {"acme", "Acorn Ltd", "Baker", "Ace", "", "Acme"})
            saves(PAYEE);
        alt('A'), type("\t\tAcross"), alt('C'), alt('A'), type("\t\tAC");
        EXPECT_EQ(offered(), "Acme,Ace,Acorn Ltd");
    });
    EXPECT_EQ(tables::Table(path).recordCount(), 4u);

    CashScreen other(stem, isReceipts() ? core::EntryKind::Disbursement : core::EntryKind::Receipt);
    in(other, [&] {
        alt('A'), type("txtPayee", "ac");
        EXPECT_EQ(offered(), "Acme,Ace,Acorn Ltd");
        alt('M');
        for (const char* leaves : {"\t", "\r"}) {
            type("txtPayee", "ac"), type(leaves);
            EXPECT_EQ(text("txtPayee") + offered() + at(), "actxtAmt");
        }
        type("txtPayee", "ac"), key(Qt::Key_Down), key(Qt::Key_Up);
        EXPECT_EQ(text("txtPayee"), "ac");
        key(Qt::Key_Down), key(Qt::Key_Down), type("\r");
        EXPECT_EQ(text("txtPayee") + at(), "AcetxtAmt");
        type("txtPayee", "b"), key(Qt::Key_Down), key(Qt::Key_Escape);
        EXPECT_EQ(text("txtPayee") + offered(), "b");
        alt('M'), type("txtPayee", "Baker");  // they have gone by themselves
        EXPECT_EQ(offered(), "");
        key(Qt::Key_Escape), key(Qt::Key_Escape);
        EXPECT_EQ(text("txtPayee") + at(), "BakertxtPayee");
        alt('M'), type("txtPayee", "ba");
        QTest::mouseClick(offers()->viewport(), Qt::LeftButton, {}, {5, 5});
        EXPECT_EQ(text("txtPayee") + offered() + at(), "BakertxtPayee");

        alt('M'), type("txtPayee", "a");
        EXPECT_EQ(offered(), "Acme,Ace,Acorn Ltd");
        mouse::click(*control("txtAmt"));
        type("60\t");
        EXPECT_EQ(text("txtPayee") + offered() + text("txtAmt"), "a60.00");
        type("txtPayee", "a");
        mouse::click(*control("lblCashAccount"));  // takes no cursor
        EXPECT_EQ(offered() + at(), "txtPayee");
    });
}

TEST_P(PayeeOffers, AStoreThatCannotBeUsedIsLeftAlone) {
    Payees().remember("Acme");
    const QByteArray sound = readFile(path);
    tables::Table held;
    const std::function<void()> troubles[] = {
        [&] { writeFile(path, "no table at all"); }, [&] { writeFile(path, sound.chopped(20)); },
        [&] {
            QFile::remove(path);
            tables::createTable(path, *tables::Layout::parse("SOURCE C(20), TEXT C(60), USED T"));
        },
        [&] { writeFile(path, sound), held = tables::Table(path, {.exclusive = true}); }};
    for (const auto& trouble : troubles) {
        trouble();
        const QByteArray before = readFile(path);
        inScreen([&] {
            saves("Acorn"), alt('A'), type("\t\tA");
            EXPECT_EQ(offered(), "");
        });
        EXPECT_EQ(readFile(path), before);
    }
    held.close();

    QFile::setPermissions(user.folder.path(), QFile::Permissions(0x7555));
    QFile::setPermissions(path, QFile::Permissions(0x4444));
    const AnotherUser withoutRights;
    Payees payees;
    payees.remember("Acorn");
    payees.read();
    EXPECT_EQ(payees.offers("a", 8), QStringList("Acme"));
    EXPECT_EQ(readFile(path), sound);
}

TEST_P(PayeeOffers, TwoProgramsStoreEachPayeeOnce) {
    Payees one, other;
    const auto remember = [](Payees& payees, const char* PAYEE) {
        payees.read(), payees.remember(PAYEE);
    };
    remember(one, "Acme"), remember(other, "ACME"), remember(other, "Baker");
    remember(one, "Baker");
    EXPECT_EQ(tables::Table(path).recordCount(), 2u);
    one.read();
    QFile::remove(path);
    remember(other, "Cole"), one.remember("Acme"), one.read();
    EXPECT_EQ(one.offers("c", 8) + one.offers("a", 8), (QStringList{"Cole", "Acme"}));
}

}  // namespace transactions
