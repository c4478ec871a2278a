#include "reports/adjusted/rpt_adjusted_trial_balance.h"

#include "classes/controls/labels.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/configuration/configuration.h"
#include "reports/adjusted/adjusted_formats.h"
#include "reports/departments.h"

namespace reports {

using printing::ReportRun;
using tables::RowList;

namespace {

// Beside the numbers of the formats, what ATB_RPT may hold: format 1 with these boxes ticked.
constexpr int WithWorkPapers = 4, WithTypes = 5, WithBoth = 6;

}  // namespace

RPT_ADJUSTED_TRIAL_BALANCE::RPT_ADJUSTED_TRIAL_BALANCE(const QString& caption)
    : ReportScreen("RPT_ADJUSTED_TRIAL_BALANCE",
                   caption.isEmpty() ? "Adjusted Trial Balance" : caption,
                   "_Adjusted_Trial_Balance") {
    addBook();
    addYear();
    addMemo();
    addFormats();
    addZeroBalances();
    addDepartments();
    addLandscape();
    restoreFormat();
}

void RPT_ADJUSTED_TRIAL_BALANCE::addFormats() {
    using namespace classes;
    optiongrp_format = new a_optiongroup("optiongrp_format",
                                         {"Enumerated Adjustments",
                                          "Enumerated Adjustments with Balance Sheet && Income "
                                          "Statement Columns  ( Landscape only )",
                                          "Summarized Adjustments"},
                                         "[  Formats Available  ]");
    optiongrp_format->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    optiongrp_format->changed = [this] { formatChanged(); };
    chkWPRef =
        new a_checkbox("chkWPRef", "Include &W/P Reference numbers and Prior Year Balances?");
    chkAccountTypes = new a_checkbox("chkAccountTypes", "Show breakdown by account &types?");
    auto* cmdSave = new a_commandbutton("cmdSave", "&Save");
    connect(cmdSave, &QPushButton::clicked, this, &RPT_ADJUSTED_TRIAL_BALANCE::saveFormat);

    // Within the frame stands all that Save remembers.
    auto* lastLine = new QHBoxLayout;
    lastLine->addWidget(chkAccountTypes);
    lastLine->addStretch();
    lastLine->addWidget(cmdSave);
    auto* lines = static_cast<QBoxLayout*>(optiongrp_format->layout());
    lines->addWidget(new a_line);
    lines->addWidget(chkWPRef);
    a_label* note = makeHint(
        "(  Due to space limitations, some account names may get truncated if this option is "
        "selected.  )");
    note->setIndent(fontMetrics().height() * 3 / 2);
    lines->addWidget(note);
    lines->addLayout(lastLine);
    fields->add(optiongrp_format);
}

void RPT_ADJUSTED_TRIAL_BALANCE::restoreFormat() {
    const tables::Table CONFIG = core::openConfiguration();
    const std::int64_t ATB_RPT = core::configurationIn(CONFIG).integer(CONFIG.field("ATB_RPT"));
    optiongrp_format->choose(ATB_RPT == Worksheet || ATB_RPT == Summarized ? int(ATB_RPT)
                                                                           : int(Enumerated));
    chkWPRef->setChecked(ATB_RPT == WithWorkPapers || ATB_RPT == WithBoth);
    chkAccountTypes->setChecked(ATB_RPT == WithTypes || ATB_RPT == WithBoth);
}

void RPT_ADJUSTED_TRIAL_BALANCE::saveFormat() {
    int ATB_RPT = std::max(format(), Enumerated);
    if (format() == Enumerated && chkWPRef->isChecked())
        ATB_RPT = chkAccountTypes->isChecked() ? WithBoth : WithWorkPapers;
    else if (format() == Enumerated && chkAccountTypes->isChecked())
        ATB_RPT = WithTypes;

    bool isStored = false;
    tryTo([&] { isStored = core::putInConfiguration({{"ATB_RPT", tables::valueOf(ATB_RPT)}}); });
    if (isStored)
        core::asking().tell("FORMAT HAS BEEN SAVED!",
                            "The format selected has been saved as the default format the next "
                            "time the Adjusted Trial Balance report is printed.");
    else
        core::asking().tell("FORMAT HAS NOT BEEN SAVED!",
                            "The format selected could not be saved, because the configuration "
                            "cannot be changed.",
                            core::Icon::Stop);
}

void RPT_ADJUSTED_TRIAL_BALANCE::formatChanged() {
    chkWPRef->setEnabled(format() == Enumerated);
    chkWPRef->setChecked(false);
    chkAccountTypes->setEnabled(format() == Enumerated);
    if (format() != Enumerated) chkAccountTypes->setChecked(false);
    setWayUp(format() == Worksheet ? WayUp::Landscape : WayUp::Either);
}

void RPT_ADJUSTED_TRIAL_BALANCE::shown() {
    ReportScreen::shown();
    testForDuplicates();
}

void RPT_ADJUSTED_TRIAL_BALANCE::testForDuplicates() {
    if (!hasDuplicateNumbers(core::selectedClient().gcFileSelected)) return;
    core::asking().tell(
        "CAN NOT PRINT ENUMERATED REPORT!",
        "Your file contains DUPLICATE account numbers; therefore, the Adjusted Trial Balance WITH "
        "enumerated journal entries can NOT be printed.  Journal entries can not be matched with "
        "the correct account number under these circumstances.\n\n"
        "This option has been disabled on the report specification screen.",
        core::Icon::Stop);
    if (format() == Enumerated) optiongrp_format->choose(None);
    optiongrp_format->setOptionEnabled(Enumerated, false);
}

void RPT_ADJUSTED_TRIAL_BALANCE::gen_report(ReportRun& run) {
    setHeadings(run, "ADJUSTED TRIAL BALANCE");
    if (year() > 0) run.setYear(cboPeriod->currentText());
    run.values.set("llZeroBal", chkZEROBAL->isChecked());
    switch (format()) {
        case Enumerated:
            return print_format1(run);
        case Worksheet:
            return print_format2(run);
        case Summarized:
            return print_format3(run);
        case None:
            core::asking().tell("NO FORMAT SELECTED!",
                                "Please select one of the formats available.");
            optiongrp_format->option(Worksheet)->setFocus();
    }
}

void RPT_ADJUSTED_TRIAL_BALANCE::print_format1(ReportRun& run) {
    const core::SelectedClient& client = core::selectedClient();
    const bool byTypes = chkAccountTypes->isChecked();
    const int variant = (byTypes ? 5 : 2) + (chkWPRef->isChecked() ? 1 : 0);
    AdjustedAccounts read(client.gcFileSelected, book(), year(),
                          AdjustedAccounts::Adjustments::Enumerated);
    read.accounts.sort(byTypes || client.gnDefSort == 1 ? "ACTNO, ACNO, PK"
                                                        : "ACCOUNT_TYPE, ACNO, PK");
    eachDepartmentPart(run, chkGrpbyDept->isChecked(), read.accounts, [&](const RowList& part) {
        run.REPORT_FORM(layout(QString("adjusted_trial_balance%1").arg(variant)),
                        enumeratedAdjustments(read, part));
    });
}

void RPT_ADJUSTED_TRIAL_BALANCE::print_format2(ReportRun& run) {
    const core::SelectedClient& client = core::selectedClient();
    AdjustedAccounts read(client.gcFileSelected, book(), year(),
                          AdjustedAccounts::Adjustments::Enumerated);
    read.accounts.sort(client.gnDefSort == 1 ? "ACTNO, ACNO, PK" : "ACNO, PK");
    eachDepartmentPart(run, chkGrpbyDept->isChecked(), read.accounts, [&](const RowList& part) {
        run.REPORT_FORM("adjusted_trial_balance4_l", adjustmentsWorksheet(read, part));
    });
}

void RPT_ADJUSTED_TRIAL_BALANCE::print_format3(ReportRun& run) {
    const AdjustedAccounts read(core::selectedClient().gcFileSelected, book(), year(),
                                AdjustedAccounts::Adjustments::Summarized);
    eachDepartmentPart(run, chkGrpbyDept->isChecked(), read.accounts, [&](const RowList& part) {
        run.REPORT_FORM(layout("adjusted_trial_balance"), summarizedAdjustments(part));
    });
}

}  // namespace reports
