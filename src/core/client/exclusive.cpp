#include "core/client/exclusive.h"

#include <QFileInfo>

#include "core/asking.h"
#include "core/files.h"

namespace core {

using tables::Table;
using tables::TableError;

bool OpenExcl(const QString& lcFile, bool llShowErrMsg) {
    for (int attempt = 1; attempt <= 4; ++attempt) {
        try {
            if (Table::isFree(lcFile)) return true;
        } catch (const TableError&) {
        }
    }
    if (llShowErrMsg) tellNotExclusive();
    return false;
}

void tellNotExclusive(const QString& file) {
    asking().tell(
        "Unable to Open File Exclusively!",
        "The option you selected requires that no one else is using the current data "
        "file.  It appears that someone else may be using this data file because it "
        "can not be opened EXCLUSIVELY to perform the option you selected.  You should "
        "ensure that no one else is using this file and try selecting this option again." +
            (file.isEmpty() ? file : "\n\n" + file),
        Icon::Stop);
}

Table OpenExclusive(QString lcDataFile) {
    if (QFileInfo(lcDataFile).suffix().isEmpty()) lcDataFile += ".dbf";
    if (EXE_IN_USE(lcDataFile)) return {};
    return Table(lcDataFile, {.exclusive = true});
}

Table IsFileOpenExcl(const QString& lcFile) {
    try {
        return Table(lcFile, {.ask = false});
    } catch (const TableError&) {
        return {};
    }
}

}  // namespace core
