#include "printing/page_view.h"

#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

namespace printing {

namespace {

constexpr int Gap = 16;  // around each page
constexpr int LargestAutomatic = 125;
const QColor GroundColour(0x8a, 0x94, 0x9f), ShadowColour(0, 0, 0, 50);

}  // namespace

PageView::PageView(const report_writer::Pages& pages) : pages_(pages) {
    setObjectName("pages");
    setFrameStyle(NoFrame);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);  // or a page's width would depend on it
    viewport()->setCursor(Qt::OpenHandCursor);
    for (QScrollBar* bar : {horizontalScrollBar(), verticalScrollBar()})
        bar->setSingleStep(32);
    layOut();
}

QSizeF PageView::paperSize() const {
    return pages_.paper().fullRect(QPageLayout::Inch).size() * logicalDpiX();
}

double PageView::percent() const {
    if (zoom_ > 0) return zoom_;
    const double wide = 100.0 * (viewport()->width() - 2 * Gap) / paperSize().width();
    const double high = 100.0 * (viewport()->height() - 2 * Gap) / paperSize().height();
    const double most = zoom_ == WholePage ? high : zoom_ == Automatic ? LargestAutomatic : wide;
    return std::max(10.0, std::min(wide, most));
}

int PageView::pitch() const { return sheet_.height() + Gap; }

QRect PageView::sheetOf(int page) const {
    const int left = std::max(Gap, (viewport()->width() - sheet_.width()) / 2);
    return {QPoint(left - horizontalScrollBar()->value(),
                   Gap + page * pitch() - verticalScrollBar()->value()),
            sheet_};
}

// What stood at the top stays there.
void PageView::layOut() {
    QScrollBar &across = *horizontalScrollBar(), &down = *verticalScrollBar();
    const double top = double(down.value()) / pitch();
    const double side = across.maximum() > 0 ? double(across.value()) / across.maximum() : 0.5;
    const int page = page_;

    sheet_ = (paperSize() * percent() / 100).toSize();
    const QSize room = viewport()->size();
    across.setRange(0, std::max(0, sheet_.width() + 2 * Gap - room.width()));
    down.setRange(0, std::max(0, pages_.count() * pitch() + Gap - room.height()));
    across.setPageStep(room.width());
    down.setPageStep(zoom_ == WholePage ? pitch() : room.height() - 2 * Gap);
    across.setValue(qRound(side * across.maximum()));
    down.setValue(qRound(top * pitch()));
    if (zoom_ == WholePage) showPage(page);
    viewport()->update();
}

void PageView::showPage(int page) {
    page = std::clamp(page, 0, pages_.count() - 1);
    verticalScrollBar()->setValue(page * pitch());
    page_ = page;  // the last ones may not get to the top
    emit changed();
}

void PageView::setZoom(int zoom) {
    zoom_ = zoom;
    layOut();
    emit changed();
}

void PageView::zoomIn() {
    const auto step = std::ranges::upper_bound(Steps, qRound(percent()));
    if (step != std::end(Steps)) setZoom(*step);
}

void PageView::zoomOut() {
    const auto step = std::ranges::lower_bound(Steps, qRound(percent()));
    if (step != std::begin(Steps)) setZoom(step[-1]);
}

void PageView::scrollContentsBy(int, int dy) {
    viewport()->update();
    if (dy == 0) return;
    const QScrollBar& down = *verticalScrollBar();
    const int reading = down.value() + std::min(viewport()->height(), pitch()) / 3;
    const bool isAtEnd = down.value() > 0 && down.value() == down.maximum();
    page_ = isAtEnd ? pages_.count() - 1 : reading / pitch();
    emit changed();
}

void PageView::paintEvent(QPaintEvent* event) {
    QPainter painter(viewport());
    painter.fillRect(event->rect(), GroundColour);
    for (int page = verticalScrollBar()->value() / pitch(); page < pages_.count(); ++page) {
        const QRect sheet = sheetOf(page);
        if (sheet.top() > event->rect().bottom()) break;
        painter.fillRect(sheet.translated(3, 3), ShadowColour);
        painter.fillRect(sheet, Qt::white);
        pages_.paint(painter, page, sheet);
    }
}

void PageView::resizeEvent(QResizeEvent*) { layOut(); }

void PageView::keyPressEvent(QKeyEvent* event) {
    const bool turnsPages = horizontalScrollBar()->maximum() == 0;
    const bool withControl = event->modifiers() & Qt::ControlModifier;
    switch (event->key()) {
        case Qt::Key_Home:
            return showPage(0);
        case Qt::Key_End:
            return showPage(pages_.count() - 1);
        case Qt::Key_Plus:
        case Qt::Key_Equal:
            return zoomIn();
        case Qt::Key_Minus:
            return zoomOut();
        case Qt::Key_Space:
            return verticalScrollBar()->triggerAction(QScrollBar::SliderPageStepAdd);
        case Qt::Key_Left:
            if (turnsPages) return showPage(page_ - 1);
            break;
        case Qt::Key_Right:
            if (turnsPages) return showPage(page_ + 1);
            break;
        case Qt::Key_PageUp:
            if (withControl) return showPage(page_ - 1);
            break;
        case Qt::Key_PageDown:
            if (withControl) return showPage(page_ + 1);
            break;
    }
    QAbstractScrollArea::keyPressEvent(event);
}

void PageView::wheelEvent(QWheelEvent* event) {
    if (!(event->modifiers() & Qt::ControlModifier)) return QAbstractScrollArea::wheelEvent(event);
    wheel_ += event->angleDelta().y();
    if (std::abs(wheel_) >= QWheelEvent::DefaultDeltasPerStep)
        std::exchange(wheel_, 0) > 0 ? zoomIn() : zoomOut();
}

void PageView::mousePressEvent(QMouseEvent* event) { draggedFrom_ = event->pos(); }

void PageView::mouseMoveEvent(QMouseEvent* event) {
    const QPoint by = std::exchange(draggedFrom_, event->pos()) - event->pos();
    horizontalScrollBar()->setValue(horizontalScrollBar()->value() + by.x());
    verticalScrollBar()->setValue(verticalScrollBar()->value() + by.y());
}

}  // namespace printing
