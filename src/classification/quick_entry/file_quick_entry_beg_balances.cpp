#include "classification/quick_entry/file_quick_entry_beg_balances.h"

#include <QKeyEvent>

#include "classes/controls/labels.h"

namespace classification {

using namespace classes;

FILE_QUICK_ENTRY_BEG_BALANCES::FILE_QUICK_ENTRY_BEG_BALANCES()
    : OneBalanceScreen("FILE_QUICK_ENTRY_BEG_BALANCES"),
      txtBB(new a_numberbox("txtBB")),
      txtCurrent(makeShownAmount("txtCurrent")) {
    txtBB->valid = [this](LeftBy) { return store(txtBB->money()); };
    lblBB = addLine(LongestPrompt, {txtBB});
    fields->add(makeHint("(  Press ESC to abort changing this balance.  )"));
    lblCurrent = addLine("Current Year", {txtCurrent});
    parts->addWidget(makeNetIncome("Net Income / Loss"));
    addButtons(true);
}

void FILE_QUICK_ENTRY_BEG_BALANCES::showValues() {
    lblBB->setText(year() == 0 ? "Beginning Balance" : yearPrompt());
    lblCurrent->setVisible(year() > 0);
    txtCurrent->setVisible(year() > 0);
    txtCurrent->setMoney(balance(0));
    txtBB->setMoney(balance(year()));
    txtBB->setEnabled(hasAccount());
    txtBB->setFocus();
    txtBB->selectAll();
}

void FILE_QUICK_ENTRY_BEG_BALANCES::keyPressEvent(QKeyEvent* event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (event->key() == Qt::Key_Escape && txtBB->money() != balance(year()))
        showValues();
    else if (isEnter && focusWidget() == txtBB)
        goOnAfterStoring();  // leaving the box has stored it
    else
        OneBalanceScreen::keyPressEvent(event);
}

}  // namespace classification
