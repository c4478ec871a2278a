// The sample client, selected, in front of an empty desk; for screens that list his accounts.
#pragma once

#include <gmock/gmock.h>

#include <QDir>

#include "classes/lists/a_grid.h"
#include "core/accounts.h"
#include "support/files.h"
#include "support/money.h"
#include "support/reports.h"
#include "support/worked_year.h"
#include "tables/cursor.h"

struct AtSample : WithReports {
    static tables::Money amount(const QString& text) { return money(QString(text).remove(',')); }
    tables::Table chart() const { return core::openMember(stem, core::Member::COA); }
    tables::RecordNumber recordOf(const QString& ACNO) const {
        return core::findAccount(chart(), ACNO).value().number();
    }
    // Fields are separated by blanks, their values by bars.
    QString stored(const QString& ACNO, const QByteArray& fields) const {
        const tables::Record account = chart().record(recordOf(ACNO));
        QStringList values;
        for (const QByteArray& field : fields.split(' '))
            values << account.text(account.layout().field(field)).trimmed();
        return values.join('|');
    }
    template <class T>
    void store(const QString& ACNO, const QByteArray& field, const T& value) {
        setField(stem, core::Member::COA, recordOf(ACNO), field, value);
    }
    template <class T>
    void setProfile(const QByteArray& field, const T& value) {
        setField(stem, core::Member::COPRO, 1, field, value);
        core::loadProfileOf(stem);
    }
    void deleteAccount(const QString& ACNO) { tables::erase(chart(), recordOf(ACNO)); }
    void emptyChart() {
        const tables::Table COA = chart();
        for (tables::Cursor account(COA); account.next();)
            tables::erase(COA, account.number());
    }
    // Three books, the longest captions, and a first account with the longest texts and largest amounts.
    void makeEverythingLong() {
        setProfile("NO_BOOKS", 3), setProfile("BT3", "OT"), setProfile("ACLEN", 20);
        setProfile("ACPIC", "9999-9999-9999-99999");
        setProfile("G1PROMPT", "Workpapers & Summary"),
            setProfile("PY1PROMPT", "December 31, 2023 Amended");
        setProfile("BT1D", "Federal & State Income Taxes, as Amended");
        const tables::RecordNumber first = recordOf("1001");
        const auto set = [&](const char* field, const auto& value) {
            setField(stem, core::Member::COA, first, field, value);
        };
        set("ACNO", "1001-0000-0000-00000"),
            set("ACNA", "Cash in Bank - Money Market, Main Branch");
        set("ACTYPE", "Cost of Goods Sold - Purchases"), set("WPREF1", "WP-A100/22");
        set("G1", "OTHER CURRENT LIABILITIES"), set("G1S", "ACCUMULATED AMORTIZATION");
        for (const char* field : {"BB1", "JE1", "EB1", "PY11"})
            set(field, amount("-9,999,999,999.99"));
    }

    void alt(char letter) { key(Qt::Key(letter), Qt::AltModifier); }
    QString at() const { return window.focusWidget() ? window.focusWidget()->objectName() : ""; }
    QString texts(const QByteArray& names) {  // like stored()
        QStringList all;
        for (const QByteArray& name : names.split(' '))
            all << text(name.constData());
        return all.join('|');
    }

    // What a grid shows, with bars between the cells.
    QString row(const char* grid, int place = -1) {  // the current one
        const auto& shown = *control<classes::a_grid>(grid);
        QStringList cells;
        for (int column = 0; column < shown.model()->columnCount(); ++column)
            cells << shown.model()
                         ->index(place < 0 ? shown.currentRow() : place, column)
                         .data()
                         .toString();
        return cells.join('|');
    }
    QStringList column(const char* grid, int place = 0) {
        const QAbstractItemModel& rows = *control<classes::a_grid>(grid)->model();
        QStringList cells;
        for (int row = 0; row < rows.rowCount(); ++row)
            cells << rows.index(row, place).data().toString();
        return cells;
    }
    void goTo(const char* grid, const QString& first) {  // the row that begins with this cell
        ASSERT_THAT(column(grid), testing::Contains(first));
        control<classes::a_grid>(grid)->goToRow(int(column(grid).indexOf(first)));
    }
    // In the pick list that opens next.
    void thenPick(const char* beginning) {
        then([=, this](classes::a_form&) { type(beginning), press("cmdSelect"); });
    }
    void takePicture(const QString& name, QWidget* of = nullptr) {
        const QString folder = qEnvironmentVariable("ZRV_SHOTS");
        if (folder.isEmpty()) return;
        (of ? of : desk->top()->parentWidget())->grab().save(QDir(folder).filePath(name + ".png"));
    }

    const Quickly quickly;
    QString stem = selectSampleClient();
};
