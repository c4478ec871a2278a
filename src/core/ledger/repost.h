// Posts all stored entries anew, for balances that no longer agree with them.
#pragma once

#include <vector>

#include "core/ledger/entry.h"
#include "tables/unit.h"

namespace core {

struct NotPosted {
    QString REFNO, DESC, problem;
};

// The journal entries, or all cash transactions, receipts and disbursements together. Answers the
// entries that do not balance or name accounts that do not exist, by reference number: they are in no
// balance now. A journal entry is marked as not posted then; a cash transaction has no such mark.
// `atStep` hears how far it is, and must not ask anything.
enum class RepostStep { Opening, Removing, Posting };
std::vector<NotPosted> repost(const QString& stem, EntryKind kind,
                              const std::function<void(RepostStep)>& atStep = {});

// For every unit that writes NO_BOOKS. While a client does not keep a book, entries are changed and
// deleted without it: when he keeps it again, it gets what the stored entries post to it.
void postToNewBooks(tables::Unit& unit, const QString& stem, int NO_BOOKS);

}  // namespace core
