// Keys that are typed straight behind Save are for the record that was saved, on every screen and in every order of
// its list.
#include "accounts/account_sort.h"
#include "accounts/file_account_add_edit.h"
#include "classification/file_journals_add_edit.h"
#include "classification/groups/file_groups_add_edit.h"
#include "small_chart.h"
#include "tables/cursor.h"
#include "transactions/cash/cash_screen.h"

namespace transactions {

using core::EntryKind;
using core::Member;

namespace {

struct SavedRecord : SmallChart {
    // In the order in which the records were added.
    QStringList stored(Member member, const char* field) const {
        QStringList all;
        for (tables::Cursor record(core::openMember(stem, member)); record.next();)
            all += record.text(record.table().field(field)).trimmed();
        return all;
    }
    // Adds a record, edits it at once, and adds another one behind that. The keys of the last two end with `field`.
    void expectEdited(classes::a_form& screen, Member member, const char* field, const char* added,
                      const char* edited, const char* next,
                      const std::function<void()>& begin = {}) {
        SCOPED_TRACE(screen.objectName().toStdString());
        in(screen, [&] {
            if (begin) begin();
            QStringList expected = stored(member, field);
            alt('A'), type(added), alt('S');
            alt('E'), type(edited), alt('S');
            alt('A'), type(next), alt('S');
            for (const char* keys : {edited, next})
                expected += QString(keys).split('\t').last();
            EXPECT_EQ(stored(member, field).join('|').toStdString(),
                      expected.join('|').toStdString());
        });
    }
};

}  // namespace

TEST_F(SavedRecord, TakesTheKeysBehindItsSave) {
    for (int order = 0; order < accounts::AccountSort::names().size(); ++order) {
        const QByteArray number = QByteArray::number(1501 + 2 * order);
        const QByteArray other = QByteArray::number(1500 + 2 * order);
        accounts::FILE_ACCOUNT_ADD_EDIT screen;
        expectEdited(screen, Member::COA, "ACNA", number + "\tZinc\tExp", "Acid", other + "\tMoss",
                     [&] { control<classes::a_listbox>("lstSortBy")->setCurrentRow(order); });
    }
    classification::FILE_JOURNALS_ADD_EDIT journals(stem);
    expectEdited(journals, Member::JRLS, "DESC", "\tPayroll", "\tAccruals", "\tWages");
    classification::FILE_GROUPS_ADD_EDIT groups;
    expectEdited(groups, Member::LUPS, "CODE", "ZINC", "ACID", "MOSS");

    for (const tables::RecordNumber journal : {2u, 3u})
        setField(stem, Member::JRLS, journal, "ACNO", "1000");
    CashScreen receipts(stem, EntryKind::Receipt);
    expectEdited(receipts, Member::CTH, "PAYEE", "9\t070125\tZinc", "5\t\tAcid", "7\t\tMoss");
    CashScreen disbursements(stem, EntryKind::Disbursement);
    expectEdited(disbursements, Member::CTH, "PAYEE", "99\t070125\tZinc", "95\t\tAcid",
                 "97\t\tMoss");
}

}  // namespace transactions
