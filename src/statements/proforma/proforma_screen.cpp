#include "statements/proforma/proforma_screen.h"

#include "classes/controls/labels.h"
#include "core/asking.h"
#include "statements/headings.h"

namespace statements {

using namespace classes;

namespace {

constexpr int MostYears = 6, MostYearsUpright = 3, YearsKept = 11;

}  // namespace

ProformaScreen::ProformaScreen(const char* name, const QString& caption, const QString& suffix,
                               const QStringList& compilations, const char* memoLabel)
    : YearsScreen(name, caption, suffix) {
    addBook();
    addYears(1, MostYearsUpright, [](int first) { return std::min(MostYears, YearsKept - first); });
    addMemo();
    for (QLabel* label : findChildren<QLabel*>())
        if (label->buddy() == txtRptMemo) lblMemo = label;
    lblMemo->setObjectName(memoLabel);
    opgFormat = new a_optiongroup(
        "opgFormat",
        QStringList{"ZRV report format with standard headings and footers."} + compilations,
        "Format");
    opgFormat->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields->add(opgFormat);
    chkToFile->setText("Print to &File / Email");

    spnYears->changed = [this] { yearsChanged(); };
    opgFormat->changed = [this] { formatChanged(); };
}

void ProformaScreen::addForCompilations(QWidget* control) {
    control->setEnabled(false);
    ofCompilations_.push_back(control);
}

a_spinner* ProformaScreen::addPageNumber(const char* name, int usual, const QString& note) {
    auto* page = new a_spinner(name, 1, 99);
    page->setValue(usual);
    if (note.isEmpty())
        fields->add("Page Number", page);
    else
        fields->add("Page Number", {page, makeHint(note)});
    addForCompilations(page);
    return page;
}

void ProformaScreen::addJustification() {
    chkJustification =
        addBox("chkJustification",
               "Left-&justify headings for sub-totals.  ( Otherwise, right-justified. )");
    addForCompilations(chkJustification);
}

void ProformaScreen::yearsChanged() {
    const bool fitsUpright = spnYears->value() <= MostYearsUpright;
    chkLandscape->setEnabled(fitsUpright);
    if (!fitsUpright && !chkLandscape->isChecked()) {
        core::asking().tell("Landscape Format Must Be Selected!",
                            "If you are comparing more than 3 years of data, this report will "
                            "print in the landscape format!",
                            core::Icon::Information);
        chkLandscape->setChecked(true);
    } else if (fitsUpright && chkLandscape->isChecked()) {
        chkLandscape->setChecked(!core::asking().agree(
            "Choose Portrait Format?",
            "Since you are comparing less than 4 years of data, this report can be printed in "
            "portrait or landscape format!\n\nWould you like to change the print format to "
            "portrait?"));
    }
}

void ProformaScreen::yearsLimited() {
    chkLandscape->setEnabled(!isCompilation() && spnYears->value() <= MostYearsUpright);
}

void ProformaScreen::formatChanged() {
    // On two pages instead of one, a footer that was typed stays.
    const bool wasCompilation = !spnYears->isEnabled();
    if (wasCompilation != isCompilation())
        txtRptMemo->setText(isCompilation() ? UsualFooter : QString());
    if (isCompilation()) spnYears->setValue(1);
    spnYears->setEnabled(!isCompilation());
    setWayUp(isCompilation() ? WayUp::Upright : WayUp::Either);
    for (QWidget* control : ofCompilations_)
        control->setEnabled(isCompilation());
    lblMemo->setText(isCompilation() ? "Page Foo&ter" : "Report &Memo");
}

void ProformaScreen::setCompilationHead(printing::ReportRun& run, const QString& company,
                                        const QString& statement, const QString& yearEnd) const {
    run.values.set("lcRT_COMPANY", company);
    run.values.set("lcRT_STATEMENT", statement);
    run.values.set("lcRT_YEAR_END", yearEnd);
    run.values.set("lcRT_MEMO", txtRptMemo->text().trimmed());
    run.values.set("llRJustify", !chkJustification->isChecked());
}

}  // namespace statements
