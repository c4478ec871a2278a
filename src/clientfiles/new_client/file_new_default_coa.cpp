#include "clientfiles/new_client/file_new_default_coa.h"

#include <QFormLayout>

#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/accounts.h"
#include "core/amount_text.h"
#include "core/asking.h"
#include "tables/error.h"

namespace clientfiles {

using namespace classes;
using core::asking;
using core::Icon;

// The boxes of the groups: those of the balance sheet, and beside them those of the income statement. To
// the screen it is one control, which places its parts itself, because they close up.
class StartNumbers : public QWidget {
    Q_OBJECT

   public:
    explicit StartNumbers(const ChartChoices& choices) {
        auto* columns = new QHBoxLayout(this);
        columns->setContentsMargins({});
        columns->setSpacing(3 * look::Gap);
        columns->setSizeConstraint(QLayout::SetNoConstraint);
        QFormLayout* column = nullptr;
        for (std::size_t n = 0; n < ChartGroupCount; ++n) {
            if (n == 0 || n == FirstOfIncomeStatement) {
                columns->addLayout(column = new QFormLayout);
                column->setLabelAlignment(Qt::AlignRight | Qt::AlignVCenter);
                column->setFieldGrowthPolicy(QFormLayout::FieldsStayAtSizeHint);
                column->setHorizontalSpacing(look::Gap);
                column->setVerticalSpacing(look::LineGap);
            }
            boxes[n] = new a_textbox(ChartGroups[n].name);
            boxes[n]->setMask(QString(choices.digits, '9'));
            boxes[n]->setText(choices.starts[n]);
            column->addRow(new a_label_right_justified(ChartGroups[n].label, boxes[n]), boxes[n]);
            columns_[n] = column;
        }
        setFocusPolicy(Qt::TabFocus);
        setFocusProxy(boxes.front());
    }

    std::array<a_textbox*, ChartGroupCount> boxes;

    void showGroups(const ChartChoices& choices) {
        for (std::size_t n = 0; n < ChartGroupCount; ++n)
            columns_[n]->setRowVisible(boxes[n], choices.has(ChartGroups[n]));
    }

   private:
    static constexpr std::size_t FirstOfIncomeStatement = 7;
    std::array<QFormLayout*, ChartGroupCount> columns_;
};

namespace {

int digitsOf(const QString& stem, int lnACLen) {
    const core::Mask mask = core::maskOf(stem);
    return mask.hasSeparators() ? mask.room() : lnACLen;
}

}  // namespace

FILE_NEW_DEFAULT_COA::FILE_NEW_DEFAULT_COA(const QString& lcFileSelected, const QString& lcEntity,
                                           int lnACLen)
    : a_form("FILE_NEW_DEFAULT_COA", "New File Wizard"),
      stem_(lcFileSelected),
      choices_(lcEntity, digitsOf(lcFileSelected, lnACLen)) {
    hasCloseBox = false;
    if (!readSample()) {
        release();
        return;
    }
    if (lnACLen > ChartChoices::MostDigits)
        asking().tell("ACCOUNT LENGTH LIMITED",
                      "Due to technical restrictions, the default chart of accounts will be "
                      "limited to 15 characters for each account number.",
                      Icon::Information);
    addControls();
}

bool FILE_NEW_DEFAULT_COA::readSample() {
    try {
        chart_.emplace();
    } catch (const tables::TableError& error) {
        asking().tell("SAMPLE CHART OF ACCOUNTS NOT AVAILABLE!",
                      "The sample chart of accounts could not be read:\n\n" + error.file + "\n" +
                          error.detail +
                          "\n\nThe file will be created without the default chart of accounts.");
    }
    return chart_.has_value();
}

void FILE_NEW_DEFAULT_COA::addControls() {
    starts_ = new StartNumbers(choices_);
    starts_->setMinimumSize(starts_->layout()->sizeHint() * 1.12);  // fonts are rounded up
    auto* chkInventory =
        new a_checkbox("chkInventory", "&Include accounts for Inventory and Cost of Goods Sold?");
    chkInventory->setChecked(choices_.withInventory);
    chkInventory->changed = [=, this] {
        choices_.withInventory = chkInventory->isChecked();
        starts_->showGroups(choices_);
    };
    auto* section =
        new QGroupBox("Starting Account Number for each of the following account types:");
    (new QVBoxLayout(section))->addWidget(starts_);

    auto* fields = new Fields;
    fields->addWide(makeHeading("Sample Chart of Accounts"));
    fields->addWide(new a_label(
        "Use the following to customer the sample chart of accounts that will be added to your "
        "file."));
    fields->addWide(new a_line);
    fields->addWide(chkInventory);
    fields->addWide(section);
    if (choices_.lcEntity == "P") {
        txtPartners = new a_numberbox("txtPartners", "999999999999999");
        txtPartners->setNumber({choices_.partners, 0});
        fields->add("Number of &Partner's Capital && Drawing accounts?", txtPartners);
    }
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, &FILE_NEW_DEFAULT_COA::ok);

    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(dialogButtons({cmdOK}));
}

bool FILE_NEW_DEFAULT_COA::takePartners() {
    if (!txtPartners) return true;
    choices_.partners = tables::integerOf(txtPartners->entry());
    if (choices_.partners < 1)
        asking().tell("NOT ENOUGH PARTNERS",
                      "There must be at least one partner in the partnership.", Icon::None);
    else if (choices_.partners > chart_->mostPartners())
        asking().tell("TOO MANY PARTNERS",
                      "A chart of accounts has room for the accounts of no more than " +
                          core::numberText({chart_->mostPartners(), 0}) + " partners.");
    else
        return true;
    txtPartners->setFocus();
    return false;
}

bool FILE_NEW_DEFAULT_COA::takeNumbers() {
    for (std::size_t n = 0; n < ChartGroupCount; ++n) {
        choices_.starts[n] = starts_->boxes[n]->text().trimmed();
        if (!choices_.starts[n].isEmpty() || !choices_.has(ChartGroups[n])) continue;
        asking().tell("STARTING NUMBER NOT ENTERED",
                      QString("Enter a starting account number for %1.").arg(ChartGroups[n].label));
        starts_->boxes[n]->setFocus();
        return false;
    }
    const std::optional<DefaultChart::Double> twice = chart_->findDouble(choices_);
    if (!twice) return true;
    asking().tell("DUPLICATE ACCOUNT NUMBER",
                  QString("The account number %1 would be given to an account of %2 and to an "
                          "account of %3.\n\nChange the starting number of one of them.")
                      .arg(twice->ACNO, twice->first, twice->second));
    if (twice->group < ChartGroupCount) starts_->boxes[twice->group]->setFocus();
    return false;
}

void FILE_NEW_DEFAULT_COA::ok() {
    if (takePartners() && takeNumbers() && tryTo([this] { chart_->write(stem_, choices_); }))
        release();
}

void FILE_NEW_DEFAULT_COA::giveUp() {
    if (asking().show({"CONFIRM CANCELLATION",
                       "Are you sure you want to cancel?  The file will be created without the "
                       "default chart of accounts.",
                       Icon::None, core::Buttons::YesNo}) == core::Button::Yes)
        release();
}

}  // namespace clientfiles

#include "file_new_default_coa.moc"
