#include "core/ledger/entry_messages.h"

#include "core/amount_text.h"
#include "core/dates.h"

namespace core {

using tables::Money;
using At = Objection::At;

namespace {

Objection objection(At at, const QString& title, const QString& text,
                    Icon icon = Icon::Exclamation) {
    return {at, {.title = title, .text = text, .icon = icon}};
}

// What people call an entry that is typed as debits and credits.
QString transactionName(EntryKind kind) {
    return isCash(kind) ? "cash transaction" : "journal entry";
}

}  // namespace

QString nameOf(EntryKind kind) {
    switch (kind) {
        case EntryKind::Receipt:
            return "cash receipt";
        case EntryKind::Disbursement:
            return "cash disbursement";
        case EntryKind::JournalEntry:
            break;
    }
    return "journal entry";
}

Objection referenceMissing(const QString& theEntry) {
    return objection(At::Reference, "REFERENCE NUMBER NOT ENTERED!",
                     "You MUST enter a Reference Number for " + theEntry + "!");
}

Objection dateTooLate(EntryKind kind) {
    return objection(
        At::Date, "INVALID DATE!",
        "The date of the " + nameOf(kind) + " can not be later than the client's year-end!");
}

Objection dateTooEarly(EntryKind kind) {
    const QString earlier = isCash(kind) ? "ealier" : "earlier";  // known by this spelling
    return objection(At::Date, "INVALID DATE!",
                     "The date of the " + nameOf(kind) + " can not be " + earlier +
                         " than client's current year!");
}

Objection accountsMissing() {
    return objection(At::Lines, "ACCOUNT NUMBERS NOT ENTERED!",
                     "You must enter ACCOUNT NUMBERS for all entries in the account distribution "
                     "grid!\n\nMake necessary changes and click SAVE.");
}

Objection distributionDiffers(EntryKind kind, Money distributed, Money AMT) {
    return objection(
        At::Amounts, "DISTRIBUTION AMOUNTS DO NOT EQUAL " + nameOf(kind).toUpper() + " AMOUNT!",
        "The amounts entered in the account distribution ( " + amountText(distributed) +
            " ) do NOT equal the " + nameOf(kind) + " amount ( " + amountText(AMT) + " ).",
        Icon::Stop);
}

Objection outOfBalance(EntryKind kind, Money difference) {
    const QString name = transactionName(kind);
    return objection(At::Amounts, name.toUpper() + " IS OUT OF BALANCE!",
                     "Your " + name + " is out of balance by " + amountText(difference.absolute()) +
                         " !\n\nYou will need to balance your " + name +
                         " before it can be saved!");
}

Objection accountNotFound(EntryKind kind, const QString& ACNO) {
    if (isCash(kind))
        return objection(At::Accounts, "ACCOUNT NOT FOUND!",
                         "The account number you entered ( " + ACNO.trimmed() +
                             " ) was NOT found in the Chart of Accounts file!");
    return objection(At::Accounts, "INVALID ACCOUNT NUMBERS FOUND!",
                     "One or more entries refer to account numbers that were not found in the "
                     "chart of accounts!\n\nYou will need to resolve all invalid account numbers "
                     "before it can be saved.");
}

Objection isCashAccount(EntryKind kind) {
    return objection(At::Accounts, "CASH ACCOUNT CAN NOT BE ENTERED!",
                     "The account number you entered is the CASH ACCOUNT that these " +
                         nameOf(kind) + "s are being " +
                         (kind == EntryKind::Receipt ? "added to" : "deducted from") +
                         "; therefore, you can NOT enter that account number!  Re-enter a "
                         "different account number.",
                     Icon::Stop);
}

Objection changedMeanwhile(EntryKind kind, bool isEdited) {
    const QString wayOut = "\n\nClick CANCEL to see the " + nameOf(kind) + " as it is now.";
    Message message = changedByAnother(nameOf(kind));
    if (isEdited) message.text += wayOut;
    return {At::Entry, message};
}

Message changedByAnother(const QString& called) {
    return {.title = "CHANGED BY ANOTHER USER!",
            .text = "Another user has changed or deleted this " + called +
                    " since you selected it; therefore, nothing has been changed here!",
            .icon = Icon::Exclamation};
}

Objection journalDeleted(EntryKind kind) {
    return objection(At::Entry, "JOURNAL NOT FOUND!",
                     "Another user has deleted the journal of this " + nameOf(kind) +
                         "; therefore, it can NOT be saved there!");
}

Objection journalOfOtherType(EntryKind kind) {
    return objection(At::Entry, "JOURNAL CHANGED!",
                     "Another user has changed the type of the journal of this " + nameOf(kind) +
                         "; therefore, it can NOT be saved there!");
}

Objection cashAccountNotFound(EntryKind kind, const QString& ACNO) {
    const QString why = ACNO.trimmed().isEmpty()
                            ? "This journal has no cash account any more!"
                            : "The cash account of this journal ( " + ACNO.trimmed() +
                                  " ) is NOT in the Chart of Accounts any more!";
    return objection(At::Entry, "CASH ACCOUNT NOT FOUND!",
                     why + "\n\nThe journal needs another one before a " + nameOf(kind) +
                         " can be saved there.");
}

Objection cashAccountChanged(EntryKind kind, const QString& ACNO) {
    const QString said =
        "Another user has changed the cash account of this journal since you began "
        "to enter this " +
        nameOf(kind) + "; therefore, nothing has been saved!\n\n";
    return objection(
        At::Entry, "CASH ACCOUNT CHANGED!",
        said + (ACNO.trimmed().isEmpty()
                    ? "The journal has no cash account now."
                    : "It is " + ACNO.trimmed() + " now.  Click SAVE again to use that account."));
}

Objection numberShared(const QString& REFNO, const QString& otherREFNO) {
    return objection(At::Entry, "ENTRIES CAN NOT BE TOLD APART!",
                     "The entries " + REFNO.trimmed() + " and " + otherREFNO.trimmed() +
                         " were entered by two users at the same time and have been stored under "
                         "one number; therefore, they can NOT be changed or deleted!",
                     Icon::Stop);
}

Objection noNumberLeft() {
    return objection(At::File, "FILE IS FULL!",
                     "This client file holds as many entries as it can; therefore, the entry has "
                     "NOT been saved!",
                     Icon::Stop);
}

Objection notWritten(const QString& why) {
    return objection(At::File, "CHANGES NOT SAVED!",
                     "The client file could not be written; therefore, nothing has been "
                     "changed!\n\n" +
                         why,
                     Icon::Stop);
}

Message notPosted() {
    return {.title = "JOURNAL ENTRY NOT POSTED!",
            .text =
                "You indicated that you did NOT want to post this journal entry.\n\nIf you "
                "wish to post it at a later time, you will need to edit it and mark the 'POST "
                "JOURNAL ENTRY?' checkbox!",
            .icon = Icon::Exclamation};
}

Message inNoBook(EntryKind kind) {
    return {
        .title = transactionName(kind).toUpper() + " NOT POSTED!",
        .text = "No book is checked beside 'POST TO'; therefore, this " + nameOf(kind) +
                " has been saved, but NOT posted to any account.\n\nIf you wish to post it, you "
                "will need to edit it and check a book!",
        .icon = Icon::Exclamation};
}

Message duplicateReference(const Entry& other) {
    return {.title = "DUPLICATE REFERENCE NUMBER - CONTINUE?",
            .text =
                "A transaction has already been entered with this reference number!"
                "\n\nReference No:  " +
                other.REFNO + "\n\nDate:  " + SayDate(other.DATE, 9) +
                "\n\nPayee:  " + other.PAYEE + "\n\nAmount:  " + amountText(other.AMT) +
                "\n\nDesc:  " + other.DESC.trimmed() +
                "\n\n\nDo you wish to continue with the duplicate reference number?",
            .icon = Icon::Question,
            .buttons = Buttons::YesNo};
}

}  // namespace core
