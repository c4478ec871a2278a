// What the support console shows of tables and settings, as lines of text. Nothing here writes, and
// passwords and keys are masked. All of it throws classes::BadArguments or TableError.
#pragma once

#include "classes/screens.h"

namespace shell {

QStringList listOpenTables();

// A table is CONFIG, one of the selected client's by its alias, or a file: by its path, or by its name in
// the system folder or the program's.
QStringList showStructure(const QString& table);
QStringList showRows(const QString& table, int first, int count);

// A field of the configuration, also by its name in the program (gcDataDir); one of the program's folders;
// or a setting of the installation (Maker/Telephone). Without a name all of them.
QStringList showSetting(const QString& name);

}  // namespace shell
