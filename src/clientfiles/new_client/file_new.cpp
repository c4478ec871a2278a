#include "clientfiles/new_client/file_new.h"

#include "clientfiles/listing/file_list_table.h"
#include "clientfiles/new_client/file_new1.h"
#include "clientfiles/new_client/file_new2.h"
#include "clientfiles/new_client/file_new_default_coa.h"
#include "clientfiles/new_client/file_new_zrv_workflow.h"
#include "core/client/client_tables.h"
#include "core/client/selection.h"
#include "core/files.h"
#include "core/trouble.h"

namespace clientfiles {

using classes::Wizard;
using core::asking;

namespace {

bool runSteps(NewClient& client) {
    Wizard wizard(2);
    return wizard.run([&](int step) -> Wizard::Step {
        if (step == 1) return std::make_unique<FILE_NEW1>(wizard, client);
        return std::make_unique<FILE_NEW2>(wizard, client);
    });
}

// A colleague may make a client of that name while the wizard stands on its second step.
bool collect(NewClient& client) {
    do {
        if (!runSteps(client)) return false;
    } while (client.wouldOverwriteUnasked() && !mayBeOverwritten(client));
    return true;
}

bool makeFolder(const QString& folder) {
    if (core::makeFolder(folder)) return true;
    asking().tell(
        "UNABLE TO CREATE FOLDER!",
        "The folder \n\n" + folder +
            "\n\n could NOT be created!  It could be that the drive is not accessible or "
            "that you do not have the rights to create a folder on this drive.\n\nBecause "
            "the folder could not be created or accessed the file can not be created.  If "
            "you wish, you can try creating the folder before running the New Client "
            "wizard.");
    return false;
}

bool makeFile(const NewClient& client) {
    try {
        const tables::NoQuestions refusedAtOnce;
        makeClientFile(client);
        return true;
    } catch (const tables::TableError& error) {
        if (error.mayBeWritten()) {
            core::tellTrouble(error);
            return false;
        }
        const QString why = error.trouble == tables::Trouble::InUse
                                ? "The file that it was to replace is in use by someone else:"
                                : error.detail;
        asking().tell("UNABLE TO CREATE FILE!",
                      "The file " + client.stem() + " could NOT be created.\n\n" + why + "\n" +
                          error.file + "\n\nNothing has been created or replaced.",
                      core::Icon::Stop);
        return false;
    }
}

}  // namespace

QString file_new() {
    NewClient client;
    if (!collect(client) || !makeFolder(client.lcDataDir) || !makeFile(client)) return {};
    if (client.llDefaultCOA)
        FILE_NEW_DEFAULT_COA(client.stem(), client.lcEntity, client.lnACLen).run();
    ADD_FILE(memberPath(client.stem(), core::Member::COPRO));
    const QString lcFileSelected = core::SELECT_FILE(client.stem());
    if (FILE_NEW_ZRV_WORKFLOW::isWanted()) FILE_NEW_ZRV_WORKFLOW().run();
    return lcFileSelected;
}

}  // namespace clientfiles
