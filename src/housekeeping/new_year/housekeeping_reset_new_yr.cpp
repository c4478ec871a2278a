#include "housekeeping/new_year/housekeeping_reset_new_yr.h"

#include <QGroupBox>

#include "classes/messages/work_window.h"
#include "classes/own_window.h"
#include "clientfiles/information/acclose_allocations.h"
#include "clientfiles/information/allocations.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/accounts.h"
#include "core/client/exclusive.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/progress_note.h"
#include "core/trouble.h"
#include "housekeeping/backup/backup_ask.h"
#include "housekeeping/new_year/housekeeping_reset_new_yr_info.h"
#include "housekeeping/new_year/unreset_archives.h"
#include "housekeeping/pieces.h"
#include "tables/cursor.h"

namespace housekeeping {

using namespace classes;
using clientfiles::Allocations;
using core::asking;
using core::Icon;
using core::selectedClient;

namespace {

constexpr int LastClosingType = 120;
const QString NotReset = "The file was NOT reset for new year!\n\n";

bool hasPostedCash(const QString& stem) {
    const tables::Table COA = core::openMember(stem, core::Member::COA);
    std::vector<core::BookFields> books;
    for (int book = 1; book <= selectedClient().gnNO_BOOKS; ++book)
        books.emplace_back(COA, book);
    for (tables::Cursor account(COA); account.next();)
        for (const core::BookFields& book : books)
            if (!account.money(book.TR).isZero()) return true;
    return false;
}

bool closesAllProfit(const QString& stem) {
    return Allocations::total(Allocations(stem).rows()) == Allocations::Whole;
}

// Empty when the profit can go into all of them.
QString whatIsWrongWithClosingAccounts(const QString& stem) {
    Allocations allocations(stem);
    const tables::Table& COA = allocations.accounts();
    tables::RowList ALLOCATIONS = allocations.rows();
    QStringList MISSING, BAD;
    for (const tables::RowList::Row& row : ALLOCATIONS.sort("ACNO")) {
        const QString ACNO = row.text("ACNO");
        const auto account = core::findAccount(COA, ACNO);
        if (!account)
            MISSING += ACNO.trimmed();
        else if (account->integer(COA.field("ACTNO")) > LastClosingType)
            BAD += ACNO.trimmed() + " - " + row.text("ACNA").trimmed();
    }
    if (!MISSING.isEmpty())
        return "The following account numbers you selected to close the income or loss to were NOT "
               "found in the chart of accounts file.  You will need to select a VALID balance "
               "sheet account before proceeding:\n\n" +
               MISSING.join('\n');
    if (BAD.isEmpty()) return {};
    return "The following account numbers you selected to close the income or loss to are NOT "
           "balance sheet accounts:\n\n" +
           BAD.join('\n') + "\nYou will need to select balance sheet accounts before proceeding.";
}

QString stepText(int step, const ResetOptions& options) {
    static const char* const texts[] = {"CREATING UNRESET FILE",
                                        "MOVING CURRENT YEAR BALANCE TO THE PRIOR YEAR",
                                        "UPDATING BEGINNING BALANCES",
                                        "ARCHIVING JOURNAL ENTRIES",
                                        "REMOVING CASH TRANSACTIONS AND JOURNAL ENTRIES",
                                        "INCREMENTING THE YEAR-END",
                                        "REMOVING WORKPAPER REFERENCE NUMBERS"};
    return QString(" STEP %1 OF %2 - %3 ")
        .arg(step)
        .arg(options.removesReferences ? 7 : 6)
        .arg(texts[step - 1]);
}

// False: stopped. A year that the person has not seen is refused by the new client file (Outdated).
bool closeYear(const QString& stem, const ResetOptions& options) {
    const core::ProgressNote note(stepText(1, options));
    WorkWindow window("Creating UnReset File", unresetArchiveOf(stem, selectedClient().gdYr_End));
    YearEnd year(stem, options);
    if (!year.writeArchive(window.progress()) || !window.goesOn(1)) return false;
    year.beginNextYear(
        [&](int step) { asking().notice(stepText(step, options), core::Asking::Notice::Staying); });
    return true;
}

}  // namespace

void resetForNewYear() {
    const QDate meant = selectedClient().gdYr_End;
    if (!goesOnAfterCaution(
            "Reset for New Year",
            "This option will modify your existing file and prepare it for the next year's "
            "activity.  It is very important that you backup your file before proceed!"))
        return;
    // A backup loads the profile again, and with it the year that a colleague has begun.
    if (selectedClient().gdYr_End > meant) return tellOtherYearEnd(meant, "reset");
    Wizard wizard(1);
    HOUSEKEEPING_RESET_NEW_YR(wizard).run();
}

HOUSEKEEPING_RESET_NEW_YR::HOUSEKEEPING_RESET_NEW_YR(Wizard& wizard)
    : WizardStep(wizard, {.name = "HOUSEKEEPING_RESET_NEW_YR",
                          .caption = "Reset Wizard",
                          .heading = "Reset for New Year",
                          .description = "This option prepares your file for the next year's "
                                         "activity.  All transactions and journal entries have "
                                         "been entered and all reports have been printed.",
                          .buttons = Buttons::Previous}),
      stem_(core::ownStem(selectedClient().gcFileSelected)),
      is_transactions_entered(hasPostedCash(stem_)),
      chkSaveBB(new a_checkbox(
          "chkSaveBB", "&Move ending balances to beginning balances for balance sheets accounts?")),
      chkRemoveWPRef(new a_checkbox(
          "chkRemoveWPRef", "Remove &workpaper reference numbers from all accounts and books?")) {
    chkSaveBB->setChecked(is_transactions_entered);
    auto* cmdACClose = new a_commandbutton("cmdACClose", "Closing P&&L Account &Allocations");
    auto* cmdResetInfo = new a_commandbutton("cmdResetInfo", "What &does the reset do?");
    cmdResetInfo->setFocusPolicy(Qt::NoFocus);
    fields->addWide(framed(
        "  Cash Transactions Option  ",
        {chkSaveBB,
         makeParagraph("Select this option if you want to enter cash transactions for the next "
                       "year so you can generate a general ledger prior to entering "
                       "adjustments.")}));
    fields->addWide(framed("  Remove Workpaper Reference Numbers", {chkRemoveWPRef}));
    fields->addWide(inOneLine({cmdACClose, cmdResetInfo}));
    cmdNext->setText("&Reset");

    connect(chkSaveBB, &QCheckBox::clicked, this, &HOUSEKEEPING_RESET_NEW_YR::confirmNoCarrying);
    connect(cmdACClose, &QPushButton::clicked, this,
            &HOUSEKEEPING_RESET_NEW_YR::editClosingAccounts);
    connect(cmdResetInfo, &QPushButton::clicked, [] { HOUSEKEEPING_RESET_NEW_YR_INFO().run(); });
    totalallocations();
}

void HOUSEKEEPING_RESET_NEW_YR::totalallocations() {
    if (closesAllProfit(stem_)) return;
    asking().tell("Percentages entered for all closing accounts do not equal 100%.",
                  "The percentages entered for all closing accounts do not equal 100%.  On the "
                  "next screen, you can change your closing accounts so that they equal 100%.",
                  Icon::Information);
    editClosingAccounts();
}

void HOUSEKEEPING_RESET_NEW_YR::editClosingAccounts() {
    {
        std::optional<Hidden> hidden;
        if (isVisible()) hidden.emplace(*this);
        clientfiles::ACCLOSE_ALLOCATIONS().run();
    }
    abandonIfEnded();
    cmdNext->setEnabled(closesAllProfit(stem_));
    if (cmdNext->isEnabled()) return cmdNext->setFocus();
    asking().tell("Percentages assigned to closing accounts do not equal 100%.",
                  "You will not be able to reset for a new year until the total for all closing "
                  "accounts equals 100%.",
                  Icon::Stop);
}

void HOUSEKEEPING_RESET_NEW_YR::confirmNoCarrying() {
    if (chkSaveBB->isChecked() || !is_transactions_entered) return;
    chkSaveBB->setChecked(!asking().agree(
        "DO NOT CARRY OVER BEGINNING BALANCES!",
        "Cash Transactions were entered for the current year.  If you do not select this option, "
        "beginning balances will not be carried over so that you can entered cash transactions for "
        "the next year.\n\nCONFIRM:  Do NOT carry over beginning balances?",
        core::Button::No));
}

bool HOUSEKEEPING_RESET_NEW_YR::verify() {
    if (!chkRemoveWPRef->isChecked())
        asking().tell("WORKPAPER REFERENCE NUMBERS",
                      "You elected to not remove workpaper reference numbers.  If you wish to "
                      "remove them at another time, you can run the 'Remove Workpaper References' "
                      "option in the Housekeeping menu.",
                      Icon::Information);
    return !chkSaveBB->isChecked() || checkClosingAccounts();
}

bool HOUSEKEEPING_RESET_NEW_YR::checkClosingAccounts() {
    const QString wrong = whatIsWrongWithClosingAccounts(stem_);
    if (wrong.isEmpty()) return true;
    asking().tell("INVALID ACCOUNTS!", wrong);
    editClosingAccounts();
    return false;
}

void HOUSEKEEPING_RESET_NEW_YR::next() {
    if (asking().agree("RESET FOR NEXT YEAR?", "OK TO PROCEED WITH RESETTING FOR NEXT YEAR?"))
        resetyr();
    else
        asking().tell("RESET ABORTED!", NotReset +
                                            "Be sure to select this option before entering any "
                                            "tranactions for the next year.");
    moveTo(0);
}

void HOUSEKEEPING_RESET_NEW_YR::resetyr() {
    const QDate meant = selectedClient().gdYr_End;
    const auto readAgain = [this] {
        const QString listed = selectedClient().gcFileSelected;
        core::loadProfileOf(stem_), clientfiles::readAgain(listed);
    };
    try {
        // A colleague may have deleted one while the question stood there.
        const QString wrong =
            chkSaveBB->isChecked() ? whatIsWrongWithClosingAccounts(stem_) : QString();
        if (!wrong.isEmpty()) return asking().tell("RESET ABORTED!", NotReset + wrong, Icon::Stop);
        if (!closeYear(stem_, {chkSaveBB->isChecked(), chkRemoveWPRef->isChecked()}))
            return asking().tell("RESET ABORTED!",
                                 NotReset + "The creation of the UNRESET file was cancelled.");
    } catch (const tables::TableError& error) {
        if (error.trouble == tables::Trouble::InUse) return core::tellNotExclusive(error.file);
        if (error.trouble != tables::Trouble::Outdated)
            return tellNotReplaced(stem_, "RESET ABORTED!", NotReset.trimmed(), error);
        readAgain();
        return selectedClient().gdYr_End == meant ? core::tellTrouble(error)
                                                  : tellOtherYearEnd(meant, "reset");
    }
    readAgain();
    asking().tell("RESET COMPLETED!",
                  "Reset for new year completed!\n\nYour file is now ready for the next year's "
                  "activity.");
}

}  // namespace housekeeping
