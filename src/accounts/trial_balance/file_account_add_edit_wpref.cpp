#include "accounts/trial_balance/file_account_add_edit_wpref.h"

#include "accounts/behind_account.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "classes/storable_texts.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;

FILE_ACCOUNT_ADD_EDIT_WPREF::FILE_ACCOUNT_ADD_EDIT_WPREF(const tables::Table& COA,
                                                         const ListedAccount& account)
    : EntryDialog("FILE_ACCOUNT_ADD_EDIT_WPREF", "Edit W/P References"),
      COA(COA),
      account_(account) {
    const core::SelectedClient& client = core::selectedClient();
    const std::optional<tables::Record> stored = account.in(COA);
    auto* lines = new QGridLayout;
    lines->setHorizontalSpacing(look::Gap);
    lines->setVerticalSpacing(look::LineGap);
    lines->addWidget(new a_label("Current WP Ref #'s"), 0, 1);
    lines->addWidget(new a_label("Change to WP Ref #'s"), 0, 2);
    for (int book = 1; book <= (stored ? client.gnNO_BOOKS : client.gcBTD.count); ++book) {
        const tables::Field& field = COA.field(referenceOf(book));
        const auto addBox = [&](const QByteArray& name, int column) {
            auto* box = new a_textbox((name + QByteArray::number(book)).constData(), field.width,
                                      a_textbox::OneValue);
            box->setText(stored ? stored->text(field) : QString());
            lines->addWidget(box, book, column);
            return box;
        };
        const QString caption =
            stored ? client.gcBTD[book].trimmed() : QString("Book %1").arg(book);
        lines->addWidget(new a_label_right_justified(caption), book, 0);
        current_ += addBox("txtCurrent", 1);
        current_.back()->setReadOnly(true);
        changed_ += addBox("txtWPRef", 2);
    }

    auto* cmdSave = makeButton("cmdSave", "&Save", [this] { tryTo([this] { save(); }); });
    auto* parts = new QVBoxLayout(this);
    if (stored) {
        auto* lblAccount = new a_label(numberAndName(*stored), "lblAccount");
        lblAccount->setFont(look::bold(lblAccount->font()));
        parts->addWidget(lblAccount);
    }
    parts->addLayout(lines);
    parts->addLayout(dialogButtons({cmdSave}));
}

TypedReferences FILE_ACCOUNT_ADD_EDIT_WPREF::typed() const {
    TypedReferences references;
    for (int i = 0; i < changed_.size(); ++i)
        if (!tables::sameText(changed_[i]->text(), current_[i]->text()))
            references[i + 1] = {current_[i]->text(), changed_[i]->text()};
    return references;
}

void FILE_ACCOUNT_ADD_EDIT_WPREF::save() {
    if (!canBeStored(changed_)) return;
    const TypedReferences references = typed();
    if (setReferences(COA, account_, references)) return release();
    tellWhyNotSet(COA, account_);
    const std::optional<tables::Record> stored = account_.in(COA);
    stored ? showStored(*stored, references) : release();
}

// What was typed stays where no colleague's reference takes its place.
void FILE_ACCOUNT_ADD_EDIT_WPREF::showStored(const tables::Record& account,
                                             const TypedReferences& references) {
    for (int i = changed_.size() - 1; i >= 0; --i) {
        const QString stored = account.text(COA.field(referenceOf(i + 1)));
        const auto typed = references.find(i + 1);
        const bool isTyped = typed != references.end();
        current_[i]->setText(stored);
        if (isTyped && !typed->second.isOvertaken(stored)) continue;
        changed_[i]->setText(stored);
        if (isTyped) changed_[i]->setFocus();
    }
}

}  // namespace accounts
