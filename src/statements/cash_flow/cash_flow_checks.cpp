#include "statements/cash_flow/cash_flow_checks.h"

#include "core/account_rows.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/ledger/closing_shares.h"
#include "printing/report_form.h"
#include "statements/cash_flow/cash_flows.h"
#include "statements/headings.h"
#include "tables/error.h"

namespace statements {

namespace {

bool lacksSection(const Row& account) {
    return account.text("CASHFLOW").isEmpty() && !account.text("ACNO").isEmpty();
}

bool isCashAccount(const Row& account) { return account.text("CASHFLOW") == "C"; }

bool wantsMissingSections() {
    return core::asking().show(
               {"SOME ACCCOUNTS DO NOT HAVE CASH FLOW SECTION ASSIGNED TO THEM!",
                "There are BALANCE SHEET accounts that do NOT have a cash flow section assigned to "
                "them!\n\n"
                "The cash flow statement can NOT be printed unless ALL balance sheet accounts are "
                "assigned a cash flow section.  To assign a cash flow section to your accounts, go "
                "the Chart of Accounts Add/Edit screen. It is located in the upper right-hand "
                "corner.\n\n"
                "Do you wish to see a list of balance sheet accounts that do NOT have a cash flow "
                "section assigned to them?",
                core::Icon::Stop, core::Buttons::YesNo}) == core::Button::Yes;
}

void previewMissingSections(const RowList& balanceSheet, const QString& book) {
    const QString title = "CASH FLOW PROFORMA";
    report_writer::Values values;
    values.set("lcRT_TITLE", title);
    values.set("lcRT_COMPANY", companyInCapitals());
    values.set("lcRT_STATEMENT", "STATEMENTS OF CASH FLOWS");
    values.set("lcRT_YEAR_END", "YEAR ENDED " + yearEndInCapitals(0));
    values.set("lcRT_BOOK", "Book:  " + book.trimmed());
    values.set("lcRT_MEMO", "CASH FLOW SECTIONS NOT ASSIGNED TO SOME ACCOUNTS!");
    printing::REPORT_FORM("cash_flow_missing_sections", balanceSheet, values, "V", title);
}

// The client has cash, as the statement of all accounts has shown.
void tellOfNoCashIn(const QString& department) {
    const bool isNone = department == core::departmentName({});
    core::asking().tell(
        "NO CASH ACCOUNT FOUND!",
        isNone ? "None of the accounts without a department has a Cash Flow Section of C, and "
                 "therefore they get NO Cash Flow Statement of their own."
               : department +
                     " has no account with a Cash Flow Section of C, and therefore gets "
                     "NO Cash Flow Statement of its own.");
}

void tellOfNoCash() {
    core::asking().tell(
        "NO CASH ACCOUNT FOUND!",
        "You currently do NOT have any of your accounts assigned a Cash Flow Section of C to "
        "identify your cash accounts.  You MUST have at least ONE cash account in order to print "
        "the Cash Flow Statement.  You must change the Cash Flow Section assigned to your CASH "
        "account to C so that it can be identified when generating the Cash Flow Statement.\n\n"
        "To change the Cash Flow Section for your cash account, go to the Chart of Accounts "
        "Add/Edit screen. It is located in the upper right-hand corner.",
        core::Icon::Stop);
}

void tellOfUnmarkedCash(const Row& cash, const Row& other) {
    const auto titleOf = [](const Row& account) -> QString {
        return account.text("ACNO").trimmed() + " - " + account.text("ACNA").trimmed();
    };
    core::asking().tell(
        "ACCOUNT NOT MARKED AS CASH ACCOUNT!",
        "The account you have identified as a CASH account (  " + titleOf(cash) +
            "  ) is also assigned a GROUP code (  " + groupName(cash).trimmed() +
            "  ); however, the following account has the SAME Group Code but is not identified as "
            "a cash account.\n\n" +
            titleOf(other) +
            "\n\nIn order for the change in cash to be calculated properly, this account will be "
            "considered a cash account and grouped with all other cash accounts!  To keep this "
            "message from displaying each time you print the cash flow statement, you should "
            "change the Cash Flow Section for this account to C.");
}

}  // namespace

bool lacksClosingAccount(const QString& stem) {
    try {
        const tables::NoQuestions quietly;
        return core::closingAccountsOf(stem).empty();
    } catch (const tables::TableError& error) {
        if (error.trouble != tables::Trouble::InUse) throw;
        return false;  // the other statements can do without them
    }
}

bool canShowCashFlows(const StatementRows& rows, const QString& department, const QString& book,
                      const std::function<void()>& makeRoom) {
    if (std::ranges::any_of(rows.balanceSheet, lacksSection)) {
        if (!wantsMissingSections()) return false;
        if (makeRoom) makeRoom();
        previewMissingSections(rows.balanceSheet, book);
        return false;
    }
    if (std::ranges::none_of(rows.balanceSheet, isCashAccount)) {
        if (department.isEmpty())
            tellOfNoCash();
        else
            tellOfNoCashIn(department);
        return false;
    }
    const QHash<QString, const Row*> groups = cashGroups(rows);
    for (const Row& account : rows.balanceSheet)
        if (const Row* cash = groups.value(account.text("GCODE")); cash && !isCashAccount(account))
            tellOfUnmarkedCash(*cash, account);
    return true;
}

}  // namespace statements
