#include "exchange/readers/fixed_columns.h"

#include <QRegularExpression>
#include <algorithm>

#include "exchange/readers/unreadable.h"

namespace exchange {

namespace {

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
                                 line.mid(behindName_).contains(digit_);
    }

   private:
    bool hasNumber(const QString& line) const {
        static const QRegularExpression date(R"(\A\s*\d+(/\d+/|:\d\d|\.\d+\.(19|20)\d\d\b))");
        return line.mid(number_.start, number_.length).contains(digit_) &&
               !line.mid(number_.start).contains(date);
    }

    const QRegularExpression digit_{"[0-9]"};
    Place number_;
    int behindName_;
    bool haveDigits_;
};

// Of a title's word, which may stand beside its column: in front of it, since amounts are aligned at the right.
std::size_t columnBelow(const std::vector<Place>& places, Place word) {
    const auto distance = [=](Place place) {
        if (place.start >= word.end()) return place.start - word.end();
        if (word.start >= place.end()) return 1000 + word.start - place.end();
        return std::max(place.start, word.start) - std::min(place.end(), word.end());
    };
    return std::size_t(std::ranges::min_element(places, {}, distance) - places.begin());
}

}  // namespace

Sheet inColumns(const Sheet& lines, Place number, Place name, Place balance) {
    static const QRegularExpression words(R"(\S+)");
    const std::vector<Sheet::Row> rows = lines.filledRows();
    const AccountLines accounts(rows, number, name);
    const auto hasTabs = [](const Sheet::Row& row) { return row[0].text().count(u'\t') > 1; };
    if (std::ranges::count_if(rows, hasTabs) * 2 > std::ssize(rows))
        throw Unreadable(
            "Its columns are separated by tabs, and do not stand at fixed places.  Save it with "
            "commas (CSV), or as an Excel 97-2003 workbook (XLS).");

    std::vector<Place> places = {number, name, balance};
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
        const auto isIn = [=](Place known) { return at >= known.start && at < known.end(); };
        if (!isFilled[std::size_t(at)] || isIn(number) || isIn(name) || isIn(balance)) continue;
        if (places.size() == 3 || places.back().end() < at) places.push_back({at, 0});
        ++places.back().length;
    }

    std::vector<Sheet::Placed> cells;
    for (const Sheet::Row& row : rows) {
        const QString line = row[0].text();
        std::vector<QString> texts(places.size());
        if (accounts.has(line))
            std::ranges::transform(places, texts.begin(), [&](Place place) {
                return line.mid(place.start, place.length);
            });
        else
            for (const QRegularExpressionMatch& found : words.globalMatch(line))
                texts[columnBelow(places,
                                  {int(found.capturedStart()), int(found.capturedLength())})] +=
                    found.captured() + u' ';
        texts[0] = line.mid(number.start, number.length);
        for (std::size_t i = 0; i < places.size(); ++i)
            if (!texts[i].trimmed().isEmpty())
                cells.push_back({row.place(), i == 0 ? 0 : places[i].start + 1, texts[i]});
    }
    return Sheet(std::move(cells));
}

}  // namespace exchange
