// A report laid out on US Letter paper, once. Preview, printer and PDF paint these same pages.
//
//     const Pages pages(layout, rows);
//     for (int page = 0; page < pages.count(); ++page) pages.paint(painter, page, paper);
#pragma once

#include <QPageLayout>
#include <QRectF>
#include <memory>

#include "report_writer/report.h"

class QPainter;

namespace report_writer {

struct Paging;

// Copies are cheap and share the pages.
class Pages {
   public:
    // `wholeUnits`: amounts of the kind RoundAmount are rounded. The rows are not needed afterwards.
    Pages(const Layout& layout, const tables::RowList& rows, bool wholeUnits = false);

    // The same report, laid out anew where the paper lies otherwise.
    Pages laidOut(QPageLayout::Orientation orientation) const;

    int count() const;  // at least one
    // Size and orientation of all of them, without margins: those are part of what is painted.
    QPageLayout paper() const;

    // Paints a page, counted from 0, as large as fits into `sheet`, which is the whole paper in the
    // painter's units. The paper itself is not painted.
    void paint(QPainter& painter, int page, const QRectF& sheet) const;

    const Report& report() const;
    const Paging& paging() const { return *paging_; }

   private:
    explicit Pages(Report report);

    std::shared_ptr<const Paging> paging_;
};

}  // namespace report_writer
