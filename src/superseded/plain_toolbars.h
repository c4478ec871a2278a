// The older screens' toolbars have pictures alone, whatever the user has chosen for the others.
#pragma once

#include <QScopedValueRollback>

#include "core/configuration/settings.h"

namespace superseded {

// It holds for the toolbars that are made while one lives.
struct PlainToolbars : QScopedValueRollback<bool> {
    PlainToolbars() : QScopedValueRollback(core::settings().glWToolbar, false) {}
};

}  // namespace superseded
