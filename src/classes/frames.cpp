#include "classes/frames.h"

#include <QPainter>
#include <QStyleOption>
#include <cmath>

#include "classes/look.h"

namespace classes::look {

namespace {

constexpr int CaptionIndent = 12, CloseBoxWidth = 34;

// The pixels of the display that lie wholly in `place`.
QRect pixelsOf(const QRect& place, const QPainter& painter) {
    const QRectF exact = painter.deviceTransform().mapRect(QRectF(place));
    return {QPoint(int(std::ceil(exact.left())), int(std::ceil(exact.top()))),
            QPoint(int(std::floor(exact.right())) - 1, int(std::floor(exact.bottom())) - 1)};
}

// Those that Qt takes when it fills `place`, which leave no gap to what is filled beside it.
QRect filledPixels(const QRect& place, const QPainter& painter) {
    const QRectF exact = painter.deviceTransform().mapRect(QRectF(place));
    return {QPoint(qRound(exact.left()), qRound(exact.top())),
            QPoint(qRound(exact.right()) - 1, qRound(exact.bottom()) - 1)};
}

void fillPixels(const QRect& pixels, const QBrush& colour, QPainter& painter) {
    painter.fillRect(painter.deviceTransform().inverted().mapRect(QRectF(pixels)), colour);
}

int thinLine(const QPainter& painter) { return std::max(1, int(painter.deviceTransform().m11())); }

void drawEdge(const QRect& place, int thickness, const QColor& colour, QPainter& painter) {
    const QRect all = pixelsOf(place, painter);
    const int right = all.width() - thickness, down = all.height() - thickness;
    for (const QRect& side : {all.adjusted(0, 0, 0, -down), all.adjusted(0, down, 0, 0),
                              all.adjusted(0, 0, -right, 0), all.adjusted(right, 0, 0, 0)})
        fillPixels(side, colour, painter);
}

QColor edgeColour(const QStyleOption& option) {
    return option.palette.color(QPalette::Mid).darker(115);
}

bool isWorking(const QStyleOption& screen) { return screen.state & QStyle::State_Enabled; }

QColor screenColour(const QStyleOption& screen) {
    return isWorking(screen) ? Blue : screen.palette.color(QPalette::Dark);
}

}  // namespace

void drawListEdge(const QStyleOption& list, QPainter& painter) {
    painter.fillRect(list.rect, list.palette.color(QPalette::Base));
    if (list.state & QStyle::State_HasFocus)
        drawEdge(list.rect, thinLine(painter) + 1, Blue, painter);
    else
        drawEdge(list.rect, thinLine(painter), edgeColour(list), painter);
}

void drawPageEdge(const QStyleOption& page, QPainter& painter) {
    drawEdge(page.rect, thinLine(painter), edgeColour(page), painter);
}

void drawLineBelow(const QRect& row, const QColor& colour, QPainter& painter) {
    const QRect pixels = filledPixels(row, painter);
    fillPixels(pixels.adjusted(0, pixels.height() - thinLine(painter), 0, 0), colour, painter);
}

void drawLineBehind(const QRect& column, const QColor& colour, QPainter& painter) {
    const QRect pixels = filledPixels(column, painter);
    fillPixels(pixels.adjusted(pixels.width() - thinLine(painter), 0, 0, 0), colour, painter);
}

void drawHeading(const QStyleOption& heading, bool isLast, QPainter& painter) {
    const QColor ground = heading.palette.color(QPalette::Button);
    QLinearGradient shade(heading.rect.topLeft(), heading.rect.bottomLeft());
    shade.setColorAt(0, ground.lighter(104));
    shade.setColorAt(1, ground.darker(102));
    fillPixels(filledPixels(heading.rect, painter), shade, painter);
    const QColor line = edgeColour(heading);
    if (!isLast) drawLineBehind(heading.rect, line, painter);
    drawLineBelow(heading.rect, line, painter);
}

void drawLineOfMenus(const QStyleOption& menu, QPainter& painter) {
    // Fusion's line reaches into both.
    const QRect place = menu.rect.adjusted(0, menu.rect.height() - 2, 0, 0);
    fillPixels(filledPixels(place, painter), menu.palette.color(QPalette::Window), painter);
    drawLineBelow(place, menu.palette.color(QPalette::Mid), painter);
}

bool drawPlainFrame(const QStyleOptionFrame& frame, QPainter& painter) {
    if (frame.frameShape == QFrame::HLine) {
        const QRect all = pixelsOf(frame.rect, painter);
        fillPixels({all.left(), all.center().y(), all.width(), thinLine(painter)},
                   edgeColour(frame), painter);
    } else if (frame.frameShape == QFrame::Box || frame.frameShape == QFrame::Panel) {
        drawEdge(frame.rect, thinLine(painter), frame.palette.color(QPalette::Dark), painter);
    } else {
        return false;
    }
    return true;
}

void drawScreenEdge(const QStyleOption& screen, QPainter& painter) {
    drawEdge(screen.rect, thinLine(painter), screenColour(screen), painter);
}

QRect closeBoxPlace(const QStyleOptionTitleBar& bar) {
    if (!(bar.titleBarFlags & Qt::WindowSystemMenuHint)) return {};
    return bar.rect.adjusted(bar.rect.width() - CloseBoxWidth, 0, 0, 0);
}

QRect captionPlace(const QStyleOptionTitleBar& bar) {
    return bar.rect.adjusted(CaptionIndent, 0, -CloseBoxWidth, 0);
}

void drawTitleBar(const QStyleOptionTitleBar& bar, QPainter& painter) {
    painter.save();
    fillPixels(pixelsOf(bar.rect, painter), screenColour(bar), painter);
    painter.setPen(QPen(Qt::white, 1.3));
    painter.drawText(captionPlace(bar), Qt::AlignLeft | Qt::AlignVCenter, bar.text);
    if (const QRect box = closeBoxPlace(bar); !box.isEmpty()) {
        if (isWorking(bar) && bar.activeSubControls & QStyle::SC_TitleBarCloseButton)
            fillPixels(pixelsOf(box, painter), Red, painter);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(QRectF(box).center());
        painter.drawLine(QLineF(-4.5, -4.5, 4.5, 4.5));
        painter.drawLine(QLineF(-4.5, 4.5, 4.5, -4.5));
    }
    painter.restore();
}

}  // namespace classes::look
