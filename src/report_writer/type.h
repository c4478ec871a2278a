// The type in which reports are set, and how much room a text takes in it. Widths are those of the
// letters' design, so they are the same on every screen, printer and file.
#pragma once

#include <QFont>
#include <QRgb>
#include <QStringList>
#include <functional>

#include "report_writer/layout.h"

namespace report_writer {

using Twips = int;  // 1/20 point
constexpr Twips Inch = 1440;
constexpr Twips Hairline = 8, Thin = 10, Strong = 16;  // rules

constexpr QRgb Black = 0x000000, Gray = 0x555555, Red = 0xA31515;
constexpr QRgb LightRule = 0xB4B4B4, Shade = 0xF1F1F1;

struct Type {
    Twips size;
    bool bold = false;
    QRgb color = Black;

    Twips leading() const { return size * 6 / 5; }  // from one row of a text to the next
    Twips widthOf(QStringView text) const;
    QStringList wrapped(const QString& text, Twips width) const;
    QFont font() const;  // for a painter whose unit is the twip
    friend auto operator<=>(const Type&, const Type&) = default;
};

// How a style looks; measures are multiples of the size of the report's plain type.
struct Look {
    double size = 1;
    bool bold = false;
    QRgb color = Black;
    double before = 0, after = 0;

    Type type(Twips plainSize) const;
};
Look lookOf(Style style);
constexpr Look ColumnHeadLook{.size = 0.95, .bold = true};

// In multiples of the type's size.
double emsOf(QStringView text, bool bold);

// The rows of a text, broken at its line feeds, where needed between words, and inside a word only when
// that alone is too long.
QStringList wrapped(const QString& text, const std::function<bool(QStringView row)>& fits);

}  // namespace report_writer
