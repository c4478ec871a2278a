#include "working_report_lines.h"

#include <malloc.h>

#include <QFile>
#include <QRegularExpression>
#include <cstdio>

namespace bench {

namespace {

// The digits of the amounts that `pattern` finds, with a minus for a credit.
QStringList amountsIn(const QByteArray& text, const QString& pattern) {
    static const QRegularExpression noDigit("[^0-9]");
    const QRegularExpression line(pattern, QRegularExpression::MultilineOption);
    QStringList amounts;
    for (const QRegularExpressionMatch& match : line.globalMatch(QString::fromUtf8(text))) {
        QString amount = match.captured(1);
        const bool isCredit = amount.contains('(') || amount.contains('-');
        if (amount.remove(noDigit).toLongLong() != 0) amounts += (isCredit ? "-" : "") + amount;
    }
    amounts.sort();
    return amounts;
}

const QString OurAmount = R"((\(?[0-9,]+\.\d\d\)?))";

bool areSame(const QStringList& ours, const QStringList& theirs) {
    return ours.size() > 10'000 && ours == theirs;
}

QStringList balancesOfLedger(const BesideLedger& books) {
    return amountsIn(books.theirs(), R"(^ *(\$\S+)  \d+$)");
}

long megabytesOf(const QByteArray& key) {
    QFile status("/proc/self/status");
    status.open(QFile::ReadOnly);
    const QByteArray text = status.readAll();
    return text.mid(text.indexOf(key) + key.size()).simplified().split(' ')[0].toLong() / 1024;
}

}  // namespace

std::vector<Line> workingReportLines(const BesideLedger& books) {
    return {
        {"general ledger (ledger register)", 0.5, books.report("RPT_GENERAL_LEDGER"),
         books.ledger({"register", "--sort", "account,date"}),
         [=] {
             // Each posting is a line with a date in ours, and ends in two amounts in theirs.
             return amountsIn(books.ours(), R"(^\s*\d\d/\d\d/\d{4} +(\d\d) )").size() ==
                    amountsIn(books.theirs(), R"( (\d+) +\$\S+ +\S+$)").size();
         }},
        {"adjusted trial balance (ledger balance)", 1, books.report("RPT_ADJUSTED_TRIAL_BALANCE"),
         books.ledger({"balance"}),
         [=] {
             const QByteArray accounts = books.ours().left(books.ours().indexOf("Summary"));
             return areSame(
                 amountsIn(accounts, R"(^(?!\W*(?:Total|OUT)).* (?:J\d+|AJE\d+|\S+\.\d\d\)?) +)" +
                                         OurAmount + R"(\s*$)"),
                 balancesOfLedger(books));
         }},
        {"grouped trial balance (ledger balance)", 0.25, books.report("RPT_GROUPED_TRIAL_BALANCE"),
         books.ledger({"balance"}), [=] {
             return areSame(amountsIn(books.ours(), R"(^\s*\d{4,6} .*? )" + OurAmount),
                            balancesOfLedger(books));
         }}};
}

void printLedgerMemory(const BesideLedger& books) {
    constexpr int AimInMegabytes = 400;
    malloc_trim(0);
    QFile peak("/proc/self/clear_refs");
    if (!peak.open(QFile::WriteOnly | QFile::Unbuffered) || peak.write("5") != 1) return;
    const long before = megabytesOf("VmRSS:");
    books.report("RPT_GENERAL_LEDGER", {}, "PDF")();
    std::printf("general ledger as a PDF: %ld MB of memory more than before it, aim %d in all\n",
                megabytesOf("VmHWM:") - before, AimInMegabytes);
    std::fflush(stdout);
}

}  // namespace bench
