// XML for other programs to read. Numbers are plain, with a minus sign; dates are year-month-day.
//
//     <reports>
//       <report made="2013-02-11T14:30:00">
//         <title>TRIAL BALANCE</title> <heading>...</heading>
//         <column name="ATB" heading="Balance"/>
//         <line style="plain"> <text column="ACNO">1000</text> <number column="ATB">-12.50</number>
#include <QXmlStreamWriter>

#include "report_writer/format.h"
#include "report_writer/progress.h"

namespace report_writer {

namespace {

class XmlFormat : public Format {
   public:
    explicit XmlFormat(QIODevice& file) : xml_(&file) {
        xml_.setAutoFormatting(true);
        xml_.setAutoFormattingIndent(1);
        xml_.writeStartDocument();
        xml_.writeStartElement("reports");
    }

    void add(const Pages& part) override {
        const Report& report = part.report();
        xml_.writeStartElement("report");
        xml_.writeAttribute("made", report.made.toString(Qt::ISODate));
        xml_.writeTextElement("title", report.title);
        for (const QString& heading : report.headings)
            xml_.writeTextElement("heading", heading);
        for (const Column& column : report.columns)
            write(column);
        for (const PrintedLine& line : report.lines) {
            Progress::note();
            if (!line.cells.empty()) write(line, report);
        }
        if (!report.pageFoot.isEmpty()) xml_.writeTextElement("foot", report.pageFoot);
        xml_.writeEndElement();
    }

    void finish() override { xml_.writeEndDocument(); }

   private:
    void write(const Column& column) {
        xml_.writeEmptyElement("column");
        xml_.writeAttribute("name", column.name);
        if (!column.over.isEmpty()) xml_.writeAttribute("under", column.over.simplified());
        if (!column.heading.isEmpty()) xml_.writeAttribute("heading", column.heading.simplified());
    }

    void write(const PrintedLine& line, const Report& report) {
        xml_.writeStartElement("line");
        xml_.writeAttribute("style", nameOf(line.style));
        for (const PrintedCell& cell : line.cells) {
            const auto* date = std::get_if<QDate>(&cell.value);
            xml_.writeStartElement(cell.percent    ? "percent"
                                   : cell.figure() ? "number"
                                   : date          ? "date"
                                                   : "text");
            xml_.writeAttribute("column", report.columns[cell.column].name);
            xml_.writeCharacters(cell.figure() ? cell.figure()->toString()
                                 : date        ? date->toString(Qt::ISODate)
                                               : cell.text());
            xml_.writeEndElement();
        }
        xml_.writeEndElement();
    }

    QXmlStreamWriter xml_;
};

}  // namespace

std::unique_ptr<Format> xmlFormat(QIODevice& file) { return std::make_unique<XmlFormat>(file); }

}  // namespace report_writer
