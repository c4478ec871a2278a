#include "accounts/trial_balance/file_account_add_edit_grid.h"

#include "accounts/trial_balance/account_document.h"
#include "accounts/trial_balance/file_account_add_edit_grid_details.h"
#include "accounts/trial_balance/file_account_add_edit_wpref.h"
#include "accounts/trial_balance/grid_rows.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/progress_note.h"
#include "printing/report_run.h"
#include "reports/listings.h"

namespace accounts {

using namespace classes;
using tables::RowList;

FILE_ACCOUNT_ADD_EDIT_GRID::FILE_ACCOUNT_ADD_EDIT_GRID(const ChartRun& run)
    : a_form("FILE_ACCOUNT_ADD_EDIT_GRID_VIEW",
             core::selectedClient().gcCompany.trimmed() + " - " +
                 core::SayDate(core::selectedClient().gdYr_End, 10)),
      next(run),
      stem_(core::selectedClient().gcFileSelected),
      COA(core::openMember(stem_, core::Member::COA)),
      cboBook(new a_books("cboBook")),
      filter_(new FilterBar(stem_)),
      gridACCOUNTS(new RowsGrid(
          "gridACCOUNTS",
          {{"ACNO", "Account No.", std::clamp(core::selectedClient().gnACLEN + 4, 14, 24)},
           {"ACNA", "Account Name", 44},
           {"WPREF", "W/P Reference", 16},
           {"PY", "Memo Balance", 19},
           {"TB", "Trial Balance", 19},
           {"JE", "Adjustments", 19},
           {"EB", "Adjusted Balance", 19}},
          18)),
      lblAccountType(new a_label({}, "lblAccountType")),
      summary_(new ColumnTotals(*gridACCOUNTS, {})) {
    next.lcCallForm.clear();

    cboBook->setMaximumWidth(48 *
                             fontMetrics().horizontalAdvance('0'));  // the filter needs the rest
    auto* choices = new QHBoxLayout;
    choices->addWidget(new a_label_right_justified("&Book", cboBook));
    choices->addWidget(cboBook);
    choices->addStretch();
    choices->addWidget(filter_);
    auto* parts = new QVBoxLayout(this);
    parts->addLayout(choices);
    parts->addWidget(gridACCOUNTS, 1);
    parts->addLayout(makeSummary());
    parts->addLayout(makeButtons());

    connect(gridACCOUNTS, &a_grid::rowChanged, this, [this] { showRow(); });
    connect(gridACCOUNTS, &a_grid::rowChosen, this, [this] { tryTo([this] { viewDetails(); }); });
    cboBook->changed =
        filter_->changed = [this] { populate_grid(currentNumber(), currentRecord()); };

    restoreFilter();
    cboBook->setCurrentIndex(std::max(0, cboBook->findData(run.lnVTB_Book)));
    populate_grid(run.lcDefaultAccount, run.lnVTB_Record);
}

// --- Controls

QLayout* FILE_ACCOUNT_ADD_EDIT_GRID::makeSummary() {
    sums_ = {{"PY", summary_->add(3, "txtPY")},
             {"TB", summary_->add(4, "txtTB")},
             {"JE", summary_->add(5, "txtJE")},
             {"EB", summary_->add(6, "txtEB")}};
    lblAccountType->setFont(look::bold(lblAccountType->font()));
    lblAccountType->setFixedWidth(40 * fontMetrics().horizontalAdvance('0'));
    auto* line = new QHBoxLayout;
    line->addWidget(lblAccountType);
    line->addWidget(summary_, 1);
    return line;
}

QLayout* FILE_ACCOUNT_ADD_EDIT_GRID::makeButtons() {
    using Screen = FILE_ACCOUNT_ADD_EDIT_GRID;
    auto* row = new Buttons({});
    const auto add = [&](const char* name, const QString& caption, const QString& tip,
                         void (Screen::*work)()) {
        auto* button = new a_commandbutton(name, caption);
        button->setToolTip(tip);
        connect(button, &QPushButton::clicked, this, [this, work] {
            gridACCOUNTS->setFocus();  // the arrows go on from row to row afterwards
            tryTo([&] { (this->*work)(); });
        });
        row->addWidget(button);
        return button;
    };
    add("cmdDetails", "&View Account Details", "", &Screen::viewDetails);
    add("cmdAdd", "&Add A/C", "Add new account", &Screen::addAccount);
    add("cmdEdit", "&Edit A/C", "Edit account details", &Screen::editAccount);
    add("cmdAddAJE", "Add A&JE", "Make adjustment", &Screen::addAdjustment);
    cmdEditAJE = add("cmdEditAJE", "E&dit AJE", "Edit adjustment", &Screen::editAdjustment);
    add("cmdEditWPRef", "Edit &W/P Ref", "", &Screen::editReferences);
    add("cmdExternalDoc", "E&xternal Doc", "View external document", &Screen::viewDocument);
    add("cmdPrint", "&Print", "Print account listing", &Screen::print);
    add("cmdQuit", "&Quit", "Exit account listing", &Screen::QueryUnload);
    return row;
}

// --- Opening and closing

void FILE_ACCOUNT_ADD_EDIT_GRID::restoreFilter() {
    if (const std::optional<GridFilter> saved = savedFilter(stem_)) {
        isFilterFromFile_ = true;
        next.VTB_FIELD = saved->VTB_FIELD;
        next.VTB_VALUE = saved->VTB_VALUE;
    }
    if (isFilterFromFile_ || next.llVTB_Filter)
        filter_->restore({next.VTB_FIELD, next.VTB_VALUE}, isFilterFromFile_ || next.llVTB_Save);
}

void FILE_ACCOUNT_ADD_EDIT_GRID::shown() {
    gridACCOUNTS->setFocus();
    scrollBack();
    if (!isFilterFromFile_) return;
    core::asking().tell("FILTER RESTORED",
                        "The visual trial balance has been restored to your saved filter!\n\nTo "
                        "restore the visual trial balance to the default, uncheck the Filter On "
                        "checkbox.",
                        core::Icon::Information);
}

// The accounts stand where they stood, so that the next click meets the one that the person has in mind.
void FILE_ACCOUNT_ADD_EDIT_GRID::scrollBack() {
    const RowList& ACCOUNTS = gridACCOUNTS->rows();
    const auto top = std::ranges::find(ACCOUNTS, next.lnVTB_Top, [](const RowList::Row& row) {
        return ListedAccount::of(row).RECNO;
    });
    if (top != ACCOUNTS.end())
        gridACCOUNTS->scrollTo(gridACCOUNTS->model()->index(int(top - ACCOUNTS.begin()), 0),
                               QAbstractItemView::PositionAtTop);
    gridACCOUNTS->scrollTo(gridACCOUNTS->currentIndex());
}

void FILE_ACCOUNT_ADD_EDIT_GRID::QueryUnload() {
    tryTo([this] { saveFilter(stem_, filter_->isToBeSaved() ? filter_->filter() : std::nullopt); });
    release();
}

// --- The grid

void FILE_ACCOUNT_ADD_EDIT_GRID::populate_grid(const QString& ACNO, tables::RecordNumber record) {
    const std::optional<GridFilter> filter = filter_->filter();
    RowList ACCOUNTS = gridAccounts(COA, cboBook->id(), filter);
    summary_->setCaption(filter ? "Totals" : "Profit & Loss");
    for (const auto& [column, box] : sums_)
        box->setMoney(summaryOf(ACCOUNTS, column, filter.has_value()));
    const std::size_t row = rowOfAccount(ACCOUNTS, ACNO, record);
    gridACCOUNTS->setRows(std::move(ACCOUNTS), row);
}

void FILE_ACCOUNT_ADD_EDIT_GRID::showRow() {
    const RowList::Row* row = gridACCOUNTS->current();
    lblAccountType->setText(row ? row->text("ACTYPE") : QString());
    cmdEditAJE->setEnabled(row && !row->money("JE").isZero());
}

QString FILE_ACCOUNT_ADD_EDIT_GRID::currentNumber() const {
    const RowList::Row* row = gridACCOUNTS->current();
    return row ? row->text("ACNO") : QString();
}

tables::RecordNumber FILE_ACCOUNT_ADD_EDIT_GRID::currentRecord() const {
    const RowList::Row* row = gridACCOUNTS->current();
    return row ? ListedAccount::of(*row).RECNO : 0;
}

// --- To other screens

void FILE_ACCOUNT_ADD_EDIT_GRID::leaveFor(const QString& lcCallForm,
                                          const QString& lcDefaultAccount) {
    keepFilter();
    next.lcCallForm = lcCallForm;
    next.lcDefaultAccount = lcDefaultAccount;
    next.lnVTB_Book = cboBook->id();
    next.lnVTB_Record = currentRecord();
    const int top = gridACCOUNTS->rowAt(0);
    next.lnVTB_Top = top < 0 ? 0 : ListedAccount::of(gridACCOUNTS->rows()[std::size_t(top)]).RECNO;
    release();
}

void FILE_ACCOUNT_ADD_EDIT_GRID::keepFilter() {
    const std::optional<GridFilter> filter = filter_->filter();
    next.llVTB_Filter = filter.has_value();
    next.llVTB_Save = filter_->isToBeSaved();
    if (!filter) return;
    next.VTB_FIELD = filter->VTB_FIELD;
    next.VTB_VALUE = filter->VTB_VALUE;
}

void FILE_ACCOUNT_ADD_EDIT_GRID::addAdjustment() {
    if (!gridACCOUNTS->current()) return;
    next.lcMode = "ADD";
    leaveFor(JOURNAL_ENTRIES, currentNumber());
    next.llVTB_Save = true;  // who adjusts under a filter goes on with it another day
}

void FILE_ACCOUNT_ADD_EDIT_GRID::editAdjustment() {
    next.lcMode = "EDIT";
    leaveFor(JOURNAL_ENTRIES, currentNumber());
}

// --- For the current account

void FILE_ACCOUNT_ADD_EDIT_GRID::viewDetails() {
    const RowList::Row* row = gridACCOUNTS->current();
    if (!row) return;
    const std::optional<tables::Record> account = ListedAccount::of(*row).in(COA);
    if (!account) return tellAccountIsGone();
    auto* details =
        new FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS(this, *account, cboBook->id(), row->money("EB"));
    details->setAttribute(Qt::WA_DeleteOnClose);
    details->show();
}

void FILE_ACCOUNT_ADD_EDIT_GRID::editReferences() {
    RowList::Row* row = gridACCOUNTS->current();
    if (!row) return;
    const ListedAccount listed = ListedAccount::of(*row);
    FILE_ACCOUNT_ADD_EDIT_WPREF(COA, listed).run();
    if (const std::optional<tables::Record> account = listed.in(COA))
        row->set("WPREF", account->text(COA.field(referenceOf(cboBook->id()))));
    gridACCOUNTS->viewport()->update();
}

void FILE_ACCOUNT_ADD_EDIT_GRID::viewDocument() {
    const RowList::Row* row = gridACCOUNTS->current();
    openDocumentOf(row ? ListedAccount::of(*row).in(COA) : std::nullopt,
                   currentNumber().trimmed() + " - " + (row ? row->text("ACNA").trimmed() : ""),
                   this);
}

void FILE_ACCOUNT_ADD_EDIT_GRID::print() {
    std::optional<core::ProgressNote> note(" PRINTING WORKING TRIAL BALANCE ");
    std::optional<Hidden> hidden;
    const RowList PRINREPORT = reports::workingTrialBalance(stem_, cboBook->id(), 0);
    if (PRINREPORT.isEmpty()) note.reset();
    printing::ReportRun report(printing::Output::Preview, "_Working_Trial_Balance");
    report.beforeOutput = [&] {
        note.reset();
        if (!hidden) hidden.emplace(*this);
    };
    report.setHeadings("WORKING TRIAL BALANCE", cboBook->currentText());
    report.REPORT_FORM("working_trial_balance", PRINREPORT);
    report.finish();
}

}  // namespace accounts
