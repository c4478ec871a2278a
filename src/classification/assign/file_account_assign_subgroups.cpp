#include "classification/assign/file_account_assign_subgroups.h"

#include "classes/controls/going_back.h"
#include "classes/fields.h"
#include "classification/assign/account_filter.h"

namespace classification {

using namespace classes;
using core::asking;

FILE_ACCOUNT_ASSIGN_SUBGROUPS::FILE_ACCOUNT_ASSIGN_SUBGROUPS()
    : CodeScreen("FILE_ACCOUNT_ASSIGN_SUBGROUPS", "Assign Sub-Groups Codes",
                 {{"CODE", "SubGroup Code"}}),
      cboGroups(new GroupList),
      cboPrimaryGroup(new a_combobox("cboPrimaryGroup")) {
    txtCode->setObjectName("txtSubGroup");
    cboPrimaryGroup->setMinimumContentsLength(accounts::CodeLength);
    auto* choices = new Fields;
    choices->add("Account &Group", cboGroups);
    choices->nextColumn();
    choices->add("&Primary Group Codes", cboPrimaryGroup);
    choices->addStretch();
    place({.above = choices,
           .explanation = "Accounts in the grid that are MARKED to assign, will be assigned to the "
                          "SUBGROUP you entered or selected below the grid.",
           .rangeNote = RangeByClicks,
           .choice = makeCodeLine("Sub-Group Code"),
           .cmdRemove = cmdRemove});

    // Going back, the accounts are still there, with their marks.
    cboGroups->changed = [this] {
        if (!isGoingBack()) update_primary_group(), hasPrimaryCode();
    };
    cboPrimaryGroup->changed = [this] {
        if (!isGoingBack()) update_grid(primaryCode());
    };
    update_primary_group();
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::shown() {
    cboGroups->setFocus();
    hasPrimaryCode();
}

bool FILE_ACCOUNT_ASSIGN_SUBGROUPS::hasPrimaryCode() {
    if (!primaryCode().isEmpty()) return true;
    asking().tell("NO GROUPS CODES FOR THIS GROUP!",
                  "There are no Group Codes assigned to the group " +
                      cboGroups->currentText().trimmed() + "!",
                  core::Icon::Stop);
    return false;
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::update_primary_group(const QString& chosen) {
    const QStringList codes = primaryGroups(COA, set());
    const int row = std::max(0, int(codes.indexOf(chosen)));
    update_grid(codes.value(row));  // the old codes stay while it can't be read
    cboPrimaryGroup->clear();
    cboPrimaryGroup->addItems(codes);
    cboPrimaryGroup->setCurrentIndex(row);
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::update_grid(const QString& primaryCode) {
    refill(accounts::subGroupOf(set()), accounts::carries(COA, set(), {primaryCode}));
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::lookUpCode() {
    const QString picked =
        pick("Sub-Groups for " + primaryCode(), codes.subCodes(set(), primaryCode()),
             {"SCODE", "Sub-Group Code", accounts::CodeLength});
    if (!picked.isEmpty()) txtCode->setText(picked);
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::tellNothingTyped() {
    asking().tell("NO SUB-GROUP CODE ENTERED", "You did NOT enter a sub-group code!");
}

bool FILE_ACCOUNT_ASSIGN_SUBGROUPS::writeSubGroup(const QString& SCODE) {
    bool hasAnyLeft = false;
    const auto write = [&](const std::vector<accounts::ListedAccount>& marked) {
        hasAnyLeft = false;
        const std::vector<bool> isWritten =
            codes.assignSubGroup(set(), marked, {primaryCode(), SCODE});
        for (std::size_t i = 0; i < marked.size(); ++i)
            hasAnyLeft |= !isWritten[i] && marked[i].in(COA);
        return isWritten;
    };
    if (!apply({"CODE", accounts::subGroupOf(set()), SCODE}, write)) return false;
    if (!hasAnyLeft) return true;
    // Its sub-groups are not theirs.
    asking().tell(
        "ACCOUNTS NOT CHANGED!",
        "Another user has renamed this group code, or given another one to accounts that "
        "you marked.\n\nThose accounts were NOT changed.  The accounts will now be shown as "
        "they are.");
    update_primary_group(primaryCode());
    return true;
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::assign() {
    if (txtCode->isEmpty())
        return asking().tell("NO SUB-GROUP SELECTED!",
                             "You did not select a SUB-GROUP to assign accounts to!");
    if (!hasMarks(noAccountsTo(),
                  "No accounts in the grid have been marked to assign to the selected SUB-GROUP!"))
        return;
    if (writeSubGroup(txtCode->text())) clearIfWanted();
}

void FILE_ACCOUNT_ASSIGN_SUBGROUPS::remove() {
    if (hasMarks(noAccountsTo("remove the group code from"), NoneMarkedForGroup)) writeSubGroup({});
}

}  // namespace classification
