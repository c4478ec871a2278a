// The configuration: all settings of this user, behind a tree of topics. OK stores what was changed here
// and in the dialogs that its pages open, and puts it in force; Cancel and the close box drop it.
#pragma once

#include "classes/topics_form.h"
#include "shell/configuration/config_controls.h"

namespace classes {
class a_pathbox;
}

namespace shell {

// Stores it and puts it in force: settings, Quick Access pane and main toolbar. False: it could not be
// stored, which was told.
bool table_update(core::PendingConfiguration& pending);

class CONFIG : public classes::TopicsForm {
    Q_OBJECT

   public:
    explicit CONFIG(const QString& lcNodeText = {});  // the topic on which it opens

   private:
    // config_folders.cpp
    void fillDataFolderPage(QWidget* page);
    void fillArchivesPage(QWidget* page);
    void fillUpdatePage(QWidget* page);
    struct FolderChoice {
        QByteArray field;
        QString title, prompt;
    };
    bool chooseFolder(classes::a_pathbox& box, const FolderChoice& choice);  // false: none
    bool putFolder(classes::a_pathbox& box, const QByteArray& field, const QString& folder);
    void locateDataFiles(classes::a_pathbox& txtDataDir);
    bool verify_page();

    // config_options.cpp
    void fillStartUpPage(QWidget* page);
    void fillAccountsPage(QWidget* page);
    void fillReportsPage(QWidget* page);
    void fillDisplayPage(QWidget* page);
    void fillMailPage(QWidget* page, int profile);
    void fillBooksPage(QWidget* page);
    void fillPromptsPage(QWidget* page, const QString& text, const QByteArray& prefix,
                         const QString& caption);
    void fillQuickAccessPage(QWidget* page);

    // config_as_a_whole.cpp: these act at once, and Cancel undoes none of them.
    void fillDefaultsPage(QWidget* page);
    void fillPriorVersionPage(QWidget* page);
    void fillLoadPage(QWidget* page);
    void fillSavePage(QWidget* page);
    void fillOtherUsersPage(QWidget* page);
    bool replaceSettings(const std::function<void(core::PendingConfiguration&)>& fill);

    bool takeEntries();  // false: one of them can't be stored, which was told
    void showSettings();
    void ok();

    core::PendingConfiguration pending_;
    ConfigControls controls_{pending_};
    std::vector<std::function<void()>> followers_;  // switch controls on and off as others say
    classes::a_optiongroup* opgDL_Option;
    classes::a_pathbox* txtDL_Source;
    classes::a_commandbutton* cmdDL_Source;
};

}  // namespace shell
