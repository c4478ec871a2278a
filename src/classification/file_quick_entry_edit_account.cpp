#include "classification/file_quick_entry_edit_account.h"

#include "classification/quick_edit.h"
#include "core/asking.h"
#include "lookups/accounts.h"

namespace classification {

using core::asking;
using core::Icon;

FILE_QUICK_ENTRY_EDIT_ACCOUNT::FILE_QUICK_ENTRY_EDIT_ACCOUNT(const tables::Record& account)
    : AccountDialog("FILE_QUICK_ENTRY_EDIT_ACCOUNT", "Edit Account Number", "cmdSave", "&Save"),
      account_(account) {
    showAccount();
}

void FILE_QUICK_ENTRY_EDIT_ACCOUNT::showAccount() {
    txtACNO->setText(lcACNO_OLD());
    txtACName->setText(account_.text(COA.field("ACNA")));
    cboACType->setEntry(account_.text(COA.field("ACTYPE")));
}

void FILE_QUICK_ENTRY_EDIT_ACCOUNT::confirm() {
    if (!isFilledIn() || !isNumberFree() || !mayRenumber() || !hasType()) return;
    asking().agree("SAVE CHANGES?", "OK to save changes?") ? save() : release();
}

bool FILE_QUICK_ENTRY_EDIT_ACCOUNT::isNumberFree() {
    lookups::takeNumberOfChart(*txtACNO, COA);  // who types it anew may mean to keep it
    // An account keeps its number, also when an older release has given it twice.
    if (core::isSameAccount(txtACNO->text(), lcACNO_OLD())) return true;
    const auto other = core::findAccount(COA, txtACNO->text());
    if (!other || other->number() == account_.number()) return true;
    refuseNumber();
    return false;
}

void FILE_QUICK_ENTRY_EDIT_ACCOUNT::refuseNumber() {
    offerToReenter("ACCOUNT NUMBER ALREADY EXISTS - RE-ENTER?",
                   "The account number you entered has already been added to the Chart of "
                   "Accounts!\n\nDo you wish to re-enter the account number (YES) or abort changes "
                   "(NO)?");
}

bool FILE_QUICK_ENTRY_EDIT_ACCOUNT::mayRenumber() {
    const QString ACNO = txtACNO->text();
    if (tables::sameText(ACNO, lcACNO_OLD())) return true;
    if (losesItsUses(COA, account_, ACNO)) {
        keepNumber();
        return false;
    }
    const QString question =
        "Read Carefully:  It appears that you have CHANGED the account number.\n\n"
        "If you entered cash transactions OR jounral entries that reference the account number %1 "
        "then these transactions will no longer be linked to the correct account number.\n\n"
        "If you have NOT entered cash transactions or journal entries that reference account "
        "number %1, then you can safely change the account number.\n\n"
        "DO YOU WISH TO PROCEED WITH CHANGING THE ACCOUNT NUMBER FROM %1 to %2?";
    if (asking().agree("CONFIRM:  CHANGE ACCOUNT NUMBER?",
                       question.arg(lcACNO_OLD(), tables::withoutTrailingBlanks(ACNO)),
                       core::Button::No))
        return true;
    txtACNO->setText(lcACNO_OLD());
    txtACNO->setFocus();
    return false;
}

void FILE_QUICK_ENTRY_EDIT_ACCOUNT::keepNumber() {
    asking().tell("ACCOUNT NUMBER IS IN USE!",
                  "A cash transaction, a journal entry, a journal or a closing account refers to "
                  "the account number " +
                      lcACNO_OLD() +
                      "; therefore, it can NOT be changed here!\n\nUse Housekeeping > Fix > Change "
                      "Account Numbers, which changes it everywhere.",
                  Icon::Stop);
    txtACNO->setText(lcACNO_OLD());
    txtACNO->setFocus();
}

bool FILE_QUICK_ENTRY_EDIT_ACCOUNT::hasType() {
    if (type()) return true;
    asking().tell("NO ACCOUNT TYPE SELECTED!", "You MUST select an ACCOUNT TYPE!", Icon::Stop);
    cboACType->setFocus();
    return false;
}

void FILE_QUICK_ENTRY_EDIT_ACCOUNT::save() {
    switch (editAccount(COA, account_, {txtACNO->text(), txtACName->text(), *type()})) {
        case Edited::Done:
            llSaveChanges = true;
            return release();
        case Edited::NumberTaken:
            return refuseNumber();
        case Edited::NumberInUse:
            return keepNumber();
        case Edited::ChangedMeanwhile:
            asking().tell("UNABLE TO SAVE!",
                          "Another user has changed this account since you began to edit it.\n\n"
                          "The other user's version will now be shown.");
            account_ = COA.record(account_.number());
            return showAccount();
        case Edited::DeletedMeanwhile:
            asking().tell("UNABLE TO SAVE!",
                          "Another user has deleted this account since you began to edit it.");
            return release();
    }
}

}  // namespace classification
