#include "accounts/balances_page.h"

#include "classes/look.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;

BalancesPage::BalancesPage(QWidget& page, AccountAmounts& amounts)
    : cmdViewTrans(new a_commandbutton("cmdViewTrans", "&View Transactions")),
      cmdViewJournal(new a_commandbutton("cmdViewJournal", "View &Journal Entries")) {
    constexpr int Heading = 0, Balances = 1, FirstGap = Balances + AccountAmounts::BalanceRows,
                  Reference = FirstGap + 1, SecondGap = Reference + 1,
                  FirstPriorYear = SecondGap + 1;
    auto* grid = new QGridLayout(&page);
    grid->setContentsMargins(look::Gap, look::SmallGap, look::Gap, look::SmallGap);
    const int books = core::selectedClient().gnNO_BOOKS;
    for (int book = 1; book <= books; ++book) {
        amounts.addHeading(*grid, Heading, book);
        amounts.addBalances(*grid, Balances, book);
        amounts.addReference(*grid, Reference, book);
    }
    // The Tab key leads from one book's reference to the next one's, also where prior years can be entered.
    for (int book = 1; book <= books; ++book)
        amounts.addPriorYears(*grid, FirstPriorYear, book);
    AccountAmounts::tighten(*grid);
    grid->addWidget(cmdViewTrans, Balances, books + 1, 2, 1, Qt::AlignBottom);
    grid->addWidget(cmdViewJournal, Balances + AccountAmounts::Trial, books + 1, 2, 1,
                    Qt::AlignBottom);
    grid->addWidget(amounts.cmdEditPY, FirstPriorYear, books + 1, 2, 1, Qt::AlignTop);
    grid->setColumnStretch(books + 2, 1);
    for (const int gap : {FirstGap, SecondGap})
        grid->setRowMinimumHeight(gap, look::SmallGap);
    grid->setRowStretch(FirstPriorYear + AccountAmounts::PriorYears, 1);
}

}  // namespace accounts
