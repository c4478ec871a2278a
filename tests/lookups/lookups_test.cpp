#include "lookups/lookups.h"

#include <QTest>

#include "classes/lists/lookup.h"
#include "lookups/lookup_prior_pmts.h"
#include "lookups/select.h"
#include "support/at_desk.h"
#include "support/money.h"
#include "support/sizes.h"

namespace lookups {

namespace {

using classes::a_form;
using tables::RowList;
using For = LOOKUP_PRIOR_PMTS::For;

struct Lookups : AtDesk {};

const LookupColumn Number = {"ACNO", "Account Number", 4}, Name = {"ACNA", "Account Name"};

RowList accounts() {
    RowList accounts("ACNO C(20), ACNA C(40)");
    accounts.add("2000", "Payables");
    accounts.add("1000", "Petty Cash");
    accounts.add("1010", "Bank");
    return accounts;
}

RowList payments() {
    RowList payments("PAYEE C(40), DATE D, ACNO C(20), ACNA C(40), AMT N(17,2), DESC C(40)");
    const auto add = [&](const char* payee, QDate date, const char* ACNO, const char* ACNA,
                         const char* amount) {
        payments.add(payee, date, ACNO, ACNA, money(amount), "Invoice");
    };
    add("Smith & Co", {2025, 3, 1}, "6100", "Rent", "1250.00");
    add("SMALL Tools Ltd", {2025, 1, 15}, "6200", "Repairs and Maintenance", "-80.5");
    add("Adams", {2024, 12, 31}, "6300", "Office Supplies", "99999999.99");
    return payments;
}

}  // namespace

TEST_F(Lookups, ARowOfTheListIsPicked) {
    then([&](a_form& screen) {
        EXPECT_EQ(screen.windowTitle(), "Accounts Lookup");
        type("10102");  // no longer than the numbers
        type("\r");
    });
    const RowList list = accounts();
    const Choice choice = LOOKUP_TWO_FIELDS("Accounts Lookup", list, Number, Name, "2000");
    EXPECT_EQ(choice.lcNewValue1 + choice.lcNewValue2, "1010Bank");
    EXPECT_EQ(list[choice.row].text("ACNO"), "1010");

    then([&](a_form&) { press("cmdSelect"); });
    EXPECT_EQ(LOOKUP_ONE_FIELD("Accounts", list, Number, "20").lcNewValue1, "2000");
    then([&](a_form&) { press("cmdCancel"); });
    EXPECT_FALSE(LOOKUP_ONE_FIELD("Accounts", list, Number));
    then([&](a_form&) { press("cmdSelect"); });
    EXPECT_FALSE(LOOKUP_ONE_FIELD("Accounts", RowList("ACNO C(20)"), Number));
}

TEST_F(Lookups, EarlierPaymentsAreSearchedByFourKeys) {
    const RowList list = payments();
    // What the keys choose, sorted by this option.
    const auto chosen = [&](int option, const char* keys) {
        LOOKUP_PRIOR_PMTS payments(list, For::Receipts);
        then([&](a_form& screen) {
            auto* sort = screen.findChild<QAbstractButton*>(QString("opgSortBy_%1").arg(option));
            QTest::mouseClick(sort, Qt::LeftButton);
            screen.findChild<classes::ListView*>()->searchBox()->setFocus();
            type(keys);
            press("cmdSelect");
        });
        payments.run();
        return payments.llCancel ? QString() : list[payments.row].text("PAYEE");
    };
    EXPECT_EQ(chosen(1, "sm"), "SMALL Tools Ltd");
    EXPECT_EQ(chosen(1, "smi"), "Smith & Co");
    EXPECT_EQ(chosen(1, "smx"), "SMALL Tools Ltd");
    EXPECT_EQ(chosen(2, "12/31/2024"), "Adams");
    EXPECT_EQ(chosen(2, "12/30/2024"), "Smith & Co");  // the row on which it opened
    EXPECT_EQ(chosen(3, "62"), "SMALL Tools Ltd");
    EXPECT_EQ(chosen(4, "off"), "Adams");
}

TEST_F(Lookups, EarlierPaymentsAreChosenByTheArrows) {
    const RowList list = payments();
    LOOKUP_PRIOR_PMTS payments(list, For::Disbursements);
    then([&](a_form&) { key(Qt::Key_Up), type("\r"); });  // it opened on the last one
    payments.run();
    EXPECT_FALSE(payments.llCancel);
    EXPECT_EQ(list[payments.row].text("PAYEE"), "SMALL Tools Ltd");
}

TEST_F(Lookups, ADateFromTheCalendarIsSearchedAtOnce) {
    const RowList list = payments();
    LOOKUP_PRIOR_PMTS payments(list, For::Receipts);
    then([&](a_form& screen) {
        auto* view = screen.findChild<classes::ListView*>();
        view->sortBy(1);
        view->cntDSearch->setFocus();
        view->cntDSearch->enterDate({2024, 12, 31});
        press("cmdSelect");
    });
    payments.run();
    EXPECT_EQ(list[payments.row].text("PAYEE"), "Adams");
}

TEST_F(Lookups, EarlierPaymentsAreCalledAsTheyAre) {
    const auto heading = [](const LOOKUP_PRIOR_PMTS& payments) {
        return payments.findChild<QAbstractButton*>("opgSortBy_1")->text();
    };
    const RowList none = payments().where([](const auto&) { return false; });
    EXPECT_EQ(heading({none, For::Receipts}), "Payer");
    LOOKUP_PRIOR_PMTS payments(none, For::Disbursements);
    EXPECT_EQ(heading(payments), "Payee");
    then([&](a_form& screen) {
        press("cmdSelect");
        EXPECT_FALSE(screen.isReleased());  // there is nothing to choose
        press("cmdCancel");
    });
    payments.run();
    EXPECT_TRUE(payments.llCancel);
}

TEST_F(Lookups, HaveRoom) {
    const RowList list = payments();
    for (int option : {1, 2})
        expectRoomForAll([&] {
            auto screen = std::make_unique<LOOKUP_PRIOR_PMTS>(list, For::Receipts);
            screen->findChild<classes::ListView*>()->sortBy(option - 1);
            if (option == 2) screen->setObjectName("LOOKUP_PRIOR_PMTS_by_date");
            return screen;
        });
}

TEST(Select, AsksForOneFile) {
    Answers answers;
    answers.expect("Select Backup File", "/backup/my files.zip");
    EXPECT_EQ(SELECT({"Select Backup File", "/backup/", FileType::ZIP}), "/backup/my files.zip");
    EXPECT_EQ(answers.files[0].folder, "/backup/");
    EXPECT_EQ(answers.files[0].filters.size(), 1);
    EXPECT_EQ(answers.files[0].filters[0].pattern, "*.ZIP");

    answers.expect("Save", "/" + QString(121, 'a'));
    answers.expect("FILE NAME TOO LONG!");
    answers.expect("Save", core::Button::Cancel);
    EXPECT_EQ(SELECT({.title = "Save", .isForSaving = true}), "");
    EXPECT_EQ(answers.files[1].purpose, core::FileQuestion::For::Saving);
    EXPECT_EQ(answers.files[1].filters[2].pattern, "*.B2;*.B1");
}

}  // namespace lookups
