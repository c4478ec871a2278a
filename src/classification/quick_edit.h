// What the quick-entry screens may change of an account, and how it is written.
#pragma once

#include "core/accounts.h"

namespace classification {

struct QuickEdit {
    QString lcACNO, lcACNA;
    core::AccountType type;
};

// Would a line, a journal or a closing account lose this account if it got that number?
bool losesItsUses(const tables::Table& COA, const tables::Record& account, const QString& newACNO);

// Writes what differs from `account`, and nothing else of it. Anything but Done: another workstation was
// first, and nothing was written.
enum class Edited { Done, NumberTaken, NumberInUse, ChangedMeanwhile, DeletedMeanwhile };
Edited editAccount(const tables::Table& COA, const tables::Record& account, const QuickEdit& edit);

}  // namespace classification
