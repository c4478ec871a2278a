// The flat edges of lists, note boxes and screens, as the program's style draws them. Their lines lie on
// whole pixels of the display: at 125 or 150 per cent others fall between two, or below the contents.
#pragma once

class QPainter;
class QStyleOption;
class QStyleOptionFrame;
class QStyleOptionTitleBar;
class QRect;

namespace classes::look {

constexpr int ListEdge = 2;  // room for the edge of a list or note box that has the cursor

void drawListEdge(const QStyleOption& list, QPainter& painter);
// Of a set of pages, below their tabs.
void drawPageEdge(const QStyleOption& page, QPainter& painter);
// The lines between the cells of a list, each along the end of this place. All are equally thick.
void drawLineBelow(const QRect& row, const QColor& colour, QPainter& painter);
void drawLineBehind(const QRect& column, const QColor& colour, QPainter& painter);
// The ground of a column's heading, with a line below and, where another column follows, behind it.
void drawHeading(const QStyleOption& heading, bool isLast, QPainter& painter);
// The line below the menu bar, of which each menu draws its part.
void drawLineOfMenus(const QStyleOption& menu, QPainter& painter);
// A line between parts of a screen, or around a notice. False: it is a frame of another shape.
bool drawPlainFrame(const QStyleOptionFrame& frame, QPainter& painter);

// Blue for the screen that works, grey for those that wait below it.
void drawScreenEdge(const QStyleOption& screen, QPainter& painter);
void drawTitleBar(const QStyleOptionTitleBar& bar, QPainter& painter);
QRect captionPlace(const QStyleOptionTitleBar& bar);
QRect closeBoxPlace(const QStyleOptionTitleBar& bar);  // empty where there is none

}  // namespace classes::look
