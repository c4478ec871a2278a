// The two questions of an import from another client file.
#pragma once

#include "classes/a_form.h"
#include "exchange/converters/client_file.h"

namespace exchange {

class FILE_ACCOUNTS_IMPORT_ZRV : public classes::a_form {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_IMPORT_ZRV();

    std::optional<ClientFileOptions> options;  // none: cancelled
};

// About an account that both files have, with different names or types.
class FILE_ACCOUNTS_IMPORT_DUPE : public classes::a_form {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_IMPORT_DUPE(const QString& existing, const QString& imported);

    DuplicateAnswer answer;  // without a button the account stays as it is
};

}  // namespace exchange
