// The names beside the account numbers of an entry's lines.
#pragma once

#include <optional>

#include "core/account_map.h"

namespace transactions {

// Nothing when the chart has no such account.
std::optional<QString> accountName(const tables::Table& COA, const QString& ACNO);
// What a line shows: also for no account, and for an unknown one.
QString shownAccountName(const tables::Table& COA, const QString& ACNO);
// The first account, other than `except`, whose name begins so in whatever letter case.
std::optional<tables::Record> firstAccountNamed(const tables::Table& COA, const QString& beginning,
                                                const QString& except = {});

// For many lines: each account is looked up once, and where there are many, the chart is read as a whole.
class KnownAccounts {
   public:
    explicit KnownAccounts(tables::Table COA) : COA(std::move(COA)) {}

    struct Account {
        QString ACNO, ACNA;  // as the chart has them, or else as a line shows them
        bool isInChart = false;
    };
    const Account& operator[](const QString& ACNO);  // valid until the next one is asked for

   private:
    std::optional<Account> find(const QString& ACNO);
    void readChart();

    const tables::Table COA;
    QHash<QString, Account> known_;
    std::optional<core::AccountMap<Account>> chart_;
};

}  // namespace transactions
