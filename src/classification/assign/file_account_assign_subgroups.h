// Gives a sub-group code to marked accounts of one group code, or takes theirs away. The group codes that
// it offers are those that accounts carry, registered or not.
#pragma once

#include "classes/controls/group_list.h"
#include "classification/assign/code_screen.h"

namespace classification {

class FILE_ACCOUNT_ASSIGN_SUBGROUPS : public CodeScreen {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ASSIGN_SUBGROUPS();

   private:
    void shown() override;
    int set() const override { return cboGroups->id(); }
    QString primaryCode() const { return cboPrimaryGroup->currentText(); }
    bool hasPrimaryCode();                                  // says so when there is none
    void update_primary_group(const QString& chosen = {});  // the first one, if that is gone
    void update_grid(const QString& primaryCode);

    void lookUpCode() override;
    bool mayAddCode() override { return hasPrimaryCode(); }
    accounts::GroupCode typedCode() const override { return {primaryCode(), txtCode->text()}; }
    void tellNothingTyped() override;
    void assign() override;
    void remove() override;
    bool writeSubGroup(const QString& SCODE);  // false: the person goes back to his marks

    classes::GroupList* const cboGroups;
    classes::a_combobox* const cboPrimaryGroup;
};

}  // namespace classification
