#include "report_writer/pages.h"

#include <QPainter>
#include <algorithm>

#include "report_writer/paging.h"

namespace report_writer {

namespace {

// Paints one page; its unit is the twip.
class Printer {
   public:
    Printer(QPainter& painter, const Paging& paging)
        : painter_(painter), paging_(paging), measures_(paging.measures), frame_(paging.frame) {}

    void paint(int page) {
        paintHead();
        Twips top = frame_.bodyTop;
        for (const Placed& placed : paging_.pages[page]) {
            paintLine(placed, top + placed.before);
            top += placed.before + placed.height;
        }
        paintFoot(page);
    }

   private:
    void paintHead() {
        Twips top = measures_.topMargin;
        for (const Caption& caption : frame_.head) {
            write(caption, top);
            top += caption.height() + Frame::HeadingGap;
        }
        const Twips belowShared = frame_.columnHeadsTop + frame_.sharedHeadsHeight;
        for (const Caption& caption : frame_.sharedHeads) {
            write(caption, belowShared - Frame::RuleGap - caption.height());
            rule(caption.room, belowShared, Hairline, Gray);
        }
        for (const Caption& caption : frame_.columnHeads)
            write(caption, frame_.bodyTop - Frame::RuleGap - caption.height());
        rule(measures_.body(), frame_.bodyTop, Strong);
    }

    void paintFoot(int page) {
        rule(measures_.body(), frame_.footTop - Frame::RuleGap, Hairline, LightRule);
        Caption number = frame_.pageNumber;
        number.rows = QStringList{paging_.numberOf(page)};
        write(frame_.date, frame_.footTop);
        write(frame_.foot, frame_.footTop);
        write(number, frame_.footTop);
    }

    void paintLine(const Placed& placed, Twips top) {
        const PrintedLine& line = *placed.line;
        const Extent body = measures_.body();
        const Twips bottom = top + placed.height;
        if (line.shaded)
            painter_.fillRect(body.left, top, body.width(), placed.height, QColor(Shade));
        if (line.style == Style::WriteIn) rule(body, bottom - Hairline / 2, Hairline, LightRule);

        const Type type = measures_.typeOf(line.style);
        const Twips textTop = top + (placed.height - placed.rows * type.leading()) / 2;
        for (const PrintedCell& cell : line.cells) {
            const QStringList rows = paging_.rowsOf(placed, cell);
            Extent room = measures_.roomOf(line, cell);
            if (cell.figure() && !rows.isEmpty()) {
                if (isTotal(line.style)) ruleTotal(line.style, cell.column, top, bottom);
                room.right = measures_.endOfFigure(line, cell, rows[0]);
            }
            write(rows, type, room, cell.align, textTop);
        }
    }

    void ruleTotal(Style style, int column, Twips top, Twips bottom) {
        const Extent room = measures_.ruleOf(column);
        rule(room, top, style == Style::Subtotal ? Hairline : Thin);
        if (style != Style::GrandTotal) return;
        rule(room, bottom, Thin);
        rule(room, bottom + 3 * Thin, Thin);
    }

    // A pen, unlike a filled box, leaves a line on the coarsest screen.
    void rule(Extent extent, Twips y, Twips thickness, QRgb color = Black) {
        painter_.setPen(QPen(QColor(color), thickness, Qt::SolidLine, Qt::FlatCap));
        painter_.drawLine(extent.left, y, extent.right, y);
        color_.reset();
    }

    void write(const Caption& caption, Twips top) {
        write(caption.rows, caption.type, caption.room, caption.align, top);
    }

    void write(const QStringList& rows, const Type& type, Extent room, Align align, Twips top) {
        use(type);
        Twips baseline = top + type.size * 19 / 20;  // capitals and digits stand in the middle
        for (const QString& row : rows) {
            const Twips spare = align == Align::Left ? 0 : room.width() - type.widthOf(row);
            painter_.drawText(room.left + (align == Align::Center ? spare / 2 : spare), baseline,
                              row);
            baseline += type.leading();
        }
    }

    void use(const Type& type) {
        if (std::exchange(type_, type) != type) painter_.setFont(type.font());
        if (std::exchange(color_, type.color) != type.color) painter_.setPen(QColor(type.color));
    }

    QPainter& painter_;
    const Paging& paging_;
    const Measures& measures_;
    const Frame& frame_;
    std::optional<Type> type_;
    std::optional<QRgb> color_;
};

}  // namespace

Pages::Pages(const Layout& layout, const tables::RowList& rows, bool wholeUnits)
    : Pages(makeReport(layout, rows, wholeUnits)) {}

Pages::Pages(Report report) : paging_(std::make_shared<const Paging>(std::move(report))) {}

Pages Pages::laidOut(QPageLayout::Orientation orientation) const {
    if (orientation == paper().orientation()) return *this;
    Report turned = report();
    turned.landscape = !turned.landscape;
    return Pages(std::move(turned));
}

int Pages::count() const { return int(paging_->pages.size()); }

QPageLayout Pages::paper() const {
    return {QPageSize(QPageSize::Letter),
            report().landscape ? QPageLayout::Landscape : QPageLayout::Portrait, QMarginsF()};
}

void Pages::paint(QPainter& painter, int page, const QRectF& sheet) const {
    const Measures& measures = paging_->measures;
    const double scale =
        std::min(sheet.width() / measures.paperWidth, sheet.height() / measures.paperHeight);
    painter.save();
    painter.translate(sheet.center().x() - measures.paperWidth * scale / 2, sheet.top());
    painter.scale(scale, scale);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing);
    painter.setLayoutDirection(Qt::LeftToRight);
    Printer(painter, *paging_).paint(page);
    painter.restore();
}

const Report& Pages::report() const { return paging_->report; }

}  // namespace report_writer
