#include "accounts/trial_balance/account_document.h"

#include "accounts/behind_account.h"
#include "clientfiles/file_select_ext_doc.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/documents.h"
#include "core/stored_paths.h"

namespace accounts {

void openDocumentOf(const std::optional<tables::Record>& account, const QString& called,
                    QWidget* screen) {
    const auto documentOf = [](const tables::Record& record) {
        return core::pathFromStored(textOf(record, "DOCPATH1")).trimmed();
    };
    const QString own = account ? documentOf(*account) : QString();
    const QString clients = documentOf(core::profileOf(core::selectedClient().gcFileSelected));

    if (own.isEmpty() && clients.isEmpty())
        core::asking().tell(
            "NO EXTERNAL DOCUMENTS!",
            "There are no external documents assigned to account number:  " + called +
                "!\n\nYou can add external documents to an account in the Chart of "
                "Accounts screen.",
            core::Icon::Stop);
    else if (clients.isEmpty())
        core::openDocument(own);
    else if (!own.isEmpty())
        (new clientfiles::FILE_SELECT_EXT_DOC(screen, own, clients))->show();
    else if (core::asking().agree("OPEN CLIENT DOCUMENT?",
                                  "There is no external document assigned to account " + called +
                                      "; however, there is an external document selected in the "
                                      "Client Information.\n\nDo you wish to open that document?"))
        core::openDocument(clients);
}

}  // namespace accounts
