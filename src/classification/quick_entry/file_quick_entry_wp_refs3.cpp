#include "classification/quick_entry/file_quick_entry_wp_refs3.h"

#include "accounts/listed_accounts.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/storable_texts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"

namespace classification {

using namespace classes;
using accounts::referenceOf;

namespace {

std::vector<ShownRows::Column> referenceColumns() {
    std::vector<ShownRows::Column> columns = {
        {"ACNO", "Account No."}, {"ACNA", "Account Name"}, {"ACTYPE", "Account Type"}};
    for (int book = 1; book <= core::selectedClient().gnNO_BOOKS; ++book)
        columns.push_back({referenceOf(book), QString("Book %1\nW/P Ref").arg(book)});
    return columns;
}

}  // namespace

FILE_QUICK_ENTRY_WP_REFS3::FILE_QUICK_ENTRY_WP_REFS3()
    : a_form("FILE_QUICK_ENTRY_WP_REFS3", "Quick Entry - Workpaper Reference Numbers"),
      COA(core::openMember(core::selectedClient().gcFileSelected, core::Member::COA)),
      accounts_(accounts::listAccounts(COA, {"ACTYPE, WPREF1, WPREF2, WPREF3"})),
      grdAccounts(new a_entrygrid("grdAccounts", accounts_, referenceColumns())) {
    grdAccounts->rowsInSight = 17;
    grdAccounts->lineWanted = [] {};  // accounts are not added here
    for (int book = 1; book <= core::selectedClient().gnNO_BOOKS; ++book) {
        const tables::Field& field = COA.field(referenceOf(book));
        auto* box = new a_textbox(("txt" + field.name).constData(), field.width);
        grdAccounts->enter(field.name.constData(), box).valid = [this, book, box](LeftBy) {
            return box->entry() == grdAccounts->before() || write(book, *box);
        };
    }
    // Room for whole names in every size.
    grdAccounts->setMinimumWidth(static_cast<QWidget*>(grdAccounts)->sizeHint().width() * 11 / 10);
    auto* cmdDone = makeButton("cmdDone", "&Done", [this] { QueryUnload(); });
    auto* parts = new QVBoxLayout(this);
    parts->addWidget(grdAccounts, 1);
    parts->addLayout(new Buttons({cmdDone}));
}

// The grid shows nothing that is not stored.
bool FILE_QUICK_ENTRY_WP_REFS3::write(int book, a_textbox& box) {
    if (!canBeStored({&box})) return false;
    tables::RowList::Row& row = accounts_[accounts_.current()];
    const auto listed = accounts::ListedAccount::of(row);
    const QByteArray column = referenceOf(book);
    const accounts::TypedReferences typed = {{book, {row.text(column), box.text()}}};
    bool isWritten = false;
    tryTo([&] {
        isWritten = accounts::setReferences(COA, listed, typed);
        if (isWritten) return;
        if (const auto account = listed.in(COA)) {
            row.set(column, account->text(COA.field(column)));
            grdAccounts->go(int(accounts_.current()), column.constData());
        }
        accounts::tellWhyNotSet(COA, listed);
    });
    if (!isWritten) box.setEntry(grdAccounts->before());
    return isWritten;
}

void FILE_QUICK_ENTRY_WP_REFS3::QueryUnload() {
    if (write_buffer()) release();
}

}  // namespace classification
