#include "exchange/converters/balance_columns.h"

#include <QRegularExpression>

#include "core/written_number.h"
#include "exchange/converters/import_files.h"
#include "exchange/import/totals.h"

namespace exchange {

using core::AmountSide;
using core::hasDigit;
using tables::Money;

namespace {

// And no dash for a zero.
bool saysSomething(const QString& text) {
    return std::ranges::any_of(text, [](QChar c) { return c.isLetterOrNumber(); });
}

bool isMoreThanZero(const Cell& cell) {
    return std::ranges::any_of(cell.shown(), [](QChar c) { return c >= u'1' && c <= u'9'; });
}

struct Sum {
    Money all = {}, highest = {}, lowest = {};
};

Sum sumOf(const std::vector<Sheet::Row>& rows, int column) {
    const Balances balances(rows, {column});
    Sum sum;
    for (const Sheet::Row& row : rows) {
        const Money balance = balances.with(row, {}).BB;
        sum.all += balance;
        sum.highest = std::max(sum.highest, balance);
        sum.lowest = std::min(sum.lowest, balance);
    }
    return sum;
}

// "2024" over a column
bool isYear(const QString& text) {
    static const QRegularExpression year(R"(\A\D*(19|20)\d\d\D*\z)");
    return text.contains(year);
}

}  // namespace

TrialBalanceColumns::TrialBalanceColumns(const Sheet& sheet, int number, int name)
    : sheet_(sheet), number_(number), name_(name) {
    struct Content {
        Column* column;
        QString text;
        bool isAmount;
    };
    bool isBelowTitles = false;
    for (const Sheet::Row& row : sheet.filledRows()) {
        const bool hasNumber = hasDigit(row[number].text());
        const bool mayHaveYears = !hasNumber && !isBelowTitles;
        isBelowTitles |= !row[number].trimmed().isEmpty() && !row[name].trimmed().isEmpty();
        std::vector<Content> contents;
        bool isAccount = false;
        for (const Sheet::Placed& placed : row.cells()) {
            if (placed.column == number || placed.column == name) continue;
            Column& column = columns_[placed.column];
            if (column.hasAmounts && isAccount) continue;  // it says no more
            const QString text = placed.cell.shown();
            if (!saysSomething(text)) continue;
            const bool isAmount =
                placed.cell.isError() ||
                (hasDigit(text) && (column.hasAmounts || core::writtenNumber(text).value()));
            isAccount |= isAmount && !(mayHaveYears && isYear(text));
            if (!column.hasAmounts) contents.push_back({&column, text, isAmount});
        }
        if (isAccount) {
            ++accounts_;
            numbers_ += hasNumber;
            namesWithDigits_ += hasDigit(row[name].text());
        } else if (accounts_ == 0 && !hasNumber && !contents.empty()) {
            titles_ = row.place();
            titleOfNumbers_ = row[number].text();
        }
        for (const auto& [column, text, isAmount] : contents) {
            if (isAccount)
                (isAmount                                     ? column->hasAmounts
                 : core::markedSide(text) == AmountSide::None ? column->hasTexts
                                                              : column->hasMarks) = true;
            else if (row.cells().size() > 1)  // or it is the whole report's
                readTitle(*column, text.trimmed());
        }
    }
}

void TrialBalanceColumns::readTitle(Column& column, const QString& title) const {
    static const QRegularExpression word(R"([\p{L}\p{N}]+)");
    const AmountSide whole = core::markedSide(title),
                     side = whole == AmountSide::None ? core::namedSide(title) : whole;
    if (side == AmountSide::None && column.side != AmountSide::None) return;
    column.side = side;
    column.title = title;
    QStringList about;
    if (whole == AmountSide::None)
        for (const QRegularExpressionMatch& found : word.globalMatch(title.left(100).toUpper()))
            if (core::namedSide(found.captured()) == AmountSide::None) about += found.captured();
    column.about = about.join(u' ');
}

const TrialBalanceColumns::Column& TrialBalanceColumns::columnAt(int place) const {
    static const Column empty;
    const auto found = columns_.find(place);
    return found == columns_.end() ? empty : found->second;
}

// The one with the same title; of several the first goes with the first, the second with the second. Where one is
// missing, credits and marks stand behind what they go with.
int TrialBalanceColumns::partnerOf(int chosen,
                                   const std::function<bool(const Column&)>& isPartner) const {
    const Column& own = columnAt(chosen);
    for (const bool hasSameTitle : {true, false}) {
        std::vector<int> partners;
        int kin = 0, place = 0;
        for (const auto& [at, column] : columns_) {
            if (hasSameTitle && column.about != own.about) continue;
            if (at == chosen) place = kin;
            if (isPartner(column))
                partners.push_back(at);
            else
                kin += column.hasBalances(own.side);
        }
        if (partners.empty()) continue;
        if (std::ssize(partners) == kin && place < kin) return partners[std::size_t(place)];
        const auto behind = std::ranges::upper_bound(partners, chosen);
        const bool isBefore = behind == partners.end() ||
                              (own.side == AmountSide::Credit && behind != partners.begin());
        return isBefore ? behind[-1] : *behind;
    }
    return -1;
}

std::vector<Sheet::Row> TrialBalanceColumns::accounts() const {
    std::vector<Sheet::Row> rows = sheet_.filledRows();
    std::erase_if(rows, [&](const Sheet::Row& row) {
        const QString number = row[number_].trimmed();
        return number.isEmpty() || Totals::areNamedIn(number) || isComputed(row) || isHeading(row);
    });
    return rows;
}

// Each account fills one of them. Where they have other titles, they have to be equal besides.
bool TrialBalanceColumns::areDebitAndCredit(int debit, int credit) const {
    const std::vector<Sheet::Row> rows = accounts();
    const auto fillsBoth = [=](const Sheet::Row& row) {
        return isMoreThanZero(row[debit]) && isMoreThanZero(row[credit]);
    };
    if (std::ranges::any_of(rows, fillsBoth)) return false;
    const auto [debits, highest, lowest] = sumOf(rows, debit);
    const auto [credits, highestCredit, lowestCredit] = sumOf(rows, credit);
    const bool haveTitles = !columnAt(debit).about.isEmpty() || !columnAt(credit).about.isEmpty();
    return !debits.isZero() && !credits.isZero() && lowest.isZero() &&
           (lowestCredit.isZero() || highestCredit.isZero()) &&
           (!haveTitles || debits == credits || debits == -credits);
}

bool TrialBalanceColumns::Column::isCalledMark() const {
    static const QRegularExpression word(R"(\p{L}+)");
    bool isDebit = false, isCredit = false;
    for (const QRegularExpressionMatch& found : word.globalMatch(title.left(100))) {
        const AmountSide marked = core::markedSide(found.captured());
        isDebit |= marked == AmountSide::Debit;
        isCredit |= marked == AmountSide::Credit;
    }
    return isDebit && isCredit;
}

int TrialBalanceColumns::marksOf(int chosen) const {
    const int called = partnerOf(
        chosen, [](const Column& column) { return column.isMark() && column.isCalledMark(); });
    if (called >= 0) return called;
    const int other = partnerOf(chosen, &Column::isMark);
    return other >= 0 && areMarks(chosen, other) ? other : -1;
}

// "C" and "D" are departments, too, or control accounts and details: under another title they are marks only where
// the balances add up by them, but for a small difference, and never against the signs that these have.
bool TrialBalanceColumns::areMarks(int balance, int letters) const {
    const std::vector<Sheet::Row> rows = accounts();
    const Balances balances(rows, {balance});
    Money marked, all;
    bool haveSigns = false;
    for (const Sheet::Row& row : rows) {
        const QString mark = row[letters].text();
        if (std::ranges::count_if(mark, [](QChar c) { return c.isLetter(); }) > 1) return true;
        const Money amount = balances.with(row, {}).BB;
        marked += core::markedSide(mark) == AmountSide::Credit ? -amount : amount;
        all += std::max(amount, -amount);
        haveSigns |= amount < Money();
    }
    if (marked.isZero()) return true;
    return !haveSigns && (columnAt(letters).title.isEmpty() ||
                          std::max(marked, -marked).cents() <= all.cents() / 100);
}

BalanceColumns TrialBalanceColumns::balancesIn(int chosen) const {
    const AmountSide side = columnAt(chosen).side;
    if (side != AmountSide::None) {
        const int partner = partnerOf(chosen, [=](const Column& column) {
            return column.hasBalances(side == AmountSide::Debit ? AmountSide::Credit
                                                                : AmountSide::Debit);
        });
        if (side == AmountSide::Credit) return {.debit = partner, .credit = chosen};
        if (partner >= 0) return {.debit = chosen, .credit = partner};
    }
    int before = -1, behind = -1;  // the next ones with amounts
    for (const auto& [at, column] : columns_) {
        if (!column.hasAmounts || at == chosen) continue;
        if (at < chosen) before = at;
        if (at > chosen && behind < 0) behind = at;
    }
    if (behind >= 0 && areDebitAndCredit(chosen, behind))
        return {.debit = chosen, .credit = behind};
    if (before >= 0 && areDebitAndCredit(before, chosen))
        return {.debit = before, .credit = chosen};
    const int mark = marksOf(chosen);
    // Balances that add up have their signs, and a "D" beside them is that of a department.
    if (mark < 0 || sumOf(accounts(), chosen).all.isZero()) return {.debit = chosen};
    return {.debit = chosen, .mark = mark};
}

bool TrialBalanceColumns::isHeading(const Sheet::Row& row) const {
    const QString number = row[number_].text();
    return row.place() <= titles_
               ? !hasDigit(number) || row.cells().size() == 1
               : !number.isEmpty() && number.compare(titleOfNumbers_, Qt::CaseInsensitive) == 0;
}

bool TrialBalanceColumns::isComputed(const Sheet::Row& row) const {
    const QString number = row[number_].text();
    return row[name_].trimmed().isEmpty() &&
           (Totals::areNamedIn(number) || (numbers_ > 0 && !hasDigit(number)));
}

QString TrialBalanceColumns::doubtAbout(int chosen) const {
    static const QRegularExpression ofYear(R"(\b(YTD|YEAR TO DATE|CLOSING|ENDING)\b)"),
        another(R"(\b(BUDGET|PRIOR|LAST|PREVIOUS|(19|20)\d\d)\b)");
    const auto isOfYear = [](const Column& column) {
        return !column.isText() && column.about.contains(ofYear) && !column.about.contains(another);
    };
    if (accounts_ > 1 && numbers_ * 2 < accounts_ && namesWithDigits_ == accounts_)
        return "The account numbers will be taken from a column that has only names, and the names "
               "from one that has the numbers.";
    const Column& own = columnAt(chosen);
    if (!own.isText() && (isOfYear(own) || own.about.contains(another))) return {};
    const Column* likelier = nullptr;
    for (const auto& [at, column] : columns_)
        if (!likelier && isOfYear(column)) likelier = &column;
    for (const auto& [at, column] : columns_)
        if (!likelier && own.isText() && column.hasAmounts) likelier = &column;
    if (!likelier || own.title.isEmpty() || likelier->title.isEmpty()) return {};
    return QString(
               "The balances will be taken from the column \"%1\", but your import file also has "
               "the column \"%2\".")
        .arg(own.title.left(40), likelier->title.left(40));
}

Balances::Balances(const std::vector<Sheet::Row>& rows, const BalanceColumns& columns)
    : columns_(columns) {
    for (const Sheet::Row& row : rows)
        for (const int column : {columns.debit, columns.credit})
            amounts_.note(row[column]);
    findSignOfCredits(rows);
}

// Packages write all credits with a minus, or none but those that are debits.
void Balances::findSignOfCredits(const std::vector<Sheet::Row>& rows) {
    Money credits;
    int positive = 0, negative = 0;
    ImportRow account;
    for (const Sheet::Row& row : rows) {
        const Money credit =
            amountIn(row[isMarkedCredit(row) ? columns_.debit : columns_.credit], account);
        credits += credit;
        positive += credit > Money();
        negative += credit < Money();
    }
    haveCreditsTheirSign_ = columns_.mark >= 0 ? credits < Money() : negative > 0 && positive == 0;
    if (columns_.mark >= 0 || columns_.debit < 0 || positive == 0 || negative == 0) return;

    const auto addsUp = [&](bool withTheirSign) {
        haveCreditsTheirSign_ = withTheirSign;
        Money sum;
        for (const Sheet::Row& row : rows)
            sum += read(row, account);
        return sum.isZero();
    };
    const bool addsUpWithSign = addsUp(true), addsUpWithout = addsUp(false);
    areDebitsAmongThemSure_ = addsUpWithSign || addsUpWithout;
    haveCreditsTheirSign_ = addsUpWithSign == addsUpWithout ? negative > positive : addsUpWithSign;
}

Money Balances::amountIn(const Cell& cell, ImportRow& account) const {
    const std::optional<Money> amount = amounts_.read(cell);
    if (!amount && account.unread.isEmpty()) account.unread = shortText(cell.shown());
    return amount.value_or(Money());
}

bool Balances::isMarkedCredit(const Sheet::Row& row) const {
    return columns_.mark >= 0 && core::markedSide(row[columns_.mark].text()) == AmountSide::Credit;
}

Money Balances::read(const Sheet::Row& row, ImportRow& account) const {
    const Money debit = amountIn(row[columns_.debit], account);
    // The usual side of an account says nothing of a balance that has its sign.
    if (isMarkedCredit(row) && !haveCreditsTheirSign_) return std::min(debit, -debit);
    if (columns_.credit < 0 || (columns_.isDebitEnough && !debit.isZero())) return debit;
    const Money credit = amountIn(row[columns_.credit], account);
    const Money balance = haveCreditsTheirSign_ ? credit : -credit;
    account.isDoubtfulDebit = !areDebitsAmongThemSure_ && balance > Money();
    return debit + balance;
}

ImportRow Balances::with(const Sheet::Row& row, ImportRow account) const {
    account.BB = read(row, account);
    return account;
}

}  // namespace exchange
