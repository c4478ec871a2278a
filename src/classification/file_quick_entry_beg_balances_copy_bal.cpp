#include "classification/file_quick_entry_beg_balances_copy_bal.h"

#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/ledger/agree_to_copy.h"

namespace classification {

using namespace classes;
using core::asking;
using core::Balances;

namespace {

QWidget* framed(const QString& title, a_books* book) {
    auto* frame = new QGroupBox(title);
    (new Fields(frame))->add("Book", book);
    return frame;
}

a_label* paragraph(const QString& text) {
    auto* label = new a_label(text);
    label->setWordWrap(true);
    return label;
}

}  // namespace

FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL::FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL(
    const tables::Table& COA, int lnSelectedBook)
    : a_form("FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL", "Copy Balances"),
      balances_(COA, core::selectedClient().gnNO_BOOKS),
      opgBalance(
          new a_optiongroup("opgBalance",
                            {"Beginning Balances",
                             "Trial Balance (after cash transactions, but before journal entries)",
                             "Adjusted Trial Balance"},
                            "  Balances to Copy")),
      cboSourceBook(new a_books("cboSourceBook")),
      cboDestBook(new a_books("cboDestBook")) {
    allow_resize = false;
    cboSourceBook->setId(lnSelectedBook);
    cboSourceBook->setEnabled(false);
    cboDestBook->setId(lnSelectedBook == 1 ? 2 : 1);

    a_label* warning = paragraph(
        "WARNING - Any beginning balances previously entered for any book selected will be "
        "overwritten!");
    QPalette colours = warning->palette();
    colours.setColor(QPalette::WindowText, look::Red);
    warning->setPalette(colours);

    auto* books = new QHBoxLayout;
    books->addWidget(framed("  Copy From Book (Source)", cboSourceBook));
    books->addWidget(framed("  Copy To Book (Destination)", cboDestBook));
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, [this] { tryTo([this] { copy(); }); });

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(paragraph(
        "This option allows you to copy  the selected balances for one of your books to the "
        "beginning balances any of your other books."));
    parts->addWidget(warning);
    parts->addWidget(opgBalance);
    parts->addLayout(books);
    parts->addLayout(dialogButtons({cmdOK}));
}

void FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL::copy() {
    const int from = cboSourceBook->id(), to = cboDestBook->id();
    if (from == to) {
        asking().tell("INVALID DESTINATION BOOK",
                      "The source book cannot be the same as the destination book!",
                      core::Icon::Stop);
        return cboDestBook->setFocus();
    }
    const bool withPriorYears =
        asking().agree("COPY PRIOR YEAR BALANCES TOO?",
                       "Do you wish to ALSO copy PRIOR YEAR BALANCES for the book selected?");
    if (!mayCopyFrom(balances_, from)) return;
    Balances::Copying copying{
        .from = from,
        .to = to,
        .kind = Balances::Kind(opgBalance->chosen()),
        .priorYears = withPriorYears ? Balances::PriorYears::Copy : Balances::PriorYears::Stay};
    if (!core::agreeToCopy(balances_, copying)) return;
    balances_.copy(copying);
    tellCopied();
    release();
}

bool mayCopyFrom(const Balances& balances, int book) {
    return balances.hasBeginning(book) ||
           asking().agree(
               "COPY BOOK WITH NO BALANCES?",
               "WARNING - The book you want to copy balances from has NO balances!\n\nOK "
               "TO PROCEED?",
               core::Button::No);
}

void tellCopied() {
    asking().tell("DONE COPYING!", "BALANCES HAVE BEEN COPIED!", core::Icon::None);
}

}  // namespace classification
