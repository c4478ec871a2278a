#include "clientfiles/book_rows.h"

#include <QGridLayout>

#include "classes/look.h"

namespace clientfiles {

using namespace classes;

namespace {

// In the order of the list.
constexpr BookRows::Type UsualBookTypes[] = {{"TX - Tax", "INCOME TAXES", "TAXES"},
                                             {"BK - Book", "FINANCIAL STATEMENTS", "BOOK"},
                                             {"OT - Other", "OTHER", "OTHER"}};

// Other books are stored as OT or as O1, depending on the screen that has written them.
class TypeList : public a_combobox {
   public:
    TypeList(const char* name, const QStringList& types) : a_combobox(name) {
        for (const QString& type : types)
            add(type, type.left(2));
        connect(this, &QComboBox::activated, this, [this] { untouched_.reset(); });
    }

    tables::Value entry() const override { return untouched_.value_or(a_combobox::entry()); }
    void setEntry(const tables::Value& value) override {
        const auto* code = std::get_if<QString>(&value);
        if (code && code->contains('O'))
            setCurrentIndex(count() - 1);
        else
            a_combobox::setEntry(value);
        untouched_ = value;
    }

   private:
    std::optional<tables::Value> untouched_;
};

}  // namespace

BookRows::BookRows(const QStringList& types, Rounding rounding) : a_container("cntBooks") {
    auto* grid = new QGridLayout(this);
    grid->setContentsMargins({});
    grid->setHorizontalSpacing(look::Gap);
    grid->setVerticalSpacing(look::LineGap);
    const bool rounds = rounding == Rounding::Offered;
    int column = 0;
    for (const char* caption : {"Type", "Book Descriptions"})
        grid->addWidget(new a_label(caption), 0, column++);
    if (rounds) grid->addWidget(new a_label("Round?"), 0, column++);
    for (int n = 1; n <= books.count; ++n) {
        const QByteArray BT = "BT" + QByteArray::number(n);
        books[n] = {new TypeList(QByteArray("cbo" + BT), types),
                    new a_textbox(QByteArray("txt" + BT + "D"), 40),
                    rounds ? new a_checkbox(QByteArray("chk" + BT + "R"), {}) : nullptr};
        books[n].cboType->changed = [&book = books[n]] {
            book.txtDescription->setText(book.type().whenChosen);
        };
        grid->addWidget(books[n].cboType, n, 0);
        grid->addWidget(books[n].txtDescription, n, 1);
        if (rounds) grid->addWidget(books[n].chkRound, n, 2, Qt::AlignHCenter);
    }
    grid->setColumnStretch(column, 1);
    if (!rounds) return;
    grid->setRowMinimumHeight(books.count + 1, look::SmallGap);
    grid->addWidget(new a_label("If you want the dollar amounts rounded on the Grouping reports, "
                                "check the ROUND checkbox."),
                    books.count + 2, 0, 1, column + 1);
}

QStringList BookRows::usualTypes() {
    return {UsualBookTypes[0].text, UsualBookTypes[1].text, UsualBookTypes[2].text};
}

const BookRows::Type& BookRows::Book::type() const {
    const int row = cboType->currentIndex();
    return UsualBookTypes[row < 0 ? std::size(UsualBookTypes) - 1 : std::size_t(row)];
}

void BookRows::setNumberOfBooks(int number) {
    for (int n = 2; n <= books.count; ++n) {
        const bool isKept = n <= number;
        books[n].cboType->setEnabled(isKept);
        books[n].txtDescription->setEnabled(isKept);
        a_checkbox* const chkRound = books[n].chkRound;
        if (!chkRound || chkRound->isEnabledTo(this) == isKept) continue;
        if (isKept)
            chkRound->setChecked(wasRounded_[n]);
        else
            wasRounded_[n] = chkRound->isChecked();
        chkRound->setEnabled(isKept);
    }
}

}  // namespace clientfiles
