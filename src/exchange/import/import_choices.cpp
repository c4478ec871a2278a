#include "exchange/import/import_choices.h"

#include <QFileInfo>

#include "core/configuration/settings.h"
#include "core/stored_paths.h"
#include "tables/error.h"
#include "tables/memory_file.h"

namespace exchange {

namespace {

constexpr struct {
    const char *caption, *files, *pattern;
} TypesOfImport[ImportTypes] = {
    {"From another ZRV file  ( only accounts are imported, not balances )",
     "ZRV files (B2 extension)", "*.B2"},
    {"Passport / RealWorld - PRT file", "Passport files (PRT extension)", "*.PRT"},
    {"Passport / RealWorld - CSV file", "Passport files (CSV extension)", "*.CSV"},
    {"Comma Separated Values file (CSV extension)", "Comma Separated Files (CSV extension)",
     "*.CSV"},
    {"Excel spreadsheet file (XLS extension) (use for Ostrel)", "Excel files (XLS extension)",
     "*.XLS"},
    {"Fixed length ASCII text file (TXT extension)", "ASCII files (TXT extension)", "*.TXT"},
    {"Quickbooks - Comma delimited Trial Balance file (CSV extension)", "Quickbooks (CSV files)",
     "*.CSV"},
    {"Quickbooks - Excel Trial Balance file (XLS extension)", "Quickbooks (XLS files)", "*.XLS"},
    {"Peachtree - CSV file (CSV extension)", "Peachtree (CSV files)", "*.CSV"},
    {"ATB ( Accountant's Trial Balance Windows)  ", "ATB (CHT files, contains chart of accounts)",
     "*.CHT"},
    {"Trial Balance CS (Thomson Tax & Accounting)", "Trial Balance CS (ASC files)", "*.ASC"},
    {"From another BOOK in this ZRV file  ( balances are imported )", "", ""},
    {"Quickbooks - Comma delimited Chart of Accounts file (CSV extension)  ( preferred for "
     "Quickbooks )",
     "Quickbooks (CSV files)", "*.CSV"},
    {"Go System Audit (Excel spreadsheet)", "Go System (Excel XLS files)", "*.XLS"},
    {"Peachtree - Excel file (XLS extension)", "Peachtree (XLS files)", "*.XLS"},
    {"ATB ( DOS Version )", "ATB DOS (DBF files)", "*.DBF"},
};

constexpr char TypeMemory[] = "LAST_IMPORTTYPE.MEM", FolderMemory[] = "LAST_IMPORT.MEM";

tables::MemoryFile recalled(const char* file) {
    try {
        return tables::MemoryFile::read(core::settings().gcSysFiles + file);
    } catch (const tables::TableError&) {
        return {};
    }
}

void remember(const char* file, const char* name, const tables::Value& value) {
    try {
        const tables::NoQuestions onTheSide;
        tables::MemoryFile memory;
        memory.set(name, value);
        memory.write(core::settings().gcSysFiles + file);
    } catch (const tables::TableError&) {
    }
}

}  // namespace

QStringList importCaptions() {
    QStringList captions;
    for (const auto& type : TypesOfImport)
        captions += type.caption;
    return captions;
}

QList<core::FileQuestion::Filter> importFilters(ImportType type) {
    const auto& described = TypesOfImport[int(type) - 1];
    QList<core::FileQuestion::Filter> filters = {{described.files, described.pattern}};
    if (type == ImportType::GoSystem) filters.push_back({"(Lotus WK4 files)", "*.WK4;*.WK3"});
    return filters;
}

ImportType lastImportType() {
    const double number = recalled(TypeMemory).number("lnImportType");
    const bool isType = number >= 1 && number <= ImportTypes && number == int(number);
    return isType ? ImportType(int(number)) : ImportType::ClientFile;
}

void rememberImportType(ImportType type) {
    remember(TypeMemory, "lnImportType", tables::valueOf(int(type)));
}

QString lastImportFolder() {
    const QString folder = core::pathFromStored(recalled(FolderMemory).text("lcSelectDir"));
    return QFileInfo(folder).isDir() ? folder : QString();
}

void rememberImportFolder(const QString& lcSelectDir) {
    remember(FolderMemory, "lcSelectDir", core::storedPath(lcSelectDir));
}

}  // namespace exchange
