// What the windows have in common in which an account is picked from the chart itself.
#pragma once

#include "classes/controls/a_textbox.h"
#include "classes/lists/lookup.h"

namespace lookups {

inline const QString AccountsLookup = "Accounts Lookup";   // their caption
std::vector<classes::RecordList::Column> numberAndName();  // their columns

// Whoever types the number of an account reads it as the chart has it.
void takeNumberOfChart(classes::a_textbox& box, const tables::Table& COA);

// Runs FILE_ADD_ACCOUNT_NUMBER. Nothing when it has added none.
std::optional<classes::LOOKUP::Account> addAccount();

// LOOKUP_TWO_FIELDS_WITH_NEW with all accounts, opened on the first number that begins like ACNO.
std::optional<classes::LOOKUP::Account> pickAccount(const tables::Table& COA, const QString& ACNO);

}  // namespace lookups
