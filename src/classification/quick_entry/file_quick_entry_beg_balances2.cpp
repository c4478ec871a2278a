#include "classification/quick_entry/file_quick_entry_beg_balances2.h"

#include <QKeyEvent>

#include "classes/controls/labels.h"
#include "classes/look.h"
#include "classification/file_quick_entry_beg_balances_copy_bal.h"
#include "core/amount_text.h"
#include "core/asking.h"

namespace classification {

using namespace classes;
using core::asking;
using tables::Money;

FILE_QUICK_ENTRY_BEG_BALANCES2::FILE_QUICK_ENTRY_BEG_BALANCES2()
    : OneBalanceScreen("FILE_QUICK_ENTRY_BEG_BALANCES2"),
      txtBBDebit(new a_numberbox("txtBBDebit")),
      txtBBCredit(new a_numberbox("txtBBCredit")),
      txtCurrentDebit(makeShownAmount("txtCurrentDebit")),
      txtCurrentCredit(makeShownAmount("txtCurrentCredit")),
      lblCurrentCredit(captionInLine("Credit", txtCurrentCredit)) {
    for (a_numberbox* box : {txtBBDebit, txtBBCredit}) {
        box->installEventFilter(this);
        box->valid = [this](LeftBy) { return storeOpenSide(); };
    }
    lblDebit = addLine(LongestPrompt + " - Debit",
                       {txtBBDebit, captionInLine("Credit", txtBBCredit), txtBBCredit});
    lblCurrent =
        addLine("Cur Balance - Debit", {txtCurrentDebit, lblCurrentCredit, txtCurrentCredit});
    parts->addLayout(makeKeyHints());
    parts->addWidget(makeNetIncome("[  Net Income or  -Loss  ]"));

    a_commandbutton* cmdCopyBalances =
        sideButton("cmdCopyBalances", "&Copy Balances", [this] { copyBalances(); });
    cmdCopyBalances->setEnabled(cboBook->count() > 1);
    addButtons(false, cmdCopyBalances);
}

QLayout* FILE_QUICK_ENTRY_BEG_BALANCES2::makeKeyHints() {
    auto* keys = new QHBoxLayout;
    keys->setSpacing(2 * look::Gap);
    for (const char* key : {"N - next account", "P - previous account", "F - first account in file",
                            "L - last account in file"})
        keys->addWidget(makeHint(key));
    keys->addStretch();
    auto* hints = new QVBoxLayout;
    hints->setContentsMargins(0, look::Gap, 0, look::Gap);
    hints->addWidget(
        makeHint("Press one of the following keys to navigate through your chart of accounts."));
    hints->addLayout(keys);
    return hints;
}

// --- Showing

void FILE_QUICK_ENTRY_BEG_BALANCES2::showValues() {
    const auto show = [](Money balance, a_numberbox* debit, a_numberbox* credit) {
        debit->setMoney(std::max(balance, Money()));
        credit->setMoney(std::max(-balance, Money()));
    };
    lblDebit->setText((year() == 0 ? "Beg Balance" : yearPrompt()) + " - Debit");
    for (QWidget* part : std::initializer_list<QWidget*>{lblCurrent, txtCurrentDebit,
                                                         lblCurrentCredit, txtCurrentCredit})
        part->setVisible(year() > 0);
    show(balance(0), txtCurrentDebit, txtCurrentCredit);
    show(balance(year()), txtBBDebit, txtBBCredit);
    entry_ = SidedEntry(balance(year()));
    openSide();
}

a_numberbox& FILE_QUICK_ENTRY_BEG_BALANCES2::openBox() const {
    return entry_.side() == SidedEntry::Side::Debit ? *txtBBDebit : *txtBBCredit;
}

void FILE_QUICK_ENTRY_BEG_BALANCES2::openSide() {
    openBox().setEnabled(hasAccount());
    openBox().setFocus();
    openBox().selectAll();
    (&openBox() == txtBBDebit ? txtBBCredit : txtBBDebit)->setEnabled(false);
}

// --- Keys

bool FILE_QUICK_ENTRY_BEG_BALANCES2::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::KeyPress) return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    if (key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter) {
        tryTo([this] { process_entry(); });
        return true;
    }
    static const std::map<int, Move> moves = {{Qt::Key_N, Move::Next},
                                              {Qt::Key_P, Move::Prior},
                                              {Qt::Key_F, Move::First},
                                              {Qt::Key_L, Move::Last}};
    const auto to = moves.find(key.key());
    if (to == moves.end() || (key.modifiers() & (Qt::AltModifier | Qt::ControlModifier)))
        return false;
    tryTo([&] { move(to->second); });
    return true;
}

bool FILE_QUICK_ENTRY_BEG_BALANCES2::storeOpenSide() {
    const Money typed = openBox().money();
    if (typed >= Money()) return store(entry_.signedValue(typed));
    asking().tell("VALUE MUST BE GREATER THAN 0!",
                  "Value must be entered as a positive (greater than 0) value!\n\nYou entered:  " +
                      core::amountText(typed),
                  core::Icon::Stop);
    openBox().setMoney({});
    openSide();
    return false;
}

void FILE_QUICK_ENTRY_BEG_BALANCES2::process_entry() {
    SidedEntry entry = entry_;  // storing shows the account anew
    const Money typed = openBox().money(), stored = balance(year());
    if (!storeOpenSide()) return;
    if (!entry.enter(typed, stored)) {
        entry_ = entry;
        openSide();
    } else if (entry.signedValue(typed) == stored) {
        move(Move::Next);
    } else {
        goOnAfterStoring();
    }
}

void FILE_QUICK_ENTRY_BEG_BALANCES2::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape && entry_.signedValue(openBox().money()) != balance(year()))
        showValues();
    else
        OneBalanceScreen::keyPressEvent(event);
}

// --- Copying

void FILE_QUICK_ENTRY_BEG_BALANCES2::copyBalances() {
    const QString source = cboBook->currentText().trimmed();
    if (!asking().agree(
            "COPY BALANCES TO ANOTHER BOOK?",
            "This option allows you to copy balances entered for one of your books to any "
            "of your other books.\n\nWARNING - Any balances previously entered for any "
            "book selected will be overwritten!\n\nDo you wish to copy balances from your " +
                source + " book to one of your other books?",
            core::Button::No))
        return;
    for (int other = 1; other <= cboBook->count(); ++other) {
        if (other == book() ||
            !asking().agree("COPY BALANCES?",
                            "Copy balances from: \n\n" + source + "\n\n TO \n\n" +
                                cboBook->itemText(other - 1).trimmed() + "?",
                            core::Button::No) ||
            !mayCopyFrom(balances, book()))
            continue;
        balances.copy({book(), other});
        tellCopied();
    }
}

}  // namespace classification
