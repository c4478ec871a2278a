#include "classes/toolbars.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <cstring>

#include "classes/calculator.h"
#include "classes/desk.h"
#include "classes/entry_screen.h"
#include "classes/pictures.h"
#include "core/configuration/settings.h"

namespace classes {

using Status = a_form_data_entry::Status;

a_toolbar_button::a_toolbar_button(const QString& name) {
    setObjectName(name);
    setFocusPolicy(Qt::NoFocus);
    setAutoRaise(true);
}

a_toolbar::a_toolbar(const QString& name, const QString& caption)
    : hasWords_(core::settings().glWToolbar) {
    setObjectName(hasWords_ ? name + "_words" : name);
    setWindowTitle(caption);
    setContextMenuPolicy(Qt::PreventContextMenu);  // it would offer to remove the toolbar
    setIconSize({22, 22});
    setToolButtonStyle(hasWords_ ? Qt::ToolButtonTextUnderIcon : Qt::ToolButtonIconOnly);
}

a_toolbar_button* a_toolbar::add(const Look& look, std::function<void()> click) {
    auto* button = new a_toolbar_button(look.name);
    button->setIcon(picture(look.picture));
    button->setText(look.caption);
    button->setToolTip(look.toolTip);
    button->setToolButtonStyle(toolButtonStyle());
    connect(button, &QToolButton::clicked, this, std::move(click));
    places_[button] = addWidget(button);
    return button;
}

void a_toolbar::setWorking(bool works) {
    for (const auto& [button, place] : places_)
        button->setEnabled(works || button->worksAlways);
}

// --- Main menu

MainToolbar::MainToolbar(std::function<void(OptionCode)> APP_MENU)
    : a_toolbar("a_toolbar_main_menu",
                core::settings().glWToolbar ? "Toolbar1" : "Main Menu Toolbar") {
    const struct {
        Look look;
        OptionCode option;
    } buttons[] = {
        {{"A_toolbar_button1", "mm_open", "Open", "File Listing"}, OptionCode::FileListing},
        {{"A_toolbar_button2", "mm_select", "Select", "Find a data file on your computer."},
         OptionCode::SelectFile},
        {{"A_toolbar_button3", "mm_new", "New", "Create a new file."}, OptionCode::NewClient},
        {{"A_toolbar_button12", "mm_client_info_screen", "Client Info",
          "Open client information screen."},
         OptionCode::ClientInformation},
        {{"A_toolbar_button4", "mm_chart_of_accounts", "Accounts", "Chart of Accounts."},
         OptionCode::Accounts},
        {{"A_toolbar_button14", "mm_vtb", "Trial Bal.", "Visual Trial Balance"},
         OptionCode::VisualTrialBalance},
        {{"A_toolbar_button5", "mm_cash_receipts", "Receipts", "Enter cash receipts."},
         OptionCode::CashReceipts},
        {{"A_toolbar_button6", "mm_cash_disbursements", "Disburse", "Enter cash disbursements."},
         OptionCode::CashDisbursements},
        {{"A_toolbar_button7", "mm_journal_entry", "Journal", "Create journal entry."},
         OptionCode::JournalEntries},
        {{"A_toolbar_button8", "mm_reset_for_new_year", "Reset", "Reset for next year."},
         OptionCode::ResetForNewYear},
        {{"A_toolbar_button10", "mm_backup", "Backup", "Backup your data file."},
         OptionCode::BackupRestore},
        {{"A_toolbar_button13", "mm_calculator", "Calculator", "Popup Calculator"},
         OptionCode::Calculator},
        {{"A_toolbar_button11", "mm_update_zrv", "Update",
          "Get the latest update on the internet."},
         OptionCode::AutoUpdate},
        {{"A_toolbar_button9", "mm_quit", "Quit", "Exit Zorvane."}, OptionCode::Exit},
    };
    for (const auto& [look, option] : buttons)
        add(look, [APP_MENU, option] { APP_MENU(option); });
    connect(&Desk::desk(), &Desk::busy, this, &QWidget::setDisabled);
}

// --- File listing

FileListingToolbar::FileListingToolbar(FileListing& screen)
    : a_toolbar("a_toolbar_file_listing",
                core::settings().glWToolbar ? "Toolbar1" : "File Listing Toolbar") {
    const struct {
        Look look;
        void (FileListing::*work)();
    } buttons[] = {
        {{"A_toolbar_button1", "fl_select", "&Select", "Select highlighted file."},
         &FileListing::select},
        {{"A_toolbar_button2", "fl_add", "&Add", "Add a file to the file listing."},
         &FileListing::add},
        {{"A_toolbar_button3", "fl_remove", "&Remove",
          "Remove highlighted file from file listing."},
         &FileListing::remove},
        {{"A_toolbar_button4", "fl_new", "&New", "Create a new file."}, &FileListing::newFile},
        {{"A_toolbar_button5", "fl_refresh", "Refres&h", "Refresh the file listing."},
         &FileListing::refresh_list},
        {{"A_toolbar_button6", "fl_print", "&Print", "Print file listing report."},
         &FileListing::print_list},
        {{"A_toolbar_button7", "fl_copy", "Cop&y", "Copy the highlighted file."},
         &FileListing::FL_COPYFILE},
        {{"A_toolbar_button8", "fl_delete", "&Delete", "Delete the highlighted file."},
         &FileListing::FL_DELETEFILE},
        {{"A_toolbar_button9", "fl_rename", "Rena&me", "Rename the highlighted file."},
         &FileListing::renameFile},
        {{"A_toolbar_button10", "fl_save_as", "Sa&ve As",
          "Save the highlighted file under a different name."},
         &FileListing::saveAs},
        {{"A_toolbar_button11", "fl_close", "Close", "Exit the file listing."},
         &FileListing::cancel},
    };
    for (const auto& [look, work] : buttons)
        add(look, [&screen, work = work] { (screen.*work)(); });
}

// --- Screens that add and edit records

EntryToolbar::EntryToolbar(const QString& name, EntryScreen& screen)
    : a_toolbar(name, "Toolbar1"), isForAccounts_(name == "a_toolbar_accts"), screen_(screen) {
    const auto pressing = [this](EntryButton which) { return [this, which] { press(which); }; };
    const auto typing = [this](int key) { return [this, key] { type(key); }; };
    buttons_ = {
        add({"cmdTB_Add", "ae_add", "Add", ""}, pressing(EntryButton::Add)),
        add({"cmdTB_Edit", "ae_edit", "Edit", ""}, pressing(EntryButton::Edit)),
        add({"cmdTB_Prev", "ae_prior", "Previous", ""}, pressing(EntryButton::Prior)),
        add({"cmdTB_Next", "ae_next", "Next", ""}, pressing(EntryButton::Next)),
        add({"cmdTB_Reports", "ae_print", isForAccounts_ ? "Reports" : "Print", ""},
            pressing(isForAccounts_ ? EntryButton::Reports : EntryButton::Print)),
        add({"cmdTB_Delete", "ae_delete", "Delete", ""}, pressing(EntryButton::Delete)),
        add({"cmdTB_Calc", "ae_calculator", "Calculator", "Popup Calculator"}, openCalculator),
        add({"cmdTB_Close", "ae_quit", "Close", "Exit"}, pressing(EntryButton::Cancel)),
        add({"cmdTB_Save", "ae_save", "Save", ""}, [this] { save(); }),
        add({"cmdTB_Cut", "ae_cut", "Cut", "Cut"}, typing(Qt::Key_X)),
        add({"cmdTB_Copy", "ae_copy", "Copy", "Copy"}, typing(Qt::Key_C)),
        add({"cmdTB_Paste", "ae_paste", "Paste", "Paste"}, typing(Qt::Key_V)),
        add({"cmdTB_Undo", "ae_undo", "Undo", "Undo"}, typing(Qt::Key_Z)),
        add({"cmdTB_Cancel", "ae_cancel", "Cancel", ""}, [this] { cancel(); }),
    };
    buttons_[Calc]->worksAlways = true;
    for (Button button : {Prev, Next})
        allowRepeats(*buttons_[button]);
}

void EntryToolbar::Refresh() {
    const QString noun = screen_.table_description;
    const bool isSubGroup = screen_.sg_de_status != Status::DEFAULT;
    const QString saved = isSubGroup ? "sub-group" : noun;
    buttons_[Add]->setToolTip("Add new " + noun);
    buttons_[Edit]->setToolTip("Edit current " + noun);
    buttons_[Prev]->setToolTip("Display previous " + noun);
    buttons_[Next]->setToolTip("Display next " + noun);
    buttons_[Reports]->setToolTip((isForAccounts_ ? "Print an " : "Print a ") + noun + " report");
    buttons_[Delete]->setToolTip("Delete current " + noun);
    buttons_[Save]->setToolTip("Save current " + saved);
    buttons_[Cancel]->setToolTip("Cancel " + saved);

    const bool isBrowsing = screen_.de_status == Status::DEFAULT && !isSubGroup;
    for (int button = Add; button <= Cancel; ++button)
        if (button != Calc) setShown(buttons_[button], (button < Save) == isBrowsing);
}

void EntryToolbar::toolbar_control(const char* groups, bool isHidden) {
    const std::map<char, QList<Button>> accounts = {{'1', {Add, Edit, Prev, Next, Delete}},
                                                    {'2', {Reports, Close}},
                                                    {'3', {Cut, Copy, Paste, Undo}},
                                                    {'4', {Cancel, Save}},
                                                    {'6', {Calc}}};
    const std::map<char, QList<Button>> others = {
        {'1', {Next, Prev}}, {'2', {Add, Edit, Cancel, Delete, Save}},
        {'3', {Reports}},    {'4', {Copy, Cut, Paste, Undo}},
        {'5', {Calc}},       {'6', {Close}}};
    for (const auto& [digit, buttons] : isForAccounts_ ? accounts : others)
        for (Button button : buttons)
            if (std::strchr(groups, digit)) setShown(buttons_[button], !isHidden);
}

void EntryToolbar::press(EntryButton which) {
    a_commandbutton* button = screen_.button(which);
    if (!button) return;
    // Ours stay on where there is no record; the screen then says why nothing happens.
    const bool lacksRecord = screen_.de_status == Status::DEFAULT && !screen_.currentrecord() &&
                             which != EntryButton::Add && which != EntryButton::Cancel;
    if (lacksRecord)
        emit button->clicked();
    else
        button->click();
}

// What was typed last may be refused: then nothing is saved, and the cursor stays there.
void EntryToolbar::save() {
    if (!screen_.write_buffer()) return;
    const bool isSubGroup = screen_.sg_de_status != Status::DEFAULT;
    const Status state = isSubGroup ? screen_.sg_de_status : screen_.de_status;
    if (isSubGroup)
        press(state == Status::EDIT ? EntryButton::EditPart : EntryButton::AddPart);
    else
        press(state == Status::EDIT ? EntryButton::Edit : EntryButton::Add);
}

void EntryToolbar::cancel() {
    press(screen_.sg_de_status == Status::DEFAULT ? EntryButton::Cancel : EntryButton::DeletePart);
}

void EntryToolbar::type(int key) {
    QWidget* const box = screen_.focusWidget();
    if (!box) return;
    for (auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent event(type, key, Qt::ControlModifier);
        QCoreApplication::sendEvent(box, &event);
    }
}

}  // namespace classes
