#include "transactions/listings/cash_listing.h"

#include "classes/controls/labels.h"
#include "core/dates.h"
#include "core/ledger/entry_numbers.h"

namespace transactions {

using namespace classes;

namespace {

QString suffixOf(core::EntryKind kind) {
    return "_" + QString(textsOf(kind).caption).replace(' ', '_') + "_Listing";
}

}  // namespace

CashListing::CashListing(const QString& stem, core::EntryKind kind, const QString& JCODE,
                         bool llPTF)
    : CashReportScreen(textsOf(kind).listingScreen, textsOf(kind).caption + " Listing",
                       suffixOf(kind), CashRows(stem, kind, JCODE), textsOf(kind)) {
    addMemo();
    addJournal("Include All &Journals?");
    addRanges();
    addPayee();
    addSort();
    chkInclDist = addBox(
        "chkInclDist", "Include payment &distribution (A/C#'s, A/C Name, Amt, and Description) ?");
    addLandscape();
    setToFile(llPTF);
    renewChoices();
}

void CashListing::addRanges() {
    cntStartDate = new a_cntdatepicker("cntStartDate", new a_datebox("txtStartDate"));
    cntEndDate = new a_cntdatepicker("cntEndDate", new a_datebox("txtEndDate"));
    cboRefNoStart = listOfRoom("cboRefNoStart", core::ReferenceWidth);
    cboRefNoEnd = listOfRoom("cboRefNoEnd", core::ReferenceWidth);
    // Starts stand below each other, and so do ends.
    const int width = static_cast<QWidget*>(cboRefNoStart)->sizeHint().width();
    const auto addRange = [&](const QString& caption, QWidget* start, QWidget* end) {
        start->setMinimumWidth(width), end->setMinimumWidth(width);
        fields->add(caption, {start, captionInLine("End", end), end});
    };
    addRange("&Transaction Date  Start", cntStartDate, cntEndDate);
    addRange("&Reference No  Start", cboRefNoStart, cboRefNoEnd);
}

void CashListing::addSort() {
    cboSort = new a_combobox("cboSort");
    cboSort->add("Reference #", int(CashRows::Sort::Reference));
    cboSort->add("Date", int(CashRows::Sort::Date));
    fields->add("&Sort by", cboSort);
    chkMonthSub = addBox("chkMonthSub", "S&ubtotal by month?");
    chkMonthSub->setEnabled(false);
    cboSort->changed = [this] {
        chkMonthSub->setEnabled(cboSort->id() == int(CashRows::Sort::Date));
        if (!chkMonthSub->isEnabled()) chkMonthSub->setChecked(false);
    };
}

void CashListing::offer(const CashRows::Choices& choices) {
    cntStartDate->setDate(choices.first);
    cntEndDate->setDate(choices.last);
    for (a_combobox* references : {cboRefNoStart, cboRefNoEnd}) {
        references->clear();
        references->addItems(choices.references);
    }
    cboRefNoEnd->setCurrentIndex(cboRefNoEnd->count() - 1);
}

void CashListing::gen_report(printing::ReportRun& run) {
    const CashRows::Criteria criteria = {{cntStartDate->date(), cntEndDate->date()},
                                         cboRefNoStart->currentText(),
                                         cboRefNoEnd->currentText(),
                                         chosenPayee()};
    beginRun(run, texts_.caption.toUpper());
    run.values.set("lcRT_CRITERIA", "Includes transactions dated " + criteria.dates.text(10) +
                                        " AND Reference No. " + criteria.firstReference.trimmed() +
                                        " TO " + criteria.lastReference.trimmed() +
                                        " AND payee = " + cboPayee->currentText().trimmed());
    run.values.set("lnSort", cboSort->id());
    run.values.set("llMonthSub", chkMonthSub->isChecked());
    run.values.set("llInclDist", chkInclDist->isChecked());
    run.REPORT_FORM(layout(texts_.layout), rows_.listing(criteria, CashRows::Sort(cboSort->id())));
}

}  // namespace transactions
