// What a person chooses in the import wizard, and the sixteen types of import among which he chooses.
#pragma once

#include <QStringList>

#include "core/asking.h"
#include "core/client/selected_client.h"
#include "exchange/import/file_layouts.h"

namespace exchange {

// In the order of step 1. The numbers stand in LAST_IMPORTTYPE.MEM and in the table of instructions.
enum class ImportType {
    ClientFile = 1,
    PassportPrt,
    PassportCsv,
    Csv,
    Xls,
    Txt,
    QuickBooksCsv,
    QuickBooksXls,
    PeachtreeCsv,
    Atb,
    TrialBalanceCs,
    Book,
    QuickBooksTypes,
    GoSystem,
    PeachtreeXls,
    AtbDos,
};
constexpr int ImportTypes = 16;

struct ImportChoices {
    ImportType lnImportType = ImportType::ClientFile;
    QString lcImportFile = {};
    int lnYear = 1;  // 1 is this year, n + 1 the prior year n
    bool llDeleteAll = false;
    bool llNoBalanceNew = true;
    bool llAfterImport = false;
    core::Numbered<bool, 3> llBook = {{true, false, false}};

    // Of the copy between books.
    int lnInto = 1, lnFrom = 1, lnBalances = 1;

    FileLayouts layouts = {};  // of the file to import

    bool llPriorYr() const { return lnYear > 1; }
};

QStringList importCaptions();
QList<core::FileQuestion::Filter> importFilters(ImportType type);

// What the wizard remembers from one run to the next. When that cannot be read or written, it begins as
// for a new user.
ImportType lastImportType();
void rememberImportType(ImportType type);
QString lastImportFolder();
void rememberImportFolder(const QString& lcSelectDir);

}  // namespace exchange
