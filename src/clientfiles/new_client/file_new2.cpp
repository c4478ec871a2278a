#include "clientfiles/new_client/file_new2.h"

#include "classes/storable_texts.h"
#include "clientfiles/book_rows.h"
#include "clientfiles/new_client/file_new1.h"

namespace clientfiles {

using namespace classes;

FILE_NEW2::FILE_NEW2(Wizard& wizard, NewClient& client)
    : WizardStep(wizard, {.name = "FILE_NEW2",
                          .caption = "New Client Wizard",
                          .heading = "Book Information",
                          .description = {},
                          .buttons = Buttons::Previous}) {
    setMinimumSize(FILE_NEW1::Size);
    cmdNext->setText("C&reate");
    auto* rows = new BookRows({"TX - TAX", "BK - BOOK", "O1 - OTHER"});
    for (int n = 1; n <= rows->books.count; ++n) {
        holds(rows->books[n].cboType, client.lcBT[n]);
        descriptions_ += holds(rows->books[n].txtDescription, client.lcBTD[n]);
        holds(rows->books[n].chkRound, client.llBTR[n]);
    }
    spnNO_BOOKS = holds(new a_spinner("spnNO_BOOKS", 1, rows->books.count), client.lnNO_BOOKS);
    spnNO_BOOKS->changed = [this, rows] { rows->setNumberOfBooks(spnNO_BOOKS->value()); };
    spnNO_BOOKS->changed();

    auto* section = new QGroupBox("Select Books");
    (new QVBoxLayout(section))->addWidget(rows);
    fields->add("Number of &BOOKS you want to maintain in this file?", spnNO_BOOKS);
    fields->addWide(section);
}

bool FILE_NEW2::verify() { return canBeStored(descriptions_); }

}  // namespace clientfiles
