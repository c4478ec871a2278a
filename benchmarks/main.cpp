// Are our tables and the ledger as quick as a good database at the same work, with the same promises?
// And are reports quicker than an office program that prints the same table? Do screens keep
// nobody waiting who has a very large client?
//
// Prints a line for each kind of work: its name, our time, theirs, the aim for our time divided by
// theirs, and how that ratio stands to the aim (1.00 or less is good). `--quick` takes less than a
// minute, without the reports; options of Google Benchmark, such as --benchmark_filter=find, work too.
#include <benchmark/benchmark.h>

#include <QFileInfo>
#include <QTemporaryDir>
#include <algorithm>
#include <cstdio>
#include <string_view>

#include "account_listing_lines.h"
#include "beside_ledger.h"
#include "cash_lines.h"
#include "classes/look.h"
#include "classes/loop.h"
#include "core/client/client_tables.h"
#include "exchange_lines.h"
#include "file_list_lines.h"
#include "housekeeping_lines.h"
#include "ledger_lines.h"
#include "locate_lines.h"
#include "report_lines.h"
#include "repost_lines.h"
#include "screen_lines.h"
#include "selection_lines.h"
#include "share_lines.h"
#include "start_lines.h"
#include "statement_lines.h"
#include "tables_lines.h"
#include "trial_balance_lines.h"
#include "update_lines.h"
#include "working_report_lines.h"

namespace {

// Without a display, Qt says of every window what it can't do for it.
void printUnlessOfWindows(QtMsgType, const QMessageLogContext&, const QString& text) {
    if (!text.startsWith("This plugin does not support"))
        std::fprintf(stderr, "%s\n", qPrintable(text));
}

}  // namespace

int main(int argc, char** argv) {
    const QString program = QFileInfo(argv[0]).absolutePath();
    char** const end = std::remove_if(argv + 1, argv + argc,
                                      [](std::string_view option) { return option == "--quick"; });
    const bool quick = end != argv + argc;
    argc = int(end - argv);
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;

    // Beside the program: the system's folder for temporary files may lie in memory, where nothing
    // is ever flushed.
    const QTemporaryDir folder(program + "/bench-XXXXXX");
    if (!folder.isValid()) {
        std::fprintf(stderr, "%s\n", qPrintable(folder.errorString()));
        return 1;
    }
    // For screens and reports. Not through the environment, which the programs that are started get.
    char option[] = "-platform", platform[] = "offscreen";
    char* arguments[] = {argv[0], option, platform, nullptr};
    int count = 3;
    qInstallMessageHandler(printUnlessOfWindows);
    classes::Application application(count, arguments);
    classes::look::dress(application);
    if (!quick) bench::printReportMemory(folder.path());

    static const core::ClientTableRules rules;
    tables::setTableRules(&rules);
    std::vector<bench::Line> lines = bench::tablesLines(folder.path());
    std::ranges::move(bench::selectionLines(folder.path(), folder.filePath("other")),
                      std::back_inserter(lines));
    std::ranges::move(bench::fileListLines(folder.filePath("clients")), std::back_inserter(lines));
    std::ranges::move(bench::locateLines(folder.filePath("drive")), std::back_inserter(lines));
    std::ranges::move(bench::ledgerLines(folder.path()), std::back_inserter(lines));
    std::ranges::move(bench::repostLines(folder.path()), std::back_inserter(lines));
    std::ranges::move(bench::housekeepingLines(folder.filePath("housekeeping")),
                      std::back_inserter(lines));
    std::ranges::move(bench::exchangeLines(folder.filePath("exchange"), !quick),
                      std::back_inserter(lines));
    std::ranges::move(bench::startLines(program, folder.path()), std::back_inserter(lines));
    std::ranges::move(bench::updateLines(folder.filePath("update")), std::back_inserter(lines));
    std::ranges::move(bench::screenLines(folder.filePath("ZRVDATA/ABC")),
                      std::back_inserter(lines));
    const bench::BesideLedger books(folder.filePath("ZRVDATA/ABC"), quick);
    if (!quick) bench::printLedgerMemory(books);
    std::ranges::move(bench::workingReportLines(books), std::back_inserter(lines));
    std::ranges::move(bench::statementLines(books), std::back_inserter(lines));
    std::ranges::move(bench::accountListingLines(books), std::back_inserter(lines));
    std::ranges::move(bench::cashLines(books, folder.filePath("ZRVDATA/ABC")),
                      std::back_inserter(lines));
    std::ranges::move(bench::trialBalanceLines(books), std::back_inserter(lines));
    std::ranges::move(bench::shareLines(books), std::back_inserter(lines));
    if (!quick) std::ranges::move(bench::reportLines(folder.path()), std::back_inserter(lines));
    return bench::compare(lines, quick ? 12 : 120) ? 0 : 1;
}
