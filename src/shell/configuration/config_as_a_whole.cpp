// The pages that restore, load, save and copy all settings.
#include "classes/controls/a_pathbox.h"
#include "classes/lists/a_entrygrid.h"
#include "core/asking.h"
#include "core/configuration/configuration.h"
#include "core/replace_question.h"
#include "platform/folders.h"
#include "shell/configuration/config.h"
#include "shell/configuration/config_page.h"
#include "shell/configuration/settings_files.h"
#include "tables/file.h"

namespace shell {

using namespace classes;
using core::asking;

namespace {

void tellPlainly(const QString& title, const QString& text) {
    asking().tell(title, text, core::Icon::None);
}

bool agreesPlainly(const QString& title, const QString& text) {
    return asking().show({title, text, core::Icon::None, core::Buttons::YesNo}) ==
           core::Button::Yes;
}

std::optional<SavedSettings> readOrRefuse(const QString& file) {
    const auto saved = readSavedSettings(file, core::openConfiguration().layout());
    if (!saved)
        tellPlainly(
            "INVALID FILE",
            "You did not select a valid Zorvane configuration file.  Choose a different file.");
    return saved;
}

void saveToFile(const tables::Record& configuration) {
    const QString typed =
        asking().chooseFile({.title = "Save Configuration File As ...",
                             .prompt = "Filename",
                             .button = "Save",
                             .filters = {{"ZRV Configuration File", "*.CFG;*.cfg"}},
                             .purpose = core::FileQuestion::For::Saving});
    if (typed.isEmpty()) return;
    const QString file = tables::actualPath(withExtensionCFG(typed));
    if (platform::isSameFile(file, tables::actualPath(core::configurationPath())))
        return tellPlainly("UNABLE TO SAVE",
                           "Cannot overwrite the configuration file in use by Zorvane:\n\n" + file +
                               "\n\nChoose a different filename.");
    if (!core::mayReplace(file)) return;
    if (const QString why = saveSettings(configuration, file); !why.isEmpty())
        return asking().tell("UNABLE TO SAVE",
                             "The settings could not be saved as:\n\n" + file + "\n( " + why + " )",
                             core::Icon::Stop);
    tellPlainly("SETTINGS SAVED", "Settings were successfully saved as:  \n\n" + file);
}

void copyToUsers(const tables::Record& configuration,
                 const std::vector<platform::OtherUser>& users) {
    if (users.empty())
        return tellPlainly("NO USERS SELECTED",
                           "No users are selected.  Check the box next to one or more usernames.");
    QString names;
    for (const platform::OtherUser& user : users)
        names += user.name + '\n';
    if (!agreesPlainly(
            "CONFIRM COPY",
            "Are you sure you want to copy your settings over to the selected users?\n\n" + names +
                "\nAny existing settings for these users will be overwritten."))
        return;
    bool haveAll = true;
    for (const platform::OtherUser& user : users) {
        if (copySettings(configuration, user)) continue;
        haveAll = false;
        tellPlainly("UNABLE TO COPY SETTINGS",
                    "Unable to copy configuration to " + user.name +
                        ".\n\nYou may not have permission to write files in " +
                        systemFolderOf(user));
    }
    if (haveAll)
        tellPlainly("SETTINGS SUCCESSFULLY COPIED",
                    "All settings were successfully copied for all users.");
}

// The other users, each with a box to tick.
class UserList : public a_container {
   public:
    explicit UserList(std::vector<platform::OtherUser> users)
        : a_container("cntUsers"), users_(std::move(users)) {
        for (const platform::OtherUser& user : users_)
            USRS.add(false, user.name);
        auto* grdUsers =
            new a_entrygrid("grdUsers", USRS, {{"SELECTED", {}}, {"USERNAME", "Username"}});
        grdUsers->tick("SELECTED");
        grdUsers->rowsInSight = 6;
        auto* chkAllUsers = new a_checkbox("chkAllUsers", "Select All Usernames");
        chkAllUsers->changed = [=, this] {
            for (tables::RowList::Row& row : USRS)
                row.set("SELECTED", chkAllUsers->isChecked());
            grdUsers->refresh();
        };
        auto* lines = new QVBoxLayout(this);
        lines->setContentsMargins(0, 0, 0, 2);
        lines->addWidget(grdUsers);
        lines->addWidget(chkAllUsers);
    }

    std::vector<platform::OtherUser> ticked() const {
        std::vector<platform::OtherUser> ticked;
        for (std::size_t row = 0; row < users_.size(); ++row)
            if (USRS[row].flag("SELECTED")) ticked.push_back(users_[row]);
        return ticked;
    }

   private:
    const std::vector<platform::OtherUser> users_;
    tables::RowList USRS{"SELECTED L, USERNAME C(40)"};
};

}  // namespace

// Beside what is pending, which is still there when the table refuses.
bool CONFIG::replaceSettings(const std::function<void(core::PendingConfiguration&)>& fill) {
    bool isStored = false;
    tryTo([&] {
        core::PendingConfiguration replaced;
        fill(replaced);
        isStored = table_update(replaced);
    });
    if (!isStored) return false;
    pending_.drop();
    showSettings();
    fillTopics("ZRV_CONFIG.DBF");
    findChild<QWidget*>("oleTree")
        ->setFocus();  // the button that had the cursor is on another page
    return true;
}

void CONFIG::fillDefaultsPage(QWidget* page) {
    ConfigPage lines(page);
    lines.say(
        "Click 'Restore Default Settings' to reload the default settings from when the program was "
        "first installed.");
    lines.addButton("cmdRestoreDefaults", "Restore Default Settings", [this] {
        if (agreesPlainly("CONFIRM RESTORE DEFAULTS",
                          "Are you sure you want to overwrite all settings with the defaults?") &&
            replaceSettings(restore_defaults))
            tellPlainly("DEFAULT SETTINGS RESTORED", "Default settings have been restored!");
    });
}

// There is no earlier version whose settings could be taken over.
void CONFIG::fillPriorVersionPage(QWidget* page) {
    ConfigPage lines(page);
    lines.say(
        "A configuration file from version ?? was found in the following location.  Click 'Restore "
        "Prior Version Settings' to load the settings from the version ?? configuration file.");
    lines.addFields()->add("Configuration File Location:",
                           {new a_pathbox("txtPriorFile"),
                            withTip("Click to select the Version ?? configuration file to import!",
                                    new a_dots_button("cmdPriorFile"))});
    lines.addButton("cmdRestorePrior", "Restore Prior Version Settings", [] {})->setEnabled(false);
}

void CONFIG::fillLoadPage(QWidget* page) {
    auto* txtSavedFile = new a_pathbox("txtSavedFile");
    const auto choose = [=] {
        const QString file =
            asking().chooseFile({.title = "Select Saved Zorvane File",
                                 .prompt = "ZRV Configuration File",
                                 .button = "Select",
                                 .filters = {{"ZRV Configuration File", "*.CFG;*.cfg"}}});
        if (!file.isEmpty()) txtSavedFile->setText(readOrRefuse(file) ? file : QString());
    };
    const auto load = [=, this] {
        const auto saved = readOrRefuse(txtSavedFile->text());  // as it is by now
        if (!saved) return txtSavedFile->setText({});
        const auto takeOver = [&](core::PendingConfiguration& pending) {
            for (const auto& [field, value] : *saved)
                pending.set(field, value);
        };
        if (replaceSettings(takeOver))
            tellPlainly("SETTINGS IMPORTED", "All settings were successfully imported!");
    };

    ConfigPage lines(page);
    lines.say(
        "If you saved a configuration file from another computer, you may select it below, then "
        "click 'Load Saved Settings' to import those settings.");
    lines.addFields()->add(
        "Configuration File Location:",
        {txtSavedFile, makeButton<a_dots_button>("cmdSavedFile", "...", choose)});
    auto* cmdLoad = lines.addButton("cmdLoad", "Load Saved Settings", load);
    cmdLoad->setEnabled(false);
    connect(txtSavedFile, &QLineEdit::textChanged, cmdLoad,
            [=](const QString& file) { cmdLoad->setEnabled(!file.isEmpty()); });
}

void CONFIG::fillSavePage(QWidget* page) {
    ConfigPage lines(page);
    lines.say(
        "Click 'Save Settings to File' to copy all settings into a configuration file that can be "
        "imported into another computer.");
    lines.addButton("cmdSave", "Save Settings to File", [this] {
        if (takeEntries()) tryTo([this] { saveToFile(pending_.record()); });
    });
}

void CONFIG::fillOtherUsersPage(QWidget* page) {
    ConfigPage lines(page);
    const std::vector<platform::OtherUser> users = usersToCopyTo();
    if (users.empty())
        return lines.say(
            "This option cannot be used because no other users were detected on this computer or "
            "you are not a computer administrator.");
    lines.say(
        "The following usernames were detected on this computer.  To copy your settings over to "
        "other users, select the usernames below and click copy.");
    auto* list = new UserList(users);
    lines.add(list);
    lines.addButton("cmdCopy", "Copy Settings", [=, this] {
        if (takeEntries()) tryTo([&] { copyToUsers(pending_.record(), list->ticked()); });
    });
}

}  // namespace shell
