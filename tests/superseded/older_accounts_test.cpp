#include <gmock/gmock.h>

#include <QToolBar>

#include "../accounts/at_accounts.h"
#include "classes/screens.h"
#include "core/trouble.h"
#include "live_rows.h"
#include "superseded/chart/file_account_add_edit_v2.h"
#include "superseded/chart/file_account_add_edit_v3.h"
#include "superseded/lookup/transactions_lookup_acno_je_v3.h"
#include "superseded/screens.h"
#include "support/sizes.h"
#include "tables/memory_file.h"

namespace superseded {

using classes::a_form;
using core::Button;
using core::selectedClient;
using tables::valueOf;

namespace {

constexpr char Filtered[] = "ADD/EDIT SCREEN SORTED AND/OR FILTERED";

struct OlderAccounts : accounts::AtAccounts {
    OlderAccounts() {
        selectNewClient("XYZ");
        const auto add = [](const char* ACNO, const char* ACNA, const char* ACTYPE, int ACTNO,
                            int day, const char* BB1, const char* JE1, const char* G1) {
            addAccount(ACNO, ACNA,
                       {{"ACTYPE", QString(ACTYPE)},
                        {"ACTNO", valueOf(ACTNO)},
                        {"SETUP", QDate(2025, 1, day)},
                        {"BB1", valueOf(money(BB1))},
                        {"JE1", valueOf(money(JE1))},
                        {"EB1", valueOf(money(BB1) + money(JE1))},
                        {"G1", QString(G1)}});
        };
        add("4000", "Sales", "Revenue", 130, 1, "0", "-70", "");
        add("1000", "Cash", "Current Assets", 10, 3, "100", "0", "B");
        add("2000", "Loans & cash", "Bank Debts", 70, 2, "-50", "0", "AB");
        add("1040", "Cash in Bank - Payroll", "Current Assets", 10, 2, "30", "70", "A");
    }

    template <class Screen>
    void on(const std::function<void()>& steps) {
        Screen screen;
        in(screen, steps);
    }
    // The listing comes first, and is left in `inListing`.
    void afterListing(const std::function<void()>& inListing, const std::function<void()>& steps) {
        then([&](a_form&) { inListing(); });
        on<file_account_add_edit_v2>(steps);
    }
    void choose(const char* list, int item) {
        auto* box = control<classes::a_combobox>(list);
        box->setFocus();
        while (box->currentIndex() + 1 != item)
            QTest::keyClick(box, box->currentIndex() < item ? Qt::Key_Down : Qt::Key_Up);
    }
    std::string listed() {
        QStringList firsts;
        for (const QString& row : rows("grdAccounts"))
            firsts << row.section('|', 0, 0);
        return firsts.join(' ').toStdString();
    }
    // From the current account on.
    std::string stepped() {
        QStringList numbers;
        answers.expect("END OF FILE!");
        for (; numbers.isEmpty() || numbers.back() != current(); alt('N'))
            numbers << current();
        return numbers.join(' ').toStdString();
    }
    QString settingsFile() { return stem() + ".LST"; }
};

}  // namespace

TEST_F(OlderAccounts, LeaveWhatTheCurrentScreenLeaves) {
    core::settings().glAcctList = false;
    selectedClient().gnAL_LastAcct = 2;  // 1000, on which the current screen opens
    const Content before = contentOf(core::settings().gcDataDir);
    const auto turnTo = [&](const char* box) {
        auto* pages = control<QTabWidget>("pgfAccounts");
        for (int page = 0; page < pages->count(); ++page)
            if (pages->widget(page)->isAncestorOf(control(box))) pages->setCurrentIndex(page);
        return box;
    };
    const auto work = [&] {
        alt('A'), type("100\t"), type("txtACName", "Petty"), type(turnTo("txtPY22"), "-7.5\t");
        type(turnTo("txtG10"), "x\ty\t"), type(turnTo("txtWPREF2"), "A-1"), alt('S');
        alt('E'), choose("cboACType", 3), type(turnTo("edtNotes"), "Kept in the safe"), alt('S');
        alt('A'), type("3000\t"), type("txtACName", "Goes"), alt('S');
        answers.expect("DELETE ACCOUNT?", Button::Yes), alt('D');
        answers.expect("UNABLE TO DELETE ACCOUNT NUMBER!"), alt('D');
    };
    const auto chartNow = [&] { return liveRows(stem(), {core::Member::COA, core::Member::LUPS}); };
    onScreen(work);
    const std::string ofCurrent = chartNow();
    EXPECT_EQ(stored("100", "G10S") + stored("100", "NOTES") + stored("3000", "ACNA"),
              "YKept in the safe(no account)");

    restore(core::settings().gcDataDir, before);
    on<file_account_add_edit_v3>(work);
    EXPECT_EQ(chartNow(), ofCurrent);
    restore(core::settings().gcDataDir, before);
    on<file_account_add_edit_v2>(work);
    EXPECT_EQ(chartNow(), ofCurrent);

    onScreen([&] { goTo("100"), alt('E'), type("Small"), alt('S'); });
    selectedClient().gnAL_LastAcct = 5;
    on<file_account_add_edit_v3>([&] { alt('E'), type(" Change"), alt('S'); });
    EXPECT_EQ(stored("100", "ACNA"), "Small Change");
}

TEST_F(OlderAccounts, TheThirdVersion) {
    selectedClient().gcACPIC = "XXXX";
    selectedClient().gcBTD[1] = "123456789 123456789 1234567";
    selectedClient().gnAL_LastAcct = 99;
    core::settings().glWToolbar = true;
    on<file_account_add_edit_v3>([&] {
        EXPECT_EQ(rows("lstAccounts").join(' ') + ": " + current(), "1000 1040 2000 4000: 1000");
        EXPECT_EQ(text("lblBook1"), "123456789 123456789 12345");
        EXPECT_EQ(control<QToolBar>("a_toolbar_accts")->toolButtonStyle(), Qt::ToolButtonIconOnly);
        goTo("2000"), alt('A'), type("ab\tLetters"), key(Qt::Key_Escape), alt('S');
        EXPECT_EQ(stored("AB", "ACNO") + stored("AB", "ACTYPE"), "abBank Debts");
        EXPECT_EQ(control<classes::a_grid>("lstAccounts")->currentRow(), 4);
        alt('E'), alt('S'), type("2000");
        EXPECT_EQ(current(), "2000");
        alt('A'), answers.expect("DUPLICATE ACCOUNT NUMBER ENTERED!"), type("AB\t"), alt('C');
    });
}

TEST_F(OlderAccounts, EverySortOfTheListing) {
    for (int set = 2; set <= 10; ++set) {
        const QByteArray field = accounts::groupOf(set);
        store("1000", field, "Z" + QString::number(set)), store("2000", field, "Y");
        store("4000", field, "Y"), store("1040", field, "ZZ");
        selectedClient().gcGPrompt[set] = "Set " + QString::number(set);
    }
    FILE_ACCOUNT_LISTING listing(chart(), false);
    in(listing, [&] {
        EXPECT_EQ(listed(), "1000 1040 2000 4000");
        choose("cboSort", 2);
        EXPECT_EQ(listed(), "2000 1000 1040 4000");  // by the type's name
        choose("cboSort", 3);
        EXPECT_EQ(listed(), " A AB B");
        for (int set = 2; set <= 10; ++set) {
            choose("cboSort", set + 2);
            EXPECT_EQ(listed(), "Y Y Z" + std::to_string(set) + " ZZ");
            EXPECT_TRUE(rows("grdAccounts")[0].contains("Loans"));
            EXPECT_EQ(control<QTableView>("grdAccounts")
                          ->model()
                          ->headerData(0, Qt::Horizontal)
                          .toString(),
                      "Set " + QString::number(set));
        }
        choose("cboSort", 13);
        EXPECT_EQ(listed(), "4000 1040 2000 1000");
        EXPECT_EQ(cursorIn(), "cboSort");  // where the next key would go on choosing
    });
}

TEST_F(OlderAccounts, EverySearchOfTheListing) {
    store("4000", "BB2", money("30"));
    const struct {
        int sort, search;
        const char *typed, *found;
        bool begins = false;
        int book = 1;
    } cases[] = {{1, 1, "40", "1040 4000"},
                 {1, 1, "40", "4000", true},
                 {1, 1, " ", "1000 1040 2000 4000", true},
                 {2, 1, "ent a", "1000 1040"},
                 {2, 1, "b", "2000", true},
                 {3, 1, "b", "AB B"},
                 {3, 1, "a", "A AB", true},
                 {13, 1, "010225", "1040 2000"},
                 {1, 2, "cash", "1000 1040 2000"},
                 {1, 2, "cash in bank", "1000 1040", true},
                 {1, 2, "s & c", "2000"},
                 {1, 2, "\" OR .T. OR \"", ""},
                 {1, 3, "30", "1040"},
                 {1, 3, "30", "4000", false, 2},
                 {1, 3, "0", "1000 1040 2000 4000"},
                 {1, 4, "30", "2000 4000"},
                 {1, 5, "30", "1000"},
                 {1, 6, "100", "1000 1040"},
                 {1, 7, "-50", "4000"},
                 {1, 8, "-50", "1000 1040"},
                 {1, 9, "", "1040 4000"},
                 {1, 9, "", "", false, 2}};
    FILE_ACCOUNT_LISTING listing(chart(), false);
    in(listing, [&] {
        for (const auto& [sort, search, typed, found, begins, book] : cases) {
            press("cmdReset");
            if (begins) control<classes::a_optiongroup>("opgFilterType")->option(2)->click();
            choose("cboSort", sort), choose("cboBook", book), choose("cboFilterBy", search);
            if (*typed) type("\t"), type(typed), type("\r");
            EXPECT_EQ(listed(), found) << sort << ", " << search << ": " << typed;
        }
        press("cmdReset"), type("none\r");
        EXPECT_EQ(cursorIn(), "txtFilter");
        type("1040\r");
        EXPECT_EQ(cursorIn(), "grdAccounts");
        EXPECT_EQ(text("txtBB") + text("txtTB") + text("txtJE") + text("txtEB"),
                  "30.0030.0070.00100.00");
    });
}

TEST_F(OlderAccounts, SeparatorsInNumbersDoNotHideThemFromTheSearch) {
    addAccount("20-", "Zinc", {}), addAccount("20-40", "Acid", {});
    selectedClient().gcACPIC = "99-99", selectedClient().gnACLEN = 5;
    const struct {
        const char *typed, *found;
        bool begins = false;
    } cases[] = {{"2", "20- 20-40 2000"}, {"0-4", "1040 20-40"}, {"2040", "20-40", true}};
    FILE_ACCOUNT_LISTING listing(chart(), false);
    in(listing, [&] {
        for (const auto& [typed, found, begins] : cases) {
            press("cmdReset");
            if (begins) control<classes::a_optiongroup>("opgFilterType")->option(2)->click();
            type("txtFilter", typed), type("\r");
            EXPECT_EQ(listed(), found) << typed;
        }
    });
}

TEST_F(OlderAccounts, SavedSettingsComeBackAndRuleTheScreen) {
    afterListing(
        [&] {
            choose("cboSort", 2), choose("cboFilterBy", 2), type("\tcash\r");
            press("chkSaveSettings"), answers.expect(Filtered), alt('S');
        },
        [&] {
            EXPECT_TRUE(control("lblFilterSet")->isVisible());
            EXPECT_EQ(stepped(), "2000 1000 1040");
            alt('A'), type("5000\tNot found by the search"), alt('S');
            EXPECT_EQ(current(), "5000");
            answers.expect("DELETE ACCOUNT?", Button::Yes), answers.expect("END OF FILE!"),
                alt('D');
        });

    selectedClient().gnAL_LastAcct = 1, selectedClient().glAL_LSaved = false;  // 4000 is not found
    answers.expect("SETTINGS RESTORED");
    afterListing(
        [&] {
            EXPECT_EQ(text("txtFilter").toStdString() + listed(), "CASH2000 1000 1040");
            key(Qt::Key_Escape), answers.expect(Filtered), desk->top()->close();
        },
        [&] {
            EXPECT_EQ(current(), "2000");
            alt('E'), type("txtACName", " due");
            answers.expect("SCREEN RESET"), press("cmdReset"), alt('S');
            EXPECT_FALSE(QFile::exists(settingsFile()) || control("cmdReset")->isEnabled());
            EXPECT_EQ(stored("2000", "ACNA"), "Loans & cash due");
            EXPECT_EQ(stepped(), "2000 4000");
            then([&](a_form&) {
                EXPECT_EQ(rows("grdLookUp").size(), 3);
                type("104\r");
            });
            press("cmdLU_ACNO");
            EXPECT_EQ(current(), "1040");
        });
}

TEST_F(OlderAccounts, TheWaysOutOfTheListing) {
    then([&](a_form&) { alt('C'); });
    EXPECT_TRUE(file_account_add_edit_v2().isReleased());
    const auto file = tables::MemoryFile::read(settingsFile());
    EXPECT_TRUE(file.find("gnAL_LastAcct") && !file.flag("glAL_LSaved", true) &&
                !file.find("gnAL_SortBy"));

    const auto fromListing = [&](const char* sought, char way) {
        then([=, this](a_form&) { type(sought), type("\r"), alt(way); });
        press("cmdAccountListing");
        return (current() + " " + text("cmdAdd") + text("cmdEdit")).toStdString();
    };
    afterListing([&] { type("2\r"), alt('A'); },
                 [&] {
                     EXPECT_EQ(control<QComboBox>("cboACType")->isEnabled(), true);
                     type("2100\tNotes"), alt('S');
                     EXPECT_EQ(stored("2100", "ACTYPE"), "Bank Debts");
                     EXPECT_EQ(fromListing("4000", 'C'), "2100 &Add&Edit");
                     EXPECT_EQ(fromListing("9", 'E'), "2100 &Add&Edit");
                     EXPECT_EQ(fromListing("4000", 'E'), "4000 &Add&Save");
                     EXPECT_EQ(cursorIn(), "cboACType");
                     alt('C');
                 });
    core::settings().glAcctList = false;
    on<file_account_add_edit_v2>([&] { EXPECT_EQ(current(), "4000"); });
    selectedClient().gnAL_LastAcct = 0, store("4000", "ACNO", "4100");
    on<file_account_add_edit_v2>([&] { EXPECT_EQ(current(), "4100"); });  // was stored first
}

TEST_F(OlderAccounts, TheFileOfSettings) {
    for (const ListingChoices& choices :
         {ListingChoices{4, 1, 2, 2, "A"}, ListingChoices{2, 7, 1, 1, {}, money("-1234.56")},
          ListingChoices{13, 1, 1, 1, {}, {}, QDate(2025, 1, 2)}, ListingChoices{13, 9}}) {
        saveChoices(stem(), choices, 3);
        EXPECT_TRUE(savedChoices(stem(), 2) == choices);
    }
    tables::MemoryFile odd;
    odd.set("glAL_LSaved", true), odd.set("gnAL_SortBy", 14), odd.set("gnAL_FilterBy", 4);
    odd.set("gnAL_Book", 3), odd.set("gcAL_Filter", QString("text")), odd.write(settingsFile());
    EXPECT_TRUE(savedChoices(stem(), 2) == ListingChoices({1, 4}));
    writeFile(settingsFile(), "no variables at all, but more than thirty-two bytes");
    EXPECT_FALSE(savedChoices(stem(), 2));

    // Typed, but never applied.
    FILE_ACCOUNT_LISTING listing(chart(), false);
    in(listing, [&] { type("20"), press("chkSaveSettings"), answers.expect(Filtered), alt('C'); });
    EXPECT_EQ(savedChoices(stem(), 2)->text, "20");

    QFile::remove(settingsFile()), QDir().mkdir(settingsFile());
    FILE_ACCOUNT_LISTING refused(chart(), false);
    const QString title = core::troubleMessage({tables::Trouble::Denied, {}, {}}).title;
    in(refused, [&] { press("chkSaveSettings"), answers.expect(title), alt('S'); });
}

TEST_F(OlderAccounts, AnEmptyChartHasNoListing) {
    for (tables::RecordNumber account = 1; account <= 4; ++account)
        tables::erase(chart(), account);
    on<file_account_add_edit_v2>([&] {
        answers.expect("NO DATA IN FILE!"), press("cmdAccountListing");
        alt('A'), type("1\tFirst"), alt('S');
    });
    EXPECT_EQ(stored("1", "ACTYPE"), "Current Assets");  // as the account with the highest key
    EXPECT_FALSE(QFile::exists(settingsFile()));
}

TEST_F(OlderAccounts, TheLookupByItsName) {
    nameScreens();
    const auto told = [&](const QStringList& arguments, const std::function<void()>& steps) {
        then([&](a_form&) { steps(); });
        return classes::runNamed("transactions_lookup_acno_je_v3", arguments).toStdString();
    };
    EXPECT_EQ(told({}, [&] { type("10\t4"), key(Qt::Key_Backspace), type("\b4\r"); }),
              "lcNewValue1 = 1040, lcNewValue2 = Cash in Bank - Payroll");
    EXPECT_EQ(told({"", "", "2", "", "", "", "", "", "actype"}, [&] { type("\r"); }),
              "lcNewValue1 = 2000, lcNewValue2 = Bank Debts");
    EXPECT_EQ(told({},
                   [&] {
                       EXPECT_FALSE(control("cmdNew")->isVisible());
                       emit control<classes::a_grid>("grdLookUp")->headerClicked(1);
                       type("sa\r");  // the name is not written so
                       EXPECT_EQ(control<classes::a_grid>("grdLookUp")->currentRow(), 3);
                       type("grdLookUp", "\r"), key(Qt::Key_Escape);
                       EXPECT_FALSE(desk->top()->isReleased());
                       control("txtSearch")->setFocus(), key(Qt::Key_Escape);
                   }),
              "Nothing was chosen.");
    EXPECT_THROW(classes::runNamed("transactions_lookup_acno_je_v3",
                                   {"", "", "", "", "", "", "", "", "ACNA+ACNO"}),
                 classes::BadArguments);
    classes::forgetNames();
}

TEST_F(OlderAccounts, HaveRoomForAll) {
    accounts::selectSample();
    core::settings().glAcctList = false;
    const auto under = [](const char* name, auto screen) {
        screen->setObjectName(name);
        return screen;
    };
    for (const bool isWidest : {false, true}) {
        if (isWidest) {
            selectedClient().gnNO_BOOKS = 3;
            for (QString& description : selectedClient().gcBTD)
                description = "Federal Income Tax Basis of Accounting";
        }
        expectRoomForAll([&] { return under("v3", std::make_unique<file_account_add_edit_v3>()); });
        expectRoomForAll([&] { return under("v2", std::make_unique<file_account_add_edit_v2>()); });
    }
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNT_LISTING>(chart(), false); });
    expectRoomForAll([] {
        return std::make_unique<transactions_lookup_acno_je_v3>(chart(), LookupCall::forAccounts());
    });
}

}  // namespace superseded
