// Plain text in UTF-8, its columns lined up for letters of equal width. It has no pages: each part has
// one head and one foot, and a form feed stands between parts.
#include <algorithm>

#include "report_writer/format.h"
#include "report_writer/grid.h"
#include "report_writer/progress.h"
#include "report_writer/type.h"

namespace report_writer {

namespace {

constexpr int WidestText = 60, IndentStep = 2;
constexpr int Gap = 2;  // between columns; a closing parenthesis hangs in it

class TextPart {
   public:
    TextPart(const Report& report, QIODevice& file)
        : report_(report), file_(file), fraction_(report.columns.size()) {
        for (const PrintedLine& line : report.lines)
            for (const PrintedCell& cell : line.cells)
                if (cell.figure())
                    fraction_[cell.column] =
                        std::max(fraction_[cell.column], partsOfFigure(cell.text()).second.size());
        widths_ = naturalWidths(
            report,
            [&](const PrintedLine& line, const PrintedCell& cell, const QString& row) {
                if (!cell.figure()) return int(line.indentOf(cell) * IndentStep + row.size());
                return int(partsOfFigure(row).first.size() + fraction_[cell.column]);
            },
            WidestText, Gap);
    }

    void write() {
        const QString rule(std::max(0, widthOfSpan(widths_, 0, int(widths_.size()), Gap)), '-');
        for (const QString& heading : report_.headTexts())
            put(heading);
        put({});
        for (const PrintedLine& line : headLinesOf(report_))
            writeCells(line, true);
        put(rule);
        for (const PrintedLine& line : report_.lines) {
            Progress::note();
            writeLine(line);
        }
        put(rule);
        if (!report_.pageFoot.isEmpty()) put(report_.pageFoot);
        put(timeText(report_.made));
    }

   private:
    void writeLine(const PrintedLine& line) {
        if (line.style == Style::Blank) return leaveRoom();
        if (isHeading(line.style) && &line != &report_.lines.front()) leaveRoom();
        if (isTotal(line.style)) writeRules(line, '-');
        writeCells(line, false);
        if (line.style == Style::GrandTotal) writeRules(line, '=');
        if (isTotal(line.style)) leaveRoom();
    }

    void writeCells(const PrintedLine& line, bool atBottom) {
        std::vector<QStringList> texts;
        qsizetype height = 1;
        for (const PrintedCell& cell : line.cells)
            height = std::max(height, texts.emplace_back(rowsOf(line, cell)).size());
        QStringList rows(height);
        for (std::size_t place = 0; place < texts.size(); ++place) {
            qsizetype row = atBottom ? height - texts[place].size() : 0;
            for (const QString& text : texts[place])
                appendAt(rows[row++], startOf(line, line.cells[place], text), text);
        }
        for (const QString& row : rows)
            put(row);
    }

    void writeRules(const PrintedLine& line, QChar stroke) {
        QString row;
        for (const PrintedCell& cell : line.cells)
            if (cell.figure()) appendAt(row, leftOf(cell), QString(widthOf(cell), stroke));
        if (!row.isEmpty()) put(row);
    }

    static void appendAt(QString& row, qsizetype start, const QString& text) {
        if (!text.isEmpty()) row = row.leftJustified(start) + text;
    }

    int leftOf(const PrintedCell& cell) const {
        return widthOfSpan(widths_, 0, cell.column, Gap) + Gap;
    }
    int widthOf(const PrintedCell& cell) const {
        return widthOfSpan(widths_, cell.column, cell.span, Gap);
    }

    QStringList rowsOf(const PrintedLine& line, const PrintedCell& cell) const {
        if (cell.figure()) return {cell.text()};
        const int room = widthOf(cell) - line.indentOf(cell) * IndentStep;
        return wrapped(cell.text(), [&](QStringView row) { return row.size() <= room; });
    }

    qsizetype startOf(const PrintedLine& line, const PrintedCell& cell, const QString& text) const {
        const int left = leftOf(cell), right = left + widthOf(cell);
        if (cell.figure()) return right - fraction_[cell.column] - partsOfFigure(text).first.size();
        if (cell.align == Align::Right) return right - text.size();
        if (cell.align == Align::Center) return (left + right - text.size()) / 2;
        return left + line.indentOf(cell) * IndentStep;
    }

    void leaveRoom() {
        if (!lastWasEmpty_) put({});
    }

    void put(const QString& row) {
        file_.write(row.toUtf8() + '\n');
        lastWasEmpty_ = row.isEmpty();
    }

    const Report& report_;
    QIODevice& file_;
    std::vector<qsizetype> fraction_;  // in each column, from the decimal point to the figures' end
    std::vector<int> widths_;
    bool lastWasEmpty_ = false;
};

class TextFormat : public Format {
   public:
    explicit TextFormat(QIODevice& file) : file_(file) {
        file_.setTextModeEnabled(true);  // lines end as they do on this system
    }

    void add(const Pages& part) override {
        if (std::exchange(isBegun_, true)) file_.write("\f\n");
        TextPart(part.report(), file_).write();
    }

    void finish() override {}

   private:
    QIODevice& file_;
    bool isBegun_ = false;
};

}  // namespace

std::unique_ptr<Format> textFormat(QIODevice& file) { return std::make_unique<TextFormat>(file); }

}  // namespace report_writer
