#include "accounts/account_amounts.h"

#include "classes/look.h"
#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "report_writer/type.h"

namespace accounts {

using namespace classes;
using core::selectedClient;
using tables::Field;
using tables::Record;

namespace {

constexpr int LongestHeading = 25;
constexpr int LaptopWidth = 688;  // for captions and books, at 100 per cent

// Fonts are rounded up when the screen grows.
int withRoom(int width) { return width * 11 / 10 + look::SmallGap; }

// Answers how many lines it takes.
int wrap(a_label& heading, int width) {
    const QFontMetrics metrics = heading.fontMetrics();
    const QStringList lines = report_writer::wrapped(heading.text(), [&](QStringView line) {
        return withRoom(metrics.horizontalAdvance(line.toString())) <= width;
    });
    heading.setText(lines.join('\n'));
    return int(lines.size());
}

void placeInLine(QGridLayout& grid, int row, int book, const QString& caption, QWidget* box) {
    box->setAccessibleName(caption + " - " + selectedClient().gcBTD[book].trimmed());
    if (book == 1) grid.addWidget(new a_label_right_justified(caption), row, 0);
    grid.addWidget(box, row, book);
}

}  // namespace

void showSum(a_numberbox& box, const Record& account, std::initializer_list<const Field*> fields) {
    tables::Money sum;
    for (const Field* field : fields) {
        if (!account.isReadable(*field)) return box.setText("***");
        sum += account.money(*field);
    }
    box.setMoney(sum);
}

AccountAmounts::AccountAmounts(const tables::Table& COA, Style style)
    : cmdEditPY(new a_commandbutton("cmdEditPY", style.editPriorYears)), COA(COA), style_(style) {
    QObject::connect(cmdEditPY, &QPushButton::clicked, cmdEditPY, [this] {
        openPriorYears(true);
        priorYears_.front()->setFocus();
        cmdEditPY->hide();
    });
}

void AccountAmounts::addHeading(QGridLayout& grid, int row, int book) {
    QString description = selectedClient().gcBTD[book].trimmed();
    if (description.size() > LongestHeading) description.truncate(style_.shortenedHeading);
    auto* heading = new a_label(description, ("lblBook" + QByteArray::number(book)).constData());
    heading->setFont(look::bold(heading->font()));
    heading->setAlignment(Qt::AlignHCenter | Qt::AlignBottom);
    heading->setContentsMargins(0, 0, 0, look::SmallGap);
    grid.addWidget(heading, row, book);
}

void AccountAmounts::addBalances(QGridLayout& grid, int row, int book) {
    const auto amount = [&](Row line, const char* name, const char* caption) {
        auto* box = new a_numberbox((name + QByteArray::number(book)).constData(), style_.mask);
        box->turn_on_off = false;
        box->setEnabled(false);
        placeInLine(grid, row + line, book, caption, box);
        return box;
    };
    books_.push_back({{COA, book},
                      amount(Beginning, "txtBB", "Beginning Balance"),
                      amount(Cash, "txtTR", "Cash Transactions"),
                      amount(Trial, "txtTB", "Trial Balance"),
                      amount(Entries, "txtJE", "Journal Entries"),
                      amount(Adjusted, "txtEB", style_.adjusted)});
    for (const int rule : {FirstRule, SecondRule})
        grid.addWidget(new a_line, row + rule, book);
}

void AccountAmounts::addReference(QGridLayout& grid, int row, int book) {
    references_.push_back(boxFor<a_textbox>("WPREF" + QByteArray::number(book), 10));
    references_.back()->setContent(a_textbox::OneValue);
    placeInLine(grid, row, book, style_.references, references_.back());
}

void AccountAmounts::addPriorYears(QGridLayout& grid, int row, int book) {
    const core::SelectedClient& client = selectedClient();
    for (int year = 1; year <= PriorYears; ++year) {
        const QString prompt =
            style_.namesBlankYears ? client.priorYear(year) : client.gcPYPrompt[year];
        priorYears_.push_back(boxFor<a_numberbox>(
            "PY" + QByteArray::number(year) + QByteArray::number(book), style_.mask));
        placeInLine(grid, row + year - 1, book, prompt.trimmed(), priorYears_.back());
    }
}

// Sixteen lines and three books have to fit on a laptop. Where the books' descriptions are too wide for that,
// they take two lines, and the others are closer to each other.
void AccountAmounts::tighten(QGridLayout& grid) {
    grid.setHorizontalSpacing(look::Gap);
    grid.setVerticalSpacing(1);
    const int books = selectedClient().gnNO_BOOKS;
    QList<a_textbox*> boxes;
    QList<a_label*> headings;
    int captions = 0;
    for (int item = 0; item < grid.count(); ++item) {
        QWidget* const part = grid.itemAt(item)->widget();
        if (auto* box = qobject_cast<a_textbox*>(part))
            boxes += box;
        else if (part && part->objectName().startsWith("lblBook"))
            headings += static_cast<a_label*>(part);
        else if (qobject_cast<a_label*>(part))
            captions = std::max(captions, withRoom(part->sizeHint().width()));
    }
    int widest = 0, lines = 1;
    for (a_label* heading : headings) {
        lines = std::max(lines, wrap(*heading, (LaptopWidth - captions) / books));
        widest = std::max(widest, withRoom(heading->sizeHint().width()));
    }
    for (a_textbox* box : boxes)
        box->setFixedHeight(box->fontMetrics().height() + (lines > 1 ? 5 : 6));
    for (int book = 1; book <= books; ++book)
        grid.setColumnMinimumWidth(book, widest);
}

void AccountAmounts::show(const Record& account, Status status) {
    for (const Book& book : books_) {
        const Field *BB = &book.fields.BB, *TR = &book.fields.TR, *JE = &book.fields.JE;
        showSum(*book.BB, account, {BB});
        showSum(*book.TR, account, {TR});
        showSum(*book.TB, account, {BB, TR});
        showSum(*book.JE, account, {JE});
        showSum(*book.EB, account, {BB, TR, JE});
    }
    for (a_textbox* reference : references_)
        reference->setEnabled(status != Status::DEFAULT);
    openPriorYears(status == Status::ADD);
    cmdEditPY->setVisible(status == Status::EDIT);
}

bool AccountAmounts::canAddUp(const Record& account) const {
    return std::ranges::all_of(books_, [&](const Book& book) {
        const auto& [BB, TR, JE, EB] = book.fields;
        return account.isReadable(BB) && account.isReadable(TR) && account.isReadable(JE) &&
               account.isReadable(EB);
    });
}

void AccountAmounts::openPriorYears(bool areOpen) {
    for (a_numberbox* box : priorYears_)
        box->setEnabled(areOpen);
}

}  // namespace accounts
