// The payers and payees that this user has entered, for all his clients: the table ZRV_AC in the system
// folder. It is a convenience. Whatever is wrong with the table, it is left alone, nobody is asked and
// nothing is thrown; there are no offers then.
#pragma once

#include <QDateTime>
#include <QStringList>
#include <vector>

namespace transactions {

class Payees {
   public:
    void read();  // as they are now; the table is not kept open

    // Those that begin so, in whatever letter case; the one that was used last comes first.
    QStringList offers(const QString& beginning, int most) const;
    static void remember(const QString& PAYEE);  // offered from the next read() on

   private:
    struct Payee {
        QString TEXT;
        QDateTime USED;
    };
    std::vector<Payee> payees_;  // the one that was used last stands first
};

}  // namespace transactions
