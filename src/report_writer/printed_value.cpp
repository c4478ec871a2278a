#include "report_writer/printed_value.h"

#include <algorithm>

namespace report_writer {

using tables::Decimal;

namespace {

bool isOrdinary(QChar letter) {
    const char16_t code = letter.unicode();
    return (code >= 0x20 && code < 0x7F) || (code >= 0xA0 && code < 0x2028);
}

char32_t printable(char32_t code) {
    if (code == '\n' || code == '\r' || code == 0x2028 || code == 0x2029) return '\n';
    if (QChar::category(code) == QChar::Other_Control) return ' ';
    return QChar::isNonCharacter(code) ? char32_t(QChar::ReplacementCharacter) : code;
}

std::optional<PrintedCell> cellOf(const QString& text, Kind, bool) {
    const QString shown = report_writer::printable(text);
    return shown.isEmpty() ? std::nullopt : std::optional(PrintedCell{shown});
}

std::optional<PrintedCell> cellOf(const Decimal& number, Kind kind, bool wholeUnits) {
    if (kind == Kind::Text || kind == Kind::Date) return PrintedCell{number.toString()};
    if (kind == Kind::Number || kind == Kind::Percent)
        return PrintedCell{.value = number, .percent = kind == Kind::Percent};
    const int decimals = wholeUnits && kind == Kind::RoundAmount ? 0 : 2;
    return PrintedCell{number.rounded(decimals).value_or(number)};
}

std::optional<PrintedCell> cellOf(double number, Kind kind, bool wholeUnits) {
    const QString digits = QString::number(number, 'g', 15);
    const std::optional<Decimal> exact = Decimal::parse(QStringView(digits));
    return exact ? cellOf(*exact, kind, wholeUnits) : PrintedCell{digits};
}

std::optional<PrintedCell> cellOf(const QDate& date, Kind, bool) {
    return date.isValid() ? std::optional(PrintedCell{date}) : std::nullopt;
}

std::optional<PrintedCell> cellOf(const QDateTime& time, Kind kind, bool wholeUnits) {
    if (kind == Kind::Date || !time.isValid()) return cellOf(time.date(), kind, wholeUnits);
    return PrintedCell{timeText(time)};
}

std::optional<PrintedCell> cellOf(bool flag, Kind, bool) {
    return PrintedCell{QString(flag ? "Yes" : "No")};
}

std::optional<PrintedCell> cellOf(std::monostate, Kind, bool) { return std::nullopt; }

}  // namespace

QString printable(const QString& text) {
    QString shown = text;
    if (!std::ranges::all_of(text, isOrdinary)) {
        std::u32string codes;
        for (const char32_t code : shown.replace("\r\n", "\n").toUcs4())
            codes += printable(code);
        shown = QString::fromStdU32String(codes);
    }
    while (!shown.isEmpty() && std::as_const(shown).back().isSpace())
        shown.chop(1);
    return shown;
}

std::optional<PrintedCell> printedValue(const tables::Value& value, Kind kind, bool wholeUnits) {
    return std::visit([&](const auto& held) { return cellOf(held, kind, wholeUnits); }, value);
}

}  // namespace report_writer
