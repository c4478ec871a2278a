// The client's catalogue of group codes, one set at a time. The sub-group codes of the current one are
// added, edited and deleted in a second cycle on the details page. What is renamed or deleted here is so
// in the accounts as well.
#pragma once

#include "accounts/group_codes.h"
#include "classes/controls/group_list.h"
#include "classes/entry_screen.h"
#include "classes/lists/rows_grid.h"

namespace classification {

class FILE_GROUPS_ADD_EDIT : public classes::EntryScreen {
    Q_OBJECT

   public:
    // Opens on the details of the first code of set 1 that begins like this.
    explicit FILE_GROUPS_ADD_EDIT(const QString& lcDefaultValue = {});

   private:
    void addSetChoice();
    void addDetails();
    int set() const { return cboGroups->id(); }
    QString currentCode() const;
    void filter();
    void refreshed() override;
    void keyPressEvent(QKeyEvent* event) override;
    bool isTyped() const override;

    // Group codes.
    void begun() override;
    bool verify_data() override;
    tables::RecordNumber writeRecord() override;
    bool confirmDelete() override { return confirmRemoval({currentCode()}); }
    bool erase() override { return remove({currentCode()}); }
    void doubleClicked() override { press(Edit); }
    void print() override;

    // Both.
    bool isWritten(accounts::GroupCodes::Outcome outcome, classes::a_textbox& box);
    bool confirmRemoval(const accounts::GroupCode& code);
    // That its accounts, which it remembers, lose it.
    bool agreesToClear(const accounts::GroupCode& code, const QString& why = {});
    bool remove(const accounts::GroupCode& code);

    // Sub-group codes.
    QString currentSubCode() const;
    bool hasSubCode();
    void sg_filter(const QString& SCODE, int row = 0);  // stands on that one, else on that row
    void pressForSubGroup(Status wanted);
    void setSubStatus(Status status);
    void saveSubGroup();
    void deleteSubGroup();

    accounts::GroupCodes codes_;
    accounts::GroupCodes::Accounts agreed_;
    QString prev_code;
    classes::GroupList* const cboGroups;
    classes::a_textbox *const txtGroup, *const txtCode, *const txtSCode;
    classes::RowsGrid* const grdSubGroups;
};

}  // namespace classification
