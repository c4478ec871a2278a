#include "exchange/converters/atb_priors.h"

#include "core/accounts.h"
#include "exchange/readers/foreign_table.h"
#include "exchange/readers/unreadable.h"

namespace exchange {

namespace {
constexpr std::size_t YearsKept = 10;
}

AtbPriors::AtbPriors(const QString& path) {
    const ForeignTable PRIORS(path);
    const tables::Field &DATE = PRIORS.field("DATE"), &ACCTNO = PRIORS.field("ACCTNO");
    const tables::Field* const sources[] = {&PRIORS.field("PRIORBAL"), &PRIORS.field("PBFTJE"),
                                            &PRIORS.field("PBSTJE"), &PRIORS.field("PBOTHER")};
    if (DATE.type != 'D') throw Unreadable("Its field DATE does not hold dates.", path);

    std::map<QDate, Year, std::greater<>> dated;
    PRIORS.each([&](const tables::Record& record) {
        if (!record.date(DATE).isValid()) return;
        Year& year = dated[record.date(DATE)];
        Row row{record.number(), {}};
        for (int source = 1; source <= row.balances.count; ++source)
            row.balances[source] = amountOf(record, *sources[source - 1]);
        const QString number = core::accountKey(record.text(ACCTNO).trimmed());
        if (!number.isEmpty()) year.emplace(number, row);
    });
    for (auto& [date, year] : dated)
        years_.push_back(std::move(year));
    years_.resize(YearsKept);
}

const AtbPriors::Row* AtbPriors::rowOf(const Year& year, const QString& number) {
    if (number.isEmpty()) return nullptr;
    auto longer = year.lower_bound(number);
    if (longer != year.end() && longer->first == number) return &longer->second;

    const Row* first = nullptr;
    const auto consider = [&](const Row& row) {
        if (!first || row.place < first->place) first = &row;
    };
    for (; longer != year.end() && longer->first.startsWith(number); ++longer)
        consider(longer->second);
    for (qsizetype length = 1; length < number.size(); ++length)
        if (const auto shorter = year.find(number.left(length)); shorter != year.end())
            consider(shorter->second);
    return first;
}

core::Numbered<std::vector<tables::Money>, 4> AtbPriors::balancesOf(const QString& ACNO) const {
    const QString number = core::accountKey(ACNO);
    core::Numbered<std::vector<tables::Money>, 4> balances;
    for (const Year& year : years_) {
        const Row* row = rowOf(year, number);
        for (int source = 1; source <= balances.count; ++source)
            balances[source].push_back(row ? row->balances[source] : tables::Money());
    }
    return balances;
}

}  // namespace exchange
