#include "accounts/balances_page.h"

#include "classes/look.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;
using core::selectedClient;
using tables::Field;
using tables::Record;

namespace {

// The rows of the page. Rules stand over the two sums.
enum Row {
    Heading,
    Beginning,
    Cash,
    FirstRule,
    Trial,
    Entries,
    SecondRule,
    Adjusted,
    FirstGap,
    Reference,
    SecondGap,
    FirstPriorYear
};
constexpr int PriorYears = 10;
constexpr int LongestHeading = 25, ShortenedHeading = 22;

void showSum(a_numberbox& box, const Record& account, std::initializer_list<const Field*> fields) {
    tables::Money sum;
    for (const Field* field : fields) {
        if (!account.isReadable(*field)) return box.setText("***");
        sum += account.money(*field);
    }
    box.setMoney(sum);
}

}  // namespace

BalancesPage::BalancesPage(QWidget& page, const tables::Table& COA)
    : cmdViewTrans(new a_commandbutton("cmdViewTrans", "&View Transactions")),
      cmdViewJournal(new a_commandbutton("cmdViewJournal", "View &Journal Entries")),
      cmdEditPY(new a_commandbutton("cmdEditPY", "Edit Prior &Years")) {
    auto* grid = new QGridLayout(&page);
    grid->setHorizontalSpacing(look::Gap);
    grid->setVerticalSpacing(1);
    grid->setContentsMargins(look::Gap, look::SmallGap, look::Gap, look::SmallGap);
    addCaptions(*grid);
    const int books = selectedClient().gnNO_BOOKS;
    int widest = 0;
    for (int book = 1; book <= books; ++book) {
        addBook(*grid, COA, book);
        widest = std::max(widest, grid->itemAtPosition(Heading, book)->sizeHint().width());
    }
    // Sixteen lines have to fit on a laptop, so they stand as close as those of a list.
    for (a_textbox* box : page.findChildren<a_textbox*>())
        box->setFixedHeight(box->fontMetrics().height() + 6);
    for (int book = 1; book <= books; ++book)
        grid->setColumnMinimumWidth(book, widest * 11 / 10 + look::SmallGap);
    grid->addWidget(cmdViewTrans, Beginning, books + 1, 2, 1, Qt::AlignBottom);
    grid->addWidget(cmdViewJournal, Trial, books + 1, 2, 1, Qt::AlignBottom);
    grid->addWidget(cmdEditPY, FirstPriorYear, books + 1, 2, 1, Qt::AlignTop);
    grid->setColumnStretch(books + 2, 1);
    for (const int gap : {FirstGap, SecondGap})
        grid->setRowMinimumHeight(gap, look::SmallGap);
    grid->setRowStretch(FirstPriorYear + PriorYears, 1);

    QObject::connect(cmdEditPY, &QPushButton::clicked, &page, [this] {
        openPriorYears(true);
        priorYears_.front()->setFocus();
        cmdEditPY->hide();
    });
}

void BalancesPage::addCaptions(QGridLayout& grid) {
    const auto add = [&](int row, const QString& caption) {
        grid.addWidget(new a_label_right_justified(caption), row, 0);
    };
    add(Beginning, "Beginning Balance");
    add(Cash, "Cash Transactions");
    add(Trial, "Trial Balance");
    add(Entries, "Journal Entries");
    add(Adjusted, "Adjusted Trial Balance");
    add(Reference, "WP Ref #'s");
    for (int year = 1; year <= PriorYears; ++year) {
        const QString prompt = selectedClient().gcPYPrompt[year].trimmed();
        add(FirstPriorYear + year - 1,
            prompt.isEmpty() ? "Prior Year #" + QString::number(year) : prompt);
    }
}

void BalancesPage::addBook(QGridLayout& grid, const tables::Table& COA, int book) {
    const QByteArray n = QByteArray::number(book);
    const QString description = selectedClient().gcBTD[book].trimmed();
    auto* heading = new a_label(
        description.size() > LongestHeading ? description.left(ShortenedHeading) : description,
        ("lblBook" + n).constData());
    heading->setFont(look::bold(heading->font()));
    heading->setAlignment(Qt::AlignCenter);
    heading->setContentsMargins(0, 0, 0, look::SmallGap);
    grid.addWidget(heading, Heading, book);

    const auto amount = [&](Row row, const char* name) {
        auto* box = new a_numberbox((name + n).constData(), a_numberbox::Total);
        box->turn_on_off = false;
        box->setEnabled(false);
        grid.addWidget(box, row, book);
        return box;
    };
    books_.push_back({{COA, book},
                      amount(Beginning, "txtBB"),
                      amount(Cash, "txtTR"),
                      amount(Trial, "txtTB"),
                      amount(Entries, "txtJE"),
                      amount(Adjusted, "txtEB"),
                      boxFor<a_textbox>("WPREF" + n, 10)});
    for (const int rule : {FirstRule, SecondRule})
        grid.addWidget(new a_line, rule, book);
    grid.addWidget(books_.back().WPREF, Reference, book);
    for (int year = 1; year <= PriorYears; ++year) {
        priorYears_.push_back(
            boxFor<a_numberbox>("PY" + QByteArray::number(year) + n, a_numberbox::Total));
        grid.addWidget(priorYears_.back(), FirstPriorYear + year - 1, book);
    }
}

void BalancesPage::show(const Record& account, Status status) {
    const bool isBrowsing = status == Status::DEFAULT;
    for (const Book& book : books_) {
        const Field *BB = &book.fields.BB, *TR = &book.fields.TR, *JE = &book.fields.JE;
        showSum(*book.BB, account, {BB});
        showSum(*book.TR, account, {TR});
        showSum(*book.TB, account, {BB, TR});
        showSum(*book.JE, account, {JE});
        showSum(*book.EB, account, {BB, TR, JE});
        book.WPREF->setEnabled(!isBrowsing);
    }
    openPriorYears(status == Status::ADD);
    cmdEditPY->setVisible(status == Status::EDIT);
    cmdViewTrans->setEnabled(isBrowsing);
    cmdViewJournal->setEnabled(isBrowsing);
}

bool BalancesPage::canAddUp(const Record& account) const {
    return std::ranges::all_of(books_, [&](const Book& book) {
        const auto& [BB, TR, JE, EB] = book.fields;
        return account.isReadable(BB) && account.isReadable(TR) && account.isReadable(JE) &&
               account.isReadable(EB);
    });
}

void BalancesPage::openPriorYears(bool areOpen) {
    for (a_numberbox* box : priorYears_)
        box->setEnabled(areOpen);
}

}  // namespace accounts
