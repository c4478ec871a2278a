#include "core/account_rows.h"

#include "core/accounts.h"
#include "core/client/at_one_moment.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/ledger/balances.h"

namespace core {

using tables::Record;

tables::RowList accountRows(const QString& stem, std::vector<tables::Selected> columns) {
    const SelectedClient& client = selectedClient();
    const tables::Table COA = openMember(stem, Member::COA);
    const tables::Field &ACNO = COA.field("ACNO"), &ACTNO = COA.field("ACTNO");
    const auto section = [&](const Record& account) {
        return QString(account.integer(ACTNO) < FirstIncomeType ? "BS" : "IS");
    };
    const auto department = [&, mask = accountMask()](const Record& account) {
        const QString number = account.text(ACNO);
        return mask.typed(number).value_or(number).mid(std::max(0, client.gnDeptStart - 1),
                                                       std::max(0, client.gnDeptLen));
    };
    columns.insert(
        columns.begin(),
        {"ACNO, ACNA, ACTNO", {"ACCOUNT_TYPE C(2)", section}, {"DEPARTMENT C(20)", department}});
    tables::RowList rows = atOneMoment(stem, [&] { return tables::select(COA, columns); });
    rows.sort(client.gnDefSort == 1 ? "ACTNO, ACNO" : "ACCOUNT_TYPE, ACNO");
    return rows;
}

QString departmentName(const QString& DEPARTMENT) {
    const QString department = DEPARTMENT.trimmed();
    return department.isEmpty() ? "No Department" : "Department " + department;
}

QByteArray balanceField(int book, int year, const char* thisYear) {
    return (year == 0 ? QByteArray(thisYear) : "PY" + QByteArray::number(year)) +
           QByteArray::number(book);
}

YearColumns yearColumns(int book, int year, const char* thisYear) {
    constexpr int Earliest = 10;
    return {balanceField(book, year, thisYear), balanceField(book, std::min(year + 1, Earliest))};
}

}  // namespace core
