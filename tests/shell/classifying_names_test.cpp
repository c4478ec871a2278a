// The screens around the chart of accounts that no menu opens are reached by their names.
#include "classes/screens.h"
#include "shell/screens.h"
#include "support/at_sample.h"

namespace {

struct ChartNames : AtSample {
    ChartNames() { shell::nameScreens(); }
};

TEST_F(ChartNames, OpenTheirScreens) {
    const QStringList calls[] = {{"FILE_ACCOUNT_ADD_EDIT_GRID_ADJ", "6014"},
                                 {"FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS", "1001", "2"},
                                 {"FILE_ACCOUNT_ADD_EDIT_WPREF", "1001"},
                                 {"FILE_ACCOUNT_ASSIGN_GROUPS_2", "10"},
                                 {"file_account_assign_groups"},
                                 {"GROUPS"},
                                 {"FILE_QUICK_ENTRY_WP_REFS"},
                                 {"FILE_QUICK_ENTRY_BEG_BALANCES"},
                                 {"FILE_QUICK_ENTRY_BEG_BALANCES2"}};
    for (const QStringList& call : calls) {
        QString opened;
        then([&](classes::a_form& screen) { opened = screen.objectName(), screen.close(); });
        classes::runNamed(call[0], call.mid(1));
        EXPECT_THAT(opened.toStdString(), testing::StartsWith(call[0].toUpper().toStdString()));
    }
    EXPECT_EQ(classes::runNamed("FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS", {"9001", "2"}),
              "lcRefNo = AJE002");
}

TEST_F(ChartNames, RefuseArgumentsThatMakeNoSense) {
    const QStringList calls[] = {{"FILE_ACCOUNT_ADD_EDIT_GRID_ADJ"},
                                 {"FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS", "1056", "3"},
                                 {"FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS", "7777"},
                                 {"FILE_ACCOUNT_ADD_EDIT_WPREF"},
                                 {"FILE_ACCOUNT_ASSIGN_GROUPS_2", "11"}};
    for (const QStringList& call : calls)
        EXPECT_THROW(classes::runNamed(call[0], call.mid(1)), classes::BadArguments);
}

}  // namespace
