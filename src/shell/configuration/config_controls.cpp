#include "shell/configuration/config_controls.h"

namespace shell {

void ConfigControls::bind(const Binding& binding) {
    Binding& bound = bindings_.emplace_back(binding);
    if (auto* list = qobject_cast<QComboBox*>(bound.widget))
        QObject::connect(list, &QComboBox::activated, list, [&bound] { bound.isChosen = true; });
    show(bound);
}

void ConfigControls::show(Binding& binding) const {
    binding.input->setEntry(pending.value(binding.field));
    if (tables::isMissing(binding.input->entry())) binding.input->setEntry(binding.otherwise);
    binding.shown = binding.input->entry();
    binding.isChosen = false;
}

void ConfigControls::show() {
    for (Binding& binding : bindings_)
        show(binding);
}

void ConfigControls::take() {
    for (Binding& binding : bindings_) {
        if (!binding.isChanged()) continue;
        pending.set(binding.field, binding.shown = binding.input->entry());
        binding.isChosen = false;
    }
}

ConfigControls::Misfit ConfigControls::misfit() const {
    for (const Binding& binding : bindings_) {
        const tables::Value value =
            binding.isChanged() ? binding.input->entry() : pending.value(binding.field);
        if (tables::isMissing(value))
            continue;  // an older table that may only be read lacks fields
        if (const QString why = pending.whyRefused(binding.field, value); !why.isEmpty())
            return {binding.widget, why};
    }
    return {};
}

}  // namespace shell
