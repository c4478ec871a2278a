#include "report_writer/paging.h"

#include <QRegularExpression>
#include <algorithm>
#include <span>

#include "report_writer/progress.h"

namespace report_writer {

namespace {

Caption caption(const QString& text, Type type, Extent room, Align align) {
    return {text, type, room, align, type.wrapped(text, room.width())};
}

Twips tallestOf(const std::vector<Caption>& captions) {
    Twips tallest = 0;
    for (const Caption& caption : captions)
        tallest = std::max(tallest, caption.height() + 2 * Frame::RuleGap);
    return tallest;
}

// One that needs a second line is divided behind the report's name, rather than before its last word. A dash
// between the two is left out there.
Caption titleCaption(const QString& title, Extent room, Align align) {
    static const QRegularExpression endOfName("(:|(?= - )) +(- +)?");
    Caption whole = caption(title, {270, true}, room, align);
    const QRegularExpressionMatch end = endOfName.match(title);
    if (whole.rows.size() < 2 || !end.hasMatch()) return whole;
    const QStringList divided = whole.type.wrapped(
        title.left(end.capturedEnd(1)) + '\n' + title.mid(end.capturedEnd()), room.width());
    if (divided.size() == whole.rows.size()) whole.rows = divided;
    return whole;
}

std::vector<Caption> pageHead(const Report& report, const Measures& measures) {
    const Extent room = measures.padded(measures.body());
    const Align align = report.statement ? Align::Center : Align::Left;
    std::vector<Caption> head;
    if (!report.title.isEmpty()) head.push_back(titleCaption(report.title, room, align));
    for (qsizetype place = 0; place < report.headings.size(); ++place) {
        const Type type = report.statement ? Type{220}
                          : place == 0     ? Type{210}
                                           : Type{170, false, Gray};
        head.push_back(caption(report.headings[place], type, room, align));
    }
    return head;
}

void addColumnHeads(Frame& frame, const Report& report, const Measures& measures) {
    const Type type = ColumnHeadLook.type(measures.typeSize);
    for (const SharedHeading& shared : report.sharedHeadings())
        frame.sharedHeads.push_back(
            caption(shared.text, type, measures.roomOf(shared.column, shared.span), Align::Center));
    for (int place = 0; place < int(report.columns.size()); ++place) {
        const Column& column = report.columns[place];
        frame.columnHeads.push_back(caption(column.heading, type, measures.roomOf(place),
                                            hasFigures(column) ? Align::Right : Align::Left));
    }
}

void addPageFoot(Frame& frame, const Report& report, const Measures& measures) {
    constexpr Twips Corner = Inch * 5 / 4;
    constexpr Type Small{150, false, Gray};
    const auto [left, right] = measures.padded(measures.body());
    frame.date = caption(timeText(report.made), Small, {left, left + Corner}, Align::Left);
    frame.foot = caption(report.pageFoot, {report.statement ? 170 : 150, false, Gray},
                         {left + Corner, right - Corner}, Align::Center);
    frame.pageNumber = caption({}, Small, {right - Corner, right}, Align::Right);
}

Frame frameOf(const Report& report, const Measures& measures) {
    Frame frame{};
    frame.head = pageHead(report, measures);
    if (report.hasColumnHeads()) addColumnHeads(frame, report, measures);
    addPageFoot(frame, report, measures);

    frame.columnHeadsTop = measures.topMargin + (report.statement ? 240 : 140);
    for (const Caption& caption : frame.head)
        frame.columnHeadsTop += caption.height() + Frame::HeadingGap;
    frame.sharedHeadsHeight = tallestOf(frame.sharedHeads);
    frame.columnHeadsHeight = tallestOf(frame.columnHeads);
    frame.bodyTop = frame.columnHeadsTop + frame.sharedHeadsHeight + frame.columnHeadsHeight;
    frame.footTop = measures.paperHeight - measures.bottomMargin - frame.foot.height();
    frame.bodyBottom = frame.footTop - Frame::RuleGap - 160;
    return frame;
}

// The heading as it is repeated on the next page, without its figures: they count once.
PrintedLine continuation(const PrintedLine& heading, int columns) {
    PrintedLine line = heading;
    std::erase_if(line.cells, [](const PrintedCell& cell) { return cell.figure(); });
    if (line.cells.empty()) return line;
    PrintedCell& last = line.cells.back();
    last.value = last.text() + " (continued)";
    if (last.align == Align::Left) last.span = short(columns - last.column);
    return line;
}

// Fills the pages with pieces: whole lines, and the rows of very long ones.
class Filler {
   public:
    explicit Filler(Paging& paging)
        : paging_(paging),
          measures_(paging.measures),
          room_(paging.frame.bodyBottom - paging.frame.bodyTop) {}

    void fill() {
        paging_.pages.emplace_back();
        for (const PrintedLine& line : paging_.report.lines) {
            Progress::note();
            const Placed whole = placedWhole(line);
            if (whole.rows <= MostRowsTogether) {
                gather(whole, line.tied);
                continue;
            }
            for (int row = 0; row < whole.rows; ++row)
                gather({&line, row, 1, false, 0, heightOf(line, 1)},
                       row == 0 ? line.tied : row == 1 || row == whole.rows - 1);
        }
        placeGathered();
    }

   private:
    static constexpr int MostRowsTogether = 8;

    Twips heightOf(const PrintedLine& line, int rows) const {
        if (line.style == Style::Blank) return measures_.ems(1);
        const double air = line.style == Style::WriteIn ? 0.9
                           : line.style == Style::Note  ? 0.2
                           : isTotal(line.style)        ? 0.45
                           : paging_.report.statement   ? 0.3
                                                        : 0.25;
        return rows * measures_.typeOf(line.style).leading() + measures_.ems(air);
    }

    Placed placedWhole(const PrintedLine& line) const {
        qsizetype rows = 1;
        for (const PrintedCell& cell : line.cells)
            if (!cell.figure()) rows = std::max(rows, measures_.rowsOf(line, cell).size());
        return {&line, 0, int(rows), true, 0, heightOf(line, int(rows))};
    }

    // Of the room that two lines want between them, the greater counts.
    Twips gapBetween(const Placed* above, const Placed& below) const {
        if (!above) return measures_.ems(0.35);
        if (above->line == below.line) return 0;
        return measures_.ems(
            std::max(lookOf(above->line->style).after, lookOf(below.line->style).before));
    }

    Page& page() { return paging_.pages.back(); }
    const Placed* last() { return page().empty() ? nullptr : &page().back(); }

    Twips heightOf(std::span<const Placed> pieces, const Placed* above) const {
        Twips height = 0;
        for (const Placed& piece : pieces)
            height += gapBetween(std::exchange(above, &piece), piece) + piece.height;
        return height;
    }

    void gather(const Placed& piece, bool tied) {
        if (!tied) placeGathered();
        together_.push_back(piece);
    }

    void placeGathered() {
        if (together_.empty()) return;
        const Placed& first = together_.front();
        if (first.line->newPage && first.firstRow == 0) turnPage();
        if (heightOf(together_, nullptr) <= room_ / 2)
            place(together_);
        else
            placeLoosely(together_);
        together_.clear();
    }

    // Too much to keep on one page: only headings and the last lines keep their neighbours.
    void placeLoosely(std::span<const Placed> pieces) {
        constexpr std::size_t KeptAtEnd = 4;
        while (!pieces.empty()) {
            std::size_t count = 1;
            while (count < pieces.size() && isHeading(pieces[count - 1].line->style))
                ++count;
            if (pieces.size() - count < KeptAtEnd) count = pieces.size();
            place(pieces.first(count));
            pieces = pieces.subspan(count);
        }
    }

    void place(std::span<const Placed> pieces) {
        const bool isOnlyBlank = pieces.size() == 1 && pieces[0].line->style == Style::Blank;
        if (used_ + heightOf(pieces, last()) > room_) {
            if (isOnlyBlank) return;
            turnPage();
        }
        for (const Placed& piece : pieces) {
            if (used_ + heightOf({&piece, 1}, last()) > room_) turnPage();
            if (page().empty() && piece.line->style == Style::Blank) continue;
            if (page().empty()) repeatHeadings(piece.line->under);
            put(piece);
        }
    }

    void turnPage() {
        if (page().empty()) return;
        paging_.pages.emplace_back();
        used_ = 0;
    }

    void repeatHeadings(int innermost) {
        if (innermost < 0) return;
        const PrintedLine& heading = paging_.report.lines[innermost];
        repeatHeadings(heading.under);
        const PrintedLine& line = paging_.continued[innermost] =
            continuation(heading, int(paging_.report.columns.size()));
        const Placed piece = placedWhole(line);
        if (!line.cells.empty() && used_ + piece.height < room_ / 3) put(piece);
    }

    void put(Placed piece) {
        if (last() && last()->line == piece.line) {
            const Twips row = measures_.typeOf(piece.line->style).leading();
            page().back().rows += 1;
            page().back().height += row;
            used_ += row;
            return;
        }
        piece.before = gapBetween(last(), piece);
        used_ += piece.before + piece.height;
        page().push_back(piece);
    }

    Paging& paging_;
    const Measures& measures_;
    const Twips room_;
    Twips used_ = 0;
    std::vector<Placed> together_;
};

// Those that it has however short it is.
std::size_t ownPagesOf(const Report& report) {
    std::size_t pages = 1;
    for (std::size_t line = 1; line < report.lines.size(); ++line)
        pages += report.lines[line].newPage;
    return pages;
}

}  // namespace

// A statement that runs over takes the page number of the next one. So it is set up to two points smaller,
// if that keeps it on its own pages.
Paging::Paging(Report lines) : report(std::move(lines)) {
    constexpr Twips HalfPoint = 10, TwoPoints = 40;
    layOut(0);
    if (!report.statement) return;
    const std::size_t own = ownPagesOf(report);
    if (pages.size() <= own || pages.size() > 2 * own) return;
    for (Twips smallerBy = HalfPoint; smallerBy <= TwoPoints; smallerBy += HalfPoint) {
        layOut(smallerBy);
        if (pages.size() <= own) return;
    }
    layOut(0);
}

void Paging::layOut(Twips smallerBy) {
    measures = measuresOf(report, smallerBy);
    frame = frameOf(report, measures);
    pages.clear();
    continued.clear();
    Filler(*this).fill();
}

QString Paging::numberOf(int page) const {
    const QString number = QString("Page %1").arg(report.firstPage + page);
    return report.isBound() ? number : number + QString(" of %1").arg(pages.size());
}

QStringList Paging::rowsOf(const Placed& placed, const PrintedCell& cell) const {
    const QStringList rows = measures.rowsOf(*placed.line, cell);
    return placed.isWhole ? rows : rows.mid(placed.firstRow, placed.rows);
}

}  // namespace report_writer
