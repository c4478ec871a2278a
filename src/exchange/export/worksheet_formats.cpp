#include <QBuffer>

#include "exchange/export/export_formats.h"
#include "report_writer/little_endian.h"
#include "report_writer/workbook.h"
#include "tables/error.h"
#include "tables/text.h"

namespace exchange {

using report_writer::Bytes;

namespace {

enum Picture { General, Whole, Cents, Day };
constexpr const char* Pictures[] = {"General", "0", "0.00", "mm/dd/yyyy"};

int widthOf(const tables::Field& field) { return std::clamp(field.width, 9, 40) + 2; }

// Which cell each value becomes. An empty text or date becomes none.
class Worksheet : public ExportFormat {
   public:
    explicit Worksheet(ExportFields fields) : fields_(std::move(fields)) {}

    void add(const tables::Record& record) override {
        ++row_;
        for (int column = 0; column < std::ssize(fields_); ++column) {
            const tables::Field& field = *fields_[column];
            if (field.isNumber())
                putNumber(column, field.decimals ? Cents : Whole, record.number(field).toDouble());
            else if (field.isText() && !record.stored(field).empty())
                putText(column, record.text(field));
            else if (field.type == 'D' && record.date(field).isValid())
                putNumber(column, Day, double(QDate(1899, 12, 30).daysTo(record.date(field))));
        }
    }

   protected:
    void putHeadings() {
        for (int column = 0; column < std::ssize(fields_); ++column)
            putText(column, fields_[column]->name.toLower());
    }
    virtual void putText(int column, const QString& text) = 0;
    virtual void putNumber(int column, Picture picture, double number) = 0;

    const ExportFields fields_;
    int row_ = 0;
};

// Bare records of an id, a size and data.
class Excel2 : public Worksheet {
   public:
    static constexpr std::size_t Rows = 16384;

    Excel2(ExportFields fields, std::size_t records) : Worksheet(std::move(fields)) {
        put(Begin, Bytes().u16(2, 0x10));
        put(CodePage, Bytes().u16(1252));
        put(Font, Bytes().u16(200, 0) + counted("Arial"));
        put(PictureCount, Bytes().u16(std::size(Pictures)));
        for (const char* picture : Pictures)
            put(NumberPicture, counted(picture));
        for (int format = 0; format <= PlainFormats + Day; ++format)
            put(CellFormat, Bytes().u8(0, 0, Locked + std::max(0, format - PlainFormats), 0));
        for (std::size_t column = 0; column < fields_.size(); ++column)
            put(Width, Bytes().u8(column, column).u16(widthOf(*fields_[column]) * 256));
        put(Size, Bytes().u16(0, records + 1, 0, fields_.size()));
        putHeadings();
    }

    QByteArray finish() override { return put(End, {}), std::move(bytes_); }

   private:
    enum Id {
        Size = 0x00,
        Number = 0x03,
        Label = 0x04,
        Begin = 0x09,
        End = 0x0A,
        NumberPicture = 0x1E,
        PictureCount = 0x1F,
        Width = 0x24,
        Font = 0x31,
        CodePage = 0x42,
        CellFormat = 0x43,
    };
    // Other programs take the first fifteen formats for their own.
    static constexpr int PlainFormats = 15, Locked = 0x40;

    static QByteArray counted(const QByteArray& text) {
        return char(std::min<qsizetype>(text.size(), 255)) + text.left(255);
    }
    Bytes cell(int column, int picture) const {
        return Bytes().u16(row_, column).u8(Locked + PlainFormats + picture, picture, 0);
    }
    void put(Id id, const QByteArray& data) { bytes_.u16(id, data.size()).append(data); }

    void putText(int column, const QString& text) override {
        put(Label, cell(column, General) + counted(tables::CodePage::windows().toBytes(text)));
    }
    void putNumber(int column, Picture picture, double number) override {
        put(Number, cell(column, picture).f64(number));
    }

    Bytes bytes_;
};

class Excel97 : public Worksheet {
   public:
    explicit Excel97(ExportFields fields) : Worksheet(std::move(fields)) {
        std::vector<int> widths;
        for (const tables::Field* field : fields_)
            widths.push_back(widthOf(*field));
        workbook_.addSheet({.name = "Accounts", .widths = widths, .headRows = 1});
        for (const Picture picture : {Whole, Cents, Day})
            formats_[picture] = {.picture = Pictures[picture],
                                 .side = report_writer::CellFormat::Right};
        putHeadings();
    }

    QByteArray finish() override {
        QBuffer file;
        file.open(QIODevice::WriteOnly);
        workbook_.write(file);
        return file.data();
    }

   private:
    void putText(int column, const QString& text) override {
        workbook_.putText(row_, column, formats_[General], text);
    }
    void putNumber(int column, Picture picture, double number) override {
        workbook_.putNumber(row_, column, formats_[picture], number);
    }

    report_writer::Workbook workbook_;
    report_writer::CellFormat formats_[std::size(Pictures)];
};

}  // namespace

std::unique_ptr<ExportFormat> worksheetFormat(ExportFields fields, std::size_t records) {
    if (records < Excel2::Rows) return std::make_unique<Excel2>(std::move(fields), records);
    if (records < std::size_t(report_writer::Workbook::RowsOfSheet))
        return std::make_unique<Excel97>(std::move(fields));
    throw tables::TableError(
        tables::Trouble::Full, {},
        "a worksheet has no room for so many accounts; export a range of them, "
        "or a CSV file");
}

}  // namespace exchange
