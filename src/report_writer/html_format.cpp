// One page for a browser, with a table for each part; a browser that prints it repeats the column heads.
#include "report_writer/format.h"
#include "report_writer/grid.h"
#include "report_writer/paging.h"
#include "report_writer/progress.h"

namespace report_writer {

namespace {

// A closing parenthesis is a third of an em wide, and hangs in the padding.
constexpr char Styles[] = R"(
@page { size: letter; margin: .6in; }
@page across { size: letter landscape; }
body { font: 10.5pt Arial, "Liberation Sans", sans-serif; font-kerning: none; margin: 2em; }
@media print { body { font-size: 9pt; margin: 0; } }
section { margin: 0 auto 4em; }
section.landscape { page: across; }
section + section, tr.new-page { break-before: page; }
tr.heading, tr.subheading { break-after: avoid; }
h1 { font-size: 1.5em; margin: 0 .33em .2em; }
header p { font-size: 1.1em; margin: .2em .45em; white-space: pre-wrap; }
.statement header, .statement footer { text-align: center; }
table { table-layout: fixed; border-collapse: collapse; margin-top: 1em; }
th, td { padding: .15em .5em; white-space: pre-wrap; overflow-wrap: anywhere; vertical-align: top; }
th { font-size: .94em; vertical-align: bottom; padding-bottom: .3em; }
thead { border-bottom: 1.5px solid; }
th div { border-bottom: 1px solid #555; padding-bottom: .3em; }
td.figure, td.negative { white-space: pre; }
td.negative { padding-right: .167em; }
td div { border-top: 1px solid; padding-top: .2em; }
.grand-total div { border-bottom: 3px double; padding-bottom: .2em; }
.subtotal td, .total td, .grand-total td { vertical-align: baseline; }
.shaded { background: #f1f1f1; }
.blank, .write-in { height: 1.6em; }
.write-in { border-bottom: 1px solid #b4b4b4; }
footer { border-top: 1px solid #b4b4b4; margin-top: 1em; padding: .4em .6em; font-size: .85em; color: #555; }
)";

QString stylesOfLines() {
    QString styles;
    for (int number = 0; number <= int(Style::WriteIn); ++number) {
        const Look look = lookOf(Style(number));
        styles += QString(
                      ".%1 td { font-size: %2em; font-weight: %3; color: #%4; "
                      "padding-top: %5em; padding-bottom: %6em; }\n")
                      .arg(nameOf(Style(number)))
                      .arg(look.size)
                      .arg(look.bold ? "bold" : "normal")
                      .arg(look.color, 6, 16, QChar('0'))
                      .arg(0.15 + look.before * 0.7)
                      .arg(0.15 + look.after * 0.7);
    }
    return styles;
}

QString htmlOf(const QString& text) { return text.toHtmlEscaped().replace('\n', "<br>"); }

// The proportions of our pages, in ems so that they hold on a screen as well.
QString sectionStart(const Paging& paging) {
    constexpr double UsualSize = 180;
    const Measures& measures = paging.measures;
    return QString("<section class=\"%1%2\" style=\"font-size: %3em; width: %4em\">\n")
        .arg(paging.report.landscape ? "landscape" : "portrait",
             paging.report.statement ? " statement" : "")
        .arg(measures.typeSize / UsualSize)
        .arg(double(measures.body().width()) / measures.typeSize);
}

QString columnWidths(const Measures& measures) {
    QString widths;
    for (std::size_t edge = 1; edge < measures.edges.size(); ++edge)
        widths += QString("<col width=\"%1%\">")
                      .arg(100.0 * (measures.edges[edge] - measures.edges[edge - 1]) /
                               measures.body().width(),
                           0, 'f', 2);
    return "<colgroup>" + widths + "</colgroup>\n";
}

QString indentOf(const PrintedLine& line, const PrintedCell& cell, const Measures& measures) {
    const Twips indent = measures.roomOf(line, cell).left - measures.edges[cell.column];
    if (indent == measures.padding()) return {};
    return QString(" style=\"padding-left: %1em\"")
        .arg(double(indent) / measures.typeSize, 0, 'f', 2);
}

QString placementOf(const Slot& slot) {
    constexpr const char* Sides[] = {"left", "center", "right"};
    QString attributes = slot.span > 1 ? QString(" colspan=\"%1\"").arg(slot.span) : QString();
    if (slot.cell) attributes += QString(" align=\"%1\"").arg(Sides[int(slot.cell->align)]);
    return attributes;
}

QString headRow(const PrintedLine& line, const Paging& paging) {
    QString row = "<tr>";
    for (const Slot& slot : slotsOf(line, paging.report)) {
        QString text = slot.cell ? htmlOf(slot.cell->text()) : QString();
        if (slot.cell && slot.cell->align == Align::Center) text = "<div>" + text + "</div>";
        row += "<th" + placementOf(slot) +
               (slot.cell ? indentOf(line, *slot.cell, paging.measures) : "") + '>' + text +
               "</th>";
    }
    return row + "</tr>\n";
}

// Behind "<td" and its placement.
QString figureOf(const PrintedLine& line, const PrintedCell& cell, const Measures& measures) {
    const QString digits = cell.text();
    QString text = digits;
    const double shortfall = double(measures.shortfallOf(line, cell, digits)) / measures.typeSize;
    if (shortfall > 0.2)
        text = QString("<span style=\"margin-right: %1em\">%2</span>")
                   .arg(shortfall, 0, 'f', 2)
                   .arg(text);
    if (isTotal(line.style)) text = "<div>" + text + "</div>";
    return (digits.endsWith(')') ? " class=\"negative\">" : " class=\"figure\">") + text;
}

QString bodyRow(const PrintedLine& line, const Paging& paging) {
    QString row =
        QString("<tr class=\"%1%2%3\">")
            .arg(nameOf(line.style), line.shaded ? " shaded" : "", line.newPage ? " new-page" : "");
    for (const Slot& slot : slotsOf(line, paging.report)) {
        row += "<td" + placementOf(slot);
        row += !slot.cell ? QString(">")
               : slot.cell->figure()
                   ? figureOf(line, *slot.cell, paging.measures)
                   : indentOf(line, *slot.cell, paging.measures) + '>' + htmlOf(slot.cell->text());
        row += "</td>";
    }
    return row + "</tr>\n";
}

class HtmlFormat : public Format {
   public:
    explicit HtmlFormat(QIODevice& file) : file_(file) {}

    void add(const Pages& part) override {
        const Report& report = part.report();
        if (!std::exchange(isBegun_, true))
            put("<!DOCTYPE html>\n<html lang=\"en\">\n<head>\n<meta charset=\"utf-8\">\n<title>" +
                report.title.toHtmlEscaped() + "</title>\n<style>" + Styles + stylesOfLines() +
                "</style>\n</head>\n<body>\n");
        put(sectionStart(part.paging()));
        put("<header>\n<h1>" + htmlOf(report.title) + "</h1>\n");
        for (const QString& heading : report.headings)
            put("<p>" + htmlOf(heading) + "</p>\n");
        put("</header>\n<table width=\"100%\">\n" + columnWidths(part.paging().measures) +
            "<thead>\n");
        for (const PrintedLine& line : headLinesOf(report))
            put(headRow(line, part.paging()));
        put("</thead>\n<tbody>\n");
        for (const PrintedLine& line : report.lines) {
            Progress::note();
            put(bodyRow(line, part.paging()));
        }
        put("</tbody>\n</table>\n<footer>");
        if (!report.pageFoot.isEmpty()) put(htmlOf(report.pageFoot) + "<br>");
        put(timeText(report.made) + "</footer>\n</section>\n");
    }

    void finish() override { put("</body>\n</html>\n"); }

   private:
    void put(const QString& html) { file_.write(html.toUtf8()); }

    QIODevice& file_;
    bool isBegun_ = false;
};

}  // namespace

std::unique_ptr<Format> htmlFormat(QIODevice& file) { return std::make_unique<HtmlFormat>(file); }

}  // namespace report_writer
