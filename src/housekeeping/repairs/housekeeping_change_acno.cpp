#include "housekeeping/repairs/housekeeping_change_acno.h"

#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "lookups/accounts.h"

namespace housekeeping {

using namespace classes;
using core::asking;

HOUSEKEEPING_CHANGE_ACNO::HOUSEKEEPING_CHANGE_ACNO()
    : a_form("HOUSEKEEPING_CHANGE_ACNO", "Change Account Numbers"),
      numbers_(core::selectedClient().gcFileSelected),
      txtACNO(new a_textbox("txtACNO", 20, a_textbox::OneValue)),
      txtACName(new a_textbox("txtACName", 40)),
      txtNewACNO(new a_textbox("txtNewACNO")),
      cmdLU_ACNO(new a_lookup_button("cmdLU_ACNO")) {
    txtNewACNO->setAccountNumbers();
    for (QWidget* box : {txtACNO, txtACName, txtNewACNO})
        box->setEnabled(false);
    cmdLU_ACNO->setFocusPolicy(Qt::NoFocus);
    // Tab does not lead there, and nothing can be done here without it.
    cmdLU_ACNO->setShortcut(Qt::Key_F4);
    cmdLU_ACNO->setToolTip("Select the account (F4)");

    auto* fields = new Fields;
    fields->add("Current Acct No", {txtACNO, cmdLU_ACNO, txtACName});
    fields->add("Change &to", txtNewACNO);
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addWidget(
        makeHint("Any cash transactions or journal entries that used this account "
                 "number will also be changed!"));
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdLU_ACNO, &QPushButton::clicked, this, &HOUSEKEEPING_CHANGE_ACNO::lookUp);
    connect(cmdOK, &QPushButton::clicked, this, &HOUSEKEEPING_CHANGE_ACNO::ok);
}

void HOUSEKEEPING_CHANGE_ACNO::shown() { goOn(); }

void HOUSEKEEPING_CHANGE_ACNO::goOn() {
    if (txtNewACNO->isEnabled())
        txtNewACNO->setFocus();
    else
        cmdLU_ACNO->setFocus();
}

void HOUSEKEEPING_CHANGE_ACNO::lookUp() {
    LOOKUP lookup(lookups::AccountsLookup, numbers_.accounts(), lookups::numberAndName());
    lookup.run();
    account_ = lookup.record;
    txtACNO->setText(lookup.lcNewValue1);
    txtACName->setText(lookup.lcNewValue2);
    txtNewACNO->setEnabled(account_ != 0);
    if (!account_) txtNewACNO->setText({});
    goOn();
}

void HOUSEKEEPING_CHANGE_ACNO::refuse(const QString& title, const QString& text) {
    asking().tell(title, text, core::Icon::Stop);
    goOn();
}

void HOUSEKEEPING_CHANGE_ACNO::ok() {
    if (!account_)
        return refuse("ACCOUNT NUMBER NOT SELECTED!",
                      "You did not select an account number that you want changed!");
    if (txtNewACNO->isEmpty())
        return refuse("NEW ACCOUNT NUMBER NOT ENTERED!", "You did not enter a NEW account number!");
    const QString newACNO = txtNewACNO->text().trimmed();
    if (isFree(newACNO) &&
        asking().agree("CONFIRM:  CHANGE ACCOUNT NUMBER?",
                       "CONFIRM:  OK TO CHANGE ACCOUNT NUMBER FROM " + txtACNO->text().trimmed() +
                           "  TO  " + newACNO + "?\n\nAccount name for this account number is:  " +
                           txtACName->text().trimmed(),
                       core::Button::No))
        change(newACNO);
}

bool HOUSEKEEPING_CHANGE_ACNO::isFree(const QString& newACNO) {
    const auto taken = core::findAccount(numbers_.accounts(), newACNO);
    // An imported number in small letters may get capitals.
    if (!taken || (taken->number() == account_ && newACNO != txtACNO->text())) return true;
    refuse("ACCOUNT NUMBER ALREADY EXISTS!",
           "WARNING - The NEW account number you entered ( " + newACNO +
               " ) already exists in the chart of accounts.  You must enter an account number that "
               "does NOT already exist in the chart of accounts");
    return false;
}

void HOUSEKEEPING_CHANGE_ACNO::change(const QString& newACNO) {
    bool isChanged = false;
    tryTo([&] {
        const core::ProgressNote note(" CHANGING THE ACCOUNT NUMBER ... PLEASE WAIT ");
        isChanged = numbers_.change(account_, newACNO);
    });
    if (!isChanged) return;
    if (!asking().agree("CHANGE MORE ACCOUNT NUMBERS?",
                        "Account number " + txtACNO->text().trimmed() +
                            " successfully changed to " + newACNO +
                            "!\n\nDo you wish to change more account number?"))
        return release();
    txtNewACNO->setText({});
    txtNewACNO->setEnabled(false);
    goOn();
}

}  // namespace housekeeping
