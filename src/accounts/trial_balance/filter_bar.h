// The controls of the Visual Trial Balance's filter: what it goes by, the value in the control that fits,
// and the two boxes to tick. Tab passes over them; their access keys lead there.
#pragma once

#include "accounts/trial_balance/grid_filter.h"
#include "classes/controls.h"
#include "classes/controls/group_list.h"

namespace accounts {

// `changed`: other accounts may pass now.
class FilterBar : public classes::a_container {
    Q_OBJECT

   public:
    explicit FilterBar(const QString& stem);

    std::optional<GridFilter> filter() const;  // nothing while it is off
    bool isToBeSaved() const { return chkSave->isChecked(); }
    void restore(const GridFilter& filter, bool isToBeSaved);  // on

   private:
    void showKind();
    QWidget* valueControl() const;

    const QString stem_;
    classes::a_combobox* const cboField;
    classes::a_label* const lblFilterFor;
    classes::a_textbox* const txtFilterValue;
    classes::AccountTypeList* const cboACType;
    classes::a_combobox* const cboGroup;
    classes::a_checkbox *const chkFilter, *const chkSave;
};

}  // namespace accounts
