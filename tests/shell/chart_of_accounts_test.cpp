// The ways from the Visual Trial Balance to the account screen and the journal entries, and back.

#include "shell/chart_of_accounts.h"

#include "transactions/small_chart.h"

namespace transactions {

namespace {

using accounts::COA_ADD_EDIT;
using accounts::JOURNAL_ENTRIES;
using classes::a_form;

struct ChartRuns : SmallChart {};

TEST_F(ChartRuns, ANewAccountIsAdjustedAndTheAdjustmentCorrected) {
    // What the Visual Trial Balance asks for, and what is done on the screen that opens.
    const std::vector<std::pair<accounts::ChartRun, std::function<void(a_form&)>>> visits = {
        {{COA_ADD_EDIT, "ADD"},
         [&](a_form&) { type("6200\rFuel\r"), key(Qt::Key_Down), alt('S'), alt('B'); }},
        {{JOURNAL_ENTRIES, "6200", "ADD"},
         [&](a_form&) {
             EXPECT_EQ(rowsOf("grdEntries"), ">6200|Fuel|0.00|0.00\n");
             type("\tFuel\t063025\t\t\t \t\t80.25\t1000\t\t\t"), alt('S'), alt('B');
         }},
        {{JOURNAL_ENTRIES, "6200", "EDIT"}, [&](a_form&) { type("\tDiesel"), alt('S'), alt('B'); }},
        {{COA_ADD_EDIT, "6200"},
         [&](a_form&) {
             EXPECT_EQ(text("txtACName") + ' ' + text("txtEB1"), "Fuel 80.25");
             alt('C');
             then([&](a_form&) {
                 EXPECT_EQ(rowsOf("grdRows"), ">AJE001\nDiesel\nPosted to: TX, OT||80.25|0.00\n");
                 alt('D');
             });
             alt('J'), alt('B');
         }},
        {{JOURNAL_ENTRIES, "1000", "ADD"}, [&](a_form&) { alt('C'), alt('C'); }}};  // ends the run

    QStringList openedOn;
    shell::ChartScreens screens;
    screens.grid = [&](const accounts::ChartRun& run) {
        const auto& [asked, steps] = visits.at(std::size_t(openedOn.size()));
        openedOn += run.lcDefaultAccount;
        then(steps);
        return asked;
    };
    screens.adjustment = [](const QString&, int) {
        return accounts::ChosenEntry{"AJE001", "01", "00001"};
    };
    shell::chart_of_accounts(accounts::COA_GRID, screens);
    EXPECT_EQ(openedOn.join(','), ",6200,6200,6200,6200");
}

TEST_F(ChartRuns, HandOverAccountBookAndFilter) {
    core::selectedClient().gnDefBook = 2;
    QList<accounts::ChartRun> asked = {{COA_ADD_EDIT, "ADD"},
                                       {JOURNAL_ENTRIES, "1001", "ADD", 2, true, 3, "CASH"},
                                       {JOURNAL_ENTRIES, "1056", "EDIT"}};
    QStringList opened, next = {accounts::COA_GRID, ""};
    shell::ChartScreens screens;
    screens.grid = [&](const accounts::ChartRun& run) {
        opened += QString("grid: %1,%2,%3,%4,%5")
                      .arg(run.lcDefaultAccount)
                      .arg(run.lnVTB_Book)
                      .arg(run.llVTB_Filter ? "true" : "false")
                      .arg(run.VTB_FIELD)
                      .arg(run.VTB_VALUE);
        return asked.takeFirst();
    };
    screens.adjustment = [&](const QString& ACNO, int book) {
        opened += QString("pick: %1,%2").arg(ACNO).arg(book);
        return accounts::ChosenEntry{"AJE001", "01"};
    };
    screens.entries = [&](const TRANSACTIONS_JOURNAL_ENTRIES::Start& start) {
        opened += "entries: " + QStringList{start.mode, start.refacno, start.JCODE}.join(',') +
                  (start.book > 1 ? QString(" in %1").arg(start.book) : "");
        return next.takeFirst();
    };
    then([&](a_form&) {
        EXPECT_FALSE(control("cmdGridView")->isEnabled());
        type("1005\rSafe\r"), key(Qt::Key_Down), alt('S'), alt('B');
    });
    shell::chart_of_accounts(accounts::COA_GRID, screens);
    EXPECT_EQ(opened,
              QStringList({"grid: ,2,false,1,", "grid: 1005,1,false,1,", "entries: ADD,1001, in 2",
                           "grid: 1001,2,true,3,CASH", "pick: 1056,1", "entries: EDIT,AJE001,01"}));
}

}  // namespace

}  // namespace transactions
