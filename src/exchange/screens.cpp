#include "exchange/screens.h"

#include "classes/screens.h"
#include "core/client/selection.h"
#include "exchange/brevant/transfer_to_bv.h"
#include "exchange/consolidation/file_accounts_consolidate.h"
#include "exchange/export/file_accounts_export.h"
#include "exchange/groups/file_groups_import.h"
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

// The names of a wizard and its steps. A step that builds on what an earlier one asks begins there.
void nameSteps(const std::function<void(int step)>& run,
               std::initializer_list<std::pair<const char*, int>> steps) {
    for (const auto& [name, first] : steps)
        nameProgram(name, [run, step = first](const Arguments&) { run(step); });
}

void nameConsolidation() {
    nameProgram("FILE_ACCOUNTS_CONSOLIDATE", [](const Arguments&) {
        FILE_ACCOUNTS_CONSOLIDATE screen;
        screen.run();
        if (!screen.lcFileSelected.isEmpty()) core::SELECT_FILE(screen.lcFileSelected, true);
    });
    nameScreen(
        "FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT",
        [](const Arguments& arguments) {
            const QString yearEnd = arguments.needed(0, "the listed file's year end");
            const QString file = arguments.needed(1, "the listed file");
            return std::make_unique<FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT>(
                yearEnd, file, arguments.needed(2, "the primary file's year end"));
        },
        classes::Needs::Nothing);
}

}  // namespace

void nameScreens() {
    nameImport();
    nameConsolidation();
    nameSteps(
        file_accounts_export,
        {{"file_accounts_export", 1}, {"FILE_ACCOUNTS_EXPORT1", 1}, {"FILE_ACCOUNTS_EXPORT2", 2}});
    nameSteps(transfer_to_bv, {{"transfer_to_bv", 1},
                               {"TRANSFER_TO_BV_1", 1},
                               {"TRANSFER_TO_BV_2", 2},
                               {"TRANSFER_TO_BV_3", 3},
                               {"TRANSFER_TO_BV_4", 3},
                               {"TRANSFER_TO_BV_5", 3}});
    nameSteps([](int step) { file_groups_import({}, step); },
              {{"file_groups_import", 1}, {"FILE_GROUPS_IMPORT1", 1}, {"FILE_GROUPS_IMPORT3", 2}});
    nameProgram("FILE_GROUPS_IMPORT2",
                [](const Arguments&) { file_groups_import({GroupImport::OtherFile}, 2); });
}

}  // namespace exchange
