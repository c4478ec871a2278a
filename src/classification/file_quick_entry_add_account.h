// Adds one account to the chart from a quick-entry screen, which takes it into its grid afterwards.
#pragma once

#include "lookups/file_add_account_number.h"

namespace classification {

class FILE_QUICK_ENTRY_ADD_ACCOUNT : public lookups::FILE_ADD_ACCOUNT_NUMBER {
    Q_OBJECT

   public:
    // Charts are entered type by type, so that of the account added last is the likeliest.
    enum class Type { First, AddedLast };
    explicit FILE_QUICK_ENTRY_ADD_ACCOUNT(Type offered = Type::First);
};

}  // namespace classification
