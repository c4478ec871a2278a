#include "transactions/listings/cash_report_screen.h"

#include "classes/look.h"

namespace transactions {

using namespace classes;

CashReportScreen::CashReportScreen(const char* name, const QString& caption, const QString& suffix,
                                   CashRows rows, const CashTexts& texts)
    : ReportScreen(name, caption, suffix), rows_(std::move(rows)), texts_(texts) {}

void CashReportScreen::addJournal(const QString& allJournals) {
    auto* txtJournal = new a_textbox("txtJournal");
    txtJournal->setReadOnly(true);
    txtJournal->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    txtJournal->setText(rows_.journalText());
    txtJournal->setMinimumWidth(fontMetrics().horizontalAdvance(txtJournal->text()) * 12 / 10);
    fields->add("Journal", txtJournal);
    fields->add(new a_label("(  The journal is selected on the " + texts_.caption +
                            " screen on the List View page.  )"));
    chkAllJournals = addBox("chkAllJournals", allJournals);
    chkAllJournals->changed = [this] {
        rows_.isAllJournals = chkAllJournals->isChecked();
        renewChoices();
    };

    auto* criteria =
        new a_label("[  Only transactions that meet the following criteria will be printed.  ]");
    criteria->setFont(look::bold(criteria->font()));
    criteria->setContentsMargins(0, look::SmallGap, 0, 0);
    fields->add(criteria);
}

// Whatever comes to stand in it; nor are thousands of rows measured.
a_combobox* CashReportScreen::listOfRoom(const char* name, int characters) {
    auto* list = new a_combobox(name);
    list->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    list->setMinimumContentsLength(characters);
    return list;
}

void CashReportScreen::addPayee() {
    fields->add(texts_.payeeInListing, cboPayee = listOfRoom("cboPayee", 40));
}

void CashReportScreen::renewChoices() {
    const CashRows::Choices choices = rows_.choices();
    cboPayee->clear();
    cboPayee->addItems(QStringList("ALL") + choices.payees);
    offer(choices);
}

std::optional<QString> CashReportScreen::chosenPayee() const {
    return cboPayee->currentIndex() > 0 ? std::optional(cboPayee->currentText()) : std::nullopt;
}

void CashReportScreen::beginRun(printing::ReportRun& run, const QString& title) const {
    run.file.lcPTF_Folder = printing::clientFolder();
    const QString all = "ALL " + texts_.caption.toUpper() + " JOURNALS";
    setHeadings(
        run, title + " LISTING FOR JOURNAL:  " + (rows_.isAllJournals ? all : rows_.journalText()));
}

}  // namespace transactions
