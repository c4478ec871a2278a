// The New Client wizard: asks for the file's name, the client and his books, makes the file, with a
// default chart of accounts if that is wanted, lists it and selects it.
#pragma once

#include <QString>

namespace clientfiles {

// Answers the new file's stem (lcFileSelected), which is then the selected one and has been shown in
// Client Information. Empty when the wizard was cancelled, or the file could not be made or selected.
QString file_new();

}  // namespace clientfiles
