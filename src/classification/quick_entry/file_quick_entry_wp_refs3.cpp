#include "classification/quick_entry/file_quick_entry_wp_refs3.h"

#include <QKeyEvent>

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

QString orBlank(const QString& reference) {
    return reference.trimmed().isEmpty() ? "blank" : reference.trimmed();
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
    const tables::RowList::Row& row = accounts_[accounts_.current()];
    const tables::Field& field = COA.field(referenceOf(book));
    const QString shown = row.text(field.name), typed = box.text();
    const auto isAsShown = [&](const tables::Record& account) {
        return tables::sameText(account.text(field), shown) ||
               tables::sameText(account.text(field), typed);
    };
    bool isWritten = false;
    tryTo([&] {
        isWritten = accounts::setReferences(COA, accounts::ListedAccount::of(row), {{book, typed}},
                                            isAsShown);
        if (!isWritten) showStored(book, typed);
    });
    if (!isWritten) box.setEntry(grdAccounts->before());
    return isWritten;
}

void FILE_QUICK_ENTRY_WP_REFS3::showStored(int book, const QString& typed) {
    tables::RowList::Row& row = accounts_[accounts_.current()];
    const auto account = accounts::ListedAccount::of(row).in(COA);
    if (!account) return accounts::tellAccountIsGone();
    const QByteArray column = referenceOf(book);
    const QString stored = account->text(COA.field(column));
    row.set(column, stored);
    grdAccounts->go(int(accounts_.current()), column.constData());
    core::asking().tell("REFERENCE CHANGED!",
                        "Another user has changed this reference since you began:\n\n" +
                            QString("%1:  now %2, you entered %3")
                                .arg(row.text("ACNO").trimmed(), orBlank(stored), orBlank(typed)) +
                            "\n\nYours was NOT saved.  To save it all the same, enter it again.");
}

void FILE_QUICK_ENTRY_WP_REFS3::QueryUnload() {
    if (write_buffer()) release();
}

// Esc gives up what is being typed, and closes only then.
void FILE_QUICK_ENTRY_WP_REFS3::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape || !grdAccounts->putBack()) a_form::keyPressEvent(event);
}

}  // namespace classification
