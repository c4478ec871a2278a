// The toolbars at the top of the main window. None of their buttons ever takes the cursor from the
// screen. They have pictures alone, or words below them where the user wants that (glWToolbar).
#pragma once

#include <QToolBar>
#include <QToolButton>
#include <functional>
#include <map>

#include "classes/option_codes.h"

namespace classes {

class EntryScreen;
enum class EntryButton;

class a_toolbar_button : public QToolButton {
    Q_OBJECT

   public:
    explicit a_toolbar_button(const QString& name);

    bool worksAlways = false;  // also while another screen lies over the toolbar's own
};

class a_toolbar : public QToolBar {
    Q_OBJECT

   public:
    a_toolbar(const QString& name, const QString& caption);

    // The screen that it serves works, or waits below another one.
    void setWorking(bool works);

   protected:
    struct Look {
        const char* name;
        const char* picture;
        const char* caption;
        const char* toolTip;
    };
    a_toolbar_button* add(const Look& look, std::function<void()> click);
    void setShown(a_toolbar_button* button, bool isShown) {
        places_.at(button)->setVisible(isShown);
    }

   private:
    const bool hasWords_;
    std::map<a_toolbar_button*, QAction*> places_;
};

// Gives the dispatcher of the menu what its buttons stand for. Waits while a screen is open.
class MainToolbar : public a_toolbar {
    Q_OBJECT

   public:
    explicit MainToolbar(std::function<void(OptionCode)> APP_MENU);
};

// What the file listing does for its toolbar, in the order of its buttons.
struct FileListing {
    virtual ~FileListing() = default;
    virtual void select() = 0;
    virtual void add() = 0;
    virtual void remove() = 0;
    virtual void newFile() = 0;
    virtual void refresh_list() = 0;
    virtual void print_list() = 0;
    virtual void FL_COPYFILE() = 0;
    virtual void FL_DELETEFILE() = 0;
    virtual void renameFile() = 0;
    virtual void saveAs() = 0;
    virtual void cancel() = 0;
};

class FileListingToolbar : public a_toolbar {
    Q_OBJECT

   public:
    explicit FileListingToolbar(FileListing& screen);
};

// Presses the buttons of a screen that adds and edits records. There are two of them: a_toolbar_accts for
// accounts, a_toolbar_ae for everything else.
class EntryToolbar : public a_toolbar {
    Q_OBJECT

   public:
    EntryToolbar(const QString& name, EntryScreen& screen);

    void Refresh();  // shows what fits the screen's state
    // Hides the groups of buttons with these digits, or shows them.
    void toolbar_control(const char* groups, bool isHidden);

   private:
    // Up to Close while one browses, from Save on while one types; the calculator is always there.
    enum Button {
        Add,
        Edit,
        Prev,
        Next,
        Reports,
        Delete,
        Calc,
        Close,
        Save,
        Cut,
        Copy,
        Paste,
        Undo,
        Cancel
    };
    void save();
    void cancel();
    void press(EntryButton which);
    void type(int key);  // with Ctrl, into the box with the cursor

    const bool isForAccounts_;
    EntryScreen& screen_;
    QList<a_toolbar_button*> buttons_;
};

}  // namespace classes
