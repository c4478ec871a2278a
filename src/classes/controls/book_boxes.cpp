#include "classes/controls/book_boxes.h"

#include <QHBoxLayout>

#include "classes/look.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry.h"

namespace classes {

BookBoxes::BookBoxes(int bookCount)
    : a_container("cntBooks"),
      cmdAllBooks(new a_dots_button("cmdAllBooks", "A&ll")),
      bookCount_(bookCount) {
    turn_on_off = true;
    const auto tell = [this] {
        if (changed) changed();
    };
    auto* row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(look::SmallGap);
    for (int book = 1; book <= chkBT.count; ++book) {
        const QByteArray name = "chkBT" + QByteArray::number(book);
        chkBT[book] = new a_checkbox(
            name.constData(), QString("&%1. %2").arg(book).arg(core::selectedClient().gcBT[book]));
        chkBT[book]->setFocusPolicy(Qt::ClickFocus);
        chkBT[book]->changed = tell;
        row->addWidget(chkBT[book]);
        if (book > bookCount) chkBT[book]->hide();
    }
    row->insertWidget(bookCount, cmdAllBooks);  // before those that are hidden

    // Enter leads from field to field, and would press a button that lay on its way.
    cmdAllBooks->setFocusPolicy(Qt::NoFocus);
    connect(cmdAllBooks, &QPushButton::clicked, this, [this] {
        const QString before = POST2BOOK();
        setPOST2BOOK("111");
        change([&] { setPOST2BOOK(before); });
        if (allTicked) allTicked();
    });
}

QString BookBoxes::POST2BOOK() const {
    QString books;
    for (const a_checkbox* box : chkBT)
        books += box->isChecked() ? '1' : '0';
    return books;
}

void BookBoxes::setPOST2BOOK(const QString& POST2BOOK) {
    for (int book = 1; book <= bookCount_; ++book)
        chkBT[book]->setChecked(core::isPostedTo(POST2BOOK, book));
}

void BookBoxes::makeTabStops() {
    for (a_checkbox* box : chkBT)
        box->setFocusPolicy(Qt::StrongFocus);
}

}  // namespace classes
