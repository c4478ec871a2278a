#include "at_exchange.h"

#include <QPointer>
#include <QTimer>

#include "core/client/client_files.h"
#include "folders.h"
#include "report_writer/little_endian.h"
#include "support/other_programs.h"
#include "support/worked_year.h"
#include "tables/cursor.h"
#include "tables/structure.h"
#include "tables/text.h"
#include "tables/unit.h"

namespace exchange {

namespace {

void append(const tables::Table& table, const QByteArrayList& names, const QString& rows) {
    for (const QString& line : rows.split('\n', Qt::SkipEmptyParts)) {
        const bool isChart = table.path().endsWith(".B2");
        tables::Record record = isChart ? core::newAccount(table) : table.newRecord();
        const QStringList cells = line.split('|');
        for (int i = 0; i < cells.size(); ++i) {
            const tables::Field& field = table.field(names[i]);
            if (cells[i].isEmpty()) continue;
            if (field.isNumber())
                record.set(field, tables::Decimal::parse(cells[i]).value());
            else if (field.type == 'D')
                record.set(field, QDate::fromString(cells[i], Qt::ISODate));
            else
                record.set(field, cells[i]);
        }
        if (isChart && !names.contains("PK"))
            record.set(table.field("PK"), core::GET_NEW_PK(table));
        tables::append(table, record);
    }
}

}  // namespace

QString python(const QString& script, const QStringList& arguments) {
    const other_programs::Answer answer = other_programs::run(
        other_programs::interpreter("python3"),
        QStringList{"-X", "utf8", TEST_DATA "/../exchange/" + script} + arguments);
    EXPECT_TRUE(answer.isFine) << answer.errors;
    return answer.output;
}

void writeWorkbook(const QString& path, const QString& rows, const QStringList& furtherSheets) {
    python("write_workbook.py", QStringList{path, rows} + furtherSheets);
}

void writeLotus(const QString& path, const QString& rows) {
    report_writer::Bytes file;
    file.u16(0, 26, 0x1002).fillUpTo(30);
    const QStringList lines = rows.split('\n');
    for (int row = 0; row < lines.size(); ++row) {
        const QStringList cells = lines[row].split('|');
        for (int column = 0; column < cells.size(); ++column) {
            const QByteArray text = tables::CodePage::byMark(0x02).toBytes(cells[column]);
            if (text.startsWith('#'))
                file.u16(0x27, 12, row).u8(0, column).f64(text.mid(1).toDouble());
            else
                file.u16(0x16, text.size() + 6, row).u8(0, column, '\'').append(text + '\0');
        }
    }
    writeFile(path, file.u16(1, 0));
}

void writeTable(const QString& path, const QByteArray& fields, const QString& rows) {
    QFile::remove(path);
    const auto layout = tables::Layout::parse(fields.toStdString(), tables::Layout::Kind::Plain);
    tables::createTable(path, *layout);
    QByteArrayList names;
    for (const tables::Field& field : layout->fields())
        names += field.name;
    append(tables::Table(path), names, rows);
}

void addRows(const QString& stem, Member member, const QByteArray& fields, const QString& rows) {
    append(core::openMember(stem, member), fields.split(' '), rows);
}

std::string rowsOf(const QString& path, const QByteArray& fields) {
    const tables::Table table(path);
    QStringList lines;
    for (tables::Cursor row(table); row.next();) {
        QStringList cells;
        for (const QByteArray& name : fields.split(' ')) {
            const tables::Field& field = table.field(name);
            cells += field.isNumber() ? row.text(field).trimmed().remove(".00") : row.text(field);
        }
        lines += cells.join('|');
    }
    return lines.join('\n').toStdString();
}

QString AtExchange::selectSample() {
    core::eraseClientFile(stem);
    return selectSampleClient();
}

void AtExchange::setAccountFormat(const QString& format) {
    setField(stem, Member::COPRO, 1, "ACPIC", format);
    setField(stem, Member::COPRO, 1, "ACLEN", int(format.size()));
    core::loadProfileOf(stem);
}

void AtExchange::addEntries() {
    for (const Member headers : {Member::CTH, Member::JTH})
        addRows(stem, headers, "HTNO REFNO", "    1|R1");
    for (const Member lines : {Member::CTD, Member::JTD})
        addRows(stem, lines, "HTNO DTNO ACNO AMT", "    1|    1|1000|7");
}

void AtExchange::expectClosing(bool hasNewAccounts, bool isAdvised) {
    answers.expect("IMPORT SUMMARY");
    if (hasNewAccounts) answers.expect("VIEW NEW ACCOUNTS?", Button::No);
    if (isAdvised) answers.expect("REVIEW YOUR IMPORTED DATA!");
}

void AtExchange::onScreens(const Steps& steps, const std::function<void()>& command) {
    auto next = steps.begin();
    QTimer person;
    QObject::connect(&person, &QTimer::timeout, [&, below = desk->top()] {
        const QPointer<classes::a_form> screen = desk->top();
        if (!screen || screen == below || screen->isReleased()) return;
        if (next != steps.end()) (*next++)();
        if (!screen || screen->isReleased()) return;
        ADD_FAILURE() << screen->objectName().toStdString() << " was left open";
        screen->release();
    });
    person.start();
    command();
    EXPECT_EQ(steps.end() - next, 0) << "steps were not taken";
}

QString AtExchange::textOf(const QString& title) const {
    QString text;
    for (const core::Message& message : answers.messages)
        if (message.title == title) text = message.text;
    return text;
}

}  // namespace exchange
