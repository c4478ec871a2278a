#include "clientfiles/information/profile_edit.h"

#include "classes/contested_entry.h"
#include "classes/storable_texts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/ledger/account_numbers.h"
#include "core/ledger/repost.h"

namespace clientfiles {

using tables::Record;
using tables::TableError;

namespace {

// One of them would not fit the other user's other one.
QByteArray together(const QByteArray& field) {
    if (field == "ACPIC") return "ACLEN";
    if (field == "DEPTSTART") return "DEPTLEN";
    if (field == "DEFBOOK") return "NO_BOOKS";
    return field.startsWith("BT") && field.endsWith('D') ? field.chopped(1) : field;
}

}  // namespace

ProfileEdit::ProfileEdit(const QString& stem)
    : stem_(stem), COPRO(openMember(stem, core::Member::COPRO)), stored_(core::profileOf(stem)) {}

void ProfileEdit::bind(const QByteArray& name, classes::Input& input, QWidget& widget,
                       const tables::Value& ifNone) {
    const tables::Field& field = COPRO.field(name);
    const tables::Value value = stored_.readableValue(field);
    input.setEntry(!tables::isMissing(ifNone) && tables::integerOf(value) == 0 ? ifNone : value);
    bindings_.push_back({&field, &input, &widget, input.entry()});
}

bool ProfileEdit::isChanged(const QByteArray& field) const {
    return std::ranges::any_of(bindings_, [&](const Binding& binding) {
        return binding.field->name == field && binding.isChanged();
    });
}

ProfileEdit::Misfit ProfileEdit::misfit() const {
    Record trial = COPRO.newRecord();
    for (const Binding& binding : bindings_) {
        try {
            if (binding.isChanged()) trial.set(*binding.field, binding.input->entry());
        } catch (const TableError& error) {
            return {binding.widget, classes::whyRefused(binding.input->entry(), error.detail)};
        }
    }
    return {};
}

QByteArrayList ProfileEdit::contestedIn(const Record& now) const {
    Record typed = seen_;
    for (const Binding& binding : bindings_)
        if (binding.isChanged()) typed.set(*binding.field, binding.input->entry());
    return core::contestedFields(seen_, typed, now, together);
}

std::optional<Record> ProfileEdit::overtakenBy() const {
    std::optional<Record> theirs;
    const auto put = [&](tables::Unit& unit) {
        theirs.reset();
        const Record now = unit.record(COPRO, stored_.number());
        if (!contestedIn(now).empty()) {
            theirs = now;
            return;
        }
        for (const Binding& binding : bindings_) {
            if (!binding.isChanged()) continue;
            const tables::Value value = binding.input->entry();
            if (binding.field->name == "NO_BOOKS")
                core::postToNewBooks(unit, stem_, int(tables::integerOf(value)));
            if (binding.field->name == "ACPIC") core::nameAsInChart(unit, stem_);
            unit.put(COPRO, stored_.number(), *binding.field, value);
        }
    };
    // To look at the profile needs no right to write.
    if (isChanged() && tables::Unit::run(COPRO, put) != tables::Written::Done)
        throw TableError(tables::Trouble::InUse, COPRO.path(),
                         "Another user is changing this file.");
    return theirs;
}

bool ProfileEdit::settle(const Record& now) {
    const QByteArrayList fields = contestedIn(now);
    std::vector<Binding*> contested;
    std::vector<core::Contested> told;
    for (Binding& binding : bindings_) {
        if (!fields.contains(binding.field->name)) continue;
        contested.push_back(&binding);
        told.push_back(classes::contestedEntry(*binding.input, *binding.widget,
                                               now.readableValue(*binding.field),
                                               binding.input->entry()));
    }
    const auto keep =
        core::askWhichToKeep("CLIENT INFORMATION CHANGED!", "client information", told);
    if (!keep) return false;
    seen_ = now;
    if (*keep == core::Keep::Typed) return true;
    for (Binding* binding : contested) {
        binding->input->setEntry(now.readableValue(*binding->field));
        binding->given = binding->input->entry();
    }
    return true;
}

std::optional<Record> ProfileEdit::write() {
    while (const std::optional<Record> theirs = overtakenBy())
        if (!settle(*theirs)) return {};
    Record written = seen_;
    for (const Binding& binding : bindings_)
        if (binding.isChanged()) written.set(*binding.field, binding.input->entry());
    return tables::appended(COPRO, stored_.number(), written);
}

}  // namespace clientfiles
