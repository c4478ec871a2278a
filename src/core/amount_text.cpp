#include "core/amount_text.h"

#include <QLocale>
#include <QRegularExpression>
#include <QSet>

namespace core {

namespace {

// Longer ones are no numbers, and take their time to be compared.
constexpr int LongestNumber = 64;

// "USD", "$", "kr." and all the others, in small letters.
const QSet<QString>& currencies() {
    static const QSet<QString> all = [] {
        QSet<QString> names;
        for (const QLocale& place : QLocale::matchingLocales(
                 QLocale::AnyLanguage, QLocale::AnyScript, QLocale::AnyTerritory))
            for (auto kind : {QLocale::CurrencySymbol, QLocale::CurrencyIsoCode})
                names << place.currencySymbol(kind).toLower();
        return names;
    }();
    return all;
}

// Does what stands before or behind the digits make them negative? Nothing when it belongs to no number.
std::optional<bool> isNegative(const QString& around, bool isBehind) {
    static const QRegularExpression word(R"(\p{L}[\p{L}./]*\p{Sc}?|\p{Sc})");
    bool isCredit = false;
    for (const QRegularExpressionMatch& each : word.globalMatch(around)) {
        const QString name = each.captured();
        if (isBehind && (name == "cr" || name == "dr"))
            isCredit = name == "cr";
        else if (name[0].isLetter() &&
                 (!currencies().contains(name) || (isBehind && name.size() == 1)))
            return {};  // "5K" is not 5
    }
    return isCredit || around.contains('-') || around.contains('(');
}

// Blanks, minus signs and apostrophes have several shapes.
QString withPlainSigns(QString text) {
    for (QChar& c : text) {
        if (c.category() == QChar::Separator_Space) c = ' ';
        if (c == QChar(0x2212) || c == QChar(0x2013)) c = '-';
        if (c == '\'' || c == QChar(0x2019)) c = ' ';
    }
    return text;
}

// With a point before the decimals and nothing between the thousands; empty when that is not clear.
QString plainNumber(QString digits) {
    static const QRegularExpression plain(R"(^\d*\.?\d*(e[-+]?\d+)?$)");
    static const QRegularExpression commas(R"(^[1-9]\d{0,2}(,\d{2,3})*,\d{3}(\.\d*)?$)");
    static const QRegularExpression blanks(R"(^\d{1,3}( \d{3})+([.,]\d*)?$)");
    static const QRegularExpression points(R"(^\d{1,3}(\.\d{3})+(,\d*|\.\d{3})$)");
    static const QRegularExpression decimalComma(R"(^(0?,\d*|\d+,(?!\d{3}$)\d*)$)");
    const auto is = [&](const QRegularExpression& shape) { return shape.match(digits).hasMatch(); };
    if (is(plain)) return digits;
    if (is(commas)) return digits.remove(',');
    if (is(points)) return digits.remove('.').replace(',', '.');
    if (is(blanks) || is(decimalComma)) return digits.remove(' ').replace(',', '.');
    return {};
}

}  // namespace

QString numberText(const tables::Decimal& number) {
    QString text = number.toString();
    const qsizetype first = text.startsWith('-') ? 1 : 0;
    const qsizetype point = text.indexOf('.');
    for (qsizetype place = (point < 0 ? text.size() : point) - 3; place > first; place -= 3)
        text.insert(place, ',');
    return text;
}

std::optional<tables::Decimal> numberFrom(const QString& text) {
    const QString whole = withPlainSigns(text.trimmed()).toLower();
    static const QRegularExpression parts(
        R"(^(?<before>(?:[-+(= ]|\p{L}[\p{L}./]*+\p{Sc}?|\p{Sc})*+))"
        R"((?<digits>[.,]?\d(?:[\d., ]*\d)?[.,]?(?:e[-+]?\d+)?)?)"
        R"((?<behind>(?:[-) ]|\p{L}[\p{L}./]*+|\p{Sc})*+)$)");
    if (whole.size() > LongestNumber) return {};
    const QRegularExpressionMatch found = parts.match(whole);
    if (!found.hasMatch()) return {};

    const QString digits = found.captured("digits");
    const auto before = isNegative(found.captured("before"), false);
    const auto behind = isNegative(found.captured("behind"), true);
    if (!before || !behind) return {};
    // An accountant's 0.00 is a dash.
    if (digits.isEmpty())
        return whole.contains('-') ? std::optional(tables::Decimal()) : std::nullopt;
    const auto number = tables::Decimal::parse(plainNumber(digits));
    if (!number || !(*before || *behind)) return number;
    return tables::Decimal(-number->units(), number->decimals());
}

}  // namespace core
