// The pages of a report below each other, to be scrolled and zoomed. It paints those in sight and no
// others, so the length of a report costs nothing.
#pragma once

#include <QAbstractScrollArea>

#include "report_writer/pages.h"

namespace printing {

class PageView : public QAbstractScrollArea {
    Q_OBJECT

   public:
    explicit PageView(const report_writer::Pages& pages);

    int page() const { return page_; }  // the one that is being read, counted from 0
    void showPage(int page);

    // Per cent of the paper's size, or one of these, which follow the window's.
    static constexpr int Automatic = -1, PageWidth = -2, WholePage = -3;
    static constexpr int Steps[] = {25, 50, 75, 100, 125, 150, 200, 300, 400};
    int zoom() const { return zoom_; }
    void setZoom(int zoom);
    void zoomIn();
    void zoomOut();

   signals:
    void changed();  // page or zoom

   protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;

   private:
    QSizeF paperSize() const;  // at 100 per cent
    double percent() const;
    void layOut();
    int pitch() const;  // from the top of a page to that of the next
    QRect sheetOf(int page) const;

    const report_writer::Pages pages_;
    int zoom_ = Automatic;
    int page_ = 0;
    QSize sheet_;
    QPoint draggedFrom_;
    int wheel_ = 0;  // turned with Ctrl, less than a step
};

}  // namespace printing
