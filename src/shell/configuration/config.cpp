#include "shell/configuration/config.h"

#include "classes/controls/short_hand.h"
#include "core/asking.h"
#include "core/configuration/configuration.h"
#include "shell/main_window.h"

namespace shell {

bool table_update(core::PendingConfiguration& pending) {
    if (!pending.store()) return false;
    core::CFG_TO_MEM();
    if (MainWindow* window = MainWindow::ifAny()) window->followSettings();
    pending.drop();  // loading fills in empty folders, and a pane that closes notes its place
    return true;
}

CONFIG::CONFIG(const QString& lcNodeText)
    : TopicsForm("CONFIG", "Zorvane Configuration", "Configuration", 23) {
    // The pages that are left out belong to topics that stand for their first child.
    fillDataFolderPage(page(2));
    fillArchivesPage(page(3));
    fillUpdatePage(page(4));
    fillStartUpPage(page(5));
    fillAccountsPage(page(7));
    fillReportsPage(page(9));
    fillDisplayPage(page(10));
    fillMailPage(page(12), 1);
    fillMailPage(page(13), 2);
    fillBooksPage(page(15));
    fillPromptsPage(
        page(16),
        "New data files will be created with the following screen prompts for group codes.", "G",
        "Group Code");
    fillPromptsPage(
        page(17),
        "New data files will be assigned the following screen prompts for prior year data.", "PY",
        "Prior Year");
    fillDefaultsPage(page(18));
    fillPriorVersionPage(page(19));
    fillLoadPage(page(20));
    fillSavePage(page(21));
    fillOtherUsersPage(page(22));
    fillQuickAccessPage(page(23));
    addButtons({classes::makeButton("cmdOK", "&OK", [this] { ok(); })});
    fillTopics("ZRV_CONFIG.DBF", lcNodeText);
    showSettings();
}

void CONFIG::showSettings() {
    controls_.show();
    for (const auto& follow : followers_)
        follow();
}

bool CONFIG::takeEntries() {
    if (!write_buffer()) return false;
    if (const ConfigControls::Misfit misfit = controls_.misfit(); misfit.control) {
        goTo(*misfit.control);
        core::asking().tell("UNABLE TO SAVE!", misfit.why);
        return false;
    }
    controls_.take();
    return true;
}

void CONFIG::ok() {
    if (verify_page() && takeEntries() && table_update(pending_)) release();
}

}  // namespace shell
