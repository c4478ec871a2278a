#include "housekeeping/repairs/repost_screen.h"

#include "classes/fields.h"
#include "classes/look.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "housekeeping/pieces.h"
#include "printing/report_run.h"

namespace housekeeping {

using namespace classes;
using core::asking;

struct RepostScreen::Texts {
    core::EntryKind kind;
    const char* name;
    QString caption;
    QStringList explanations;
    QString questionTitle, question;
    QString removing, posting;  // the status line
    QString refusedTitle, refused;
    QString lcRT_TITLE, lcRT_MEMO;
};

const RepostScreen::Texts& HOUSEKEEPING_REPOST_JOURNAL_ENTRIES::texts() {
    static const Texts all = {
        .kind = core::EntryKind::JournalEntry,
        .name = "HOUSEKEEPING_REPOST_JOURNAL_ENTRIES",
        .caption = "Re-post Journal Entries",
        .explanations =
            {"This option will re-post all journal entries.  This may be necessary if you "
             "expreienced a power failure when adding, editing, or deleting a journal entry.  This "
             "is another way to ensure that all journal entries were posted properly.",
             "After this procedure is completed, a list of the journal entries that could not be "
             "posted will be displayed.  Journal entries that do not balance or include account "
             "numbers that do not exist will not be posted."},
        .questionTitle = "RE-POST JOURNAL ENTIRES?",
        .question = "OK TO PROCEED WITH RE-POSTING JOURNAL ENTRIES?",
        .removing = "Step #2 - Removing journal entries from accounts file...",
        .posting = "Step #3 - Re-posting journal entries...",
        .refusedTitle = "JOURNAL ENTRIES NOT POSTED!",
        .refused =
            "There were some journal entries that could NOT be posted.  The following report will "
            "display the journal entries that could NOT be posted and the reason it could not be "
            "posted.\n\nThese journal entries have been marked to not post.  You will need to edit "
            "these journal entries and correct them, then mark the checkbox 'POST THIS JOURNAL "
            "ENTRY?' to post it to the chart of accounts.",
        .lcRT_TITLE = "JOURNAL ENTRIES NOT POSTED",
        .lcRT_MEMO = "Results from Re-Posting Journal Entries"};
    return all;
}

const RepostScreen::Texts& HOUSEKEEPING_REPOST_CASH_TRANSACTIONS::texts() {
    static const Texts all = {
        .kind = core::EntryKind::Receipt,  // and disbursements with them
        .name = "HOUSEKEEPING_REPOST_CASH_TRANSACTIONS",
        .caption = "Re-post Cash Transactions",
        .explanations =
            {"This option will re-post all cash receipts and disbursements.  This may be necessary "
             "if you expreienced a power failure when adding, editing, or deleting cash "
             "transactions.  This is another way to ensure that all cash transactions were posted "
             "properly."},
        .questionTitle = "RE-POST CASH TRANSACTIONS?",
        .question = "OK TO PROCEED WITH RE-POSTING CASH TRANSACTIONS?",
        .removing = "Step #2 - Removing cash transactions from chart of accounts file...",
        .posting = "Step #3 - Re-posting cash transactions...",
        .refusedTitle = "SOME TRANSACTIONS NOT POSTED!",
        .refused =
            "There were some cash transactions that could NOT be posted.  The following report "
            "will display the cash transactions that could NOT be posted and the reason it could "
            "not be posted.\n\nAfter fixing these transactions, you should run this option again!",
        .lcRT_TITLE = "TRANSACTIONS NOT POSTED",
        .lcRT_MEMO = "Results from Re-Posting Cash Transactions"};
    return all;
}

HOUSEKEEPING_REPOST_JOURNAL_ENTRIES::HOUSEKEEPING_REPOST_JOURNAL_ENTRIES()
    : RepostScreen(texts()) {}
HOUSEKEEPING_REPOST_CASH_TRANSACTIONS::HOUSEKEEPING_REPOST_CASH_TRANSACTIONS()
    : RepostScreen(texts()) {}

RepostScreen::RepostScreen(const Texts& texts)
    : a_form(texts.name, texts.caption), texts_(texts), lblStatus(new a_label({}, "lblStatus")) {
    auto* lines = new QVBoxLayout(this);
    for (const QString& explanation : texts.explanations)
        lines->addWidget(makeParagraph(explanation));
    lblStatus->setFont(look::bold(font()));
    lines->addWidget(lblStatus);
    lines->addWidget(new a_line);
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &RepostScreen::ok);
}

void RepostScreen::ok() {
    if (!asking().agree(texts_.questionTitle,
                        "You should ensure that no other user is accessing this clients file while "
                        "this procedure is being run.\n\n" +
                            texts_.question,
                        core::Button::No))
        return release();
    std::vector<core::NotPosted> refused;
    {
        const core::ProgressNote note(" RE-POSTING ... PLEASE WAIT ");
        refused = core::repost(core::selectedClient().gcFileSelected, texts_.kind,
                               [this](core::RepostStep step) { showStep(step); });
    }
    if (!refused.empty()) report(refused);
    release();
}

void RepostScreen::showStep(core::RepostStep step) {
    using enum core::RepostStep;
    lblStatus->setText(step == Opening    ? "Step #1 - Opening data files..."
                       : step == Removing ? texts_.removing
                                          : texts_.posting);
    repaint();
}

void RepostScreen::report(const std::vector<core::NotPosted>& refused) {
    asking().tell(texts_.refusedTitle, texts_.refused);
    tables::RowList rows("REFNO C(15), DESC C(60), PROBLEM C(80)");
    for (const auto& [REFNO, DESC, problem] : refused)
        rows.add(REFNO, DESC, problem);
    const Hidden hidden(*this);
    printing::ReportRun run(printing::Output::Preview, "_Not_Posted");
    run.setHeadings(texts_.lcRT_TITLE);
    run.values.set("lcRT_MEMO", texts_.lcRT_MEMO);
    run.REPORT_FORM("Journal_Entries_Not_Posted", rows);
    run.finish();
}

}  // namespace housekeeping
