#include "exchange/readers/fixed_columns.h"

#include <QRegularExpression>
#include <algorithm>
#include <map>
#include <span>

#include "core/debit_credit.h"
#include "exchange/readers/unreadable.h"

namespace exchange {

namespace {

constexpr std::ptrdiff_t MostBeside = 8;  // the balances, on either side

// "31 December 2024" is one, but "Debit" and "Credit" may be a blank apart, too.
const QRegularExpression titles(R"(\S+(?:\s\S+)*)"), words(R"(\S+)");

bool namesASide(const QString& line) {
    for (const QRegularExpressionMatch& word : words.globalMatch(line))
        if (core::markedSide(word.capturedView()) != core::AmountSide::None) return true;
    return false;
}

// Tells the lines of accounts from titles and headings, which may begin with a date.
class AccountLines {
   public:
    AccountLines(const std::vector<Sheet::Row>& lines, Place number, Place name)
        : number_(number), behindName_(std::max(number.end(), name.end())) {
        haveDigits_ = std::ranges::any_of(
            lines, [&](const Sheet::Row& line) { return hasNumber(line[0].text()); });
    }
    bool has(const QString& line) const {
        return haveDigits_ ? hasNumber(line)
                           : !line.mid(number_.start, number_.length).trimmed().isEmpty() &&
                                 line.mid(behindName_).remove(year_).contains(digit_);
    }

   private:
    bool hasNumber(const QString& line) const {
        static const QRegularExpression date(R"(\A\s*\d+(/\d+/|:\d\d|\.\d+\.(19|20)\d\d\b))");
        return line.mid(number_.start, number_.length).contains(digit_) &&
               !line.mid(number_.start).contains(date);
    }

    const QRegularExpression digit_{"[0-9]"}, year_{R"(\b(19|20)\d\d\b)"};  // "Debit 2024"
    Place number_;
    int behindName_;
    bool haveDigits_;
};

// Of a title's word, which may stand beside its column: in front of it, since amounts are aligned at the right.
Place columnBelow(std::span<const Place> known, std::span<const Place> others, Place word) {
    const auto distance = [=](Place place) {
        if (place.start >= word.end()) return place.start - word.end();
        if (word.start >= place.end()) return 16 * (word.start - place.end());
        return std::max(place.start, word.start) - std::min(place.end(), word.end());
    };
    std::vector<Place> near(known.begin(), known.end());
    const auto behind = std::ranges::upper_bound(others, word.start, {}, &Place::end);
    const auto first = behind == others.begin() ? behind : behind - 1;
    near.insert(near.end(), first, first + std::min<std::ptrdiff_t>(3, others.end() - first));
    return *std::ranges::min_element(near, {}, distance);
}

}  // namespace

Sheet inColumns(const Sheet& lines, Place number, Place name, Place balance) {
    const std::vector<Sheet::Row> rows = lines.filledRows();
    const AccountLines accounts(rows, number, name);
    const auto hasTabs = [](const Sheet::Row& row) { return row[0].text().count(u'\t') > 1; };
    if (std::ranges::count_if(rows, hasTabs) * 2 > std::ssize(rows))
        throw Unreadable(
            "Its columns are separated by tabs, and do not stand at fixed places.  Save it with "
            "commas (CSV), or as an Excel 97-2003 workbook (XLS).");

    const Place known[] = {number, name, balance};
    std::vector<Place> others;
    // "1 234,50 €", "USD 500.00"
    static const QRegularExpression withBlanks(
        R"((?<![\d.,])\d{1,3}(?:\s\d{3})+(?!\d)|(?:\p{Sc}|\b[A-Z]{3})\s(?=\d)|(?<=\d)\s\p{Sc})",
        QRegularExpression::UseUnicodePropertiesOption);
    std::vector<bool> isFilled;  // by any of the accounts
    for (const Sheet::Row& row : rows) {
        const QString line = row[0].text();
        if (!accounts.has(line)) continue;
        isFilled.resize(std::max(isFilled.size(), std::size_t(line.size())));
        for (std::size_t at = 0; at < std::size_t(line.size()); ++at)
            if (!line[qsizetype(at)].isSpace()) isFilled[at] = true;
        for (const QRegularExpressionMatch& found : withBlanks.globalMatch(line))
            std::fill_n(isFilled.begin() + found.capturedStart(), found.capturedLength(), true);
    }
    for (int at = 0; at < std::ssize(isFilled); ++at) {
        const auto holds = [=](Place place) { return at >= place.start && at < place.end(); };
        if (!isFilled[std::size_t(at)] || std::ranges::any_of(known, holds)) continue;
        if (others.empty() || others.back().end() < at) others.push_back({at, 0});
        ++others.back().length;
    }

    // A full export has many more, which would only take time.
    const auto behind =
        std::ranges::find_if(others, [=](Place place) { return place.start >= balance.start; });
    others.erase(behind + std::min(others.end() - behind, MostBeside), others.end());
    others.erase(others.begin(), others.end() - std::min(std::ssize(others), 2 * MostBeside));

    std::vector<Sheet::Placed> cells;
    for (const Sheet::Row& row : rows) {
        const QString line = row[0].text();
        std::map<int, QString> texts;
        const auto take = [&](Place place) {
            texts[place.start + 1] = line.mid(place.start, place.length);
        };
        if (accounts.has(line)) {
            take(name), take(balance);
            for (const Place& place : others) {
                if (place.start >= line.size()) break;
                take(place);
            }
        } else {
            for (const QRegularExpressionMatch& found :
                 (namesASide(line) ? words : titles).globalMatch(line)) {
                const Place word = {int(found.capturedStart()), int(found.capturedLength())};
                const int column = columnBelow(known, others, word).start + 1;
                if (column != number.start + 1) texts[column] += found.captured() + u' ';
            }
        }
        texts[0] = line.mid(number.start, number.length);
        for (const auto& [column, text] : texts)
            if (!text.trimmed().isEmpty()) cells.push_back({row.place(), column, text});
    }
    return Sheet(std::move(cells));
}

QString restOfNumber(const QString& line, Place number, std::initializer_list<Place> others) {
    const auto isOfNumber = [](QChar c) {
        return c.isLetterOrNumber() || QStringView(u"-./").contains(c);
    };
    const auto isFree = [&](int at) {
        return std::ranges::none_of(
            others, [=](Place place) { return at >= place.start && at < place.end(); });
    };
    int end = number.end();
    if (line.size() <= end || line[number.start].isSpace() || line[end - 1].isSpace()) return {};
    while (end < line.size() && isFree(end) && isOfNumber(line[end]))
        ++end;
    return line.sliced(number.end(), end - number.end());
}

}  // namespace exchange
