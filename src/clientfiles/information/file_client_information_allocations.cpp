#include "clientfiles/information/file_client_information_allocations.h"

#include "classes/fields.h"
#include "core/accounts.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "lookups/accounts.h"
#include "lookups/lookups.h"
#include "tables/query.h"

namespace clientfiles {

using namespace classes;

FILE_CLIENT_INFORMATION_ALLOCATIONS::FILE_CLIENT_INFORMATION_ALLOCATIONS(
    const tables::Table& COA, const Allocation& allocation, Write write)
    : EntryDialog("FILE_CLIENT_INFORMATION_ALLOCATIONS", "Add/Edit Closing P&L Accounts"),
      accounts_(COA),
      write_(std::move(write)),
      before_(allocation.lcACNO),
      txtACNO(new a_textbox("txtACNO", 20, a_textbox::OneValue)),
      txtACNA(new a_textbox("txtACNA", 40)),
      cmdLookup(new a_lookup_button("cmdLookup")),
      txtPct(new a_numberbox("txtPct", a_numberbox::Percent)) {
    txtACNO->setText(allocation.lcACNO);
    txtACNO->setReadOnly(true);
    txtACNA->setText(allocation.lcACNA);
    txtACNA->setReadOnly(true);
    txtPct->setNumber(allocation.lnPct);
    auto* cmdSave = new a_commandbutton("cmdSave", "&Save");

    auto* fields = new Fields;
    fields->add("Account Number", {txtACNO, cmdLookup});
    fields->add("Account Name", txtACNA);
    fields->add("&Percent", txtPct);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(dialogButtons({cmdSave}));

    connect(cmdLookup, &QPushButton::clicked, this, [this] { lookUp(); });
    connect(cmdSave, &QPushButton::clicked, this, [this] { save(); });
}

void FILE_CLIENT_INFORMATION_ALLOCATIONS::shown() {
    if (txtACNO->isEmpty()) {
        const Hidden notYet(*this);
        lookUp();
    }
    txtACNO->isEmpty() ? cmdLookup->setFocus() : txtPct->setFocus();
}

void FILE_CLIENT_INFORMATION_ALLOCATIONS::lookUp() {
    const lookups::Choice choice = lookups::LOOKUP_TWO_FIELDS(
        lookups::AccountsLookup, tables::select(accounts_, {"ACNO, ACNA, PK"}),
        {"ACNO", "Account Number", core::selectedClient().gnACLEN}, {"ACNA", "Account Name", 40},
        txtACNO->text());
    if (!choice) return;
    txtACNO->setText(choice.lcNewValue1);
    txtACNA->setText(choice.lcNewValue2);
    txtPct->setFocus();
}

void FILE_CLIENT_INFORMATION_ALLOCATIONS::save() {
    const auto refuse = [](const char* title, const char* text, QWidget* control) {
        core::asking().tell(title, text);
        control->setFocus();
    };
    if (txtACNO->isEmpty())
        return refuse("INVALID ACCOUNT", "An account must be selected!", cmdLookup);
    if (txtPct->number() <= tables::Decimal())
        return refuse("INVALID PERCENT", "The percent must be greater than zero!", txtPct);
    if (txtPct->number() > Allocations::Whole)
        return refuse("INVALID PERCENT", "The percent cannot be greater than 100!", txtPct);
    // One that was missing before stays, and its percentage can be changed.
    bool isGone = false;
    const auto write = [&] {
        isGone = txtACNO->text() != before_ && !core::findAccount(accounts_, txtACNO->text());
        if (!isGone) write_({txtACNO->text(), txtACNA->text(), txtPct->number()});
    };
    llSave = tryTo(write) && !isGone;
    if (isGone)
        return refuse("ACCOUNT NOT FOUND!",
                      "Another user has deleted this account!  Select another one.", cmdLookup);
    if (llSave) release();
}

}  // namespace clientfiles
