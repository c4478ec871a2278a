#include "lookups/account_dialog.h"

#include "classes/fields.h"
#include "classes/storable_texts.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"

namespace lookups {

using namespace classes;
using core::asking;

AccountDialog::AccountDialog(const char* name, const QString& caption, const char* button,
                             const QString& buttonCaption)
    : EntryDialog(name, caption),
      COA(core::openMember(core::selectedClient().gcFileSelected, core::Member::COA)),
      txtACNO(new a_textbox("txtACNO")),
      txtACName(new a_textbox("txtACName", 40)),
      cboACType(new a_combobox("cboACType")),
      types_(core::accountTypes()) {
    allow_resize = false;
    txtACNO->setAccountNumbers();
    for (const core::AccountType& type : types_)
        cboACType->add(type.ACTYPE);

    auto* lines = new QVBoxLayout(this);
    auto* fields = new Fields;
    lines->addLayout(fields);
    fields->add("Acct No", txtACNO);
    fields->add("Acct Name", txtACName);
    fields->add("Type", cboACType);

    auto* cmdConfirm = new a_commandbutton(button, buttonCaption);
    lines->addLayout(dialogButtons({cmdConfirm}));
    connect(cmdConfirm, &QPushButton::clicked, this, [this] { tryTo([this] { confirm(); }); });
}

bool AccountDialog::isFilledIn() {
    const auto has = [](a_textbox* box, const QString& what) {
        if (!box->isEmpty()) return true;
        asking().tell(what.toUpper() + " NOT ENTERED!",
                      "You must enter a value for the " + what + "!");
        box->setFocus();
        return false;
    };
    return has(txtACNO, "account number") && has(txtACName, "account name") &&
           canBeStored({txtACNO, txtACName});
}

std::optional<core::AccountType> AccountDialog::type() const {
    const int row = cboACType->currentIndex();
    return row < 0 ? std::nullopt : std::optional(types_[std::size_t(row)]);
}

void AccountDialog::offerToReenter(const QString& title, const QString& question) {
    if (!asking().agree(title, question)) return release();
    txtACNO->setFocus();
    txtACNO->selectAll();
}

}  // namespace lookups
