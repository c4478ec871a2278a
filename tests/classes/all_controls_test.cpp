#include <gtest/gtest.h>

#include <QTabBar>

#include "classes/a_form_data_entry.h"
#include "classes/controls/a_pathbox.h"
#include "classes/controls/a_textbox_numeric.h"
#include "classes/controls/book_boxes.h"
#include "classes/fields.h"
#include "core/client/selected_client.h"
#include "support/at_desk.h"
#include "support/mouse.h"
#include "support/sizes.h"
#include "tables/error.h"

namespace classes {

namespace {

// Every control that there is, as a screen has them.
struct AllControls : a_form_data_entry {
    AllControls() : a_form_data_entry("ALL_CONTROLS", "Miller & Sons - 12/31/24") {
        auto* lines = new QVBoxLayout(this);
        auto* above = new Fields;
        lines->addLayout(above);
        above->add("Client", {new a_textbox("txtClient", 20), new a_cntdatepicker("cntToday")});
        auto* pages = new a_pageframe("pgfOne");
        lines->addWidget(pages);
        lines->addLayout(new Buttons({new a_commandbutton("cmdAdd", "&Add"),
                                      new a_commandbutton("cmdEdit", "&Edit"),
                                      new a_commandbutton("cmdDelete", "&Delete"),
                                      new a_commandbutton("cmdCancel", "&Close")}));

        auto* fields = new Fields(pages->addPage("&Details"));
        fields->add("Account &Number",
                    {ACNO = new a_textbox("txtACNO", 20), new a_lookup_button("cmdLookup"),
                     new a_label("Cash in Bank")});
        ACNO->setMask("9999-99");
        ACNO->setText("1001-20");
        auto* name = new a_textbox("txtACNA", 40);
        fields->add("Na&me", name);
        name->setText("Accumulated Depreciation - Machinery");
        fields->add("&Type", new a_combobox("cboType", {"Assets - Current", "Assets - Fixed"}));
        fields->add("Cash &Flow", new a_cashflow("cboCashFlow"));
        fields->add("Da&te", date = new a_cntdatepicker("cntDate"));
        date->setDate(QDate(2024, 12, 31));
        auto* notes = new a_editbox("edtNotes");
        notes->setText("Paid by cheque every month.\nAsk Mrs. Miller for the contract.");
        fields->add("N&otes", notes);
        fields->nextColumn();
        amount = new a_numberbox("txtAmount");
        fields->add("&Beginning Balance", amount);
        amount->setMoney(tables::Money::fromCents(-123456789));
        auto* total = new a_numberbox("txtTotal", a_numberbox::Total);
        total->setMoney(tables::Money::fromCents(99999999999999));
        total->setReadOnly(true);
        fields->add("Total", total);
        fields->add("Per&cent", new a_numberbox("txtPct", a_numberbox::Percent));
        fields->add("Adding machine", new a_textbox_numeric("txtMachine"));
        fields->add("&Length", new a_spinner("spnLength", 1, 20));
        auto* password = new a_textbox("txtPassword", 10);
        password->setAsterisks();
        password->setText("secret");
        fields->add("Password", password);
        fields->add(new a_checkbox("chkPrint", "&Print this account"));
        fields->add(new a_hyperlink("lnkMore", "More about accounts"));

        auto* choices = new Fields(pages->addPage("&Choices"));
        choices->add("State", new a_states("cboState"));
        choices->add("File type", new a_ptf_types("cboType"));
        choices->add("Book", new a_books("cboBook"));
        choices->add("Period", new a_period("cboPeriod"));
        sorts = new a_optiongroup("optSort", {"Account &Number", "Account Na&me", "&Group Code"},
                                  "Sort by");
        choices->addWide(sorts);
        sorts->setOptionEnabled(3, false);
        choices->nextColumn();
        auto* list = new a_listbox("lstReports");
        list->setTexts({"Trial Balance", "Working Trial Balance", "General Ledger"});
        choices->add("Reports", list);
        choices->add("Print", new a_optiongroup("optHow", {"Preview", "Printer", "File"}, {},
                                                Qt::Horizontal));
        pages->addPage("Not now");
        pages->setPageEnabled(3, false);
    }
    a_textbox* ACNO;
    a_cntdatepicker* date;
    a_numberbox* amount;
    a_optiongroup* sorts;
};

}  // namespace

TEST(AllControls, HaveRoomInEverySize) {
    core::selectedClient().gcBT[1] = "TX";
    core::selectedClient().gcBTD[1] = "INCOME TAXES";
    core::selectedClient().gdYr_End = QDate(2024, 12, 31);
    expectRoomForAll([] { return std::make_unique<AllControls>(); });
    core::selectedClient() = {};
}

TEST(AllControls, FollowTheStatusOfTheRecord) {
    AllControls screen;
    screen.sorts->turn_on_off = false;
    const auto* spinner = screen.findChild<a_spinner*>();
    for (const auto& [status, isOn] : {std::pair(a_form_data_entry::Status::DEFAULT, false),
                                       std::pair(a_form_data_entry::Status::EDIT, true),
                                       std::pair(a_form_data_entry::Status::ADD, true)}) {
        screen.de_status = status;
        screen.fields_on_off();
        EXPECT_EQ(screen.ACNO->isEnabled(), isOn);
        EXPECT_EQ(screen.date->cmdCalendar->isEnabled(), isOn);
        EXPECT_EQ(screen.date->txtDate->isEnabled(), isOn);
        EXPECT_TRUE(screen.sorts->isEnabled());
        EXPECT_TRUE(spinner->isEnabled());
    }
}

struct WholeScreen : AtDesk {
    // The controls through which this key leads, until it is back at the first one or at a button that
    // it would press.
    std::string way(const char* from, Qt::Key key, Qt::KeyboardModifiers with = {}) {
        control(from)->setFocus();
        QStringList way;
        do {
            this->key(key, with);
            const QWidget* at = window.focusWidget();
            way += (at->objectName() == "txtDate" ? at->parentWidget() : at)->objectName();
        } while (way.back() != from && way.size() < 30 &&
                 (key != Qt::Key_Return || !way.back().startsWith("cmd")));
        return way.join(" ").toStdString();
    }
};

// The share is gone for a moment. Whoever chooses once more is served.
TEST_F(WholeScreen, WhatCannotBeReadAfterAChangeClosesNothingAndTheControlGoesBack) {
    a_form screen("CHOICES", "");
    auto* fields = new Fields(&screen);
    auto* sorts = new a_optiongroup("optSort", {"Number", "Name"});
    auto* reports = new a_listbox("lstReports");
    reports->setTexts({"Trial Balance", "General Ledger"});
    reports->setCurrentRow(0);
    auto* books = new BookBoxes(2);
    const struct {
        Input* control;
        QWidget* holder;  // of the cursor
        Qt::Key key;
    } cases[] = {
        {new a_combobox("cboBook", {"One", "Two"}), nullptr, Qt::Key_Down},
        {new a_spinner("spnYears", 1, 9), nullptr, Qt::Key_Up},
        {new a_checkbox("chkFilter", "Filter"), nullptr, Qt::Key_Space},
        {sorts, sorts->option(2), Qt::Key_Space},
        {reports, nullptr, Qt::Key_Down},
        {books, books->chkBT[1], Qt::Key_Space},
        {books, books->cmdAllBooks, Qt::Key_Space},
    };
    const auto held = [&](const Input& control) {
        return &control == books ? tables::Value(books->POST2BOOK()) : control.entry();
    };
    for (const auto& one : cases)
        if (auto* control = dynamic_cast<QWidget*>(one.control); !control->parentWidget())
            fields->add("", control);
    in(screen, [&] {
        for (const auto& [control, holder, change] : cases) {
            QWidget* const box = holder ? holder : dynamic_cast<QWidget*>(control);
            SCOPED_TRACE(box->objectName().toStdString());
            bool isShareGone = true;
            tables::Value shown;
            control->changed = [&] {
                shown = held(*control);
                if (std::exchange(isShareGone, false))
                    throw tables::TableError(tables::Trouble::Failed, "ABC.B2", "no network");
            };
            const tables::Value before = held(*control);
            answers.expect("ERROR ENCOUNTERED!");
            QTest::keyClick(box, change);
            EXPECT_FALSE(screen.isReleased());
            EXPECT_EQ(held(*control), before);
            EXPECT_EQ(shown, before);
            QTest::keyClick(box, change);
            EXPECT_NE(held(*control), before);
            EXPECT_EQ(shown, held(*control));
        }
    });
}

TEST_F(WholeScreen, EnterPassesTheButtonThatOnlyHelpsToFillInABox) {
    a_form screen("SAVE_AS", "");
    auto* fields = new Fields(&screen);
    fields->add("Name", new a_textbox("txtName"));
    fields->add("Folder", {new a_pathbox("txtFolder"), new a_dots_button("cmdFolder")});
    fields->addWide(new a_commandbutton("cmdOK", "&OK"));
    in(screen, [&] { EXPECT_EQ(way("txtName", Qt::Key_Return), "cmdOK"); });
}

TEST_F(WholeScreen, TabLeadsThroughAllControlsAndEnterThroughFields) {
    AllControls screen;
    in(screen, [&] {
        EXPECT_EQ(
            way("txtACNO", Qt::Key_Tab),
            "cmdLookup txtACNA cboType cboCashFlow cntDate edtNotes txtAmount txtPct txtMachine "
            "spnLength txtPassword chkPrint lnkMore cmdAdd cmdEdit cmdDelete cmdCancel txtClient "
            "cntToday txtACNO");
        EXPECT_EQ(
            way("txtACNO", Qt::Key_Backtab, Qt::ShiftModifier),
            "cntToday txtClient cmdCancel cmdDelete cmdEdit cmdAdd lnkMore chkPrint txtPassword "
            "spnLength txtMachine "
            "txtPct txtAmount edtNotes cntDate cboCashFlow cboType txtACNA cmdLookup txtACNO");
        EXPECT_TRUE(
            way("txtACNO", Qt::Key_Return).starts_with("txtACNA cboType cboCashFlow cntDate "));
        EXPECT_EQ(way("txtAmount", Qt::Key_Return),
                  "txtPct txtMachine spnLength txtPassword chkPrint cmdAdd");
    });
}

TEST_F(WholeScreen, ATabThatTurnsNoPageLeavesTheCursorInItsBox) {
    AllControls screen;
    in(screen, [&] {
        type("txtACNA", "Cash");
        const QTabBar& tabs = *screen.findChild<a_pageframe*>()->tabBar();
        for (const int tab : {0, 2}) {  // open, and switched off
            mouse::click(tabs, tabs.tabRect(tab).center());
            type("!");
        }
        EXPECT_TRUE(text("txtACNA").endsWith("Cash!!"));
    });
}

}  // namespace classes
