// An import from a file into the selected client, from its first question to its last message. The file is
// read to its end and every question is asked before the client changes; then all is written at once.
#pragma once

#include <functional>

#include "exchange/converters/atb.h"
#include "exchange/converters/client_file.h"
#include "exchange/import/file_layouts.h"

namespace exchange {

// What an import needs of windows.
struct ImportDialogs {
    std::function<void()> beforeConverting = [] {};
    MapAtb mapAtb = {};
    ClientFileDialogs clientFile = {};
};

// The question of the wizard's Import button, in the words of each type.
bool confirmImport(ImportChoices& choices);

AfterImport import_data(const ImportChoices& choices, const ImportDialogs& dialogs = {});

}  // namespace exchange
