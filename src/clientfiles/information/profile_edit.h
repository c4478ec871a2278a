// A client's profile while controls show and change it. Only the fields whose controls hold something
// else than they were given are written: what another workstation writes meanwhile into the others stays.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "classes/controls/input.h"
#include "core/trouble.h"
#include "tables/table.h"

class QWidget;

namespace clientfiles {

class ProfileEdit {
   public:
    explicit ProfileEdit(const QString& stem);

    const tables::Record& stored() const { return stored_; }  // when it was opened

    // The control gets the field's value at once; `ifNone` in the place of a 0 or a blank number.
    template <class Control>
    Control* edits(const QByteArray& field, Control* control, const tables::Value& ifNone = {}) {
        bind(field, *control, *control, ifNone);
        return control;
    }

    bool isChanged() const { return std::ranges::any_of(bindings_, &Binding::isChanged); }
    bool isChanged(const QByteArray& field) const;

    // The first control that holds what its field can't, and why; no control when all fit.
    struct Misfit {
        QWidget* control = nullptr;
        QString why = {};
    };
    Misfit misfit() const;

    // Answers the profile as it then stands on the disk. Nothing: another user has changed one of the same fields, and
    // nothing was written.
    std::optional<tables::Record> write(core::Against others) const;

   private:
    struct Binding {
        const tables::Field* field;
        classes::Input* input;
        QWidget* widget;
        tables::Value given;
        bool isChanged() const { return input->entry() != given; }
    };
    void bind(const QByteArray& field, classes::Input& input, QWidget& widget,
              const tables::Value& ifNone);

    const QString stem_;
    const tables::Table COPRO;
    const tables::Record stored_;
    std::vector<Binding> bindings_;
};

}  // namespace clientfiles
