// The figures that Brevant keeps for a client and year, and how each is summed from a chart of accounts.
// data/ZRV_TRANSFER_BV.HTML tells the same to the accountant.
#pragma once

#include <QStringList>
#include <map>
#include <vector>

#include "tables/money.h"

namespace exchange {

struct BrevantFigure {
    enum Page { BalanceSheet, IncomeStatement, FirstUserDefined, SecondUserDefined };
    enum Sign { Kept, Negated };

    QByteArray field;  // of BV_RDATA
    QString label;
    Page page;
    QStringList codes;  // accounts with one of these group codes, or
    QList<int> types;   // of one of these types
    Sign sign = Kept;
};

// Those that are summed, in the order of the review. Five more are derived when they are written.
const std::vector<BrevantFigure>& brevantFigures();

using BrevantAmounts = std::map<QByteArray, tables::Money>;  // by their fields

// Of the selected client, from one set of group codes and one column of balances: "EB1", "PY103".
BrevantAmounts summedForBrevant(int groupSet, const QByteArray& lcBalField);

}  // namespace exchange
