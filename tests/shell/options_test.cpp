#include "shell/options.h"

#include <gtest/gtest.h>

#include "classes/screens.h"
#include "shell/screens.h"

namespace {

// Each goes from here when it is built.
const QStringList NotBuiltYet = {

    // Statements
    "RPT_TB_COMPARISON",
    "RPT_FINANCIAL_STATEMENTS",
    "RPT_BALANCE_SHEET_PROFORMA",
    "RPT_INCOME_STATEMENT_PROFORMA",
    "RPT_EXPENSE_ACCOUNT_ANALYSIS",
    "RPT_ACCOUNTS_COMPARISON",

    // The updater
    "update_app",
};

TEST(Options, RunOnlyNamesThatAreKnown) {
    classes::forgetNames();
    shell::nameScreens();
    for (const QString& name : shell::namesOfOptions())
        EXPECT_NE(classes::isNamed(name), NotBuiltYet.contains(name)) << name.toStdString();
}

}  // namespace
