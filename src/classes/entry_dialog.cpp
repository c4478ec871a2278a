#include "classes/entry_dialog.h"

#include <QKeyEvent>

#include "core/asking.h"

namespace classes {

bool agreesToLoseChanges() {
    return core::asking().agree(
        "EXIT AND LOSE CHANGES?",
        "You are in the process of adding or editing data and there is data that has "
        "not been saved!\n\nDo you wish to EXIT this form and LOSE your data?");
}

bool EntryDialog::isTyped() const { return begun_ && entries() != *begun_; }

void EntryDialog::QueryUnload() {
    if (!isTyped() || agreesToLoseChanges()) release();
}

void EntryDialog::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_Escape ? giveUp() : a_form::keyPressEvent(event);
}

void EntryDialog::showEvent(QShowEvent* event) {
    if (!begun_) begun_ = entries();
    a_form::showEvent(event);
}

std::vector<tables::Value> EntryDialog::entries() const {
    std::vector<tables::Value> entries;
    for (const QWidget* control : findChildren<QWidget*>())
        if (const auto* input = dynamic_cast<const Input*>(control))
            entries.push_back(input->entry());
    return entries;
}

}  // namespace classes
