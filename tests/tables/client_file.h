// A small client file for tests of units of work: accounts with balances, headers and lines of cash
// entries, each table with its index, and an entry that is posted to all three.
#pragma once

#include <QTemporaryDir>
#include <memory>
#include <optional>
#include <string>

#include "tables/table_rules.h"
#include "tables/unit.h"

namespace tables {

class ClientRules : public TableRules {
   public:
    std::optional<TableSet> setOf(const QString& table) const override;
    std::optional<Index> indexOf(const QString& table) const override;
    QList<QByteArray> keyOf(const QString& table) const override;
    // Posted totals from the stored lines.
    void settle(Repair& repair, const std::vector<Overwritten>& found) const override;
};

// The rules hold while it lives.
struct WithClientRules {
    WithClientRules() { setTableRules(&rules); }
    ~WithClientRules() { setTableRules(nullptr); }
    ClientRules rules;
};

constexpr int Accounts = 40;

void makeClientFile(const QString& folder);  // Accounts accounts, no entries

// The tables, open.
struct ClientFile {
    explicit ClientFile(const QString& folder);
    Table accounts, headers, lines;

    // A header, three lines that add up to nothing, and the totals of their accounts.
    Written post(unsigned seed);
    Written removeFirstEntry();
};

// What is wrong with a client file, or nothing: every entry is whole, every total the sum of its
// lines, every file ends behind its last record, every index is sound and in step.
std::string faultsOf(ClientFile& client);
int liveEntries(const ClientFile& client);
QString sideFileOf(const QString& folder);

}  // namespace tables
