#include "report_writer/type.h"

#include <QFontMetricsF>
#include <QTextBoundaryFinder>
#include <array>
#include <cmath>

#include "tables/text.h"

namespace report_writer {

namespace {

constexpr Twips DesignSize = 2048;
using LetterWidths = std::array<float, 256>;

double measuredEms(const QString& text, bool bold) {
    return QFontMetricsF(Type{DesignSize, bold}.font()).horizontalAdvance(text) / DesignSize;
}

LetterWidths latinWidths(bool bold) {
    LetterWidths widths{};
    for (std::size_t code = ' '; code < widths.size(); ++code)
        if (QChar::isPrint(char32_t(code)))
            widths[code] = float(measuredEms(QChar(char16_t(code)), bold));
    return widths;
}

using tables::withoutTrailingBlanks;
using Fits = std::function<bool(QStringView)>;

// The last boundary up to which the text from `begin` fits; `begin` when there is none.
qsizetype lastThatFits(QTextBoundaryFinder& boundaries, QStringView text, qsizetype begin,
                       const Fits& fits) {
    boundaries.setPosition(begin);
    qsizetype end = begin;
    while (boundaries.toNextBoundary() >= 0 &&
           fits(withoutTrailingBlanks(text.sliced(begin, boundaries.position() - begin))))
        end = boundaries.position();
    return end;
}

void wrapParagraph(const QString& text, const Fits& fits, QStringList& rows) {
    if (text.isEmpty() || fits(text)) return rows.append(text);
    QTextBoundaryFinder words(QTextBoundaryFinder::Line, text),
        letters(QTextBoundaryFinder::Grapheme, text);
    for (qsizetype begin = 0; begin < text.size();) {
        qsizetype end = lastThatFits(words, text, begin, fits);
        if (end == begin) end = lastThatFits(letters, text, begin, fits);
        if (end == begin) end = letters.position();
        rows << withoutTrailingBlanks(QStringView(text).sliced(begin, end - begin)).toString();
        begin = end;
    }
}

}  // namespace

double emsOf(QStringView text, bool bold) {
    static const std::array<LetterWidths, 2> widths = {latinWidths(false), latinWidths(true)};
    const float* const known = widths[bold].data();
    double ems = 0;
    for (const QChar letter : text) {
        if (letter.row() != 0) return measuredEms(text.toString(), bold);
        ems += known[letter.cell()];
    }
    return ems;
}

QStringList wrapped(const QString& text, const Fits& fits) {
    QStringList rows;
    for (const QString& paragraph : text.split('\n'))
        wrapParagraph(paragraph, fits, rows);
    return rows;
}

Twips Type::widthOf(QStringView text) const { return Twips(std::lround(emsOf(text, bold) * size)); }

QStringList Type::wrapped(const QString& text, Twips width) const {
    if (!text.contains('\n') && widthOf(text) <= width) return {text};
    return report_writer::wrapped(text, [&](QStringView row) { return widthOf(row) <= width; });
}

QFont Type::font() const {
    QFont font(QStringList{"Arial", "Liberation Sans"});  // their letters are equally wide
    font.setStyleHint(QFont::SansSerif, QFont::PreferNoShaping);
    font.setPixelSize(size);
    font.setBold(bold);
    font.setKerning(false);  // it would draw "11" together, and the digits out of their columns
    font.setHintingPreference(QFont::PreferNoHinting);
    return font;
}

Type Look::type(Twips plainSize) const {
    constexpr Twips HalfPoint = 10;  // word processors know no finer sizes
    return {std::max(HalfPoint, Twips(size * plainSize) / HalfPoint * HalfPoint), bold, color};
}

Look lookOf(Style style) {
    switch (style) {
        case Style::Note:
            return {.size = 0.9, .color = Gray};
        case Style::Heading:
            return {.size = 1.12, .bold = true, .before = 0.9, .after = 0.15};
        case Style::Subheading:
            return {.bold = true, .before = 0.55};
        case Style::Subtotal:
            return {.before = 0.15, .after = 0.55};
        case Style::Total:
            return {.bold = true, .before = 0.15, .after = 0.7};
        case Style::GrandTotal:
            return {.bold = true, .before = 0.3, .after = 0.9};
        case Style::Warning:
            return {.bold = true, .color = Red, .before = 0.4, .after = 0.4};
        case Style::Plain:
        case Style::Blank:
        case Style::WriteIn:
            break;
    }
    return {};
}

}  // namespace report_writer
