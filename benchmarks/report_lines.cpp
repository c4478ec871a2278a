#include "report_lines.h"

#include <sys/resource.h>

#include <QLocale>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>
#include <cstdio>

#include "client.h"
#include "layouts/layouts.h"
#include "report_writer/report_file.h"

namespace bench {

namespace {

using report_writer::FileType;
using tables::Money;
using tables::RowList;

RowList trialBalance(int accounts) {
    const std::vector<Account> chart = makeChart();
    RowList rows(
        "ACNO C(20), ACNA C(40), ACCOUNT_TYPE C(2), BB N(17,2), TB N(17,2), JE N(17,2), ATB "
        "N(17,2), WPREF C(10)");
    rows.reserve(accounts);
    for (int n = 0; n < accounts; ++n) {
        const Account& account = chart[n % chart.size()];
        const Money opening = Money::fromCents(account.opening);
        rows.add(QString("No%1").arg(100'000 + n), QString::fromStdString(account.name),
                 QString(n < accounts / 2 ? "BS" : "IS"), opening, opening,
                 Money::fromCents(account.entries), Money::fromCents(account.closing()), QString());
    }
    return rows;
}

int print(const RowList& rows, const QString& path, FileType type) {
    report_writer::Values values;
    values.set("lcRT_TITLE", "WORKING TRIAL BALANCE");
    values.set("lcRT_COMPANY", "Large Company, Inc. - Dec. 31, 2012");
    values.set("llPriorYr", false);
    const report_writer::Pages pages(*layouts::layoutNamed("working_trial_balance", values), rows);
    report_writer::ReportFile file(path, type);
    file.add(pages);
    file.finish();
    return pages.count();
}

QByteArray outputOf(const QString& program, const QStringList& arguments) {
    QProcess process;
    process.start(program, arguments);
    process.waitForFinished(-1);
    return process.readAllStandardOutput();
}

// Number and four amounts of each account; its name may be wrapped.
QByteArrayList accountsIn(const QString& pdf) {
    QByteArrayList accounts;
    for (const QByteArray& line : outputOf("pdftotext", {"-layout", pdf, "-"}).split('\n')) {
        const QByteArrayList words = line.simplified().split(' ');
        if (words.size() > 4 && words[0].startsWith("No1"))
            accounts << words[0] + words.last(4).join(' ');
    }
    return accounts;
}

QString withCommas(int number) { return QLocale(QLocale::English).toString(number); }

}  // namespace

std::vector<Line> reportLines(const QString& folder) {
    const QString office = QStandardPaths::findExecutable("soffice");
    if (office.isEmpty()) {
        std::fprintf(stderr, "Reports are not compared: LibreOffice is not installed.\n");
        return {};
    }
    const auto rows = std::make_shared<const RowList>(trialBalance(Accounts));
    const QString ours = folder + "/ours.pdf", table = folder + "/theirs.xls";
    print(*rows, table, FileType::Xls);
    const QStringList conversion = {
        "-env:UserInstallation=" + QUrl::fromLocalFile(folder + "/office").toString(),
        "--headless",
        "--convert-to",
        "pdf",
        "--outdir",
        folder,
        table};
    return {{.name = withCommas(Accounts).toStdString() + " accounts into a PDF (LibreOffice)",
             .aim = 0.5,
             .ours = [=] { return print(*rows, ours, FileType::Pdf), 0; },
             .theirs = [=] { return outputOf(office, conversion), 0; },
             .haveLeftTheSame =
                 [=] {
                     const QByteArrayList printed = accountsIn(ours);
                     return printed.size() == Accounts &&
                            printed == accountsIn(folder + "/theirs.pdf");
                 }}};
}

void printReportMemory(const QString& folder) {
    constexpr int AimInMegabytes = 200;
    for (const int accounts : {Accounts, 100'000}) {
        const int pages = print(trialBalance(accounts), folder + "/memory.pdf", FileType::Pdf);
        rusage used;
        getrusage(RUSAGE_SELF, &used);
        std::printf("%s accounts on %s pages of a PDF: %ld MB of memory at most, aim %d\n",
                    qPrintable(withCommas(accounts)), qPrintable(withCommas(pages)),
                    used.ru_maxrss / 1024, AimInMegabytes);
        std::fflush(stdout);
    }
}

}  // namespace bench
