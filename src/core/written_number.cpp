#include "core/written_number.h"

#include <QLocale>
#include <QRegularExpression>
#include <QSet>
#include <algorithm>

namespace core {

namespace {

constexpr qsizetype LongestNumber = 60;

bool isDigit(QChar c) { return c >= u'0' && c <= u'9'; }
bool isPointOrComma(QChar c) { return c == u'.' || c == u','; }

// Behind a number, one letter means something else: thousands, or half of an exponent.
bool isCurrency(const QString& name, bool isInFront) {
    static const QSet<QString> known = [] {
        QSet<QString> names = {"EURO", "FR", "SFR", "TL"};
        for (const QLocale& locale : QLocale::matchingLocales(
                 QLocale::AnyLanguage, QLocale::AnyScript, QLocale::AnyTerritory))
            for (const auto form : {QLocale::CurrencySymbol, QLocale::CurrencyIsoCode})
                names += locale.currencySymbol(form).toUpper().remove(u'.');
        return names;
    }();
    const auto isSign = [](QChar c) { return c.category() == QChar::Symbol_Currency; };
    if (std::ranges::any_of(name, isSign)) return name.size() <= 4;
    return (isInFront || name.size() > 1) && known.contains(name.toUpper().remove(u'.'));
}

// From what stands around the number: 1 or -1, and 0 where that is not known. "500.-" is a credit to one
// and a round amount to another.
int signOf(const QString& front, const QString& behind) {
    static const QRegularExpression names(R"([\p{L}\p{Sc}][\p{L}\p{M}\p{Sc}./]*)");
    static const QSet<QString> debits = {"0", "+0", "0+", "=0", "=+0", "0DR", "DR0"};
    static const QSet<QString> credits = {"-0",  "0-",  "(0)",  "-(0)", "(-0)",  "=-0",
                                          "0CR", "CR0", "-0CR", "0-CR", "(0)CR", "=-(0)"};
    QString signs = front + u'0' + behind;
    for (qsizetype at = 0;;) {
        const QRegularExpressionMatch found = names.match(signs, at);
        if (!found.hasMatch()) break;
        QString name = found.captured();
        while (name.endsWith(u'.'))
            name.chop(1);
        const bool isMark = name.compare(u"DR", Qt::CaseInsensitive) == 0 ||
                            name.compare(u"CR", Qt::CaseInsensitive) == 0;
        if (!isMark && !isCurrency(name, found.capturedStart() < front.size())) return 0;
        const QString kept = isMark ? name.toUpper() : QString();
        signs.replace(found.capturedStart(), found.capturedLength(), kept);
        at = found.capturedStart() + kept.size();
    }
    signs.remove(u' ');
    return debits.contains(signs) ? 1 : credits.contains(signs) ? -1 : 0;
}

// Groups have three digits, or two before the last three, as in India. Where a point follows, commas may
// stand anywhere.
std::optional<tables::Decimal> readWithPoint(QString digits, int sign) {
    static const QRegularExpression form(R"(\A(?:\d*\.?\d*(?:[eE][-+]?\d+)?)"
                                         R"(|(?!0\D)\d{1,3}([, '])(?:\d{2,3}\1)*\d{3}(?:\.\d*)?)"
                                         R"(|\d+,(?:\d{2,},)*\d{2,}\.\d*)\z)");
    if (!form.match(digits).hasMatch()) return {};
    const auto number = tables::Decimal::parse(digits.remove(u',').remove(u' ').remove(u'\''));
    return number ? tables::Decimal(sign * number->units(), number->decimals()) : number;
}

}  // namespace

QString inPlainCharacters(QStringView text) {
    QString plain = text.toString();
    // A soft hyphen is the minus in what was copied from a PDF file.
    plain.removeIf(
        [](QChar c) { return c.category() == QChar::Other_Format && c != QChar::SoftHyphen; });
    plain = plain.trimmed();
    for (QChar& c : plain)
        if (c.category() == QChar::Separator_Space)  // no tab or line's end: these part two numbers
            c = u' ';
        else if (c.category() == QChar::Punctuation_Dash || c == QChar(0x2212) ||
                 c == QChar::SoftHyphen)
            c = u'-';
        else if (c == QChar(0x2019))
            c = u'\'';
    return plain.startsWith(u'\'') ? plain.sliced(1).trimmed() : plain;
}

WrittenNumber writtenNumber(QStringView text) {
    const QString written = inPlainCharacters(text.left(LongestNumber + 1));
    const auto first = std::ranges::find_if(written, isDigit);
    if (first == written.end() || written.size() > LongestNumber) return {};
    qsizetype begin = first - written.begin(), end = written.size();
    while (!isDigit(written[end - 1]))
        --end;
    // ".5" and "$.5", but not "Rs.5"
    if (begin > 0 && isPointOrComma(written[begin - 1]) &&
        (begin == 1 || !written[begin - 2].isLetter()))
        --begin;
    // "5.", but not "5.-"
    if (end < written.size() && isPointOrComma(written[end]) && written.mid(end + 1, 1) != u"-")
        ++end;

    const int sign = signOf(written.left(begin), written.mid(end));
    if (sign == 0) return {};
    const QString digits = written.sliced(begin, end - begin);
    QString exchanged = digits;
    for (QChar& c : exchanged)
        c = c == u'.' ? u',' : c == u',' ? u'.' : c;
    return {readWithPoint(digits, sign), readWithPoint(exchanged, sign),
            std::ranges::count_if(digits, std::not_fn(isDigit)) > 1};
}

}  // namespace core
