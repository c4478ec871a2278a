#include "report_writer/workbook.h"

#include <QRegularExpression>
#include <algorithm>

#include "report_writer/compound_file.h"

namespace report_writer {

namespace {

enum RecordId {
    End = 0x000A,
    PageFoot = 0x0015,
    SheetReferences = 0x0017,
    DefinedName = 0x0018,
    DateSystem = 0x0022,
    Font = 0x0031,
    Continued = 0x003C,
    Window = 0x003D,
    FrozenRows = 0x0041,
    CodePage = 0x0042,
    ColumnWidth = 0x007D,
    SheetOptions = 0x0081,
    SheetEntry = 0x0085,
    PageSetup = 0x00A1,
    FormatOfCells = 0x00E0,
    SharedTexts = 0x00FC,
    TextCell = 0x00FD,
    OwnBook = 0x01AE,
    SheetSize = 0x0200,
    EmptyCell = 0x0201,
    NumberCell = 0x0203,
    RowHeight = 0x0208,
    View = 0x023E,
    NamedStyle = 0x0293,
    Picture = 0x041E,
    Begin = 0x0809,
};

constexpr int LongestRecord = 8224, LongestSheetName = 31;
constexpr int PlainFormat = 15, FirstOwnFormat = 16, FirstOwnPicture = 164;
constexpr int FirstOwnFont = 5;  // four must be there, and number 4 doesn't exist

QByteArray record(RecordId id, const QByteArray& data = {}) {
    return Bytes().u16(id, data.size()).append(data);
}

QByteArray letters(const QString& text) {
    if (std::ranges::all_of(text, [](QChar letter) { return letter.row() == 0; }))
        return Bytes().u8(0).append(text.toLatin1());
    return Bytes().u8(1).utf16(text);
}

QByteArray shortText(const QString& text) { return Bytes().u8(text.size()).append(letters(text)); }
QByteArray longText(const QString& text) { return Bytes().u16(text.size()).append(letters(text)); }

QByteArray beginning(int kind) {
    return record(Begin, Bytes().u16(0x600, kind, 0x0DBB, 0x07CC).u32(0x41, 6));
}

QByteArray fontRecord(const Type& type) {
    constexpr int Automatic = 0x7FFF, DarkRed = 16, DarkGray = 63;
    const int color = type.color == Red ? DarkRed : type.color == Gray ? DarkGray : Automatic;
    return record(Font, Bytes()
                            .u16(type.size, 0, color, type.bold ? 700 : 400, 0)
                            .u32(0)
                            .append(shortText("Arial")));
}

QByteArray formatRecord(const CellFormat& format, qsizetype font, qsizetype picture) {
    constexpr int Automatic = 0x40;  // the colour of a border
    Bytes data;
    data.u16(font, picture, 1);
    data.u8(format.side | (format.wraps ? 8 : 0) | (format.atBottom ? 0x20 : 0), 0,
            std::min(format.indent, 15), 0x3C);
    data.u32(format.above << 8 | format.below << 12,
             (format.above ? Automatic : 0) | (format.below ? Automatic << 7 : 0));
    return record(FormatOfCells, data.u16(0x20C0));
}

QByteArray builtInFormatRecords() {
    QByteArray records;
    for (int number = 0; number <= PlainFormat; ++number) {
        const bool isStyle = number < PlainFormat;
        records += record(FormatOfCells, Bytes()
                                             .u16(0, 0, isStyle ? 0xFFF5 : 1)
                                             .u8(0x20, 0, 0, isStyle && number ? 0xF4 : 0)
                                             .u32(0, 0)
                                             .u16(0x20C0));
    }
    return records;
}

// Its place in the list, at whose end it is put when it is new.
template <class T>
qsizetype placeIn(QList<T>& list, const T& item) {
    const qsizetype place = list.indexOf(item);
    if (place >= 0) return place;
    list << item;
    return list.size() - 1;
}

QByteArray beforeCells(const SheetSetup& setup, int rows) {
    constexpr int FitsPageWidth = 0x05C1, Letter = 1;
    QByteArray records = beginning(0x10) + record(SheetOptions, Bytes().u16(FitsPageWidth));
    records += record(PageFoot, longText("&RPage &P of &N"));
    records += record(PageSetup, Bytes()
                                     .u16(Letter, 100, 1, 1, 0, setup.landscape ? 0 : 2, 600, 600)
                                     .f64(0.5)
                                     .f64(0.5)
                                     .u16(1));
    for (std::size_t column = 0; column < setup.widths.size(); ++column)
        records += record(ColumnWidth, Bytes().u16(column, column, setup.widths[column] * 256 + 182,
                                                   PlainFormat, 0, 0));
    return records + record(SheetSize, Bytes().u32(0, rows).u16(
                                           0, std::max<std::size_t>(1, setup.widths.size()), 0));
}

QByteArray heightRecords(const std::map<int, Twips>& heights, std::size_t columns) {
    constexpr int Usual = 0x100;  // it is measured anew when the row is edited
    QByteArray records;
    for (const auto& [row, height] : heights)
        records +=
            record(RowHeight, Bytes().u16(row, 0, columns, height, 0, 0, Usual, PlainFormat));
    return records;
}

QByteArray behindCells(const SheetSetup& setup, bool isFirst) {
    // Only one sheet is selected: what is typed would go into all that are.
    constexpr int Usual = 0x00B6, Frozen = 0x0108, Selected = 0x0600;
    const int view = Usual | (setup.headRows ? Frozen : 0) | (isFirst ? Selected : 0);
    QByteArray records = record(View, Bytes().u16(view, 0, 0, 0x40, 0, 0, 0).u32(0));
    if (setup.headRows)
        records += record(FrozenRows, Bytes().u16(0, setup.headRows, setup.headRows, 0, 2));
    return records + record(End);
}

QByteArray sheetEntry(const SheetSetup& setup, qint64 position) {
    return record(SheetEntry, Bytes().u32(position).u8(0, 0).append(shortText(setup.name)));
}

// As much as there is room for: the name of the report, rather than the beginning of its period or its group,
// and no part of a word.
QString shortened(const QString& name, qsizetype room) {
    if (name.size() <= room) return name;
    static const QRegularExpression endOfName(R"( \.\. | - )");
    qsizetype end = name.indexOf(endOfName);
    if (end < 0 || end > room) end = name.lastIndexOf(' ', room);
    return name.left(end > 0 ? end : room);
}

}  // namespace

void Workbook::addSheet(SheetSetup setup) {
    setup.name = freeName(setup.name);
    sheets_.push_back({std::move(setup)});
}

QString Workbook::freeName(const QString& wanted) const {
    static const QRegularExpression forbidden(R"([\[\]:*?/\\'\x{10000}-\x{10FFFF}])");
    QString stem = QString(wanted).remove(forbidden).simplified();
    if (stem.isEmpty()) stem = "Report";
    for (int number = 1;; ++number) {
        const QString ending = number > 1 ? QString(" (%1)").arg(number) : QString();
        const QString name = shortened(stem, LongestSheetName - ending.size()) + ending;
        if (std::ranges::none_of(sheets_, [&](const Sheet& sheet) {
                return sheet.setup.name.compare(name, Qt::CaseInsensitive) == 0;
            }))
            return name;
    }
}

Bytes Workbook::cellAt(int row, int column, const CellFormat& format) {
    sheets_.back().rows = row + 1;
    return Bytes().u16(row, column, FirstOwnFormat + placeIn(formats_, format));
}

void Workbook::putText(int row, int column, const CellFormat& format, const QString& text) {
    const qsizetype place = placesOfTexts_.value(text, texts_.size());
    if (place == texts_.size()) {
        texts_ << text;
        placesOfTexts_.insert(text, place);
    }
    ++textCells_;
    sheets_.back().cells += record(TextCell, cellAt(row, column, format).u32(place));
}

void Workbook::putNumber(int row, int column, const CellFormat& format, double number) {
    sheets_.back().cells += record(NumberCell, cellAt(row, column, format).f64(number));
}

void Workbook::putEmpty(int row, int column, const CellFormat& format) {
    sheets_.back().cells += record(EmptyCell, cellAt(row, column, format));
}

void Workbook::needHeight(Twips height) {
    constexpr Twips Usual = 255, Highest = 8180;
    if (height <= Usual) return;
    Twips& known = sheets_.back().heights[sheets_.back().rows - 1];
    known = std::clamp(height, known, Highest);
}

QByteArray Workbook::formatRecords() const {
    QList<Type> types;
    QStringList pictures;
    QByteArray formats = builtInFormatRecords();
    for (const CellFormat& format : formats_)
        formats += formatRecord(format, FirstOwnFont + placeIn(types, format.type),
                                format.picture == CellFormat().picture
                                    ? 0
                                    : FirstOwnPicture + placeIn(pictures, format.picture));

    QByteArray records = fontRecord(CellFormat().type).repeated(4);
    for (const Type& type : types)
        records += fontRecord(type);
    for (qsizetype place = 0; place < pictures.size(); ++place)
        records +=
            record(Picture, Bytes().u16(FirstOwnPicture + place).append(longText(pictures[place])));
    return records + formats + record(NamedStyle, Bytes().u16(0x8000).u8(0, 0xFF));
}

// The rows that are printed on each page are a name of the sheet, whose formula is their area.
QByteArray Workbook::printedHeadRecords() const {
    constexpr int BuiltIn = 0x20, PrintTitles = 7, Area = 0x3B, FormulaSize = 11;
    Bytes references;
    references.u16(sheets_.size());
    QByteArray names;
    for (std::size_t sheet = 0; sheet < sheets_.size(); ++sheet) {
        references.u16(0, sheet, sheet);
        if (const int rows = sheets_[sheet].setup.headRows)
            names += record(DefinedName, Bytes()
                                             .u16(BuiltIn)
                                             .u8(0, 1)
                                             .u16(FormulaSize, 0, sheet + 1)
                                             .u32(0)
                                             .u8(0, PrintTitles, Area)
                                             .u16(sheet, 0, rows - 1, 0, 255));
    }
    return record(OwnBook, Bytes().u16(sheets_.size(), 0x0401)) +
           record(SheetReferences, references) + names;
}

// They go on in further records, but never in the middle of a text.
QByteArray Workbook::textRecords() const {
    QByteArray records, data = Bytes().u32(textCells_, texts_.size());
    RecordId id = SharedTexts;
    for (const QString& text : texts_) {
        const QByteArray bytes = longText(text);
        if (data.size() + bytes.size() > LongestRecord)
            records += record(std::exchange(id, Continued), std::exchange(data, {}));
        data += bytes;
    }
    return records + record(id, data);
}

void Workbook::write(QIODevice& file) const {
    QByteArray front = beginning(5) + record(CodePage, Bytes().u16(0x04B0)) +
                       record(Window, Bytes().u16(0, 0, 0x3000, 0x2000, 0x38, 0, 0, 1, 600)) +
                       record(DateSystem, Bytes().u16(0)) + formatRecords();
    QByteArrayList pieces = {printedHeadRecords() + textRecords() + record(End)};

    qint64 position = front.size() + pieces[0].size();
    for (const Sheet& sheet : sheets_)
        position += sheetEntry(sheet.setup, 0).size();
    for (const Sheet& sheet : sheets_) {
        front += sheetEntry(sheet.setup, position);
        for (const QByteArray& piece :
             {beforeCells(sheet.setup, sheet.rows),
              heightRecords(sheet.heights, sheet.setup.widths.size()), sheet.cells,
              behindCells(sheet.setup, &sheet == &sheets_.front())}) {
            pieces << piece;
            position += piece.size();
        }
    }
    pieces.prepend(front);
    writeCompoundFile(file, "Workbook", pieces);
}

}  // namespace report_writer
