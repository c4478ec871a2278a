#include "statements/financial/rpt_financial_statements.h"

#include "classes/controls/group_list.h"
#include "classes/controls/labels.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "statements/cash_flow/cash_flow_checks.h"
#include "statements/financial/statement_run.h"
#include "statements/headings.h"

namespace statements {

using namespace classes;

namespace {

constexpr int TwoPageFormat = 2, DetailFormat = 2, LastFirstPage = 99;

int pageIf(const a_checkbox* isWanted, const a_spinner* page) {
    return isWanted->isChecked() ? page->value() : 0;
}

QBoxLayout* inLine(std::initializer_list<QWidget*> controls) {
    auto* line = new QHBoxLayout;
    for (QWidget* control : controls)
        line->addWidget(control);
    line->addStretch();
    return line;
}

// Where the text of the box above it begins.
QLayout* belowBox(QWidget* control) {
    QBoxLayout* line = inLine({control});
    line->insertSpacing(0, control->fontMetrics().height() * 3 / 2);
    return line;
}

}  // namespace

RPT_FINANCIAL_STATEMENTS::RPT_FINANCIAL_STATEMENTS(const QString& caption)
    : ReportScreen("RPT_FINANCIAL_STATEMENTS",
                   caption.isEmpty() ? "Income Statement Proforma" : caption,
                   "_Proforma_Financial_Statements"),
      remembered_(core::selectedClient().gcFileSelected) {
    if (isReleased()) return;
    addBookAndYear();
    txtRptMemo = new a_textbox("txtRptMemo", 120);
    txtRptMemo->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields->add("Page Foo&ter", txtRptMemo);
    fields->addWide(makeStatements());
    fields->addWide(makeOtherOptions());
    recallChoices();
    requireClosingAccount();
    connectRules();
}

void RPT_FINANCIAL_STATEMENTS::addBookAndYear() {
    cboBook = new a_books("cboBook");
    cboPeriod = new a_period("cboPeriod");
    fields->add("&Book", {cboBook, captionInLine("&Year Ending", cboPeriod), cboPeriod});
    const core::SelectedClient& client = core::selectedClient();
    cboBook->setId(client.gnDefBook <= cboBook->count() ? client.gnDefBook : 1);
    for (int book = cboBook->count(); book >= 1; --book)
        if (client.gcBT[book] == "BK") cboBook->setId(book);
}

QWidget* RPT_FINANCIAL_STATEMENTS::makeStatements() {
    const auto box = [](const char* name, const QString& caption) {
        auto* ticked = new a_checkbox(name, caption);
        ticked->setChecked(true);
        return ticked;
    };
    const auto page = [](const char* name) { return new a_spinner(name, 1, LastFirstPage); };
    chkBalanceSheet = box("chkBalanceSheet", "B&alance Sheet");
    opgBalanceSheet = new a_optiongroup("opgBalanceSheet", {"One Page Format", "Two Page Format"},
                                        {}, Qt::Horizontal);
    chkIncomeStatement = box("chkIncomeStatement", "&Income Statement");
    opgIncomeStatement =
        new a_optiongroup("opgIncomeStatement", {"Summary", "Detail"}, {}, Qt::Horizontal);
    for (const a_optiongroup* formats : {opgBalanceSheet, opgIncomeStatement})
        formats->option(1)->setMinimumWidth(opgBalanceSheet->option(1)->sizeHint().width() * 5 / 4);
    chkSupportingSchedules = box("chkSupportingSchedules", "Include &Supporting Schedules");
    chkCashFlowStmt = box("chkCashFlowStmt", "Cas&h Flow Statement (Indirect method)");

    auto* frame = new QGroupBox("Financial Statements");
    auto* grid = new QGridLayout(frame);
    grid->setVerticalSpacing(0);
    for (int row = 1; row <= 4; ++row)
        grid->setRowMinimumHeight(row, opgBalanceSheet->sizeHint().height());
    grid->setHorizontalSpacing(3 * look::Gap);
    grid->addWidget(new a_label("Page Number"), 0, 2);
    grid->addWidget(chkBalanceSheet, 1, 0);
    grid->addWidget(opgBalanceSheet, 1, 1);
    grid->addWidget(spnBalanceSheet = page("spnBalanceSheet"), 1, 2, Qt::AlignHCenter);
    grid->addWidget(chkIncomeStatement, 2, 0);
    grid->addWidget(opgIncomeStatement, 2, 1);
    grid->addWidget(spnIncomeStatement = page("spnIncomeStatement"), 2, 2, Qt::AlignHCenter);
    grid->addLayout(belowBox(chkSupportingSchedules), 3, 0);
    grid->addWidget(spnSupportingSchedules = page("spnSupportingSchedules"), 3, 2,
                    Qt::AlignHCenter);
    grid->addWidget(chkCashFlowStmt, 4, 0);
    grid->addWidget(spnCashFlow = page("spnCashFlow"), 4, 2, Qt::AlignHCenter);
    grid->setColumnStretch(3, 1);
    return frame;
}

QWidget* RPT_FINANCIAL_STATEMENTS::makeOtherOptions() {
    chkGroup = new a_checkbox("chkGroup", "Do&n't Use Group Code to summarizing data?");
    cboGroups = new GroupList;
    chkRound = new a_checkbox("chkRound", "Dollar &round data?");
    chkJustification = new a_checkbox("chkJustification", "&Left-justify headings for sub-totals?");
    chkGrpbyDept = new a_checkbox(
        "chkGrpbyDept",
        "Group by &Department?  (seperate financial statements will print for each department) ");

    auto* frame = new QGroupBox("Other Options");
    auto* lines = new QVBoxLayout(frame);
    lines->setSpacing(look::SmallGap);
    lines->addLayout(
        inLine({chkGroup, new a_label_right_justified("&Group Code", cboGroups), cboGroups}));
    lines->addLayout(
        belowBox(makeHint("PRIMARY group codes entered for the Group Code selected above will be "
                          "used to summarize the Balance Sheet and Income Statement.")));
    lines->addLayout(belowBox(
        makeHint("SECONDARY group codes entered for the Group Code selected above will be used "
                 "to summarize the supporting schedules for the Income Statement.")));
    const int firstColumn = chkGroup->sizeHint().width() * 5 / 4;
    chkGroup->setMinimumWidth(firstColumn);
    chkRound->setMinimumWidth(firstColumn);
    lines->addLayout(inLine({chkRound, chkJustification}));
    lines->addWidget(chkGrpbyDept);
    return frame;
}

// The four statements always begin ticked, and rounding follows the grouping.
void RPT_FINANCIAL_STATEMENTS::recallChoices() {
    cboPeriod->setId(remembered_.number("FS_YEAR", cboPeriod->count()));
    txtRptMemo->setText(remembered_.text("FS_FOOTER", UsualFooter));
    cboGroups->setId(remembered_.groupSet());
    chkGroup->setChecked(remembered_.flag("FS_GRPSMRY"));
    opgBalanceSheet->choose(remembered_.number("FS_BS_FMT", TwoPageFormat));
    opgIncomeStatement->choose(remembered_.number("FS_IS_FMT", DetailFormat));
    spnBalanceSheet->setValue(remembered_.number("FS_BS_PAGE", LastFirstPage, 3));
    spnIncomeStatement->setValue(remembered_.number("FS_IS_PAGE", LastFirstPage, 4));
    spnCashFlow->setValue(remembered_.number("FS_CF_PAGE", LastFirstPage, 5));
    spnSupportingSchedules->setValue(remembered_.number("FS_SS_PAGE", LastFirstPage, 6));
    chkJustification->setChecked(remembered_.flag("FS_LJSTFY"));
    chkGrpbyDept->setChecked(remembered_.flag("FS_GRP_DPT"));
}

void RPT_FINANCIAL_STATEMENTS::requireClosingAccount() {
    if (!lacksClosingAccount(core::selectedClient().gcFileSelected)) return;
    core::asking().tell("NO CLOSING ACCOUNT ENTERED IN CLIENT INFORMATION SCREEN!",
                        "There is NO closing account entered in the Client Information, "
                        "therefore, the Cash Flow Statement can NOT be printed.\n\n"
                        "The closing account is entered in the client information screen.",
                        core::Icon::Information);
    chkCashFlowStmt->setChecked(false);
    chkCashFlowStmt->setEnabled(false);
    spnCashFlow->setEnabled(false);
}

void RPT_FINANCIAL_STATEMENTS::connectRules() {
    keep(chkBalanceSheet, "FS_BS", [this] {
        opgBalanceSheet->setEnabled(chkBalanceSheet->isChecked());
        spnBalanceSheet->setEnabled(chkBalanceSheet->isChecked());
    });
    keep(chkIncomeStatement, "FS_IS", [this] {
        opgIncomeStatement->setEnabled(chkIncomeStatement->isChecked());
        spnIncomeStatement->setEnabled(chkIncomeStatement->isChecked());
        allowSchedules(chkIncomeStatement->isChecked());
    });
    keep(opgIncomeStatement, "FS_IS_FMT",
         [this] { allowSchedules(opgIncomeStatement->chosen() != DetailFormat); });
    keep(chkSupportingSchedules, "FS_IS_SS", [this] { allowSchedules(true); });
    keep(chkCashFlowStmt, "FS_CF",
         [this] { spnCashFlow->setEnabled(chkCashFlowStmt->isChecked()); });
    keep(chkGroup, "FS_GRPSMRY", [this] {
        const bool llGrouped = !chkGroup->isChecked();
        cboGroups->setEnabled(llGrouped);
        chkRound->setChecked(llGrouped);
        chkRound->setEnabled(llGrouped);
    });
    keep(cboPeriod, "FS_YEAR");
    keep(txtRptMemo, "FS_FOOTER");
    cboGroups->changed = [this] { remembered_.rememberGroupSet(cboGroups->id()); };
    keep(opgBalanceSheet, "FS_BS_FMT");
    keep(spnBalanceSheet, "FS_BS_PAGE");
    keep(spnIncomeStatement, "FS_IS_PAGE");
    keep(spnSupportingSchedules, "FS_SS_PAGE");
    keep(spnCashFlow, "FS_CF_PAGE");
    keep(chkRound, "FS_ROUND");
    keep(chkJustification, "FS_LJSTFY");
    keep(chkGrpbyDept, "FS_GRP_DPT");

    for (Input* control : std::initializer_list<Input*>{chkBalanceSheet, chkIncomeStatement,
                                                        opgIncomeStatement, chkGroup})
        control->changed();
}

void RPT_FINANCIAL_STATEMENTS::keep(Input* control, const char* field,
                                    const std::function<void()>& rule) {
    control->changed = [=, this] {
        remembered_.remember(field, control->entry());
        if (rule) rule();
    };
}

void RPT_FINANCIAL_STATEMENTS::allowSchedules(bool areAllowed) {
    chkSupportingSchedules->setEnabled(areAllowed);
    spnSupportingSchedules->setEnabled(areAllowed && chkSupportingSchedules->isChecked());
}

// Choices are remembered whether or not a run follows, also that in the box with the cursor.
void RPT_FINANCIAL_STATEMENTS::QueryUnload() {
    write_buffer();
    release();
}

void RPT_FINANCIAL_STATEMENTS::gen_report(printing::ReportRun& run) {
    printStatements(run,
                    {.book = book(),
                     .year = year(),
                     .bookText = cboBook->currentText(),
                     .footer = txtRptMemo->text(),
                     .set = chkGroup->isChecked() ? 0 : cboGroups->id(),
                     .llRound = chkRound->isChecked(),
                     .llRJustify = !chkJustification->isChecked(),
                     .llGrpByDept = chkGrpbyDept->isChecked(),
                     .balanceSheetPage = pageIf(chkBalanceSheet, spnBalanceSheet),
                     .incomePage = pageIf(chkIncomeStatement, spnIncomeStatement),
                     .schedulesPage = pageIf(chkSupportingSchedules, spnSupportingSchedules),
                     .cashFlowPage = pageIf(chkCashFlowStmt, spnCashFlow),
                     .onTwoPages = opgBalanceSheet->chosen() == TwoPageFormat,
                     .inDetail = opgIncomeStatement->chosen() == DetailFormat},
                    cashFlows_);
}

}  // namespace statements
