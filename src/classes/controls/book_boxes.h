// The books to which an entry is posted: a box to tick for each book of the selected client, and "All".
// Alt with a book's number ticks it, so the Tab key passes over them unless a screen says otherwise.
#pragma once

#include "classes/controls.h"
#include "core/numbered.h"

namespace classes {

class BookBoxes : public a_container {
    Q_OBJECT

   public:
    explicit BookBoxes(int bookCount);

    // "101": the books 1 and 3. Never one that the client doesn't keep.
    QString POST2BOOK() const;
    void setPOST2BOOK(const QString& POST2BOOK);
    void makeTabStops();

    std::function<void()> allTicked;  // by "All", after `changed`

    core::Numbered<a_checkbox*, 3> chkBT;
    a_commandbutton* const cmdAllBooks;

   private:
    const int bookCount_;
};

}  // namespace classes
