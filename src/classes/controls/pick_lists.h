// Drop-down lists whose rows are fixed, or come from the selected client as he is when the screen
// opens.
#pragma once

#include "classes/controls/a_combobox.h"

namespace classes {

// By their codes.
struct a_entity_type : a_combobox {
    explicit a_entity_type(const char* name);
};
struct a_cashflow : a_combobox {  // of an account
    explicit a_cashflow(const char* name);
};
struct a_ptf_types : a_combobox {  // of files that reports are written to
    explicit a_ptf_types(const char* name);
    QString extension() const { return currentText().toLower(); }
    QString withoutExtension(const QString& name) const;  // that of one of these types
};

// By their numbers; the first one is chosen.
struct a_assetlist_sort : a_combobox {
    explicit a_assetlist_sort(const char* name);
};
struct a_assetlist_searchby : a_combobox {
    explicit a_assetlist_searchby(const char* name);
};
struct a_books : a_combobox {
    explicit a_books(const char* name);
};
struct a_period : a_combobox {  // 1 is this year, n + 1 the prior year n
    explicit a_period(const char* name);
};

// --- No screen calls these; they belong to the system and stay.

struct a_states : a_combobox {
    explicit a_states(const char* name);
};
struct a_filelist_sort : a_combobox {
    explicit a_filelist_sort(const char* name);
};
struct a_detail_summary : a_combobox {
    explicit a_detail_summary(const char* name);
};

}  // namespace classes
