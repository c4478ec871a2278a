#include "exchange/screens.h"

#include "classes/screens.h"
#include "exchange/import_wizard/file_accounts_import.h"
#include "exchange/import_wizard/file_accounts_import_atb.h"
#include "exchange/import_wizard/file_accounts_import_instr.h"
#include "exchange/import_wizard/file_accounts_import_zrv.h"
#include "exchange/import_wizard/layout_dialogs.h"

namespace exchange {

using classes::Arguments;
using classes::nameProgram;
using classes::nameScreen;

namespace {

ImportType importTypeIn(const Arguments& arguments) {
    return ImportType(arguments.number(0, 1, ImportTypes));
}

// A step by its own name is its wizard, begun there. Dialogs by themselves change nothing.
void nameImport() {
    for (const char* name : {"file_accounts_import", "FILE_ACCOUNTS_IMPORT1"})
        nameProgram(name, [](const Arguments&) { file_accounts_import(); });
    nameProgram("FILE_ACCOUNTS_IMPORT2", [](const Arguments& arguments) {
        file_accounts_import({importTypeIn(arguments)}, 2);
    });
    nameProgram("FILE_ACCOUNTS_IMPORT_BOOK",
                [](const Arguments&) { file_accounts_import({ImportType::Book}, 2); });
    nameScreen(
        "FILE_ACCOUNTS_IMPORT_INSTR",
        [](const Arguments& arguments) {
            return std::make_unique<FILE_ACCOUNTS_IMPORT_INSTR>(importTypeIn(arguments));
        },
        classes::Needs::Nothing);

    nameProgram("FILE_ACCOUNTS_IMPORT_CSV", [](const Arguments&) {
        CsvLayout layout;
        FILE_ACCOUNTS_IMPORT_CSV(layout).run();
    });
    nameProgram("FILE_ACCOUNTS_IMPORT_XLS", [](const Arguments& arguments) {
        XlsLayout layout;
        FILE_ACCOUNTS_IMPORT_XLS(layout, arguments.flag(0)).run();
    });
    nameProgram("FILE_ACCOUNTS_IMPORT_TXT", [](const Arguments&) {
        TxtLayout layout;
        FILE_ACCOUNTS_IMPORT_TXT(layout).run();
    });
    nameProgram("FILE_ACCOUNTS_IMPORT_ATB", [](const Arguments&) {
        AtbMapping mapping;
        FILE_ACCOUNTS_IMPORT_ATB(mapping, ImportChoices().llBook).run();
    });
    nameScreen<FILE_ACCOUNTS_IMPORT_ZRV>("FILE_ACCOUNTS_IMPORT_ZRV");
    nameScreen("FILE_ACCOUNTS_IMPORT_DUPE", [](const Arguments& arguments) {
        const QString existing = arguments.needed(0, "the existing account");
        return std::make_unique<FILE_ACCOUNTS_IMPORT_DUPE>(
            existing, arguments.needed(1, "the imported account"));
    });
}

}  // namespace

void nameScreens() { nameImport(); }

}  // namespace exchange
