#include "clientfiles/file_select.h"

#include <QFileInfo>

#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace clientfiles {

using core::asking;

namespace {

QString startFolder() {
    const core::SelectedClient& client = core::selectedClient();
    const QString stem = client.glFileSelected ? client.gcFileSelected
                                               : core::stemOfRecent(core::settings().gcLastFile[1]);
    if (stem.isEmpty()) return core::settings().gcDataDir;
    return core::folderOf(stem);
}

bool wantsAnother(const QString& missing) {
    return asking().agree(
        "RE-ENTER OR SELECT A DIFFERENT FILE?",
        "The file you entered ( " + QFileInfo(missing).fileName() +
            " ) does NOT exist!\n\nThis option can only be used to select an existing file.  If "
            "you wish to create a NEW file, you will need to select File, Clients, and New from "
            "the menu or click the New File button on the toolbar.\n\nDo you want to re-enter a "
            "new file name or select a different file?");
}

}  // namespace

QString FILE_SELECT(const QString& title, const QString& lcSelectDir, const QString& type) {
    core::FileQuestion question{.title = title, .folder = lcSelectDir, .anyName = true};
    if (type == "ZIP")
        question.filters = {{"ZRV Backup Files (*.ZIP only)", "*.ZIP"}};
    else
        question.filters = {{"ZRV Client Files (*.B1 only)", "*.B1"},
                            {"ZRV Accounts Files Only (*.B2)", "*.B2"},
                            {"Client and Accounts Files (*.B1;*.B2)", "*.B1;*.B2"}};
    return platform::inCapitals(asking().chooseFile(question));
}

void file_select() {
    const QString lcSelectDir = startFolder();
    QString chosen;
    do {
        asking().notice(
            "Click on the file you wish to select or enter the file name and click OPEN to select.",
            core::Asking::Notice::Staying);
        chosen = FILE_SELECT("Select a Data File", lcSelectDir);
        asking().clearNotice();
        if (chosen.isEmpty()) return;
        // Typed in other letters, it would stand twice among the recent clients.
        const QString profile = memberPath(core::stemOf(chosen), core::Member::COPRO);
        if (core::IS_DATA_FILE(profile))
            return void(core::SELECT_FILE(core::stemOf(tables::actualPath(profile))));
    } while (wantsAnother(chosen));
}

}  // namespace clientfiles
