#include "classification/assign/file_account_assign_groups.h"

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "classification/assign/account_filter.h"
#include "core/client/selected_client.h"
#include "core/documents.h"
#include "core/files.h"
#include "lookups/account_range.h"
#include "lookups/accounts.h"
#include "platform/desktop.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace classification {

using namespace classes;
using core::asking;

namespace {

QString promptOfSet(int set) { return core::selectedClient().gcGPrompt[set].trimmed(); }

}  // namespace

void file_account_assign_groups() {
    FILE_ACCOUNT_ASSIGN_GROUPS_1 first;
    first.run();
    if (first.chosenSet) FILE_ACCOUNT_ASSIGN_GROUPS_2(*first.chosenSet).run();
}

// --- Step 1

FILE_ACCOUNT_ASSIGN_GROUPS_1::FILE_ACCOUNT_ASSIGN_GROUPS_1()
    : a_form("FILE_ACCOUNT_ASSIGN_GROUPS_1", "Assign Groups Codes"),
      opgOpenWith(new a_optiongroup("opgOpenWith", {"&Adobe Reader", "Microsoft &Word"}, {},
                                    Qt::Horizontal)) {
    opgOpenWith->choose(1);
    auto* heading = new a_label("Step 1 - Select the Group Code that you want to assign codes to:");
    heading->setFont(look::bold(heading->font()));
    auto* explanation = new a_label(
        "There are 10 group codes for each account in your chart of accounts.  After selecting one "
        "of the ten Group Codes here, on the next screen you assign the codes to group your "
        "accounts according to your needs.");
    explanation->setWordWrap(true);
    auto* cboGroups = new GroupList;
    auto* lnkTellMore = new a_hyperlink("lnkTellMore", "Tell me more about Group Codes");
    lnkTellMore->setFocusPolicy(Qt::NoFocus);  // Enter leads on from the set, not into the help
    connect(lnkTellMore, &QPushButton::clicked, this, [this] { tellMore(); });
    auto* cmdOK = makeButton("cmdOK", "&OK", [this, cboGroups] {
        chosenSet = cboGroups->id();
        release();
    });

    auto* set = new Fields;
    set->add("&Group Codes", cboGroups);
    auto* help = new Fields;
    help->add("Open this document with?", opgOpenWith);
    auto* parts = new QVBoxLayout(this);
    parts->setSpacing(look::Gap);
    parts->addWidget(heading);
    parts->addWidget(explanation);
    parts->addLayout(set);
    parts->addWidget(
        makeHint("(  Note - You can change the names assigned to these in the Client Information "
                 "Screen.  )"));
    parts->addWidget(new a_line);
    parts->addWidget(lnkTellMore, 0, Qt::AlignLeft);
    parts->addLayout(help);
    parts->addLayout(dialogButtons({cmdOK}));
}

void FILE_ACCOUNT_ASSIGN_GROUPS_1::tellMore() {
    const QString folder = platform::programFolder();
    if (!core::exists(folder + "ZRV_GROUPCODES.PDF"))
        return asking().tell("FILE NOT FOUND!",
                             "The Group Codes information file ( ZRV_GROUPCODES.PDF ) was not be "
                             "found!  It may have been deleted!");
    const bool isPDF = opgOpenWith->chosen() == 1;
    const QString document =
        tables::actualPath(folder + (isPDF ? "zrv_groupcodes.pdf" : "zrv_groupcodes.doc"));
    const int result = platform::GO_URL(document);
    if (isPDF && result == platform::NoProgramForIt)
        asking().tell("NO PDF READER FOUND!",
                      "No PDF reader was found.  Unable to open file.\n\nYou may still be able to "
                      "open this PDF file by simply double-clicking on it.  The file you want to "
                      "open is in the " +
                          folder + " folder.  The name of the file is ZRV_GROUPCODES.PDF",
                      core::Icon::Stop);
    else
        core::tellIfNotOpened(document, result);
}

// --- Step 2

FILE_ACCOUNT_ASSIGN_GROUPS_2::FILE_ACCOUNT_ASSIGN_GROUPS_2(int set)
    : CodeScreen("FILE_ACCOUNT_ASSIGN_GROUPS_2", "Assign " + promptOfSet(set) + " Groups",
                 {{"CODE", "Group Code (currently assigned)"}}),
      set_(set),
      txtKeyword(new a_textbox("txtKeyword", 35)),
      beginning_{new a_textbox("txtBegACNo", 20, a_textbox::OneValue),
                 new a_textbox("txtBegACName", 40)},
      ending_{new a_textbox("txtEndACNo", 20, a_textbox::OneValue),
              new a_textbox("txtEndACName", 40)} {
    txtKeyword->setCapitals();
    grdAccounts->rowsInSight = 9;
    place({.above = makeChoices(),
           .explanation =
               "Accounts in the grid that are MARKED, will be assigned the Group Code you "
               "enter or selected.",
           .rangeNote = RangeByClicks,
           .choice = makeCodeLine(promptOfSet(set)),
           .cmdRemove = cmdRemove});

    const auto ends = lookups::AccountRange::whole(COA);
    for (const Limit* limit : {&beginning_, &ending_}) {
        limit->number->setEnabled(false);
        limit->name->setEnabled(false);
        if (!ends) continue;
        const tables::Record& account = limit == &beginning_ ? ends->first : ends->second;
        limit->number->setText(account.text(COA.field("ACNO")));
        limit->name->setText(account.text(COA.field("ACNA")));
    }
}

QLayout* FILE_ACCOUNT_ASSIGN_GROUPS_2::makeChoices() {
    auto* fields = new Fields;
    fields->add("&Keyword", {txtKeyword, makeHint("( found in account name )")});
    fields->add("Beginning - Account Number",
                {beginning_.number,
                 makeLookup("cmdLU_ACNOBeg", Qt::Key_F2, [this] { lookUpAccount(beginning_); }),
                 beginning_.name});
    fields->add("Ending - Account Number",
                {ending_.number,
                 makeLookup("cmdLU_ACNOEnd", Qt::Key_F3, [this] { lookUpAccount(ending_); }),
                 ending_.name});

    auto* cmdAddtoGrid =
        makeButton("cmdAddtoGrid", "Add &to Grid", [this] { tryTo([this] { addToGrid(); }); });
    auto* cmdClearGrid = makeButton("cmdClearGrid", "Clear &Grid", [this] {
        listed.clear();
        grdAccounts->showAccounts();
        txtKeyword->setFocus();
    });
    auto* buttons = new QVBoxLayout;
    buttons->setSpacing(look::SmallGap);
    buttons->addStretch();
    buttons->addWidget(cmdAddtoGrid);
    buttons->addWidget(cmdClearGrid);
    fields->addStretch();
    fields->addLayout(buttons);

    auto* choices = new QVBoxLayout;
    choices->addWidget(
        makeHint("[  Enter a keyword AND/OR select a range of account numbers to add accounts to "
                 "the grid.  ]"));
    choices->addLayout(fields);
    return choices;
}

void FILE_ACCOUNT_ASSIGN_GROUPS_2::lookUpAccount(const Limit& limit) {
    LOOKUP accounts(lookups::AccountsLookup, COA,
                    {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}});
    accounts.startWith(beginning_.number->text());
    accounts.run();
    if (accounts.lcNewValue1.isEmpty()) return;
    limit.number->setText(accounts.lcNewValue1);
    limit.name->setText(accounts.lcNewValue2);
}

void FILE_ACCOUNT_ASSIGN_GROUPS_2::addToGrid() {
    const bool clearsFirst =
        !listed.SUBSET.isEmpty() &&
        asking().agree("CLEAR GRID FIRST?", "Clear grid before adding new accounts?");
    const lookups::AccountRange range(beginning_.number->text(), ending_.number->text());
    const tables::Field& ACNO = COA.field("ACNO");
    const tables::RowList found = accountsToMark(
        COA, accounts::groupOf(set_),
        tables::both([&](const tables::Record& account) { return range.holds(account.text(ACNO)); },
                     hasKeyword(COA, txtKeyword->text())));
    if (clearsFirst) listed.clear();
    listed.append(found);
    grdAccounts->showAccounts();
    if (!listed.SUBSET.isEmpty()) grdAccounts->setFocus();
}

void FILE_ACCOUNT_ASSIGN_GROUPS_2::lookUpCode() {
    const QString picked = pickGroupCode(promptOfSet(set_));
    if (!picked.isEmpty()) txtCode->setText(picked);
}

}  // namespace classification
