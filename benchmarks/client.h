// The client file that the comparison works on: a large chart of accounts and as many transaction
// lines as there can be. Made up, but as such files are: few group codes, hardly any notes, one book
// in use.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace bench {

struct Account {
    std::int64_t key;
    std::string number, name, type;
    int typeNumber;
    std::array<std::string, 10> groups, subGroups;
    std::string notes;
    std::int64_t opening, entries, priorYears[3];  // cents, book 1

    std::int64_t closing() const { return opening + entries; }
};

struct TransactionLine {
    std::int64_t header, number;
    std::string account, description;
    std::int64_t amount;
};

constexpr int Accounts = 20'000;
constexpr int Lines = 99'999;

std::vector<Account> makeChart();
// The line that comes as the n-th, from 1; numbers go round after the last one.
TransactionLine makeLine(const std::vector<Account>& chart, std::int64_t n);

}  // namespace bench
