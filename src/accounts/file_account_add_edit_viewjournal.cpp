#include "accounts/file_account_add_edit_viewjournal.h"

#include "accounts/behind_account.h"
#include "accounts/file_account_add_edit_viewjournal_rpt.h"
#include "classes/controls/a_journals.h"
#include "classes/lists/column_totals.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry.h"

namespace accounts {

using namespace classes;
using core::asking;
using core::selectedClient;
using tables::RowList;

namespace {

constexpr int DebitColumn = 2, CreditColumn = 3;

// What is offered behind the books 1 to 3.
enum { Unposted = 4, AnyBook, AnyBookOrUnposted };

bool isAmong(const QString& POST2BOOK, int choice) {
    if (choice < Unposted) return core::isPostedTo(POST2BOOK, choice);
    return choice == AnyBookOrUnposted || (POST2BOOK == "000") == (choice == Unposted);
}

QString postedTo(const QString& POST2BOOK) {
    if (POST2BOOK == "000") return "Unposted";
    QStringList books;
    for (int book = 1; book <= selectedClient().gcBT.count; ++book)
        if (core::isPostedTo(POST2BOOK, book)) books += selectedClient().gcBT[book];
    return "Posted to: " + books.join(", ");
}

QString threeLines(const RowList::Row& line) {
    return line.text("REFNO").trimmed() + '\n' + line.text("DESC").trimmed() + '\n' +
           postedTo(line.text("POST2BOOK"));
}

}  // namespace

FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL::FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL(const tables::Record& account,
                                                                     RowList JE_CURSOR)
    : AccountView("FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL",
                  "View Journal Entries for " + textOf(account, "ACNO").trimmed(),
                  numberAndName(account), RowList(JE_CURSOR.columns()),
                  {{"REFNO", "Journal Reference", 68, threeLines},
                   {"NOTES", "Notes", 36},
                   {"DEBIT", "Debit", 19},
                   {"CREDIT", "Credit", 19}}),
      lines_(std::move(JE_CURSOR)),
      account_(account),
      cboJRL(new a_journals("cboJRL",
                            core::openMember(selectedClient().gcFileSelected, core::Member::JRLS),
                            core::EntryKind::JournalEntry)),
      cboBook(makeBooks()) {
    cboBook->add("UNPOSTED", Unposted);
    cboBook->add("ANY BOOK", AnyBook);
    cboBook->add("ANY BOOK OR UNPOSTED", AnyBookOrUnposted);
    above->add("&Journal Code", cboJRL);
    above->add("Posted to &Book", cboBook);
    grid->setLines(3);
    grid->setFixedHeight(grid->fontMetrics().height() * 22);

    auto *totals = new ColumnTotals(*grid, "Totals"), *net = new ColumnTotals(*grid, "Net Amount");
    txtDebit = totals->add(DebitColumn, "txtDebit");
    txtCredit = totals->add(CreditColumn, "txtCredit");
    txtNet = net->add(CreditColumn, "txtNet");
    below->setDirection(QBoxLayout::TopToBottom);
    below->addWidget(totals);
    below->addWidget(net);
    auto* cmdPrint = new a_commandbutton("cmdPrint", "&Print");
    addButtons({cmdPrint, new a_commandbutton("cmdDone", "&Done")});

    cboJRL->changed = cboBook->changed = [this] { showLines(); };
    connect(cmdPrint, &QPushButton::clicked, this, [this] { print(); });
}

FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL::~FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL() { asking().clearNotice(); }

void FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL::showLines() {
    asking().clearNotice();
    const int JCODE = chosen.column("JCODE"), POST2BOOK = chosen.column("POST2BOOK");
    choose(lines_.where([&, journal = cboJRL->currentData().toString(),
                         book = cboBook->id()](const RowList::Row& line) {
        return line.text(JCODE) == journal && isAmong(line.text(POST2BOOK), book);
    }));
    const tables::Money debits = chosen.sum("DEBIT"), credits = chosen.sum("CREDIT");
    txtDebit->setMoney(debits);
    txtCredit->setMoney(credits);
    txtNet->setMoney(debits - credits);
    if (chosen.isEmpty())
        asking().notice("NO JOURNAL ENTRIES FOUND FOR:\n\n" + cboJRL->currentText() + '\n' +
                            cboBook->currentText() + "\n\nSELECT A DIFFERENT JOURNAL CODE OR BOOK",
                        core::Asking::Notice::Staying);
}

void FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL::print() {
    asking().clearNotice();
    const Hidden hidden(*this);
    FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT(account_, chosen, cboJRL->currentText().trimmed(),
                                          cboBook->currentText().trimmed())
        .run();
}

}  // namespace accounts
