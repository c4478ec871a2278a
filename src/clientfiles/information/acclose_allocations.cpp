#include "clientfiles/information/acclose_allocations.h"

#include "classes/fields.h"
#include "clientfiles/information/allocation_list.h"
#include "core/asking.h"
#include "core/client/selected_client.h"

namespace clientfiles {

using namespace classes;

ACCLOSE_ALLOCATIONS::ACCLOSE_ALLOCATIONS()
    : a_form("ACCLOSE_ALLOCATIONS", "Closing P&L Account Allocations") {
    list_ = new AllocationList(Allocations(core::selectedClient().gcFileSelected), "PCT DESC");
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, &a_form::release);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(list_);
    lines->addWidget(new a_line);
    lines->addLayout(new Buttons({cmdOK}));
}

void ACCLOSE_ALLOCATIONS::QueryUnload() {
    if (list_->isEmptyOrWhole()) return release();
    core::asking().tell("INVALID P&L ACCOUNT ALLOCATIONS",
                        "Closing P&L account allocations must total 100% or be removed.",
                        core::Icon::Information);
    list_->cmdAdd->setFocus();
}

}  // namespace clientfiles
