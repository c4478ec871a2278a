#include "classification/assign/file_account_assign_types.h"

#include "classes/controls/filtering.h"
#include "classes/controls/going_back.h"
#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "classification/assign/account_filter.h"

namespace classification {

using namespace classes;

namespace {

const QString FilterIsOff = "&Filter accounts in grid based on keyword entered?";
const QString FilterIsOn = "&Uncheck to view all accounts in grid.";

}  // namespace

FILE_ACCOUNT_ASSIGN_TYPES::FILE_ACCOUNT_ASSIGN_TYPES()
    : AssignScreen("FILE_ACCOUNT_ASSIGN_TYPES", "Assign Account Types",
                   {{"ACTYPE", "Account Type  (currently assigned)"}}),
      txtKeyword(new a_textbox("txtKeyword", 35)),
      chkFilter(new a_checkbox("chkFilter", FilterIsOff)),
      cboACType(new AccountTypeList) {
    txtKeyword->setCapitals();
    cboACType->setCurrentIndex(-1);
    chkFilter->changed = [this] {
        if (!chkFilter->isChecked() || !txtKeyword->isEmpty()) return update_grid();
        core::asking().tell("KEYWORD NOT ENTERED!", "A keyword was not entered!", core::Icon::Stop);
        chkFilter->setChecked(false);
        txtKeyword->setFocus();
    };
    followFilter(*chkFilter, {txtKeyword}, [this] { update_grid(); });

    auto* keyword = new Fields;
    keyword->add("&Keyword", {txtKeyword, chkFilter});
    keyword->add(
        makeHint("[  Filter accounts in grid based on keyword included in account name.  ]"));
    auto* type = new QHBoxLayout;
    type->addWidget(new a_label_right_justified("Account &Type to Assign", cboACType));
    type->addWidget(cboACType);
    place({.above = keyword, .choice = type});
    update_grid();
}

void FILE_ACCOUNT_ASSIGN_TYPES::update_grid() {
    const bool isOn = chkFilter->isChecked();
    chkFilter->setText(isOn ? FilterIsOn : FilterIsOff);
    if (isGoingBack()) return;  // the accounts are still there, with their marks
    refill("G1", isOn ? hasKeyword(COA, txtKeyword->text()) : tables::Filter());
}

void FILE_ACCOUNT_ASSIGN_TYPES::assign() {
    const std::optional<core::AccountType> type = cboACType->type();
    if (!type) {
        core::asking().tell("NO ACCOUNT TYPE SELECTED!",
                            "You did not select an Account Type to assign!");
        return cboACType->setFocus();
    }
    if (!hasMarks(
            noAccountsTo(),
            "No accounts in the grid have been marked to assign to the selected account type!"))
        return;
    if (apply({"ACTYPE", "ACTYPE", type->ACTYPE},
              [&](const auto& marked) { return accounts::assignType(COA, marked, *type); }))
        clearIfWanted();
}

}  // namespace classification
