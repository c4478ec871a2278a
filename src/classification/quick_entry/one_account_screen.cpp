#include "classification/quick_entry/one_account_screen.h"

#include "accounts/listed_accounts.h"
#include "classification/file_quick_entry_add_account.h"
#include "classification/file_quick_entry_edit_account.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "lookups/accounts.h"

namespace classification {

using namespace classes;
using core::asking;

OneAccountScreen::OneAccountScreen(const char* name, const QString& caption)
    : a_form(name, caption),
      fields(new Fields),
      parts(new QVBoxLayout(this)),
      COA(core::openMember(core::selectedClient().gcFileSelected, core::Member::COA)),
      cboBook(new a_books("cboBook")),
      account_(COA, "ACNO"),
      txtACNO(new a_textbox("txtACNO", 20, a_textbox::OneValue)),
      txtACName(new a_textbox("txtACName", 40)) {
    txtACNO->setReadOnly(true);
    txtACName->setReadOnly(true);
    auto* cmdLU_ACNO = new a_lookup_button("cmdLU_ACNO");
    cmdLU_ACNO->setFocusPolicy(Qt::NoFocus);
    cmdLU_ACNO->setShortcut(Qt::Key_F4);
    cmdLU_ACNO->setToolTip("Lookup (F4)");
    connect(cmdLU_ACNO, &QPushButton::clicked, this, [this] { tryTo([this] { lookUp(); }); });

    cboBook->setCurrentIndex(std::max(0, cboBook->findData(core::selectedClient().gnDefBook)));
    book_ = cboBook->id();

    fields->add("Acct No", {txtACNO, cmdLU_ACNO, txtACName});
    addPicker("&Book", cboBook, [this] { chooseBook(); });
    parts->addLayout(fields);
}

// --- Controls

// A choice from the open list leads back to the account's values; the arrows go on from row to row.
void OneAccountScreen::addPicker(const QString& caption, a_combobox* list,
                                 std::function<void()> choose) {
    list->setFocusPolicy(Qt::ClickFocus);
    list->takesWholeWords = true;
    list->closed = [this] {
        if (cursor_) cursor_->setFocus();
    };
    list->changed = [list, choose = std::move(choose)] {
        const bool isClosed = list->hasFocus();
        choose();
        if (isClosed) list->setFocus();
    };
    fields->add(caption, list);
}

a_commandbutton* OneAccountScreen::sideButton(const char* name, const QString& caption,
                                              std::function<void()> work) {
    auto* button = new a_commandbutton(name, caption);
    button->setFocusPolicy(Qt::NoFocus);
    connect(button, &QPushButton::clicked, this, [this, work = std::move(work)] { tryTo(work); });
    return button;
}

void OneAccountScreen::addButtons(bool withMoves, a_commandbutton* beforeDone) {
    cmdNew = sideButton("cmdNew", "Ne&w", [this] { addAccount(); });
    cmdNew->setToolTip("Add new account number.");
    cmdNew->setFocusPolicy(Qt::ClickFocus);  // the cursor waits there while the chart is empty
    auto* row = new Buttons({cmdNew, sideButton("cmdEdit", "&Edit", [this] { editAccount(); })});
    if (beforeDone) row->addWidget(beforeDone);
    row->addWidget(sideButton("cmdDone", "&Done", [this] { done(); }));
    parts->addLayout(row);
    if (!withMoves) return;
    int place = 0;
    for (const auto& [name, caption, to] : {std::tuple("cmdNext", "&Next", Move::Next),
                                            {"cmdPrior", "&Prior", Move::Prior},
                                            {"cmdFirst", "&First", Move::First},
                                            {"cmdLast", "&Last", Move::Last}}) {
        auto* button = sideButton(name, caption, [this, to = to] { move(to); });
        allowRepeats(*button);
        row->insertWidget(place++, button);
    }
    row->insertSpacing(place, 24);
}

void OneAccountScreen::shown() {
    recount();
    reload();
}

void OneAccountScreen::QueryUnload() {
    if (write_buffer() && mayLeave()) release();
}

// --- The account

void OneAccountScreen::reload() {
    if (!hasAccount())
        account_.first();
    else if (!account_.refresh() && !account_.next() && !account_.last())
        account_ = tables::Cursor(COA, "ACNO");  // colleagues have deleted them all
    txtACNO->setText(hasAccount() ? account_.text(COA.field("ACNO")) : QString());
    txtACName->setText(hasAccount() ? account_.text(COA.field("ACNA")) : QString());
    showValues();
    if (!hasAccount()) cmdNew->setFocus();
    cursor_ = focusWidget();
}

bool OneAccountScreen::isThereAny(const QString& ifNot) {
    if (!hasAccount()) reload();
    if (!hasAccount()) asking().tell("NO ACCOUNTS IN FILE!", ifNot, core::Icon::Stop);
    return hasAccount();
}

bool OneAccountScreen::goOn() {
    const bool isThere = account_.next();
    reload();
    return isThere;
}

void OneAccountScreen::move(Move to) {
    if (!isThereAny() || !mayLeave()) return;
    if (to == Move::First) account_.first();
    if (to == Move::Last) account_.last();
    if (to == Move::Next && !account_.next())
        asking().tell("LAST ACCOUNT DISPLAYED!",
                      "Last account displayed!  Unable to go to the next account number.");
    if (to == Move::Prior && !account_.previous())
        asking().tell("FIRST ACCOUNT DISPLAYED!", "First account displayed!  " + atFirstAccount);
    reload();
}

void OneAccountScreen::chooseBook() {
    if (!mayLeave()) return cboBook->setId(book_);
    book_ = cboBook->id();
    recount();
    reload();
}

void OneAccountScreen::lookUp() {
    if (!isThereAny() || !mayLeave()) return;
    LOOKUP accounts(lookups::AccountsLookup, COA, lookups::numberAndName());
    accounts.startWith(txtACNO->text());
    accounts.run();
    if (accounts.record) account_.goTo(accounts.record);
    reload();
}

void OneAccountScreen::runInstead(a_form& dialog) {
    const Hidden hidden(*this);
    dialog.run();
}

void OneAccountScreen::addAccount() {
    if (!mayLeave()) return;
    FILE_QUICK_ENTRY_ADD_ACCOUNT dialog(FILE_QUICK_ENTRY_ADD_ACCOUNT::Type::AddedLast);
    runInstead(dialog);
    if (dialog.added) account_.goTo(dialog.added->number());
    reload();
}

void OneAccountScreen::editAccount() {
    if (!isThereAny(nothingToEdit) || !mayLeave()) return;
    const tables::RecordNumber edited = account_.number();
    if (!account_.refresh()) return accounts::tellAccountIsGone(), reload();
    FILE_QUICK_ENTRY_EDIT_ACCOUNT dialog(account());
    runInstead(dialog);
    if (dialog.llSaveChanges) {
        account_.goTo(edited);  // Next goes on from its new number
        recount();
    }
    reload();
}

}  // namespace classification
