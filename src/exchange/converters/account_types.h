// Our account types for what other packages call theirs. What a package's table does not know is type 0,
// which has no name.
#pragma once

#include "core/accounts.h"

namespace exchange {

// The shipped types, read once for all rows of a file.
class AccountTypes {
   public:
    core::AccountType operator[](int ACTNO) const;

   private:
    const std::vector<core::AccountType> types_ = core::accountTypes();
};

// Each answers the number of the type.
int import_atb_acct_types(const QString& category);
int import_quickbooks_types_map(const QString& lcType);
// A code or, as other exports have it, its name. An empty one is code 0.
int get_account_type(const QString& peachtreeType);
int typeOfLetter(const QString& text);  // A, L, R or E at its beginning; no type for equity
int goSystemType(const QString& code);  // type, class and subclass; a blank for a missing letter

}  // namespace exchange
