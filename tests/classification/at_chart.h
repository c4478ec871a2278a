// A selected client with two books and no account yet, and a person who uses nothing but the keys.
#pragma once

#include <gmock/gmock.h>

#include <QTest>

#include "classes/lists/a_grid.h"
#include "core/accounts.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/money.h"

namespace classification {

using core::Button;
using core::Member;

struct AtChart : AtDesk {
    void addAccount(const QString& ACNO, const QString& ACNA, int ACTNO = 10) {
        const tables::Table COA = chart();
        tables::Record account = core::newAccount(COA, types[std::size_t(ACTNO / 10 - 1)]);
        account.set(COA.field("ACNO"), ACNO);
        account.set(COA.field("ACNA"), ACNA);
        core::appendAccount(COA, account);
    }
    tables::Table chart() const { return core::openMember(stem, Member::COA); }
    tables::Record account(const QString& ACNO) { return core::findAccount(chart(), ACNO).value(); }
    // Fields and amounts are separated by blanks.
    void setAmounts(const QString& ACNO, const QByteArray& fields, const QString& amounts) {
        QStringList each = amounts.split(' ');
        for (const QByteArray& field : fields.split(' '))
            setField(stem, Member::COA, account(ACNO).number(), field, money(each.takeFirst()));
    }
    std::string stored(const QString& ACNO, const QByteArray& fields) {
        const tables::Record record = account(ACNO);
        QStringList all;
        for (const QByteArray& field : fields.split(' '))
            all << record.text(record.layout().field(field)).trimmed();
        return all.join(' ').toStdString();
    }

    void alt(char letter) { key(Qt::Key(letter), Qt::AltModifier); }
    QString at() const { return window.focusWidget() ? window.focusWidget()->objectName() : ""; }
    // The current row of a grid, with "|" between its cells.
    std::string rowOf(const char* name) {
        const QModelIndex current = control<classes::a_grid>(name)->currentIndex();
        QStringList cells;
        for (int column = 0; current.siblingAtColumn(column).isValid(); ++column)
            cells << current.siblingAtColumn(column).data().toString();
        return cells.join('|').toStdString();
    }

    const QString stem = selectNewClient();
    const std::vector<core::AccountType> types = core::accountTypes();
};

}  // namespace classification
