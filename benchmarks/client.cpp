#include "client.h"

#include <cstdio>
#include <iterator>
#include <random>

namespace bench {

namespace {

struct Kind {
    const char* type;
    int typeNumber;
    const char* names[6];
};

constexpr Kind Kinds[] = {
    {"CASH",
     10,
     {"Cash in bank", "Petty cash", "Payroll account", "Savings", "Deposits", "Escrow"}},
    {"CURRENT ASSETS",
     20,
     {"Accounts receivable", "Inventory", "Prepaid insurance", "Prepaid rent", "Supplies",
      "Notes"}},
    {"FIXED ASSETS",
     40,
     {"Vehicles", "Furniture", "Computers", "Buildings", "Machinery", "Leasehold improvements"}},
    {"CURRENT LIABILITIES",
     70,
     {"Accounts payable", "Sales tax", "Accrued wages", "Payroll taxes", "Credit card",
      "Customers"}},
    {"EQUITY",
     110,
     {"Capital", "Drawings", "Retained earnings", "Shares", "Reserves", "Dividends"}},
    {"INCOME",
     130,
     {"Sales", "Service income", "Returns", "Discounts", "Rent received", "Interest"}},
    {"EXPENSES",
     160,
     {"Wages", "Rent", "Telephone", "Travel", "Repairs and maintenance", "Office expense"}},
};

constexpr int Later = Accounts / 10;

}  // namespace

std::vector<Account> makeChart() {
    std::mt19937 random(20'000);
    const auto below = [&](unsigned limit) { return int(random() % limit); };
    std::vector<Account> chart;
    for (int n = 1; n <= Accounts; ++n) {
        // A main account for each kind and name, and a department behind the hyphen. The last ones were
        // opened over the years: their numbers lie among the others.
        const bool isLater = n > Accounts - Later;
        const int place = isLater ? 1 + below(Accounts - Later) : n;
        const std::size_t kind = std::size_t(place) * std::size(Kinds) / (Accounts - Later + 1);
        const int department = place % 400;
        char number[24], name[41];
        std::snprintf(number, sizeof number, "%04d-%03d-%d", 1000 + place / 4, department,
                      isLater ? n : 0);
        std::snprintf(name, sizeof name, "%s, department %d", Kinds[kind].names[place / 400 % 6],
                      department);
        Account account{};
        account.key = n;
        account.number = number;
        account.name = name;
        account.type = Kinds[kind].type;
        account.typeNumber = Kinds[kind].typeNumber;
        if (below(10) < 7) account.groups[0] = "G" + std::to_string(100 + place / 500);
        if (below(10) < 3) account.subGroups[0] = "S" + std::to_string(1 + department / 40);
        if (below(10) < 2) account.groups[1] = "TAX LINE " + std::to_string(1 + place / 1000);
        if (below(25) == 0) account.notes = "Agreed with the client's own list at the year end.";
        if (below(4)) account.opening = below(100'000'000) - 50'000'000;
        if (below(3)) account.entries = below(2'000'000) - 1'000'000;
        for (std::int64_t& balance : account.priorYears)
            if (below(4)) balance = below(100'000'000) - 50'000'000;
        chart.push_back(account);
    }
    return chart;
}

TransactionLine makeLine(const std::vector<Account>& chart, std::int64_t n) {
    static constexpr const char* Descriptions[] = {
        "Invoice", "Monthly rent", "Fuel", "", "Office supplies", "Customer payment", "Refund"};
    const std::int64_t number = (n - 1) % Lines + 1;
    const std::uint64_t mixed = std::uint64_t(n) * 0x9E3779B97F4A7C15 >> 20;
    return {(number + 2) / 3, number, chart[mixed % chart.size()].number,
            Descriptions[mixed / 7 % std::size(Descriptions)],
            std::int64_t(mixed % 1'000'000) - 500'000};
}

}  // namespace bench
