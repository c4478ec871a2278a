#include "client_file.h"

#include <QFileInfo>
#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "small_table.h"
#include "tables/storage/table_file.h"

namespace tables {

namespace {

constexpr char AccountFields[] =
    "PK N(5), ACNO C(20), ACNA C(40), BB1 N(17,2), TR1 N(17,2), EB1 N(17,2), NOTES C(240)";
constexpr char HeaderFields[] = "HTNO C(5), JCODE C(2), DATE D, AMT N(17,2), DESC C(40)";
constexpr char LineFields[] = "HTNO C(5), DTNO C(5), ACNO C(20), AMT N(17,2), DESC C(40)";

QString numberText(std::int64_t number) { return QString("%1").arg(number, 5, 10, QChar('0')); }

Money sumOfLines(const Table& lines, const QString& account) {
    const Field &acno = lines.field("ACNO"), &amount = lines.field("AMT");
    Money sum;
    for (RecordNumber i = 1; i <= lines.recordCount(); ++i) {
        const Record line = lines.record(i);
        if (!line.isDeleted() && line.text(acno) == account) sum += line.money(amount);
    }
    return sum;
}

// Every tag holds each record once, under the key that its bytes give.
void checkIndexes(const Table& table, std::ostream& faults) {
    const std::string name = QFileInfo(table.path()).fileName().toStdString();
    const RecordNumber count = table.recordCount();
    for (const auto& index : table.file().indexes()) {
        try {
            index->check();
        } catch (const TableError& error) {
            faults << error.what() << '\n';
            continue;
        }
        for (int i = 0; i < int(index->tags().size()); ++i) {
            const IndexFile::Tag& tag = index->tags()[std::size_t(i)];
            std::set<RecordNumber> met;
            TagWalk walk(*index, i);
            std::string key(std::size_t(tag.keyLength), '\0');
            for (bool more = walk.first(); more; more = walk.next()) {
                if (walk.record() > count || !met.insert(walk.record()).second) {
                    faults << name << ": tag " << tag.spec.name.constData() << " has record "
                           << walk.record() << " of " << count << " wrongly or twice\n";
                    continue;
                }
                tag.key->evaluate(table.record(walk.record()).bytes().data(), key.data());
                if (key != walk.key())
                    faults << name << ": tag " << tag.spec.name.constData() << " has record "
                           << walk.record() << " under '" << walk.key() << "', not '" << key
                           << "'\n";
            }
            if (met.size() != count)
                faults << name << ": tag " << tag.spec.name.constData() << " has " << met.size()
                       << " of " << count << " records\n";
        }
    }
}

void checkEnd(const Table& table, std::ostream& faults) {
    const std::int64_t end = table.layout().headerLength() +
                             std::int64_t(table.recordCount()) * table.layout().recordLength() + 1;
    std::uint8_t told[4];
    table.file().file().read(4, told, 4);
    if (table.file().file().size() != end || told[0] + 256u * told[1] != table.recordCount())
        faults << table.path().toStdString() << ": " << table.file().file().size() << " bytes, not "
               << end << "; the header tells of " << told[0] + 256 * told[1] << " records\n";
}

}  // namespace

std::optional<TableSet> ClientRules::setOf(const QString& table) const {
    const QFileInfo info(table);
    return TableSet{info.path() + "/CLIENT.B2", sideFileOf(info.path())};
}

std::optional<TableRules::Index> ClientRules::indexOf(const QString& table) const {
    const auto index = [&](std::vector<TagSpec> tags) {
        return Index{table + "X", std::move(tags)};
    };
    if (table.endsWith(".B2"))
        return index({{"PK", "PK"}, {"ACNO", "UPPER(ACNO)"}, {"ACNA", "UPPER(LEFT(ACNA,15))"}});
    if (table.endsWith(".B4")) return index({{"HTNO", "HTNO"}, {"DESC", "UPPER(ALLTRIM(DESC))"}});
    return index(
        {{"HTNO_ACNO", "HTNO+ACNO"}, {"HTNO_DTNO", "HTNO+DTNO"}, {"DTNO_HTNO", "DTNO+HTNO"}});
}

QList<QByteArray> ClientRules::keyOf(const QString& table) const {
    if (table.endsWith(".B2")) return {"PK"};
    if (table.endsWith(".B4")) return {"HTNO"};
    return {"HTNO", "DTNO"};
}

void ClientRules::settle(Repair& repair, const std::vector<Overwritten>& found) const {
    for (const Overwritten& value : found) {
        if (!value.table.endsWith(".B2") || (value.field != "TR1" && value.field != "EB1"))
            continue;
        const Table accounts = repair.open(value.table);
        const Table lines = repair.open(value.table.chopped(1) + '5');
        const Record account = accounts.record(value.number);
        const Money sum = sumOfLines(lines, account.text(accounts.field("ACNO")));
        repair.put(accounts, value.number, accounts.field("TR1"), valueOf(sum));
        repair.put(accounts, value.number, accounts.field("EB1"),
                   valueOf(account.money(accounts.field("BB1")) + sum));
    }
}

void makeClientFile(const QString& folder) {
    makeTable(folder + "/CLIENT.B2", AccountFields, {});
    makeTable(folder + "/CLIENT.B4", HeaderFields, {});
    makeTable(folder + "/CLIENT.B5", LineFields, {});
    ClientFile client(folder);
    Unit::run(client.accounts, [&](Unit& unit) {
        const Table& accounts = client.accounts;
        for (int i = 1; i <= Accounts; ++i) {
            Record account = accounts.newRecord();
            account.set(accounts.field("PK"), i);
            account.set(accounts.field("ACNO"), QString::number(1000 + i));
            account.set(accounts.field("ACNA"), QString("Account %1").arg(i));
            account.set(accounts.field("BB1"), Money::fromUnits(i));
            account.set(accounts.field("TR1"), Money());
            account.set(accounts.field("EB1"), Money::fromUnits(i));
            unit.append(accounts, account);
        }
    });
}

ClientFile::ClientFile(const QString& folder)
    : accounts(folder + "/CLIENT.B2"),
      headers(folder + "/CLIENT.B4"),
      lines(folder + "/CLIENT.B5") {}

Written ClientFile::post(unsigned seed) {
    return Unit::run(accounts, [&](Unit& unit) {
        const Money amounts[] = {Money::fromCents(100 + seed % 1000),
                                 Money::fromCents(7 + seed % 90)};
        const QString htno =
            numberText(unit.highest(headers, headers.field("HTNO"), Unit::Deleted::Ignore) + 1);
        Record header = headers.newRecord();
        header.set(headers.field("HTNO"), htno);
        header.set(headers.field("JCODE"), "02");
        header.set(headers.field("DATE"), QDate(2026, 3, 1 + int(seed % 28)));
        header.set(headers.field("AMT"), amounts[0] + amounts[1]);
        header.set(headers.field("DESC"), QString("Entry %1").arg(seed));
        unit.append(headers, header);

        for (int i = 0; i < 3; ++i) {
            const auto account = RecordNumber(1 + (seed + unsigned(i) * 13) % Accounts);
            const Money amount = i < 2 ? amounts[i] : -(amounts[0] + amounts[1]);
            Record line = lines.newRecord();
            line.set(lines.field("HTNO"), htno);
            line.set(
                lines.field("DTNO"),
                numberText(unit.highest(lines, lines.field("DTNO"), Unit::Deleted::Ignore) + 1));
            line.set(lines.field("ACNO"), accounts.record(account).text(accounts.field("ACNO")));
            line.set(lines.field("AMT"), amount);
            unit.append(lines, line);

            unit.add(accounts, account, accounts.field("TR1"), amount);
            const Record after = unit.record(accounts, account);
            unit.put(
                accounts, account, accounts.field("EB1"),
                valueOf(after.money(accounts.field("BB1")) + after.money(accounts.field("TR1"))));
        }
    });
}

Written ClientFile::removeFirstEntry() {
    return Unit::run(accounts, [&](Unit& unit) {
        RecordNumber number = 1;
        while (headers.record(number).isDeleted())
            ++number;
        const QString htno = headers.record(number).text(headers.field("HTNO"));
        unit.erase(headers, number);
        for (RecordNumber i = 1; i <= lines.recordCount(); ++i) {
            const Record line = lines.record(i);
            if (line.isDeleted() || line.text(lines.field("HTNO")) != htno) continue;
            unit.erase(lines, i);
            const auto account = RecordNumber(line.text(lines.field("ACNO")).toInt() - 1000);
            unit.add(accounts, account, accounts.field("TR1"), -line.money(lines.field("AMT")));
            unit.add(accounts, account, accounts.field("EB1"), -line.money(lines.field("AMT")));
        }
    });
}

std::string faultsOf(ClientFile& client) {
    std::ostringstream faults;
    struct Entry {
        int headers = 0, lines = 0;
        Money amount, sum;
    };
    std::map<QString, Entry> entries;
    std::map<QString, Money> totals;
    std::set<QString> drawn;
    const Table &headers = client.headers, &lines = client.lines, &accounts = client.accounts;
    for (RecordNumber i = 1; i <= headers.recordCount(); ++i) {
        const Record header = headers.record(i);
        if (!header.isDeleted()) ++entries[header.text(headers.field("HTNO"))].headers;
    }
    for (RecordNumber i = 1; i <= lines.recordCount(); ++i) {
        const Record line = lines.record(i);
        if (line.isDeleted()) continue;
        Entry& entry = entries[line.text(lines.field("HTNO"))];
        ++entry.lines;
        entry.sum += line.money(lines.field("AMT"));
        totals[line.text(lines.field("ACNO"))] += line.money(lines.field("AMT"));
        if (!drawn.insert(line.text(lines.field("DTNO"))).second)
            faults << "line " << line.text(lines.field("DTNO")).toStdString() << " twice\n";
    }
    for (const auto& [number, entry] : entries)
        if (entry.headers != 1 || entry.lines != 3 || !entry.sum.isZero())
            faults << "entry " << number.toStdString() << ": " << entry.headers << " headers, "
                   << entry.lines << " lines of " << entry.sum.toString().toStdString() << '\n';
    for (RecordNumber i = 1; i <= accounts.recordCount(); ++i) {
        const Record account = accounts.record(i);
        const Money total = account.money(accounts.field("TR1"));
        const Money sum = totals[account.text(accounts.field("ACNO"))];
        if (total != sum || account.money(accounts.field("EB1")) !=
                                Money::fromUnits(account.integer(accounts.field("PK"))) + sum)
            faults << "account " << i << ": " << total.toString().toStdString() << " in total, "
                   << account.money(accounts.field("EB1")).toString().toStdString()
                   << " at the end, lines of " << sum.toString().toStdString() << '\n';
    }
    for (const Table* table : {&accounts, &headers, &lines}) {
        checkIndexes(*table, faults);
        checkEnd(*table, faults);
    }
    if (QFileInfo::exists(sideFileOf(QFileInfo(accounts.path()).path()))) faults << "a side file\n";
    return faults.str();
}

int liveEntries(const ClientFile& client) { return int(client.headers.liveCount()); }

QString sideFileOf(const QString& folder) { return folder + "/.CLIENT.unit"; }

}  // namespace tables
