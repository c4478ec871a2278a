// A selected client with a chart of accounts, for the tests of his reports.
#pragma once

#include <gmock/gmock.h>

#include "core/client/client_files.h"
#include "support/files.h"
#include "support/reports.h"
#include "support/worked_year.h"

// A text of that width, to the last place.
inline QString filled(const QString& words, int width) {
    return (words + ' ').repeated(width).left(width - 1) + 'W';
}

struct WithChart : WithReports {
    const Quickly quickly;
    const QString stem = selectNewClient();

    // In the place of the empty client, who has the same name.
    void takeWorkedYear() {
        core::eraseClientFile(stem);
        selectWorkedYear();
    }

    // Records as lines of values with | between them.
    void add(core::Member member, const QByteArray& fields, const QStringList& records) {
        const tables::Table table = core::openMember(stem, member);
        const QByteArrayList names = fields.split(' ');
        tables::Unit::run(table, [&](tables::Unit& unit) {
            for (const QString& values : records) {
                tables::Record record = table.newRecord();
                for (int i = 0; const QString& value : values.split('|')) {
                    const tables::Field& field = table.field(names[i++]);
                    if (field.isNumber())
                        record.set(field, tables::Decimal::parse(value).value());
                    else if (field.type == 'L')
                        record.set(field, value.trimmed() == "1");
                    else if (field.type == 'D')
                        record.set(field, QDate::fromString(value.trimmed(), Qt::ISODate));
                    else
                        record.set(field, value.trimmed());
                }
                unit.append(table, record);
            }
        });
    }
    void addAccounts(const QByteArray& fields, const QStringList& accounts) {
        add(core::Member::COA, "ACNO ACNA ACTNO " + fields, accounts);
    }
    // They are not posted to the balances.
    void addEntries(const QStringList& headers, const QStringList& lines) {
        add(core::Member::JTH, "HTNO JCODE REFNO POST2BOOK STATUS DESC DATE", headers);
        add(core::Member::JTD, "HTNO DTNO ACNO AMT", lines);
    }
};
