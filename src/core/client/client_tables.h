// The tables of a client file. They share one stem (folder and name without an extension), to which
// each adds its own: C:\ZRVDATA\ABC.B2 is ABC's chart of accounts.
//
// Widths, orders and tags are a stored format: older releases and other workstations use the same
// files, and a table's record length tells which release has written it.
#pragma once

#include <QString>
#include <span>
#include <vector>

#include "tables/table.h"
#include "tables/table_rules.h"

namespace core {

// Known by these names everywhere, to support too. The numbers are those of the extensions.
enum class Member {
    COPRO = 1,     // the company profile, one record
    COA = 2,       // the chart of accounts with all balances
    LUPS = 3,      // group and sub-group codes
    CTH = 4,       // cash transactions: headers
    CTD = 5,       // and lines
    JTH = 6,       // journal entries: headers
    JTD = 7,       // and lines
    JRLS = 8,      // journals
    ACCLOSE = 11,  // accounts that take the year's profit or loss
};

struct MemberTable {
    Member member;
    const char* alias;      // "COA"
    const char* extension;  // ".B2"
    int recordLength;
    const char* fields;  // as tables::Layout::parse() reads them
    std::vector<tables::TagSpec> tags;

    // Of the index that lies beside the table: ".B2X". Empty when it has none.
    QString indexExtension() const { return tags.empty() ? QString() : QString(extension) + 'X'; }
};

std::span<const MemberTable> memberTables();  // in the order of their numbers
const MemberTable& memberTable(Member member);

inline QString memberPath(const QString& stem, Member member) {
    return stem + memberTable(member).extension;
}
inline tables::Table openMember(const QString& stem, Member member,
                                const tables::OpenOptions& options = {}) {
    return tables::Table(memberPath(stem, member), options);
}

// Throws TableError when one of the tables that are there cannot be read, or has lost its last records:
// a copy that broke off leaves such a one. The closing accounts may be in use: an older release has them for
// itself as long as somebody looks at Client Information there.
void requireWholeTables(const QString& stem);

// A path of any of its files without the extension.
QString stemOf(const QString& file);
// Is there a client file of that name? A path of any of its files will do. It first finishes an exchange
// of files that was cut short, so ask it before you look at the files themselves.
bool IS_DATA_FILE(const QString& file);

// Make_B1 ... Make_B11: the empty table, with its index; in the place of one that is there already,
// unless somebody has that one open. Another extension than its own gives a table without an index.
// The closing accounts begin with the single one that older profiles name.
void Make_B(Member member, const QString& stem, const QString& extension = {});
// Make_B2_CDX ... Make_B8_CDX: a new index for the old one, while nobody else has the table open.
// `llFixPKs` also numbers the accounts from 1 in the order of their types and numbers; deleted ones
// keep their key.
void Make_CDX(Member member, const QString& stem, bool llFixPKs = false);

// What the table engine has to know about client files. In force from the program's start on.
class ClientTableRules : public tables::TableRules {
   public:
    std::optional<tables::TableSet> setOf(const QString& table) const override;
    std::optional<tables::TableSet> setOfCompanion(const QString& file) const override;
    std::optional<Index> indexOf(const QString& table) const override;
    QList<QByteArray> keyOf(const QString& table) const override;
    QList<QByteArray> codesOf(const QString& table) const override;
    void admit(const std::vector<tables::Planned>& work) const override;
    void settle(tables::Repair& repair,
                const std::vector<tables::Overwritten>& found) const override;
};

// The unit of work or the exchange of files that is open on this client file is noted here.
QString sideFileOf(const QString& stem);

}  // namespace core
