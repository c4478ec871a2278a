#include "superseded/cash_entries/line_editor.h"

#include <QHeaderView>
#include <QShortcut>

#include "classes/controls/short_hand.h"
#include "classes/lists/column_totals.h"
#include "classes/look.h"
#include "core/asking.h"

namespace superseded {

using namespace classes;
using core::asking;
using core::EntryKind;

LineEditor::LineEditor(const tables::Table& COA, EntryKind kind, Screen screen)
    : a_container("cntEntry"),
      boxes(new LineBoxes(COA, kind,
                          {.cash_account = [this] { return lines_.cash_account(); },
                           .complete = [this] { update_ct_cursor(); },
                           .lookUp = screen.lookUp,
                           .addAccount = screen.addAccount})),
      kind_(kind),
      screen_(std::move(screen)),
      lines_(COA, kind),
      rows_(new ShownRows(lines_.CT_CURSOR,
                          {{"ACNO", "Account No"},
                           {"ACNA", "Account Name"},
                           {"DESC", "Memo"},
                           {"DEBIT", "Debit"},
                           {"CREDIT", "Credit"}},
                          this)),
      grdEntry(new a_grid("grdEntry")),
      cmdEditLine(makeButton("cmdEditLine", "Edit", [this] { takeLine(); })),
      cmdDeleteLine(makeButton("cmdDeleteLine", "Delete", [this] { deleteLine(); })) {
    grdEntry->setModel(rows_);
    placeControls();
    connect(grdEntry, &a_grid::rowChanged, this, [this](int row) {
        switchButtons(status_ != Status::DEFAULT && row >= 0 && !lines_.isBank(std::size_t(row)));
    });
    connect(grdEntry, &a_grid::rowChosen, cmdEditLine, &QPushButton::click);
}

void LineEditor::placeControls() {
    enum Column { Account, Name, Memo, Debit, Credit };
    constexpr int RowsInSight = 5;
    const int digit = fontMetrics().horizontalAdvance('0');
    grdEntry->setGrowingColumn(Memo);
    grdEntry->setColumnWidth(Debit, 20 * digit);
    grdEntry->setColumnWidth(Credit, 20 * digit);
    grdEntry->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    grdEntry->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    grdEntry->setMinimumHeight(grdEntry->verticalHeader()->defaultSectionSize() * RowsInSight +
                               grdEntry->horizontalHeader()->sizeHint().height() +
                               2 * grdEntry->frameWidth());
    auto* totals = new ColumnTotals(*grdEntry, kind_ == EntryKind::Receipt ? "Totals" : "");
    txtDebits = totals->add(Debit, "txtDebits");
    txtCredits = totals->add(Credit, "txtCredits");

    auto* buttons = new QVBoxLayout;
    for (a_commandbutton* button : {cmdEditLine, cmdDeleteLine}) {
        button->setFocusPolicy(Qt::NoFocus);
        buttons->addWidget(button);
    }
    buttons->addStretch();
    cmdEditLine->setToolTip("Edit the highlighted record (Enter)");
    cmdDeleteLine->setToolTip("Delete the highlighted record (Ctrl+Del)");
    new QShortcut(QKeySequence("Ctrl+Del"), grdEntry, cmdDeleteLine, &QPushButton::click,
                  Qt::WidgetShortcut);

    auto* places = new QGridLayout(this);
    places->setContentsMargins(0, 0, 0, 0);
    places->setSpacing(look::SmallGap);
    places->addWidget(boxes, 0, 0, 1, 2);
    places->addWidget(grdEntry, 1, 0);
    places->addLayout(buttons, 1, 1);
    places->addWidget(totals, 2, 0);
    places->setColumnStretch(0, 1);
}

// --- Showing

void LineEditor::showEntry(const core::Entry& entry, std::size_t bankLine,
                           const QString& cash_account, Status status) {
    status_ = status;
    boxes->setLine({});
    boxes->setVisible(status != Status::DEFAULT);
    lines_.load(entry, bankLine, cash_account);
    showRows(1);  // behind the bank's
    switchButtons(status == Status::EDIT);
}

void LineEditor::showRows(std::size_t current) {
    const QSignalBlocker byTheProgram(grdEntry);
    rows_->refresh();
    grdEntry->viewport()->update();
    grdEntry->goToRow(std::min(int(current), rows_->rowCount() - 1));
    txtDebits->setMoney(lines_.total("DEBIT"));
    txtCredits->setMoney(lines_.total("CREDIT"));
}

void LineEditor::switchButtons(bool areOn) {
    cmdEditLine->setEnabled(areOn);
    cmdDeleteLine->setEnabled(areOn);
}

// --- Writing

void LineEditor::update_cash() {
    const bool proposes = status_ == Status::ADD || lines_.CT_CURSOR.isEmpty();
    const QString DESC = screen_.txtDesc->text();
    showRows(lines_.update_cash(screen_.txtAmt->money(), DESC,
                                kind_ == EntryKind::Receipt ? boxes->txtMemo->text() : DESC));
    if (proposes) boxes->setAmount(lines_.missing());
}

void LineEditor::takeBank(const QString& cash_account) {
    lines_.takeBank(cash_account);
    showRows(std::size_t(grdEntry->currentRow()));
}

// The account and the memo of a new line stay in the boxes, for the next one.
bool LineEditor::update_ct_cursor() {
    if (!boxes->isAccountSound()) return false;
    const core::EntryLine line = boxes->line();
    if (lines_.isBankBehind(screen_.txtAmt->money())) update_cash();
    const bool wasTaken = lines_.editing_ct_cursor();
    showRows(lines_.write(line));
    if (wasTaken)
        boxes->setLine({{}, {}, line.DESC});
    else if (kind_ == EntryKind::Receipt || status_ == Status::ADD)
        boxes->setAmount(lines_.missing());
    switchButtons(true);
    boxes->txtACNO->setFocus();
    return true;
}

bool LineEditor::writePending() {
    const bool isPending =
        lines_.editing_ct_cursor() || (status_ == Status::ADD && !boxes->line().AMT.isZero());
    if (isPending && boxes->hasAccount()) return update_ct_cursor();
    putBack();
    if (lines_.isBankBehind(screen_.txtAmt->money())) update_cash();
    return true;
}

// --- The highlighted line

void LineEditor::putBack() {
    if (!lines_.editing_ct_cursor()) return;
    lines_.putBack();
    boxes->setLine({});
    showRows(std::size_t(grdEntry->currentRow()));
}

void LineEditor::takeLine() {
    if (grdEntry->currentRow() < 0) return;
    const auto row = std::size_t(grdEntry->currentRow());
    putBack();
    if (lines_.isBank(row)) {  // it changes only with the entry's amount
        boxes->setAccount({});
        return screen_.txtAmt->setFocus();
    }
    boxes->setLine(lines_.line(row));
    lines_.take(row);
    showRows(row);
    boxes->txtACNO->setFocus();
    boxes->txtACNO->selectAll();
}

void LineEditor::deleteLine() {
    if (grdEntry->currentRow() < 0) return;
    const auto row = std::size_t(grdEntry->currentRow());
    if (lines_.isBank(row))
        return asking().tell("UNABLE TO DELETE",
                             "Unable to edit! Deleting the cash account record is prohibited.");
    if (!asking().agree("DELETE RECORD?",
                        "This will delete the record highlighted in the grid.\n\n"
                        "CONFIRM:  Delete the highlighted record?",
                        core::Button::No))
        return;
    putBack();
    lines_.remove(row);
    showRows(row);
    boxes->setAmount(lines_.missing());
    boxes->txtACNO->setFocus();
}

}  // namespace superseded
