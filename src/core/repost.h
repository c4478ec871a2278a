// Posts all stored entries anew, for balances that no longer agree with them.
#pragma once

#include <vector>

#include "core/entry.h"

namespace core {

struct NotPosted {
    QString REFNO, DESC, problem;
};

// The journal entries, or all cash transactions, receipts and disbursements together. Answers the
// entries that do not balance or name accounts that do not exist, by reference number: they are in no
// balance now. A journal entry is marked as not posted then; a cash transaction has no such mark.
std::vector<NotPosted> repost(const QString& stem, EntryKind kind);

}  // namespace core
