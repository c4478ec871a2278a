#include "classification/assign/assign_screen.h"

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/look.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/contested.h"

namespace classification {

using namespace classes;

namespace {

std::vector<ShownRows::Column> withNumberAndMark(std::vector<ShownRows::Column> columns,
                                                 const QString& markCaption) {
    columns.insert(columns.begin(), {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}});
    columns.push_back({"SEL_AC", markCaption});
    return columns;
}

}  // namespace

const QString AssignScreen::RangeByClicks =
    "NOTE - To select a range of accounts, click the first account in the range, then press "
    "SHIFT-CLICK on the last account.";

AssignScreen::AssignScreen(const char* name, const QString& caption,
                           const std::vector<ShownRows::Column>& columns,
                           const QString& markCaption)
    : a_form(name, caption),
      stem(core::selectedClient().gcFileSelected),
      COA(core::openMember(stem, core::Member::COA)),
      grdAccounts(new MarkGrid(listed, withNumberAndMark(columns, markCaption))),
      cmdAssign(new a_commandbutton("cmdAssign", "&Assign")),
      chkClearGrid(new a_checkbox("chkClearGrid", "Clear grid after eac&h assignment?")) {
    grdAccounts->rowsInSight = 12;
    chkClearGrid->setChecked(true);
    // A write that fails ends it there: the grid stays as it is, with its marks.
    connect(cmdAssign, &QPushButton::clicked, this, [this] { tryTo([this] { assign(); }); });
}

void AssignScreen::place(const Parts& parts) {
    auto* cmdMarkAll = makeButton("cmdMarkAll", "&Mark All", [this] { markAll(true); });
    auto* cmdClearAll = makeButton("cmdClearAll", "C&lear All", [this] { markAll(false); });
    auto* cmdOK = makeButton("cmdOK", "&Done", [this] { QueryUnload(); });

    auto* marking = new QHBoxLayout;
    marking->addWidget(chkClearGrid);
    marking->addStretch();
    marking->addWidget(cmdMarkAll);
    marking->addWidget(cmdClearAll);

    auto* assigning = new QHBoxLayout;
    assigning->addLayout(parts.choice);
    assigning->addSpacing(look::Gap);
    assigning->addStretch();
    assigning->addWidget(cmdAssign);
    if (parts.cmdRemove) assigning->addWidget(parts.cmdRemove);
    assigning->addWidget(cmdOK);

    auto* lines = new QVBoxLayout(this);
    lines->addLayout(parts.above);
    lines->addWidget(new a_label(parts.explanation));
    lines->addWidget(grdAccounts, 1);
    lines->addWidget(makeHint(parts.rangeNote));
    lines->addLayout(marking);
    lines->addWidget(new a_line);
    lines->addLayout(assigning);
}

void AssignScreen::refill(const QByteArray& codeField, const tables::Filter& only) {
    listed.refill(accountsToMark(COA, codeField, only));
    grdAccounts->showAccounts();
}

void AssignScreen::markAll(bool isMarked) {
    listed.markAll(isMarked);
    grdAccounts->showAccounts();
}

core::Message AssignScreen::noAccountsTo(const QString& what) {
    return {"NO ACCOUNTS IN GRID!", "There are NO accounts in the grid to " + what + "!",
            core::Icon::Stop};
}

bool AssignScreen::hasMarks(const core::Message& ifEmpty, const QString& ifUnmarked) {
    if (listed.isAnyMarked()) return true;
    if (listed.SUBSET.isEmpty())
        core::asking().show(ifEmpty);
    else if (core::asking().agree(
                 "NO ACCOUNTS MARKED - MARK ALL ACCOUNTS?!",
                 ifUnmarked + "\n\nDo you want to mark all the accounts in the grid?"))
        markAll(true);
    else
        grdAccounts->setFocus();
    return false;
}

bool AssignScreen::apply(const Assigned& assigned, const Write& write) {
    std::vector<bool> isWritten;
    for (;;) {
        isWritten = write(listed.marked(assigned.column, assigned.field));
        if (std::ranges::find(isWritten, true) != isWritten.end()) break;
        const std::optional<bool> isRenewed = settle(assigned);
        if (!isRenewed) {
            grdAccounts->showAccounts();
            grdAccounts->setFocus();
            return false;
        }
        if (!*isRenewed) break;
    }
    listed.show(assigned.column, assigned.value, isWritten);
    grdAccounts->showAccounts();
    grdAccounts->setFocus();  // the next accounts are marked there
    return true;
}

// Shows what other users have given to marked accounts, and asks whether to replace it. Those that are to keep it
// lose their marks. Answers whether anything else was shown before; nothing: the person gives up.
std::optional<bool> AssignScreen::settle(const Assigned& assigned) {
    const int column = listed.SUBSET.column(assigned.column),
              SEL_AC = listed.SUBSET.column("SEL_AC");
    const tables::Field& field = COA.field(assigned.field);
    bool isRenewed = false;
    std::vector<tables::RowList::Row*> overtaken;
    std::vector<core::Contested> contested;
    for (tables::RowList::Row& row : listed.SUBSET) {
        if (!row.flag(SEL_AC)) continue;
        const std::optional<tables::Record> account = accounts::ListedAccount::of(row).in(COA);
        if (!account || (assigned.only && !assigned.only(*account))) continue;
        const QString stored = account->text(field);
        if (tables::sameText(stored, row.text(column))) continue;
        row.set(column, stored);
        isRenewed = true;
        if (tables::sameText(stored, assigned.value)) continue;
        overtaken.push_back(&row);
        contested.push_back({account->text(COA.field("ACNO")).trimmed(), stored, assigned.value});
    }
    if (contested.empty()) return isRenewed;
    const auto keep = core::askWhichToKeep("ACCOUNTS CHANGED!", "accounts", contested);
    if (!keep) return {};
    if (*keep == core::Keep::Stored)
        for (tables::RowList::Row* row : overtaken)
            row->set(SEL_AC, false);
    return true;
}

void AssignScreen::clearIfWanted() {
    if (chkClearGrid->isChecked()) markAll(false);
}

}  // namespace classification
