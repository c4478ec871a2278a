// A sheet for each part, and further ones with the same head when it has more rows than a sheet. Figures
// and dates are numbers; no cells are merged, so that the columns can be added up, sorted and filtered.
#include <algorithm>
#include <cmath>

#include "report_writer/format.h"
#include "report_writer/grid.h"
#include "report_writer/progress.h"
#include "report_writer/workbook.h"

namespace report_writer {

namespace {

constexpr Twips PlainSize = 200;
constexpr int WidestColumn = 70;
constexpr int LongestInCell = 1200;  // a row cannot be made high enough for more
static_assert(LongestInCell <= Workbook::LongestText);

int digitsFor(const PrintedLine& line, const PrintedCell& cell, const QString& row) {
    const Look look = lookOf(line.style);
    const double digits = emsOf(row, look.bold) * look.size / emsOf(u"0", false);
    return int(std::ceil(digits * 1.05)) + 2 + 2 * line.indentOf(cell);
}

Twips heightOf(qsizetype rows, const Type& type) { return Twips(rows) * type.size * 51 / 40; }

QString pictureOf(const PrintedCell& cell) {
    QString digits = "#,##0";
    if (const int decimals = cell.figure()->decimals()) digits += '.' + QString(decimals, '0');
    if (cell.percent) digits += '%';
    return digits + "_);\\(" + digits + "\\)";
}

// Spreadsheets count days wrongly before March 1900.
std::optional<double> numberOf(const PrintedCell& cell) {
    if (const auto* figure = cell.figure()) return figure->toDouble() / (cell.percent ? 100 : 1);
    const auto* date = std::get_if<QDate>(&cell.value);
    if (date && *date >= QDate(1900, 3, 1)) return double(QDate(1899, 12, 30).daysTo(*date));
    return std::nullopt;
}

class Sheets {
   public:
    Sheets(const Report& report, Workbook& book)
        : report_(report), book_(book), widths_(naturalWidths(report, digitsFor, WidestColumn, 0)) {
        for (int column = 0; column < int(widths_.size()); ++column)
            if (report.followsFigures(column)) widths_[column] += 2;
    }

    void write() {
        beginSheet();
        for (const PrintedLine& line : report_.lines) {
            Progress::note();
            if (line.style == Style::Heading && row_ > firstRow_) ++row_;
            writeLine(line);
        }
        ++row_;
        for (const QString& text : {report_.pageFoot, timeText(report_.made)})
            if (!text.isEmpty()) {
                makeRoom();
                writeCaption(text, lookOf(Style::Note).type(PlainSize));
            }
    }

   private:
    void beginSheet() {
        const QStringList texts = report_.headTexts();
        const std::vector<PrintedLine> heads = headLinesOf(report_);
        firstRow_ = int(texts.size() + 1 + heads.size());
        book_.addSheet({report_.name, widths_, heads.empty() ? 0 : firstRow_, report_.landscape});
        row_ = 0;
        for (const QString& text : texts)
            writeCaption(text, row_ == 0 ? Type{260, true} : Type{PlainSize});
        ++row_;
        for (const PrintedLine& line : heads)
            writeHeads(line, &line == &heads.back());
    }

    void makeRoom() {
        if (row_ >= Workbook::RowsOfSheet) beginSheet();
    }

    void writeCaption(const QString& text, const Type& type) {
        book_.putText(row_++, 0, {.type = type}, text.left(Workbook::LongestText));
        book_.needHeight(heightOf(1, type));
    }

    void writeHeads(const PrintedLine& line, bool isLast) {
        for (const Slot& slot : slotsOf(line, report_)) {
            CellFormat format = slot.cell ? formatOf(line, *slot.cell) : CellFormat();
            format.atBottom = true;
            if (slot.cell || isLast) format.below = CellFormat::Single;
            if (slot.cell)
                putText(*slot.cell, format, slot.cell->text().left(Workbook::LongestText));
            else
                book_.putEmpty(row_, slot.column, format);
        }
        ++row_;
    }

    // A text goes on in the rows below where it is too long for a cell; one that runs over several columns,
    // where it is too long for them, since a cell wraps its text only within itself.
    QStringList piecesOf(const PrintedLine& line, const PrintedCell& cell) const {
        const QString text = cell.text();
        if (cell.span > 1) {
            const int digits = widthOfSpan(widths_, cell.column, cell.span, 0);
            return wrapped(text, [&](QStringView piece) {
                return digitsFor(line, cell, piece.toString()) <= digits;
            });
        }
        if (text.size() <= LongestInCell) return {text};
        return wrapped(text, [](QStringView piece) { return piece.size() <= LongestInCell; });
    }

    void writeLine(const PrintedLine& line) {
        std::vector<QStringList> texts;
        qsizetype rows = 1;
        for (const PrintedCell& cell : line.cells)
            rows = std::max(
                rows,
                texts.emplace_back(numberOf(cell) ? QStringList() : piecesOf(line, cell)).size());
        for (qsizetype piece = 0; piece < rows; ++piece, ++row_) {
            makeRoom();
            for (std::size_t place = 0; place < texts.size(); ++place) {
                const PrintedCell& cell = line.cells[place];
                if (piece < texts[place].size())
                    putText(cell, formatOf(line, cell), texts[place][piece]);
                else if (piece == 0)
                    book_.putNumber(row_, cell.column, formatOf(line, cell), *numberOf(cell));
            }
        }
    }

    // A text runs on into the empty cells beside it.
    void putText(const PrintedCell& cell, const CellFormat& format, const QString& text) {
        const int last = cell.column + cell.span - 1;
        const int own = cell.align == Align::Right ? last : cell.column;
        book_.putText(row_, own, format, text);
        if (format.wraps) {
            const Twips width = (widths_[own] - 2) * Type{PlainSize}.widthOf(u"0");
            book_.needHeight(heightOf(format.type.wrapped(text, width).size(), format.type));
        }
        for (int column = cell.column + 1; cell.align == Align::Center && column <= last; ++column)
            book_.putEmpty(row_, column, format);
    }

    CellFormat formatOf(const PrintedLine& line, const PrintedCell& cell) const {
        constexpr CellFormat::Side Sides[] = {CellFormat::Left, CellFormat::CenteredAcross,
                                              CellFormat::Right};
        CellFormat format{.type = lookOf(line.style).type(PlainSize),
                          .side = Sides[int(cell.align)],
                          .indent = line.indentOf(cell)};
        if (cell.align == Align::Left && report_.followsFigures(cell.column)) ++format.indent;
        if (cell.figure()) {
            format.picture = pictureOf(cell);
            if (isTotal(line.style)) format.above = CellFormat::Single;
            if (line.style == Style::GrandTotal) format.below = CellFormat::Double;
        } else if (numberOf(cell)) {
            format.picture = "mm/dd/yyyy";
        } else {
            const QString text = cell.text();
            format.wraps = cell.span == 1 && (text.contains('\n') ||
                                              digitsFor(line, cell, text) > widths_[cell.column]);
            // As a text it stays one when it is edited; but older programs cannot show long ones so.
            if (text.size() <= 255) format.picture = "@";
        }
        return format;
    }

    const Report& report_;
    Workbook& book_;
    std::vector<int> widths_;
    int firstRow_ = 0;  // below the head
    int row_ = 0;
};

class XlsFormat : public Format {
   public:
    explicit XlsFormat(QIODevice& file) : file_(file) {}
    void add(const Pages& part) override { Sheets(part.report(), book_).write(); }
    void finish() override { book_.write(file_); }

   private:
    QIODevice& file_;
    Workbook book_;
};

}  // namespace

std::unique_ptr<Format> xlsFormat(QIODevice& file) { return std::make_unique<XlsFormat>(file); }

}  // namespace report_writer
