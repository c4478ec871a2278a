// What the File Listing's dialogs for adding, removing and refreshing have in common. They change
// nothing in the list: they hand back what the person has chosen.
#pragma once

#include <QVBoxLayout>

#include "classes/a_form.h"
#include "classes/controls/a_pathbox.h"

namespace clientfiles {

// Cancel and Esc give up; its close box leaves the choice as it stands.
class ListDialog : public classes::a_form {
   public:
    int lnOption = 1;  // from 1; 0: cancelled

   protected:
    ListDialog(const char* name, const QString& caption);

    void addButtons();  // below everything else
    virtual void ok() { release(); }
    void QueryUnload() override;
    void closeEvent(QCloseEvent* event) override;

    QVBoxLayout* const lines;
    classes::a_commandbutton* cmdOK = nullptr;
};

// The first option is about one file, the others are about a folder.
class FileOrFolderDialog : public ListDialog {
   public:
    QString lcFileFolder;  // empty: nothing is chosen

   protected:
    struct Option {
        QString caption;
        QString label;  // above the path
    };
    FileOrFolderDialog(const char* name, const QString& caption, const QString& purpose,
                       const QList<Option>& options);

    void setChosen(const QString& path);
    QString askForFolder(const QString& title);  // which is then the chosen one
    void confirmFolder(const QString& title, const QString& question);  // Yes is OK

    virtual void optionChanged() = 0;
    virtual void choose() = 0;
    virtual void tellNothingChosen() = 0;
    void ok() override;
    void QueryUnload() override;

    classes::a_dots_button* const cmdChoose;

   private:
    classes::a_pathbox* const txtFileFolder;
};

}  // namespace clientfiles
