#pragma once

#include "classes/controls/a_combobox.h"
#include "core/client/selected_client.h"

namespace reports {

// The selected client's ten groups, by their numbers.
struct GroupList : classes::a_combobox {
    explicit GroupList(int chosen = 1) : a_combobox("cboGroups") {
        for (const QString& label : core::selectedClient().gcGPrompt)
            add(label, count() + 1);
        setCurrentIndex(std::max(0, findData(chosen)));
    }
};

}  // namespace reports
