#include "core/client/client_tables.h"

#include <QFileInfo>
#include <algorithm>
#include <map>
#include <set>

#include "core/accounts.h"
#include "core/book_fields.h"
#include "core/client/client_files.h"
#include "core/client/follow_profile.h"
#include "core/files.h"
#include "core/ledger/posted_totals.h"
#include "tables/cursor.h"
#include "tables/file.h"
#include "tables/new_table.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Table;
using tables::TagSpec;

namespace {

constexpr char CompanyFields[] =
    "SETUP D, COMPANY C(50), YR_END D, FID C(15), ACLEN N(2), ACPIC C(20), DEPTSTART N(2), "
    "DEPTLEN N(2), ACCLOSE C(20), NO_BOOKS N(1), BT1 C(2), BT2 C(2), BT3 C(2), BT1D C(40), "
    "BT2D C(40), BT3D C(40), BT1R L, BT2R L, BT3R L, ENTITY C(1), "
    "G1PROMPT C(20), G2PROMPT C(20), G3PROMPT C(20), G4PROMPT C(20), G5PROMPT C(20), "
    "G6PROMPT C(20), G7PROMPT C(20), G8PROMPT C(20), G9PROMPT C(20), G10PROMPT C(20), "
    "PY1PROMPT C(25), PY2PROMPT C(25), PY3PROMPT C(25), PY4PROMPT C(25), PY5PROMPT C(25), "
    "PY6PROMPT C(25), PY7PROMPT C(25), PY8PROMPT C(25), PY9PROMPT C(25), PY10PROMPT C(25), "
    "NOTES C(240), CONSOLNAME C(100), CONSOLLOC C(100), CONSOLLAST D, LAST_BU D, ZEROBAL L, "
    "DOCPATH1 C(120), DOCNOTES1 C(254), READ_ONLY L, RO_NOTES C(254), RPT2DISK L, "
    "R2D_FOLDER C(120), DEFSORT N(1), DEFBOOK N(1), FS_YEAR N(1), FS_FOOTER C(120), "
    "FS_GRPCODE N(1), FS_GRPSMRY L, FS_BS L, FS_IS L, FS_IS_SS L, FS_CF L, FS_BS_FMT N(1), "
    "FS_IS_FMT N(1), FS_BS_PAGE N(2), FS_IS_PAGE N(2), FS_SS_PAGE N(2), FS_CF_PAGE N(2), "
    "FS_ROUND L, FS_LJSTFY L, FS_GRP_DPT L";

// Programs that read an exported chart rely on the places of the balances.
#define BALANCES_OF_BOOK(n)                                                                       \
    "BB" n " N(17,2), TR" n " N(17,2), JE" n " N(17,2), EB" n " N(17,2), PY1" n " N(17,2), PY2" n \
    " N(17,2), PY3" n " N(17,2), PY4" n " N(17,2), PY5" n " N(17,2), PY6" n " N(17,2), PY7" n     \
    " N(17,2), PY8" n " N(17,2), PY9" n " N(17,2), PY10" n " N(17,2), WPREF" n " C(10), "
constexpr char AccountFields[] =
    "PK N(5), SETUP D, ACNO C(20), ACNA C(40), ACTYPE C(35), ACTNO N(3), "
    "G1 C(25), G2 C(25), G3 C(25), G4 C(25), G5 C(25), "
    "G6 C(25), G7 C(25), G8 C(25), G9 C(25), G10 C(25), "
    "G1S C(25), G2S C(25), G3S C(25), G4S C(25), G5S C(25), "
    "G6S C(25), G7S C(25), G8S C(25), G9S C(25), G10S C(25), NOTES C(240), " BALANCES_OF_BOOK(
        "1") BALANCES_OF_BOOK("2") BALANCES_OF_BOOK("3") "CASHFLOW C(1), DOCPATH1 C(120), "
                                                         "DOCNOTES1 C(254)";
#undef BALANCES_OF_BOOK

std::vector<TagSpec> accountTags() {
    std::vector<TagSpec> tags = {{"PK", "PK"},
                                 {"ACNO", "UPPER(ACNO)"},
                                 {"ACTYPE", "UPPER(ACTYPE+ACNO)"},
                                 {"ACNA", "UPPER(LEFT(ACNA,15))"},
                                 {"ACNA_FULL", "UPPER(ACNA)"}};
    for (int set = 1; set <= 10; ++set) {
        const QByteArray code = "G" + QByteArray::number(set);
        tags.push_back({code, "UPPER(" + code + "+" + code + "S+ACNO)"});
    }
    tags.push_back({"ACTNO", "UPPER(STR(ACTNO,5)+ACNO)"});
    return tags;
}

const QByteArrayList BalanceOfBook = {"BB", "TR", "JE", "EB"};  // followed by its number

const std::vector<TagSpec> LineTags = {
    {"HTNO_ACNO", "HTNO+ACNO"}, {"HTNO_DTNO", "HTNO+DTNO"}, {"DTNO_HTNO", "DTNO+HTNO"}};

void removeTable(const QString& path) {
    tables::recover(path);  // what is noted for the old table must not reach the new one
    const QString found = tables::actualPath(path);
    if (!QFileInfo::exists(found)) return;
    // Refused while somebody has it open, who would go on writing to a file without a name.
    tables::File::open(found, tables::File::Access::ReadWrite, tables::File::Sharing::Exclusive);
    tables::removeFile(found);
}

// Older releases know one closing account, which stands in the profile. Empty when there is none, or
// no profile that can be read.
QString oldClosingAccount(const QString& stem) {
    try {
        const Table profile =
            openMember(stem, Member::COPRO, {.readOnly = true, .ask = false, .withIndex = false});
        const tables::Field* account = profile.findField("ACCLOSE");
        tables::Cursor company(profile);
        return account && company.first() ? company.text(*account) : QString();
    } catch (const tables::TableError& error) {
        if (error.trouble == tables::Trouble::InUse) throw;  // it can be read later
        return {};
    }
}

void numberAccounts(const Table& accounts) {
    const tables::Field& pk = accounts.field("PK");
    tables::Unit::run(accounts, [&](tables::Unit& unit) {
        std::int64_t key = 0;
        for (tables::Cursor account(accounts, "ACTNO"); account.next();)
            unit.put(accounts, account.number(), pk, tables::valueOf(++key));
    });
}

bool isEntries(Member member) {
    using enum Member;
    return member == CTH || member == CTD || member == JTH || member == JTD;
}

// Of accounts: what is posted goes into the books that there are, and an account that goes may have something in
// any of them. Other amounts belong to a year, and references to a book. EB follows from them, and names and codes
// mean the same always.
void addWhatAccountsGoBy(const tables::Planned& accounts, GoesBy& what) {
    what.numbers |= accounts.appends || accounts.fields.contains("ACNO");
    what.books |= accounts.erases;
    for (const QByteArray& field : accounts.fields) {
        what.books |= field.size() == 3 && (field.startsWith("TR") || field.startsWith("JE"));
        what.year |= field.startsWith("BB") || field.startsWith("PY");
        what.known |= field.startsWith("WPREF");
    }
    what.year |= what.books;
}

// The member whose extension ends this path.
const MemberTable* memberOf(const QString& path) {
    for (const MemberTable& table : memberTables())
        if (path.endsWith(QLatin1String(table.extension), Qt::CaseInsensitive)) return &table;
    return nullptr;
}

}  // namespace

std::span<const MemberTable> memberTables() {
    static const std::vector<MemberTable> members = {
        {Member::COPRO, "COPRO", ".B1", 2058, CompanyFields, {}},
        {Member::COA, "COA", ".B2", 1971, AccountFields, accountTags()},
        {Member::LUPS,
         "LUPS",
         ".B3",
         55,
         "FTYPE C(4), CODE C(25), SCODE C(25)",
         {{"FTYPE", "FTYPE+CODE+SCODE"}, {"CODE", "UPPER(ALLTRIM(CODE))"}}},
        {Member::CTH,
         "CTH",
         ".B4",
         131,
         "HTNO C(5), JCODE C(2), DATE D, AMT N(17,2), POST2BOOK C(3), REFNO C(15), PAYEE C(40), "
         "DESC C(40)",
         {{"HTNO", "HTNO"},
          {"REFNO", "REFNO"},
          {"DESC", "UPPER(ALLTRIM(DESC))"},
          {"PAYEE", "UPPER(ALLTRIM(PAYEE))"},
          {"DATE", "DTOS(DATE)"}}},
        {Member::CTD, "CTD", ".B5", 88, "HTNO C(5), DTNO C(5), ACNO C(20), AMT N(17,2), DESC C(40)",
         LineTags},
        {Member::JTH,
         "JTH",
         ".B6",
         362,
         "HTNO C(5), JCODE C(2), REFNO C(15), DATE D, AMT N(17,2), POST2BOOK C(3), STATUS L, "
         "DESC C(60), NOTES C(250)",
         {{"HTNO", "HTNO"}, {"REFNO", "REFNO"}, {"DESC", "UPPER(ALLTRIM(DESC))"}}},
        {Member::JTD, "JTD", ".B7", 48, "HTNO C(5), DTNO C(5), ACNO C(20), AMT N(17,2)", LineTags},
        {Member::JRLS,
         "JRLS",
         ".B8",
         72,
         "SETUP D, JCODE C(2), TYPE N(1), DESC C(40), ACNO C(20)",
         {{"JCODE", "JCODE"}, {"DESC", "UPPER(ALLTRIM(DESC))"}}},
        {Member::ACCLOSE, "ACCLOSE", ".B11", 29, "ACNO C(20), PCT N(8,4)", {}}};
    return members;
}

const MemberTable& memberTable(Member member) {
    return *std::ranges::find(memberTables(), member, &MemberTable::member);
}

void requireWholeTables(const QString& stem) {
    for (const MemberTable& member : memberTables()) {
        if (!exists(memberPath(stem, member.member))) continue;
        try {
            const Table table = openMember(stem, member.member,
                                           {.readOnly = true, .ask = false, .withIndex = false});
            if (!table.isWhole())
                throw tables::TableError(tables::Trouble::Damaged, table.path(),
                                         "it holds fewer or more records than its header counts");
        } catch (const tables::TableError& error) {
            if (member.member != Member::ACCLOSE || error.trouble != tables::Trouble::InUse) throw;
        }
    }
}

QString stemOf(const QString& file) {
    const qsizetype name = QFileInfo(file).fileName().length();
    const qsizetype dot = file.lastIndexOf('.');
    return dot > file.length() - name - 1 ? file.left(dot) : file;
}

bool IS_DATA_FILE(const QString& file) {
    const QString profile = memberPath(stemOf(file), Member::COPRO);
    tables::recover(profile);
    return exists(profile);
}

void Make_B(Member member, const QString& stem, const QString& extension) {
    const MemberTable& table = memberTable(member);
    const QString path =
        ownStem(stem) + (extension.isEmpty() ? QString(table.extension) : extension);
    const auto layout = tables::Layout::parse(table.fields);
    tables::retrying([&] {
        removeTable(path);
        const QString closing = member == Member::ACCLOSE ? oldClosingAccount(stem) : QString();
        if (closing.isEmpty()) return tables::createTable(path, *layout);

        // In one piece: once the table is there, nobody looks into the profile again.
        tables::NewTable accounts(path, layout);
        tables::Record account(layout);
        account.set(layout->field("ACNO"), closing);
        account.set(layout->field("PCT"), 100);
        accounts.append(account);
        accounts.putInPlace();
    });
}

void Make_CDX(Member member, const QString& stem, bool llFixPKs) {
    const QString path = memberPath(stem, member);
    tables::retrying([&] { tables::renewIndex(path); });
    if (llFixPKs && member == Member::COA) numberAccounts(Table(path, {.exclusive = true}));
}

QString sideFileOf(const QString& stem) {
    // Everybody comes to the same name, however he writes the client file's.
    const QFileInfo info(stem);
    return info.path() + "/." + info.fileName().toUpper() + ".unit";
}

std::optional<tables::TableSet> ClientTableRules::setOf(const QString& table) const {
    // The files of a consolidation and the entries of closed years belong to the client as well.
    if (!memberOf(table) && !table.endsWith(".B9", Qt::CaseInsensitive) &&
        !table.endsWith(".B6A", Qt::CaseInsensitive))
        return {};
    const QString stem = ownStem(stemOf(table));
    return tables::TableSet{tables::actualPath(memberPath(stem, Member::COA)), sideFileOf(stem)};
}

std::optional<tables::TableSet> ClientTableRules::setOfCompanion(const QString& file) const {
    QString stem = stemOf(file);
    if (!memberExtensions().contains(file.sliced(stem.size()).toUpper()))
        stem = clientOfUnresetArchive(file);
    if (stem.isEmpty()) return {};
    return setOf(memberPath(stem, Member::COPRO));
}

std::optional<tables::TableRules::Index> ClientTableRules::indexOf(const QString& table) const {
    const MemberTable* member = memberOf(table);
    if (!member || member->tags.empty()) return {};
    return Index{table + 'X', member->tags};
}

QList<QByteArray> ClientTableRules::keyOf(const QString& table) const {
    const MemberTable* member = memberOf(table);
    if (!member) return {};
    switch (member->member) {
        case Member::COPRO:
            return {};
        case Member::COA:
            return {"PK"};
        case Member::LUPS:
            return {"FTYPE", "CODE", "SCODE"};
        case Member::CTH:
        case Member::JTH:
            return {"HTNO"};
        case Member::CTD:
        case Member::JTD:
            return {"HTNO", "DTNO"};
        case Member::JRLS:
            return {"JCODE"};
        case Member::ACCLOSE:
            return {"ACNO"};
    }
    return {};
}

// Group codes. Older releases and imports have stored them in small letters, too.
QList<QByteArray> ClientTableRules::codesOf(const QString& table) const {
    const MemberTable* member = memberOf(table);
    if (member && member->member == Member::LUPS) return {"CODE", "SCODE"};
    QList<QByteArray> codes;
    for (int set = 1; member && member->member == Member::COA && set <= 10; ++set)
        for (const char* of : {"", "S"})
            codes += "G" + QByteArray::number(set) + of;
    return codes;
}

void ClientTableRules::admit(const std::vector<tables::Planned>& work) const {
    GoesBy what;
    for (const tables::Planned& planned : work) {
        const MemberTable* member = memberOf(planned.table);
        if (member && member->member == Member::COA) addWhatAccountsGoBy(planned, what);
        // When a journal gets another bank account, its entries may follow.
        if (member && (isEntries(member->member) || member->member == Member::JRLS))
            what.year = what.books = true;
    }
    if (what.known || what.year || what.numbers) requireProfile(stemOf(work.front().table), what);
}

void ClientTableRules::settle(tables::Repair& repair,
                              const std::vector<tables::Overwritten>& found) const {
    // Balances in doubt, by the chart that holds them: account and book.
    std::map<QString, std::set<std::pair<tables::RecordNumber, int>>> charts;
    for (const tables::Overwritten& value : found) {
        const MemberTable* member = memberOf(value.table);
        if (!member || member->member != Member::COA || value.field.size() != 3) continue;
        const int book = value.field.back() - '0';
        if (book >= 1 && book <= 3 && BalanceOfBook.contains(value.field.first(2)))
            charts[value.table].insert({value.number, book});
    }
    const OpenTable open = [&](const QString& table) { return repair.open(table); };
    for (const auto& [path, balances] : charts) {
        const int books = booksKept(open(memberPath(stemOf(path), Member::COPRO)));
        const auto totals = postedTotals(stemOf(path), open);
        const Table chart = open(path);
        for (const auto& [number, book] : balances) {
            if (book > books) continue;
            const BookFields fields(chart, book);
            const tables::Record account = chart.record(number);
            const PostedTotals posted = totals.value(number);
            const tables::Money TR = posted.TR[book], JE = posted.JE[book];
            repair.put(chart, number, fields.TR, tables::valueOf(TR));
            repair.put(chart, number, fields.JE, tables::valueOf(JE));
            repair.put(chart, number, fields.EB,
                       tables::valueOf(account.money(fields.BB) + TR + JE));
        }
    }
}

}  // namespace core
