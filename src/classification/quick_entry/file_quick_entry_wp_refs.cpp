#include "classification/quick_entry/file_quick_entry_wp_refs.h"

#include <QKeyEvent>

#include "accounts/listed_accounts.h"
#include "classes/controls/labels.h"
#include "classes/storable_texts.h"
#include "core/client/selected_client.h"

namespace classification {

using namespace classes;

FILE_QUICK_ENTRY_WP_REFS::FILE_QUICK_ENTRY_WP_REFS()
    : OneAccountScreen("FILE_QUICK_ENTRY_WP_REFS", "Quick Entry - Workpaper Reference Numbers"),
      txtWPRef(new a_textbox("txtWPRef", 10, a_textbox::OneValue)) {
    atFirstAccount = "Unable to go to the previous account number.";
    nothingToEdit = "There are currently NO accounts in your file!";
    fields->add("Workpaper &Ref. #",
                {txtWPRef, makeHint("(  Press ESC to abort changing this reference number.  )")});
    fields->addWide(new a_line);
    const core::SelectedClient& client = core::selectedClient();
    for (int book = 1; book <= client.gnNO_BOOKS; ++book) {
        ofBooks_ += new a_textbox(("txt" + accounts::referenceOf(book)).constData(), 10,
                                  a_textbox::OneValue);
        ofBooks_.back()->setReadOnly(true);
        fields->add(client.gcBTD[book].trimmed().replace("&", "&&"), ofBooks_.back());
    }
    addButtons(true);
}

QString FILE_QUICK_ENTRY_WP_REFS::storedReference(int book) const {
    return hasAccount() ? account().text(COA.field(accounts::referenceOf(book))) : QString();
}

void FILE_QUICK_ENTRY_WP_REFS::showValues() {
    for (int book = 1; book <= ofBooks_.size(); ++book)
        ofBooks_[book - 1]->setText(storedReference(book));
    txtWPRef->setText(storedReference(book()));
    txtWPRef->setEnabled(hasAccount());
    txtWPRef->setFocus();
    txtWPRef->selectAll();
}

bool FILE_QUICK_ENTRY_WP_REFS::isChanged() const {
    return !tables::sameText(txtWPRef->text(), storedReference(book()));
}

bool FILE_QUICK_ENTRY_WP_REFS::save() {
    if (!isChanged()) return true;
    const auto listed = accounts::ListedAccount::of(account());
    const accounts::TypedReferences typed = {{book(), {storedReference(book()), txtWPRef->text()}}};
    bool isWritten = false;
    if (!canBeStored({txtWPRef}) || !tryTo([&] {
            isWritten = accounts::setReferences(COA, listed, typed);
            if (!isWritten) accounts::tellWhyNotSet(COA, listed);
        }))
        return false;
    reload();
    return isWritten;
}

bool FILE_QUICK_ENTRY_WP_REFS::mayLeave() {
    if (!isChanged()) return true;
    if (core::asking().agree("SAVE?", "Save change to workpaper reference number?")) return save();
    showValues();
    return true;
}

void FILE_QUICK_ENTRY_WP_REFS::keyPressEvent(QKeyEvent* event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (event->key() == Qt::Key_Escape && isChanged())
        showValues();
    else if (!isEnter || focusWidget() != txtWPRef)
        OneAccountScreen::keyPressEvent(event);
    else if (save())
        move(Move::Next);
}

}  // namespace classification
