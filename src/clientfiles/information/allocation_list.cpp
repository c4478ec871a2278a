#include "clientfiles/information/allocation_list.h"

#include "classes/fields.h"
#include "clientfiles/information/file_client_information_allocations.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/trouble.h"
#include "printing/report_run.h"

namespace clientfiles {

using namespace classes;
using core::asking;

AllocationList::AllocationList(Allocations allocations, const char* order)
    : a_container("cntAllocations"),
      cmdAdd(new a_commandbutton("cmdAdd", "&Add")),
      allocations_(std::move(allocations)),
      order_(order),
      ALLOCATIONS(allocations_.rows()),
      grdAllocations(new a_grid("grdAllocations")),
      txtTotal(new a_numberbox("txtTotal", a_numberbox::Percent)) {
    shown_ = new ShownRows(
        ALLOCATIONS, {{"ACNO", "Account No."}, {"ACNA", "Account Name"}, {"PCT", "Percent"}}, this);
    grdAllocations->setModel(shown_);
    grdAllocations->setGrowingColumn(1);
    txtTotal->setReadOnly(true);
    auto* cmdEdit = new a_commandbutton("cmdEdit", "&Edit");
    auto* cmdDelete = new a_commandbutton("cmdDelete", "&Delete");
    auto* cmdPrint = new a_commandbutton("cmdPrintAllocations", "&Print");

    auto* below = new QHBoxLayout;
    for (a_commandbutton* button : {cmdAdd, cmdEdit, cmdDelete, cmdPrint})
        below->addWidget(button);
    below->addStretch();
    below->addWidget(new a_label_right_justified("Total Percent"));
    below->addWidget(txtTotal);
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins({});
    lines->addWidget(new a_label("Enter accounts to close P&L to."));
    lines->addWidget(grdAllocations, 1);
    lines->addLayout(below);

    connect(cmdAdd, &QPushButton::clicked, this, [this] { tryTo([this] { add(); }); });
    connect(cmdEdit, &QPushButton::clicked, this, [this] { tryTo([this] { edit(); }); });
    connect(cmdDelete, &QPushButton::clicked, this, [this] { tryTo([this] { remove(); }); });
    connect(cmdPrint, &QPushButton::clicked, this, [this] { tryTo([this] { print(); }); });
    upd_allocations();
}

void AllocationList::upd_allocations(const Allocation& current) {
    ALLOCATIONS = allocations_.rows();
    ALLOCATIONS.sort(order_);
    shown_->refresh();
    grdAllocations->goToRow(ALLOCATIONS.isEmpty() ? -1 : rowOf(current));
    grdAllocations->viewport()->update();
    txtTotal->setNumber(Allocations::total(ALLOCATIONS));
}

bool AllocationList::isEmptyOrWhole() const {
    return ALLOCATIONS.isEmpty() || Allocations::total(ALLOCATIONS) == Allocations::Whole;
}

bool AllocationList::hasRows(const char* otherwise) const {
    if (ALLOCATIONS.isEmpty()) asking().tell("FILE IS EMPTY!", otherwise, core::Icon::Stop);
    return !ALLOCATIONS.isEmpty();
}

Allocation AllocationList::current() const {
    const auto& row = ALLOCATIONS[std::size_t(std::max(0, grdAllocations->currentRow()))];
    return {row.text("ACNO"), row.text("ACNA"), row.number("PCT")};
}

void AllocationList::add() {
    change({{}, {}, Allocations::rest(ALLOCATIONS)},
           [this](const Allocation& typed) { return allocations_.add(typed); });
}

void AllocationList::change(const Allocation& begins, const Write& write) {
    bool isWritten = false;
    Allocation saved;
    FILE_CLIENT_INFORMATION_ALLOCATIONS dialog(allocations_.accounts(), begins,
                                               [&](const Allocation& typed) {
                                                   saved = typed;
                                                   isWritten = write(typed);
                                               });
    dialog.run();
    if (dialog.llSave) showAfter(isWritten, isWritten ? saved : begins);
}

int AllocationList::rowOf(const Allocation& allocation) const {
    for (std::size_t row = 0; row < ALLOCATIONS.size(); ++row)
        if (tables::sameText(ALLOCATIONS[row].text("ACNO"), allocation.lcACNO) &&
            ALLOCATIONS[row].number("PCT") == allocation.lnPct)
            return int(row);
    return 0;
}

void AllocationList::showAfter(bool isWritten, const Allocation& current) {
    if (!isWritten)
        asking().tell(
            "RECORD CHANGED!",
            "Another user has changed the closing accounts since they were listed here.  Your "
            "change has NOT been saved; the list will now show them as they are.");
    const core::HasBeenDone done(isWritten ? "Your change HAS been saved" : "");
    tryTo([&] { upd_allocations(current); });
}

void AllocationList::edit() {
    if (!hasRows("There are no P&L account allocations to edit!")) return;
    const Allocation before = current();
    change(before, [&](const Allocation& typed) { return allocations_.change(before, typed); });
}

void AllocationList::remove() {
    if (!hasRows("There are no accounts to delete!")) return;
    const Allocation listed = current();
    if (!asking().agree("DELETE?", "Are you sure you want to delete the selected account?\n\n" +
                                       listed.lcACNO.trimmed() + " - " + listed.lcACNA.trimmed() +
                                       "  " + listed.lnPct.toString() + " %") ||
        !asking().agree("CONFIRM DELETION?", "CONFIRM: delete the account?"))
        return;
    showAfter(allocations_.remove(listed), {});
}

void AllocationList::print() {
    if (!hasRows("There are no closing P&L accounts to print!") ||
        !asking().agree("CONTINUE PRINTING CLOSING P&L ACCOUNTS LISTING?",
                        "The Closing P&L Accounts Listing will be printed to your default "
                        "printer!\n\nOK to continue printing the Closing P&L Accounts Listing?",
                        core::Button::No))
        return;
    const core::SelectedClient& client = core::selectedClient();
    printing::ReportRun run(printing::Output::Printer, "_Closing_Accounts");
    run.setHeadings("Closing P&L Accounts Listing");
    run.values.set("lcRT_COMPANY", client.gcCompany + "     " + core::SayDate(client.gdYr_End, 3));
    run.values.set("lnTotalPct", Allocations::total(ALLOCATIONS));
    run.REPORT_FORM("CLIENTINFO_ALLOCATIONS", ALLOCATIONS);
    run.finish();
}

}  // namespace clientfiles
