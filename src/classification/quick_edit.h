// What the quick-entry screens may change of an account, and how it is written.
#pragma once

#include "core/accounts.h"

namespace classification {

struct QuickEdit {
    QString lcACNO, lcACNA;
    core::AccountType type;
};

// Writes what differs from `account`, and nothing else of it: lines that name the old number keep it.
// Anything but Done: another workstation was first, and nothing was written.
enum class Edited { Done, NumberTaken, ChangedMeanwhile, DeletedMeanwhile };
Edited editAccount(const tables::Table& COA, const tables::Record& account, const QuickEdit& edit);

}  // namespace classification
