#include "exchange/readers/amounts.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace exchange {

namespace {

constexpr std::int64_t UnitsBeyondAnyField = 1'000'000'000'000'000;
constexpr int ShownDigits = 15;

bool isDigitAt(QStringView text, qsizetype at) {
    return at < text.size() && text[at] >= u'0' && text[at] <= u'9';
}

bool isSeparatorAt(QStringView text, qsizetype at) {
    return isDigitAt(text, at + 1) && text[at] == u',' && isDigitAt(text, at + 2) &&
           isDigitAt(text, at + 3) && !isDigitAt(text, at + 4);
}

}  // namespace

tables::Money amountIn(QStringView text) {
    bool isCredit = false;
    qsizetype at = 0;
    for (; at < text.size(); ++at) {
        if (text[at] == u'-' || text[at] == u'(')
            isCredit = true;
        else if (!text[at].isSpace() && text[at] != u'$' && text[at] != u'+')
            break;
    }

    std::int64_t units = 0;
    while (isDigitAt(text, at)) {
        units = std::min(units * 10 + text[at++].digitValue(), UnitsBeyondAnyField);
        if (isSeparatorAt(text, at)) ++at;
    }
    std::int64_t thousandths = 0;
    if (at < text.size() && text[at] == u'.')
        for (int worth = 100; isDigitAt(text, ++at); worth /= 10)
            thousandths += worth * text[at].digitValue();

    const QStringView mark = text.mid(at).trimmed();
    if (mark == u"-" || mark.compare(u"CR", Qt::CaseInsensitive) == 0) isCredit = true;
    const std::int64_t cents = units * 100 + (thousandths + 5) / 10;
    return tables::Money::fromCents(isCredit ? -cents : cents);
}

QString plainDigits(double number) {
    if (!std::isfinite(number)) return {};
    char written[32] = {};  // "5.37420000000000e+02"
    std::to_chars(written, written + sizeof written - 1, std::abs(number),
                  std::chars_format::scientific, ShownDigits - 1);
    QString digits = QLatin1Char(written[0]) + QLatin1String(written + 2, ShownDigits - 1);
    const int beforePoint = std::atoi(written + ShownDigits + 2) + 1;

    if (beforePoint <= 0) digits.prepend(QString(1 - beforePoint, u'0'));
    digits = digits.leftJustified(beforePoint, u'0');
    digits.insert(std::max(beforePoint, 1), u'.');
    while (digits.endsWith(u'0'))
        digits.chop(1);
    if (digits.endsWith(u'.')) digits.chop(1);
    return number < 0 ? u'-' + digits : digits;
}

}  // namespace exchange
