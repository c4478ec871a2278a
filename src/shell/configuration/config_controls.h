// Controls that show fields of the pending configuration. What a person has made of them goes there when it
// is taken; a field whose control he has left alone keeps its value, also one that the control can't show.
#pragma once

#include <QComboBox>
#include <list>

#include "classes/controls/input.h"
#include "core/configuration/pending_configuration.h"

namespace shell {

class ConfigControls {
   public:
    explicit ConfigControls(core::PendingConfiguration& pending) : pending(pending) {}

    core::PendingConfiguration& pending;

    // The control gets the field's value at once. A list that has no row for it shows `otherwise`.
    template <class Control>
    Control* edits(const QByteArray& field, Control* control, const tables::Value& otherwise = {}) {
        bind({field, control, control, otherwise});
        return control;
    }

    void show();  // after the pending configuration has changed
    void take();

    // The first control that holds what its field can't, and why; no control when all fit.
    struct Misfit {
        QWidget* control = nullptr;
        QString why = {};
    };
    Misfit misfit() const;

   private:
    struct Binding {
        QByteArray field;
        classes::Input* input;
        QWidget* widget;
        tables::Value otherwise;
        tables::Value shown = {};
        bool isChosen = false;  // from a list: then the row that was shown counts, too

        bool isChanged() const { return isChosen || input->entry() != shown; }
    };
    void bind(const Binding& binding);
    void show(Binding& binding) const;

    std::list<Binding> bindings_;  // they stay where they are
};

}  // namespace shell
