#include "shell/menu.h"

namespace shell {

namespace {

constexpr bool File = true, Always = false;
const MenuItem Line;

MenuItem menu(const char* prompt, bool needsFile, std::vector<MenuItem> bars) {
    return {.prompt = prompt, .needsFile = needsFile, .bars = std::move(bars)};
}

MenuItem filePad() {
    return menu("&File", Always,
                {
                    menu("&Clients", Always,
                         {
                             {"&Open", 101},
                             {"&New", 105},
                             Line,
                             {"&Client Information", 110, File},
                             Line,
                             {"Save As", 120, File},
                         }),
                    Line,
                    {"&Journals", 135, File},
                    menu("&Groups", File, {{"Add / Edit", 138}, {"Import", 139}}),
                    Line,
                    {"&Backup / Restore", 140, File},
                    {"&View Archives", 145, File},
                    Line,
                    {"Con&figuration", 190},
                    Line,
                    {"&Exit", 199},
                });
}

MenuItem accountsPad() {
    return menu("&Accounts", Always,
                {
                    {"&Add / Edit Accounts", 125, File},
                    Line,
                    {"Visual Trial Balance", 126, File},
                    Line,
                    {"&Quick Entry - Beginning / Prior Year Balances", 141, File},
                    {"Quick Entry - &Workpaper References", 142, File},
                    Line,
                    {"Assign Account &Types", 130, File},
                    {"Assign &Group Codes", 131, File},
                    {"Assign &Sub-Group Codes", 131.1, File},
                    Line,
                    {"&Import", 132, File},
                    {"&Export", 133, File},
                    Line,
                    {"Consolidate Trial Balances", 134, File},
                });
}

MenuItem transactionsPad() {
    return menu("&Transactions", Always,
                {
                    {"Cash &Receipts", 201, File},
                    {"Cash &Disbursements", 205, File},
                    Line,
                    {"&Journal Entries", 210, File},
                });
}

MenuItem reportsPad() {
    return menu("&Reports", Always,
                {
                    {"Client Information", 301, File},
                    Line,
                    {"Chart of Accounts", 305, File},
                    {"Beginning / Prior Year Balances", 310, File},
                    {"Grouped Accounts Listing", 315, File},
                    {"Account Documents", 316, File},
                    Line,
                    {"Journals Listing", 320, File},
                    {"Groups Listing", 325, File},
                    Line,
                    {"General Ledger", 330, File},
                    {"Working Trial Balance", 335, File},
                    {"Adjusted Trial Balance", 340, File},
                    Line,
                    {"Lead Schedules", 375, File},
                    {"Grouped Trial Balance", 345, File},
                    {"Comparative Grouped Trial Balance", 345.1, File},
                    {"Trial Balance Comparison Report", 350, File},
                    Line,
                    {"Proforma Financial Statements", 351, File},
                    Line,
                    {"Balance Sheet Proforma", 356, File},
                    {"Income Statement Proforma", 361, File},
                    Line,
                    {"Account Comparison Report", 371, File},
                    {"Expense A/C Analysis", 370, File},
                    Line,
                    {"Journal Entries", 365, File},
                });
}

MenuItem housekeepingPad() {
    return menu("House&keeping", Always,
                {
                    {"Reset for New Year", 401, File},
                    Line,
                    {"Transfer Data to Brevant", 406, File},
                    Line,
                    {"&Rebuild Index Files", 405, File},
                    {"&Locate Data Files", 410},
                    menu("&Fix", File,
                         {
                             {"&Account Types (internal sequence)", 415},
                             {"Re-post &Journal Entries", 420},
                             {"Re-post &Cash Transactions", 423},
                             Line,
                             {"Change Account &Length", 421},
                             {"Change Account &Numbers", 422},
                             Line,
                             {"Account Documents - Locate &Missing Documents", 426},
                             {"Account Documents - &Update Document Paths", 427},
                         }),
                    Line,
                    {"UnReset to Prior Year", 425, File},
                    Line,
                    {"Remove Workpaper Reference Numbers", 428, File},
                    Line,
                    {.prompt = "Calculator", .code = 189, .shortcut = "F7"},
                });
}

MenuItem helpPad() {
    return menu("&Help", Always,
                {
                    {.prompt = "&Help", .code = 501, .shortcut = "F1"},
                    {"Zorvane &Tutorial", 505},
                    {"&FAQ's", 506},
                    Line,
                    {"Auto-Update", 510},
                    Line,
                    {"&System Information", 530},
                    {"&About", 535},
                });
}

}  // namespace

const std::vector<MenuItem>& mainMenu() {
    static const std::vector<MenuItem> pads = {filePad(),    accountsPad(),     transactionsPad(),
                                               reportsPad(), housekeepingPad(), helpPad()};
    return pads;
}

}  // namespace shell
