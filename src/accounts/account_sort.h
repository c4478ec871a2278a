// The thirteen orders in which the account screen lists the chart, and the places that one can jump to
// in each of them.
#pragma once

#include <QStringList>
#include <vector>

#include "tables/order.h"

namespace accounts {

class AccountSort {
   public:
    // By its place among names(), from 0: number, name, type, and the ten sets of group codes.
    explicit AccountSort(int place = 0) : place_(place) {}
    static AccountSort ofGroups(int set) { return AccountSort(ByType + set); }
    static QStringList names();

    // It holds all that the jumps need, so that they are found without reading an account.
    tables::Order::Key key(const tables::Table& COA) const;

    struct Jump {
        QString text;
        int row;  // of the first account that belongs to it; -1: none does
    };
    std::vector<Jump> jumps(const tables::Order& accounts) const;
    // To which of them does the account in this row belong?
    int jumpOf(const tables::Order& accounts, int row, const std::vector<Jump>& jumps) const;

   private:
    enum { ByNumber, ByName, ByType };

    int place_;
};

}  // namespace accounts
