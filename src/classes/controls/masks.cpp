#include "classes/controls/masks.h"

#include <QRegularExpression>

#include "core/amount_text.h"

namespace classes {

TextMask::TextMask(const QString& mask, bool capitals, QObject* parent)
    : QValidator(parent), mask_(mask), capitals_(capitals) {}

QValidator::State TextMask::validate(QString& text, int& cursor) const {
    if (mask_.text().isEmpty()) return Acceptable;  // its letters become capitals as they are typed
    if (capitals_) text = text.toUpper();

    QString shaped;
    qsizetype shapedCursor = -1;
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (i == cursor) shapedCursor = shaped.size();
        const QChar c = text[i];
        const QChar separator = mask_.separatorAt(shaped.size());
        // What stands behind the cursor has moved, its separators too. Before it, one may stand for another.
        if (mask_.isSeparator(c) && c != separator && (i >= cursor || !separator.isNull()))
            continue;
        if (!mask_.append(shaped, c) && c != ' ') return Invalid;
    }
    if (isEmpty(shaped)) shaped.clear();
    text = shaped;
    cursor = int(shapedCursor < 0 ? shaped.size() : std::min(shapedCursor, shaped.size()));
    return Acceptable;
}

QString TextMask::completed(const QString& text) const {
    return isEmpty(text) ? QString() : mask_.completed(text);
}

bool TextMask::isEmpty(const QString& text) const {
    return std::all_of(text.begin(), text.end(),
                       [&](QChar c) { return c == ' ' || mask_.isSeparator(c); });
}

NumberMask::NumberMask(const QString& mask, QObject* parent)
    : QValidator(parent),
      mask_(mask),
      digits_(int(mask.section('.', 0, 0).count('9'))),
      decimals_(int(mask.section('.', 1).size())),
      isGrouped_(mask.contains(',')) {}

namespace {

// Its whole digits and its decimals, where the comma may turn out to be its point.
QRegularExpressionMatch withDecimalComma(const QString& number) {
    static const QRegularExpression decimals(R"(^(-?\d*),(\d{0,2})[.,]?$)");
    return decimals.match(number);
}

}  // namespace

bool NumberMask::isMisparted(const QString& number) {
    return withoutSeparators(number).contains(',') && !withDecimalComma(number).hasMatch();
}

QString NumberMask::withoutSeparators(QString number) {
    static const QRegularExpression parted(R"(^-?[1-9]\d*(,\d{3})+(\.\d*)?$)");
    return parted.match(number).hasMatch() ? number.remove(',') : number;
}

QValidator::State NumberMask::validate(QString& text, int& cursor) const {
    const bool isNegative = !text.contains('+') && text.contains(QRegularExpression("[-(\u2212]"));
    static const QRegularExpression signs("[-+()$\u2212\\s]");
    QString plain = text, before = text.left(cursor);
    plain.remove(signs);
    before.remove(signs);
    static const QRegularExpression number(R"(^((?:\d|,(?!,))*)(?:\.(\d*))?$)");
    const QRegularExpressionMatch match = number.match(plain);
    const QRegularExpressionMatch parts = withDecimalComma(plain);
    const QString whole = (parts.hasMatch() ? parts : match).captured(1).remove(',');
    if (!match.hasMatch() || whole.size() + isNegative > digits_ ||
        match.captured(2).size() > decimals_)
        return Invalid;
    text = (isNegative ? "-" : "") + plain;
    cursor = int(before.size()) + isNegative;
    return Acceptable;
}

QString NumberMask::shown(const tables::Decimal& number) const {
    const tables::Decimal rounded = number.rounded(decimals_).value_or(number);
    return isGrouped_ ? core::numberText(rounded) : rounded.toString();
}

tables::Decimal NumberMask::number(const QString& text) const {
    QString plain = withoutSeparators(text);
    if (const auto parts = withDecimalComma(plain); parts.hasMatch())
        plain = parts.captured(1) + '.' + parts.captured(2);
    plain.remove(',');
    if (const qsizetype point = plain.indexOf('.'); point >= 0)
        plain.truncate(point + 1 + decimals_);
    return tables::Decimal::parse(plain).value_or(tables::Decimal(0, decimals_));
}

}  // namespace classes
