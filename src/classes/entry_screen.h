// A screen on which a person looks at the records of one table, adds, edits and deletes them:
//
//     journals::journals()
//         : EntryScreen("FILE_JOURNALS", "Journals", openMember(stem, Member::JRLS),
//                       {{"JCODE", "Journal Code"}, {"DESC", "Description"}}) {
//         table_description = "journal";
//         addList();
//         auto* fields = addFields();
//         fields->add("Journal Code", shows("JCODE", new a_textbox("txtJCode", 2)));
//         fields->add("Description", edits("DESC", new a_textbox("txtDesc", 40)));
//         addButtons({Add, Edit, Next, Prior, Print, Delete, Cancel});
//     }
//
// and says the rest by the functions that it overrides. What is typed stays in the screen until it is
// saved; a save that fails, or that another workstation was faster with, leaves everything as typed.
#pragma once

#include <map>

#include "classes/a_form_data_entry.h"
#include "classes/fields.h"
#include "classes/lists/list_view.h"
#include "classes/lists/record_list.h"
#include "core/trouble.h"
#include "tables/unit.h"

namespace classes {

class EntryToolbar;

enum class EntryButton {
    Add,
    Edit,
    Next,
    Prior,
    Search,
    Reports,
    Print,
    Browse,
    Delete,
    OK,
    Cancel,
    AddPart,  // what belongs to the record
    EditPart,
    DeletePart
};

class EntryScreen : public a_form_data_entry {
    Q_OBJECT

   public:
    using enum EntryButton;

    // The records are sorted by the first column until a person chooses another one.
    EntryScreen(const char* name, const QString& caption, tables::Table table,
                std::vector<RecordList::Column> columns);
    ~EntryScreen() override;

    QString table_description;              // how one record is called; empty: "record"
    Status sg_de_status = Status::DEFAULT;  // of records that belong to the current one

    a_commandbutton* button(EntryButton which) const;  // null when the screen hasn't this one
    void button_control(bool isOn, std::initializer_list<EntryButton> which);

    tables::RecordNumber currentrecord() const { return currentrecord_; }  // 0: none
    // The current one. While it is added or edited, checks and hooks see in it what was typed.
    const tables::Record& record() const { return open_ ? open_->typed : record_; }

   protected:
    const tables::Table& table() const { return table_; }
    // As it was when an add or an edit of it began.
    const tables::Record& before() const { return open_->before; }

    // Placing the controls, from above.
    void addList(int sortable = 2);  // page 1 lists the records, page 2 has the fields
    Fields* addFields();
    Buttons* addButtons(std::initializer_list<EntryButton> which);
    void addButton(EntryButton which, a_commandbutton* button);
    void addToolbar(const char* name = "a_toolbar_ae");
    // A control that shows a field, and one that also changes it.
    template <class Control>
    Control* shows(const char* field, Control* control) {
        control->turn_on_off = false;
        return edits(field, control);
    }
    template <class Control>
    Control* edits(const char* field, Control* control) {
        control->setEnabled(false);
        bind(field, control, control);
        return control;
    }

    // A button beside a field, for a text that is picked: `pick` answers it, empty when none was. The
    // cursor then goes to the next field, or back.
    a_lookup_button* looksUp(const char* name, a_textbox* field, std::function<QString()> pick);

    // Opens on the record whose key begins with this text, with its details.
    void beginWith(const QString& key) { firstKey_ = key; }

    // What the screen says of its own. Checks tell what is wrong, set the cursor there and answer
    // false.
    virtual bool mayAdd() { return true; }
    virtual void setDefaults(tables::Record&) {}  // of a new record
    virtual bool mayEdit() { return true; }
    virtual void begun() {}  // an add or an edit: may switch more on or off
    virtual bool verify_data() { return true; }
    virtual bool verify_key() { return true; }  // of a new record
    // After an add, or an edit. The screen stays on that record; where the list leaves it out, take the list there.
    virtual void saved(Status) {}
    virtual bool mayDelete() { return true; }  // asked before the questions...
    virtual bool confirmDelete();
    virtual bool mayStillDelete() { return true; }  // ...and after them
    virtual void erased() {}                        // by then the list is read again
    virtual void refreshed() {}                     // another record is shown, or other values
    virtual void doubleClicked() { showDetails(); }
    virtual void print() {}  // Reports or Print; the screen is hidden meanwhile
    virtual void browse() {}
    virtual void search() {}

    // Does a save write over a field that another workstation has changed meanwhile? Only if the person says so, or
    // never.
    enum class Others { Ask, Never };
    Others others = Others::Ask;
    bool endsAreTold = true;         // when the last record was deleted, too
    QString nounAtEnds;              // what a record is called there; empty: as everywhere
    bool closesWhileEditing = true;  // false: an edit has no close box, only Save and Cancel

    // For screens whose records are not written alone. Both say what went wrong; nothing was written
    // then.
    virtual tables::Written write(tables::Record& record, core::Against against);
    virtual tables::RecordNumber writeRecord();  // answers its number, or 0
    virtual bool erase();
    virtual bool isTyped() const;  // something that closing the screen would lose

    // Whoever comes to the list types what he seeks.
    virtual void enterList();
    // Where he types it, also when a button has the cursor; null: nowhere.
    virtual QWidget* seeker() const;

    // Steps for those that have more buttons.
    void press(EntryButton which);
    bool save();  // false: still adding or editing
    virtual bool is_data();
    // Asks twice; the record is named after the first question.
    bool confirmDelete(const QString& title, const QString& question, const QString& confirm);
    bool isTaken(const char* field) const;  // does another record hold the same in it?
    bool goTo(tables::RecordNumber number);
    void step(int by);
    void showDetails();
    void pgfrefresh();  // reads the records again, and shows the current one
    QString noun() const { return table_description.isEmpty() ? "record" : table_description; }
    virtual QString one() const { return noun(); }  // where it says "this ..."

    void shown() override;
    void Activate() override;
    void QueryUnload() override;
    void keyPressEvent(QKeyEvent* event) override;

    RecordList records;
    ListView* list = nullptr;
    a_pageframe* pgfOne = nullptr;

   private:
    bool isForAnotherRecord(const QKeyEvent& key) const;

    struct Binding {
        const tables::Field* field;
        Input* input;
        QWidget* widget;
    };
    // All that lives as long as one add or edit.
    struct OpenEdit {
        explicit OpenEdit(tables::Record record) : typed(std::move(record)) {}

        tables::Record typed;
        tables::Record before = typed;
        // With what the screen has filled in, before anything was typed.
        tables::Record begun = typed;
        std::map<Input*, tables::Value> shown;  // what the controls held when they got its values
        tables::RecordNumber rec_before_add = 0;
    };
    void bind(const char* field, Input* input, QWidget* widget);
    void work(EntryButton which);
    void tryToBegin(const std::function<void()>& work);
    void add();
    bool isThere(const tables::Record& record) const;  // or tells that it has been deleted
    void change();
    void begin(Status status, std::unique_ptr<OpenEdit> edit);
    void end();
    void cancel();
    void returnTo(tables::RecordNumber number, bool wasEdited = false);
    void remove();
    bool store();  // what was typed goes into the record
    tables::RecordNumber tryToWrite();
    bool settle(tables::Written written);
    void goOnWith(std::unique_ptr<OpenEdit> other);
    void showRecord();
    void stay(int row);  // on the current record, or what took its place in this row
    void setToolTips();
    bool mayClose() const { return closesWhileEditing || de_status != Status::EDIT; }
    void showCloseBox();

    QVBoxLayout* const parts_;  // until the screen opens
    const tables::Table table_;
    QString firstKey_;
    tables::RecordNumber currentrecord_ = 0;
    tables::Record record_;
    std::unique_ptr<OpenEdit> open_;  // null while one browses
    std::vector<Binding> bindings_;
    std::map<EntryButton, a_commandbutton*> buttons_;
    QList<a_lookup_button*> lookups_;
    EntryToolbar* entryToolbar_ = nullptr;  // the screen's toolbar
};

}  // namespace classes
