#include "clientfiles/information/profile_edit.h"

#include "classes/storable_texts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/ledger/account_numbers.h"
#include "core/ledger/repost.h"

namespace clientfiles {

using tables::Record;
using tables::TableError;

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

std::optional<Record> ProfileEdit::write(core::Against others) const {
    bool isOvertaken = false;
    const auto put = [&](tables::Unit& unit) {
        const Record now = unit.record(COPRO, stored_.number());
        isOvertaken = others == core::Against::Check &&
                      std::ranges::any_of(bindings_, [&](const Binding& binding) {
                          return binding.isChanged() && !sameValue(stored_, now, *binding.field);
                      });
        if (isOvertaken) return;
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
    if (isOvertaken) return {};
    Record written = stored_;
    for (const Binding& binding : bindings_)
        if (binding.isChanged()) written.set(*binding.field, binding.input->entry());
    return tables::appended(COPRO, stored_.number(), written);
}

}  // namespace clientfiles
