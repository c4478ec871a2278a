// The controls of the Visual Trial Balance's filter: what it goes by, the value in the control that fits,
// and the two boxes to tick. Tab passes over them; their access keys lead there. Whoever has begun to choose a filter
// is led on to its value and to the box that applies it: what he types is not meant for the list below.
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

   protected:
    bool focusNextPrevChild(bool next) override;
    void keyPressEvent(QKeyEvent* event) override;

   private:
    bool leadOn(bool next);  // false: out of the bar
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
