#include "colleague.h"

#include <QDir>
#include <cstdio>
#include <random>
#include <thread>

#include "accounts/behind_account.h"
#include "core/ledger/account_numbers.h"
#include "support/client.h"

using core::Member;
using tables::Table;
using tables::Unit;

namespace {

class Colleague {
   public:
    explicit Colleague(unsigned seed) : random_(seed) {}

    void wait() { std::this_thread::sleep_for(std::chrono::milliseconds(50 + below(1500))); }

    // Answers what he does.
    QString changes(const QString& stem) {
        selectClient(stem);
        const Table COA = core::openMember(stem, Member::COA);
        const int choice = below(10), count = int(COA.recordCount());
        if (choice < 5 || count == 0) return keepsBooks(stem, 1 + below(3));
        const tables::Record account = COA.record(tables::RecordNumber(1 + below(count)));
        const QString ACNO = account.text(COA.field("ACNO"));
        if (account.isDeleted()) return ACNO + " is deleted";
        if (choice < 7) return closesTo(stem, ACNO);
        if (choice < 9)
            return accounts::eraseAccount(COA, account.number()) ? "deletes " + ACNO
                                                                 : "cannot delete " + ACNO;
        const QString other = QString::number(1000 + below(9000));
        core::AccountNumbers(stem).change(account.number(), other);
        return "gives " + ACNO + " the number " + other;
    }

    int below(int limit) { return int(random_() % unsigned(limit)); }

   private:
    static QString keepsBooks(const QString& stem, int NO_BOOKS) {
        setNumberOfBooks(stem, NO_BOOKS);
        return QString("keeps %1 books").arg(NO_BOOKS);
    }
    static QString closesTo(const QString& stem, const QString& ACNO) {
        const Table ACCLOSE = core::openMember(stem, Member::ACCLOSE);
        if (ACCLOSE.recordCount() > 0)
            Unit::run(ACCLOSE,
                      [&](Unit& unit) { unit.put(ACCLOSE, 1, ACCLOSE.field("ACNO"), ACNO); });
        return "closes the year to " + ACNO;
    }

    std::mt19937 random_;
};

}  // namespace

void changeClientsIn(const QString& folder, unsigned seed) {
    const core::ClientTableRules rules;
    tables::setTableRules(&rules);
    Colleague colleague(seed);
    while (true) {
        colleague.wait();
        const QStringList clients = QDir(folder).entryList({"ABC.B1", "RANDOM*.B1"}, QDir::Files);
        if (clients.isEmpty()) continue;
        const QString stem =
            core::stemOf(folder + '/' + clients[colleague.below(int(clients.size()))]);
        QString done;
        try {
            done = colleague.changes(stem);
        } catch (const tables::TableError& error) {  // the others are at it
            done = error.what();
        }
        std::printf("%s: %s\n", qPrintable(stem), qPrintable(done));
    }
}
