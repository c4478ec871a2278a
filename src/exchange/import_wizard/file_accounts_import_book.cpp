#include "exchange/import_wizard/file_accounts_import_book.h"

#include "core/client/client_tables.h"
#include "core/ledger/agree_to_copy.h"
#include "core/progress_note.h"
#include "core/trouble.h"
#include "exchange/import_wizard/file_accounts_import.h"
#include "exchange/wizards.h"

namespace exchange {

using namespace classes;
using core::asking;

namespace {
QString descriptionOf(int book) { return core::selectedClient().gcBTD[book].trimmed(); }
}  // namespace

FILE_ACCOUNTS_IMPORT_BOOK::FILE_ACCOUNTS_IMPORT_BOOK(Wizard& wizard, ImportChoices& choices)
    : WizardStep(wizard, stepLook("FILE_ACCOUNTS_IMPORT_BOOK", ImportCaption, "Import Options")),
      choices_(choices) {
    setMinimumSize(ImportStepSize);
    cmdNext->setText("&Import");

    auto* frame = new QGroupBox("  Books to Import Into and From");
    auto* books = new Fields(frame);
    cboInto = addBook(books, "Into", "Book to import balances INTO", choices.lnInto);
    addBook(books, "From", "Book to import balances FROM", choices.lnFrom);
    fields->addWide(frame);
    fields->addWide(holds(
        new a_optiongroup("opgBalances",
                          {"Beginning Balances",
                           "Trial Balance (after cash transactions, but before journal entries)",
                           "Adjusted Trial Balance"},
                          "  Balances to Import"),
        choices.lnBalances));
}

a_combobox* FILE_ACCOUNTS_IMPORT_BOOK::addBook(Fields* books, const QByteArray& name,
                                               const QString& caption, int& book) {
    const core::SelectedClient& client = core::selectedClient();
    auto* list = new a_combobox("cbo" + name);
    for (int n = 1; n <= client.gnNO_BOOKS; ++n)
        list->addColumns(client.gcBT[n], " - " + descriptionOf(n), QString::number(n));
    list->setCurrentIndex(book - 1);

    auto* description = new a_textbox("txt" + name, 40);
    description->setReadOnly(true);
    description->setFocusPolicy(Qt::NoFocus);
    description->setText(descriptionOf(book));
    connect(list, &QComboBox::currentIndexChanged, this,
            [description, &book](int row) { description->setText(descriptionOf(book = row + 1)); });
    books->add(caption, {list, description});
    return list;
}

bool FILE_ACCOUNTS_IMPORT_BOOK::verify() {
    if (choices_.lnInto != choices_.lnFrom)
        return asking().agree("READY TO IMPORT BALANCES?",
                              "Ready to import balances from " + descriptionOf(choices_.lnFrom) +
                                  " method into your " + descriptionOf(choices_.lnInto) +
                                  " method?",
                              core::Button::No);
    asking().tell("IMPORT FROM AND IMPORT INTO CAN NOT BE THE SAME BOOK!",
                  "You can not import from the same book!  You will need to change either the INTO "
                  "or FROM book!",
                  core::Icon::Stop);
    cboInto->setFocus();
    return false;
}

void FILE_ACCOUNTS_IMPORT_BOOK::next() {
    tryTo([this] {
        try {
            if (!copyBalances()) return;
            asking().tell("IMPORTING COMPLETED!", "All balances selected have been imported!");
        } catch (const tables::TableError& error) {
            if (error.trouble != tables::Trouble::Outdated) throw;
            core::tellTrouble(error);  // the books to choose from are no longer his
        }
        moveTo(0);
    });
}

bool FILE_ACCOUNTS_IMPORT_BOOK::copyBalances() const {
    const core::SelectedClient& client = core::selectedClient();
    const auto balances = [&](bool isExclusive) {
        return core::Balances(
            core::openMember(client.gcFileSelected, core::Member::COA, {.exclusive = isExclusive}),
            client.gnNO_BOOKS);
    };
    core::Balances::Copying copying{.from = choices_.lnFrom,
                                    .to = choices_.lnInto,
                                    .kind = core::Balances::Kind(choices_.lnBalances)};
    if (!core::agreeToCopy(balances(false), copying)) return false;
    const core::ProgressNote note(" IMPORTING BALANCES ... PLEASE WAIT ");
    balances(true).copy(copying);
    return true;
}

}  // namespace exchange
