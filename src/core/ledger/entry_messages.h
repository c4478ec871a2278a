// What the program says about entries that it does not save, and asks before it does.
#pragma once

#include "core/asking.h"
#include "core/ledger/entry.h"

namespace core {

// Why an entry is not saved: the message for the user, and where he can mend it. Where the client file could not be
// written (File), the same may be asked for again.
struct Objection {
    enum class At { Reference, Date, Lines, Amounts, Accounts, Entry, File };
    At at;
    Message message;
};

// The entry as it was typed.
Objection referenceMissing(const QString& theEntry);  // "this cash receipt", "the journal entry"
Objection dateTooLate(EntryKind kind);
Objection dateTooEarly(EntryKind kind);
Objection accountsMissing();
Objection distributionDiffers(EntryKind kind, tables::Money distributed, tables::Money AMT);
Objection outOfBalance(EntryKind kind, tables::Money difference);
Objection accountNotFound(EntryKind kind, const QString& ACNO);
Objection isCashAccount(EntryKind kind);

// The client file.
Objection changedMeanwhile(EntryKind kind, bool isEdited);  // else it was to be deleted
Message changedByAnother(const QString& called);            // "account"
Objection journalDeleted(EntryKind kind);
Objection journalOfOtherType(EntryKind kind);
Objection cashAccountNotFound(EntryKind kind, const QString& ACNO);
Objection cashAccountChanged(EntryKind kind, const QString& ACNO);  // that of its journal
Objection numberShared(const QString& REFNO, const QString& otherREFNO);
Objection noNumberLeft();
Objection notWritten(const QString& why);

// To be shown when a journal entry was saved that is not posted.
Message notPosted();
Message inNoBook(EntryKind kind);
Message duplicateReference(const Entry& other);

QString nameOf(EntryKind kind);  // "cash receipt"

}  // namespace core
