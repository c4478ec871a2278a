// Accounts from another client file: numbers, names, types and perhaps group codes, but no balances.
#pragma once

#include <functional>

#include "exchange/import/account_writer.h"

namespace exchange {

struct ClientFileOptions {
    bool llZapB4Import = true;
    bool llImportGroups = false;
};

struct DuplicateAnswer {
    bool llOk2Update = false;
    bool llUpdateAsk = true;  // false: the same holds for all that follow
};

struct ClientFileDialogs {
    std::function<std::optional<ClientFileOptions>()> askOptions = {};
    // Each account as its number, name and type.
    std::function<DuplicateAnswer(const QString& existing, const QString& imported)> askDuplicate =
        {};
};

// Into the target in memory. Throws Unreadable and ImportStopped.
Imported import_zrv_file(const QString& chartFile, ImportTarget& target,
                         const ClientFileDialogs& dialogs);

}  // namespace exchange
