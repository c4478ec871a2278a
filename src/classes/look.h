// How the whole program looks: its style, font, colours and distances.
#pragma once

#include <QApplication>
#include <QColor>
#include <QWidget>

namespace classes::look {

void dress(QApplication& application);

// A font of this many points everywhere; windows that grow have larger ones.
constexpr int FontSize = 9;

// Between controls beside each other, below each other, and between a field and the button that serves
// it.
constexpr int Gap = 8;
constexpr int LineGap = 6;
constexpr int SmallGap = 4;

// Of everything that stands in a line with other fields.
inline int fieldHeight(const QWidget& field) { return field.fontMetrics().height() + 10; }

inline QFont bold(QFont font) {
    font.setBold(true);
    return font;
}

const QColor Blue(0x1f, 0x5f, 0xa8);  // what is active: a page's tab, a link, a chosen row
const QColor Red(0xb8, 0x2a, 0x2a);   // what is wrong

}  // namespace classes::look
