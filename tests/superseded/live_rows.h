#pragma once

#include <QStringList>

#include "classes/lists/record_list.h"
#include "core/client/client_tables.h"
#include "tables/cursor.h"

namespace superseded {

// Every field of every record that is not deleted, a line for each record.
inline std::string liveRows(const QString& stem, std::initializer_list<core::Member> members) {
    QString all;
    for (const core::Member member : members) {
        const tables::Table table = core::openMember(stem, member);
        for (tables::Cursor row(table); row.next();) {
            QStringList cells;
            for (const tables::Field& field : table.layout().fields())
                if (field.isText() || field.isNumber() || field.type == 'D')
                    cells << classes::shownText(row.record(), field);
            all += cells.join('|') + '\n';
        }
    }
    return all.toStdString();
}

}  // namespace superseded
