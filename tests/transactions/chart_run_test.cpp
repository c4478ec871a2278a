// The ways from the Visual Trial Balance to the account screen and the journal entries, and back.
#include "accounts/chart_run.h"

#include "accounts/chart_of_accounts.h"
#include "classes/screens.h"
#include "small_chart.h"
#include "support/stand_in.h"

namespace transactions {

namespace {

using accounts::COA_ADD_EDIT;
using accounts::JOURNAL_ENTRIES;
using classes::a_form;

struct ChartRuns : SmallChart {};

TEST_F(ChartRuns, ANewAccountIsAdjustedAndTheAdjustmentCorrected) {
    // What the Visual Trial Balance asks for, and what is done on the screen that opens.
    const std::vector<std::pair<accounts::ChartRun, std::function<void(a_form&)>>> visits = {
        {{COA_ADD_EDIT, "ADD"}, [&](a_form&) { type("6200\rFuel"), alt('S'), alt('B'); }},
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
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT_GRID", [&](const QStringList& arguments) {
        const auto& [asked, steps] = visits.at(std::size_t(openedOn.size()));
        openedOn += arguments.value(0);
        then(steps);
        return std::make_unique<Answering>(QVariant::fromValue(asked));
    });
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS", [](const QStringList&) {
        return std::make_unique<Answering>(QStringList{"AJE001", "01", "00001"});
    });
    accounts::chart_of_accounts(accounts::COA_GRID);
    EXPECT_EQ(openedOn.join(','), ",6200,6200,6200,6200");
}

}  // namespace

}  // namespace transactions
