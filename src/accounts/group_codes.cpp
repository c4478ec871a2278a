#include "accounts/group_codes.h"

#include "accounts/behind_account.h"
#include "core/client/client_tables.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace accounts {

using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::RowList;

namespace {

const char* const KeyFields[] = {"FTYPE", "CODE", "SCODE"};

}  // namespace

GroupCodes::GroupCodes(const QString& stem) : LUPS(core::openMember(stem, core::Member::LUPS)) {}

RowList GroupCodes::rowsOf(const QByteArray& type) const {
    const Field &FTYPE = LUPS.field("FTYPE"), &CODE = LUPS.field("CODE"),
                &SCODE = LUPS.field("SCODE");
    RowList rows("CODE C(25), SCODE C(25)");
    Cursor row(LUPS, "FTYPE");
    for (bool more = row.seek(QString(type).leftJustified(FTYPE.width));
         more && row.text(FTYPE) == type; more = row.next())
        rows.add(row.text(CODE), row.text(SCODE));
    return rows;
}

bool GroupCodes::hasRow(const QStringList& beginning) const {
    QString key;
    for (int i = 0; i < beginning.size(); ++i)
        key += beginning[i].leftJustified(LUPS.field(KeyFields[i]).width);
    return Cursor(LUPS, "FTYPE").seek(key);
}

RowList GroupCodes::codes(int set) const { return rowsOf(groupOf(set)).distinct("CODE"); }

RowList GroupCodes::subCodes(int set, const QString& CODE) const {
    return rowsOf(subGroupOf(set))
        .where([&](const RowList::Row& row) {
            return row.text("CODE").trimmed() == CODE.trimmed() && !row.text("SCODE").isEmpty();
        })
        .distinct("SCODE");
}

bool GroupCodes::has(int set, const QString& CODE, const QString& SCODE) const {
    return hasRow({subGroupOf(set), CODE, SCODE});
}

int GroupCodes::setWithoutSubGroup(const Record& account) const {
    for (int set = 1; set <= GroupSets; ++set) {
        const QString code = textOf(account, groupOf(set));
        if (!code.isEmpty() && textOf(account, subGroupOf(set)).isEmpty() &&
            !subCodes(set, code).isEmpty())
            return set;
    }
    return 0;
}

void GroupCodes::save_lups(const Record& account) {
    tables::Unit::run(LUPS, [&](tables::Unit& unit) {
        const auto keep = [&](const QStringList& values) {
            if (hasRow(values)) return;
            Record row = LUPS.newRecord();
            for (int i = 0; i < values.size(); ++i)
                row.set(LUPS.field(KeyFields[i]), values[i]);
            unit.append(LUPS, row);
        };
        for (int set = 1; set <= GroupSets; ++set) {
            const QString code = textOf(account, groupOf(set));
            const QString subCode = textOf(account, subGroupOf(set));
            if (code.isEmpty()) continue;
            keep({groupOf(set), code});
            if (!subCode.isEmpty()) keep({subGroupOf(set), code, subCode});
        }
    });
}

}  // namespace accounts
