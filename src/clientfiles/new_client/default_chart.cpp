#include "clientfiles/new_client/default_chart.h"

#include <QHash>
#include <algorithm>

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/clock.h"
#include "platform/folders.h"
#include "tables/cursor.h"

namespace clientfiles {

using tables::Field;
using tables::Record;
using tables::Table;

const std::array<ChartGroup, ChartGroupCount> ChartGroups = {{
    {"txtCurrentAssets", "Current Assets", "Assets - Current", false, false, '1', "1"},
    {"txtInventory", "Inventory", "Assets - Inventory", false, true, '1', "21"},
    {"txtFixedAssets", "Fixed Assets", "Assets - Fixed", false, false, '1', "51"},
    {"txtOtherAssets", "Other Assets", "Assets - Other", false, false, '1', "91"},
    {"txtCurrentLiab", "Current Liabilities", "Liabilities - Current", false, false, '2', "1"},
    {"txtLongTermLiab", "Long Term Liabilities", "Liabilities - Long-term", false, false, '2',
     "51"},
    {"txtEquity", "Equity", "Equity", true, false, '3', "1"},
    {"txtIncome", "Income", "Income - Sales", false, false, '4', "1"},
    {"txtCOGS", "Cost of Goods Sold", "Cost of Goods Sold", true, true, '5', "1"},
    {"txtExpense", "Expense", "Expenses - Operating", false, false, '6', "1"},
    {"txtOtherIncome", "Other Income", "Income - Other", false, false, '4', "51"},
}};

namespace {

constexpr qint64 HighestKey = 99'999;
const core::AccountType OfPartners{"Equity - Other", 120};

std::size_t groupOf(const QString& ACTYPE) {
    const auto found = std::ranges::find_if(ChartGroups, [&](const ChartGroup& group) {
        return group.anywhere ? ACTYPE.contains(group.type) : ACTYPE.startsWith(group.type);
    });
    return std::size_t(found - ChartGroups.begin());
}

bool suits(const QString& equityAccount, const QString& entity) {
    const auto begins = [&](const char* name) { return equityAccount.trimmed().startsWith(name); };
    const bool isOfCorporations = begins("Capital Stock") || begins("Paid in Capital") ||
                                  begins("Retained Earnings") || begins("Dividends");
    return (entity == "I" || !equityAccount.contains("Sole")) &&
           (entity == "C" || entity == "S" || !isOfCorporations) &&
           (entity == "P" || !equityAccount.contains("Partner"));
}

QString textOf(const Record& account, const char* field) {
    return account.text(account.layout().field(field));
}
qint64 numberOf(const Record& account, const char* field) {
    return account.integer(account.layout().field(field));
}

}  // namespace

ChartChoices::ChartChoices(const QString& entity, int lnACLen)
    : lcEntity(entity), digits(std::min(lnACLen, MostDigits)) {
    std::ranges::transform(ChartGroups, starts.begin(), [&](const ChartGroup& group) {
        return group.firstDigit + QString(group.ending).rightJustified(digits - 1, '0');
    });
}

DefaultChart::DefaultChart() {
    const Table SAMPLE(platform::programFolder() + "COA_SAMPLE.B2",
                       {.readOnly = true, .ask = false, .withIndex = false});
    for (tables::Cursor account(SAMPLE); account.next();) {
        sample_.push_back(account.record());
        highestKey_ = std::max(highestKey_, numberOf(account.record(), "PK"));
    }
    std::ranges::stable_sort(sample_, {}, [](const Record& account) {
        return std::pair(numberOf(account, "ACTNO"), textOf(account, "ACNO"));
    });
}

qint64 DefaultChart::mostPartners() const { return 1 + (HighestKey - highestKey_) / 2; }

std::vector<DefaultChart::Account> DefaultChart::accounts(const ChartChoices& choices) const {
    const std::size_t equity = groupOf(OfPartners.ACTYPE);
    std::vector<Account> chart;
    for (const Record& sample : sample_) {
        const QString ACNA = textOf(sample, "ACNA"), ACTYPE = textOf(sample, "ACTYPE");
        const std::size_t group = groupOf(ACTYPE);
        if (group < ChartGroupCount && !choices.has(ChartGroups[group])) continue;
        if (group == equity && !suits(ACNA, choices.lcEntity)) continue;
        chart.push_back(
            {&sample, numberOf(sample, "PK"), textOf(sample, "ACNO"), ACNA, ACTYPE, group});
    }
    qint64 key = highestKey_;
    for (qint64 partner = 2; choices.lcEntity == "P" && partner <= choices.partners; ++partner)
        for (const char* name : {"Capital - Partner ", "Drawing - Partner "})
            chart.push_back(
                {nullptr, ++key, {}, name + QString::number(partner), OfPartners.ACTYPE, equity});

    std::array<QString, ChartGroupCount> next = choices.starts;
    for (Account& account : chart)
        if (account.group < ChartGroupCount) {
            account.ACNO = next[account.group];
            next[account.group] = QString::number(account.ACNO.toLongLong() + 1);
        }
    return chart;
}

std::optional<DefaultChart::Double> DefaultChart::findDouble(const ChartChoices& choices) const {
    QHash<QString, QString> groups;  // by the numbers that they have taken
    for (const Account& account : accounts(choices)) {
        const QString group =
            account.group < ChartGroupCount ? ChartGroups[account.group].label : account.ACTYPE;
        QString& taker = groups[core::accountKey(account.ACNO)];
        if (!taker.isEmpty()) return Double{account.ACNO, taker, group, account.group};
        taker = group;
    }
    return {};
}

void DefaultChart::write(const QString& stem, const ChartChoices& choices) const {
    const Table COA = core::openMember(stem, core::Member::COA, {.exclusive = true});
    const Field &PK = COA.field("PK"), &SETUP = COA.field("SETUP"), &ACNO = COA.field("ACNO"),
                &ACNA = COA.field("ACNA");
    const std::vector<Account> chart = accounts(choices);
    const core::Mask mask = core::maskOf(COA);
    const Record ofPartner = core::newAccount(COA, OfPartners), empty = core::newAccount(COA);
    tables::Unit::run(COA, [&](tables::Unit& unit) {
        for (const Account& account : chart) {
            Record record = account.sample ? empty : ofPartner;
            if (account.sample)
                for (const Field& field : account.sample->layout().fields())
                    if (!account.sample->isBlank(field))
                        record.set(COA.field(field.name), account.sample->value(field));
            record.set(PK, std::int64_t(account.PK));
            record.set(SETUP, core::today());
            record.set(ACNO, mask.typed(account.ACNO).value_or(account.ACNO));
            record.set(ACNA, account.ACNA);
            unit.append(COA, record);
        }
    });
}

}  // namespace clientfiles
