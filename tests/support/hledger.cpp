#include "support/hledger.h"

#include <QRegularExpression>
#include <stdexcept>

#include "core/client/client_tables.h"
#include "folders.h"
#include "support/files.h"
#include "support/money.h"
#include "support/other_programs.h"
#include "tables/cursor.h"

using tables::Money;

namespace {

QByteArray outputOf(const QString& program, const QStringList& arguments) {
    const other_programs::Answer answer = other_programs::run(program, arguments);
    if (!answer.isFine) throw std::runtime_error(program.toStdString() + ": " + answer.errors);
    return answer.output;
}

QString numberIn(const QString& account) { return account.section(':', 3); }

template <class Key>
Sums sumsBy(const std::vector<Hledger::Posting>& postings, Key key) {
    Sums sums;
    for (const Hledger::Posting& posting : postings)
        sums[QString(std::invoke(key, posting)).toStdString()] += posting.AMT;
    return withoutZeros(sums);
}

}  // namespace

Sums withoutZeros(Sums sums) {
    std::erase_if(sums, [](const auto& sum) { return sum.second.isZero(); });
    return sums;
}

Sums balancesIn(const QString& stem, const QByteArray& field) {
    const tables::Table COA = openMember(stem, core::Member::COA);
    Sums sums;
    for (tables::Cursor account(COA); account.next();)
        sums[account.text(COA.field("ACNO")).toStdString()] += account.money(COA.field(field));
    return withoutZeros(sums);
}

Hledger::Hledger(const QString& stem, int book) {
    writeFile(folder_.filePath("books.journal"),
              outputOf(other_programs::interpreter("python3"),
                       {TEST_DATA "/../support/as_journal.py", stem, QString::number(book)}));
}

QList<QStringList> Hledger::report(const QStringList& arguments) const {
    static const QRegularExpression cell(R"re("((?:[^"]|"")*)")re");
    const QStringList files = {"-f", folder_.filePath("books.journal"), "-O", "csv"};
    QList<QStringList> rows;
    for (const QString& line : QString::fromUtf8(outputOf("hledger", arguments + files))
                                   .split('\n', Qt::SkipEmptyParts)) {
        QStringList& cells = rows.emplace_back();
        for (const QRegularExpressionMatch& match : cell.globalMatch(line))
            cells += match.captured(1).replace("\"\"", "\"");
    }
    return rows.mid(1);
}

Sums Hledger::balances(const QStringList& query) const {
    Sums sums;
    for (const QStringList& row : report(QStringList{"balance", "--flat", "--no-total"} + query))
        sums[numberIn(row[0]).toStdString()] += money(row[1]);
    return withoutZeros(sums);
}

Sums Hledger::byPayee(const QStringList& query) const {
    return sumsBy(postings(query), &Posting::PAYEE);
}

Sums Hledger::byMonth(const QStringList& query) const {
    return sumsBy(postings(query),
                  [](const Posting& posting) { return posting.DATE.toString("yyyy-MM"); });
}

Money Hledger::total(const QStringList& query) const {
    return money(report(QStringList{"balance"} + query).last().last());
}

std::vector<Hledger::Posting> Hledger::postings(const QStringList& query) const {
    std::vector<Posting> postings;
    for (const QStringList& row : report(QStringList{"register"} + query))
        postings.push_back({QDate::fromString(row[1], Qt::ISODate), row[2], row[3],
                            numberIn(row[4]), money(row[5])});
    return postings;
}
