#include "printing/report_screen.h"

#include "classes/look.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "printing/printers.h"

namespace printing {

using namespace classes;

ReportScreen::ReportScreen(const char* name, const QString& caption, const QString& suffix)
    : a_form(name, caption.isEmpty() ? "Report Specification Screen" : caption),
      fields(new Fields),
      suffix_(suffix) {
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    addPrinter();
    lines->addSpacing(look::SmallGap);
    lines->addWidget(new a_line);
    lines->addLayout(makeButtons());
    setToFile(core::selectedClient().glRpt2Disk);
    if (!IS_PRINTERS()) release();
}

void ReportScreen::addPrinter() {
    txtPrinter = new a_textbox("txtPrinter");
    txtPrinter->setReadOnly(true);
    txtPrinter->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    txtPrinter->setMinimumWidth(fontMetrics().averageCharWidth() * 60);
    txtPrinter->setText(printers().current());
    cmdChgPrinter = new a_dots_button("cmdChgPrinter");
    cmdChgPrinter->setToolTip("Select printer.");
    fields->add("Printer", {txtPrinter, cmdChgPrinter});
    connect(cmdChgPrinter, &QPushButton::clicked, this, &ReportScreen::changePrinter);
}

QLayout* ReportScreen::makeButtons() {
    chkToFile = new a_checkbox("chkToFile", "Print to &file / email?");
    cmdPrint = new a_commandbutton("cmdPrint", "&Print to File");
    cmdPrint->setMinimumWidth(cmdPrint->minimumSizeHint().width() * 12 / 10);
    cmdPreview = new a_commandbutton("cmdPreview", "&View");
    auto* buttons = dialogButtons({cmdPrint, cmdPreview});
    buttons->insertWidget(0, chkToFile);
    buttons->setContentsMargins(0, look::SmallGap, 0, 0);

    chkToFile->changed = [this] { setToFile(chkToFile->isChecked()); };
    const auto runs = [this](Output output) { tryTo([&] { runReport(output); }); };
    connect(cmdPrint, &QPushButton::clicked, this,
            [=, this] { runs(chkToFile->isChecked() ? Output::File : Output::Printer); });
    connect(cmdPreview, &QPushButton::clicked, this, [=] { runs(Output::Preview); });
    return buttons;
}

void ReportScreen::addBook() {
    fields->add("&Book", cboBook = new a_books("cboBook"));
    cboBook->setId(core::selectedClient().gnDefBook);
    if (cboBook->id() == 0) cboBook->setId(1);
}

void ReportScreen::addYear() {
    fields->add("&Year", cboPeriod = new a_period("cboPeriod"));
    if (cboBook) alignWithBook(cboPeriod);
}

void ReportScreen::alignWithBook(QWidget* list) {
    const std::array<QWidget*, 3> lists{cboBook, cboPeriod, list};
    const int width = std::max(
        {lists[0]->minimumWidth(), lists[0]->sizeHint().width(), list->sizeHint().width()});
    for (QWidget* each : lists)
        if (each) each->setMinimumWidth(width);
}

a_checkbox* ReportScreen::addBox(const char* name, const QString& caption, bool isTicked) {
    auto* box = new a_checkbox(name, caption);
    box->setChecked(isTicked);
    fields->add(box);
    return box;
}

void ReportScreen::addNote(const QString& text) {
    auto* note = new a_label(text);
    note->setWordWrap(true);
    note->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    fields->add(note);
}

void ReportScreen::addZeroBalances() {
    chkZEROBAL = addBox("chkZEROBAL", "Do not print accounts with a &ZERO balance?",
                        core::selectedClient().glOmitZeroBalAccts);
}

void ReportScreen::addDepartments() {
    chkGrpbyDept = addBox("chkGrpbyDept",
                          "Group by &Department?  (a seperate balance sheet and income statement "
                          "will print for each department) ");
    chkGrpbyDept->setEnabled(core::selectedClient().gnDeptLen > 0);
}

void ReportScreen::addMemo() {
    txtRptMemo = new a_textbox("txtRptMemo", 120);
    txtRptMemo->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields->add("Report &Memo", txtRptMemo);
}

void ReportScreen::addLandscape(const QString& caption) {
    chkLandscape = addBox("chkLandscape", caption);
}

void ReportScreen::setWayUp(WayUp way) {
    chkLandscape->setEnabled(way == WayUp::Either);
    chkLandscape->setChecked(way == WayUp::Landscape);
}

void ReportScreen::setToFile(bool toFile) {
    chkToFile->setChecked(toFile);
    cmdPreview->setEnabled(!toFile);
    cmdPrint->setText(toFile ? "&Print to File" : "&Print");
}

// The printer is changed least of all.
void ReportScreen::shown() {
    if (focusWidget() == cmdChgPrinter) focusNextChild();
}

void ReportScreen::changePrinter() {
    const QString chosen = core::asking().choosePrinter(printers().current());
    if (chosen.isEmpty()) return;
    const bool isInstalled = SET_PRINTER(chosen);
    txtPrinter->setText(printers().current());
    if (!isInstalled)
        return core::asking().tell(
            "INVALID PRINTER", "The PRINTER you have selected is NOT INSTALLED on your computer.");
    if (focusWidget() == cmdChgPrinter) focusNextChild();
}

void ReportScreen::setHeadings(ReportRun& run, const QString& title) const {
    run.setHeadings(title, cboBook ? cboBook->currentText() : QString(),
                    txtRptMemo ? txtRptMemo->text() : QString());
    if (!cboPeriod) return;
    run.values.set("lcBalDesc", cboPeriod->currentText());
    // The tenth prior year has none before it, and stands beside itself.
    run.values.set("lcPriorYear",
                   cboPeriod->itemText(std::min(year() + 1, cboPeriod->count() - 1)));
    run.values.set("llPriorYr", year() > 0);
}

QString ReportScreen::layout(const QString& name) const {
    return chkLandscape && chkLandscape->isChecked() ? name + "_l" : name;
}

void ReportScreen::runReport(Output output) {
    std::optional<Hidden> hidden;
    ReportRun run(output, suffix_);
    run.beforeOutput = [&] {
        if (!hidden) hidden.emplace(*this);
    };
    gen_report(run);
    const bool isDone = run.finish() && !staysOpen(run);
    if (isDone && output != Output::Preview && !core::settings().glRFP) return release();
    if (!hidden) return;
    hidden.reset();
    shownAgain();
}

}  // namespace printing
