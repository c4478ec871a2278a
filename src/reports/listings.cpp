#include "reports/listings.h"

#include <QHash>

#include "core/account_rows.h"
#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/stored_paths.h"

namespace reports {

using core::accountRows;
using core::balanceField;
using core::Member;
using tables::Record;
using tables::RowList;
using Row = RowList::Row;

namespace {

constexpr int CodeWidth = 25;

QByteArray groupField(int group) { return "G" + QByteArray::number(group); }

}  // namespace

RowList workingTrialBalance(const QString& stem, int book, int year) {
    const QByteArray n = QByteArray::number(book);
    RowList rows = accountRows(
        stem, {balanceField(book, year, "BB") + " AS BB, TR" + n + " AS TB, JE" + n + " AS JE",
               balanceField(book, year) + " AS ATB, WPREF" + n + " AS WPREF"});
    for (Row& row : rows) {
        row.set("TB", year == 0 ? row.money("BB") + row.money("TB") : row.money("BB"));
        if (year > 0) row.set("JE", tables::Money());
    }
    return rows;
}

RowList chartOfAccounts(const QString& stem, const QByteArray& balance) {
    return accountRows(stem, {"ACTYPE, " + balance + " AS BALANCE"});
}

RowList accountDocuments(const QString& stem, bool onlyWithDocument) {
    RowList rows = accountRows(stem, {"DOCPATH1, DOCNOTES1"});
    for (Row& row : rows)
        row.set("DOCPATH1", core::pathFromStored(row.text("DOCPATH1").trimmed()));
    if (onlyWithDocument)
        rows.removeIf([](const Row& row) { return row.text("DOCPATH1").isEmpty(); });
    return rows;
}

RowList beginningBalances(const QString& stem, int book, int year) {
    return accountRows(stem, {"ACTYPE", balanceField(book, year, "BB") + " AS BB",
                              balanceField(book, 0, "BB") + " AS CYBB"});
}

RowList groupedAccounts(const QString& stem, int group) {
    const QByteArray code = groupField(group);
    return accountRows(stem, {"ACTYPE, " + code + " AS GROUP, " + code + "S AS SUBGROUP",
                              {"KEY C(60)", [](const Record&) { return QString(); }}});
}

void sortByGroupCode(RowList& accounts, const QByteArray& column) {
    QHash<QString, QString> lowest;
    for (const Row& row : accounts) {
        const QString number = row.text("ACNO");
        lowest[row.text(column)] = std::min(number, lowest.value(row.text(column), number));
    }
    for (Row& row : accounts) {
        const QString code = row.text(column);
        row.set("KEY", row.text("ACCOUNT_TYPE") +
                           (code.isEmpty() ? row.text("ACNO")
                                           : code.leftJustified(CodeWidth) + lowest[code]));
    }
    accounts.sort("KEY");
}

RowList groupCodes(const QString& stem, int group) {
    const QByteArray kind = groupField(group);
    QHash<QString, int> ofGroup, withSubGroup;
    QHash<std::pair<QString, QString>, int> ofSubGroup;
    for (const Row& account : tables::select(core::openMember(stem, Member::COA),
                                             {kind + " AS CODE, " + kind + "S AS SCODE"})) {
        const QString code = account.text("CODE").trimmed(), sub = account.text("SCODE").trimmed();
        ++ofGroup[code];
        ++ofSubGroup[{code, sub}];
        if (!sub.isEmpty()) ++withSubGroup[code];
    }

    RowList rows("CODE C(25), SCODE C(25), COA_CT N(6), SUB_CT N(6)");
    for (const Row& listed :
         tables::select(core::openMember(stem, Member::LUPS), {"FTYPE, CODE, SCODE"})) {
        const QString code = listed.text("CODE"), sub = listed.text("SCODE");
        if (listed.text("FTYPE") == kind)
            rows.add(code, sub, ofGroup.value(code.trimmed()), withSubGroup.value(code.trimmed()));
        else if (listed.text("FTYPE") == kind + 'S')
            rows.add(code, sub, ofSubGroup.value({code.trimmed(), sub.trimmed()}), 0);
    }
    return rows.distinct("CODE, SCODE, COA_CT, SUB_CT");  // one may be there in two letter cases
}

RowList journals(const QString& stem) {
    const tables::Table COA = core::openMember(stem, Member::COA);
    const tables::Table JRLS = core::openMember(stem, Member::JRLS);
    const tables::Field& bank = JRLS.field("ACNO");
    const auto number = [&](const Record& journal) {
        return core::numberInChart(COA, journal.text(bank));
    };
    const auto name = [&](const Record& journal) {
        const auto account = core::findAccount(COA, journal.text(bank));
        return account ? account->text(COA.field("ACNA")) : QString();
    };
    RowList rows = tables::select(
        JRLS, {"SETUP, JCODE, TYPE, DESC", {"ACNO C(20)", number}, {"ACNA C(40)", name}});
    rows.sort("JCODE");
    return rows;
}

}  // namespace reports
