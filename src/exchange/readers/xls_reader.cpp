#include "exchange/readers/xls_reader.h"

#include <cmath>
#include <map>

#include "exchange/readers/binary_records.h"
#include "exchange/readers/compound_reader.h"
#include "exchange/readers/number_format.h"
#include "tables/text.h"

namespace exchange {

namespace {

// The ids of records. Those that end in 2 are Excel 2.x's, which some programs write into later files.
namespace biff {
constexpr quint16 Integer2 = 0x02, Number2 = 0x03, Label2 = 0x04, Boolean2 = 0x05, Formula = 0x06;
constexpr quint16 Result2 = 0x07, End = 0x0A, Password = 0x2F, Continue = 0x3C, CodePage = 0x42;
constexpr quint16 SheetEntry = 0x85, PackedRow = 0xBD, RichLabel = 0xD6, SharedTexts = 0xFC;
constexpr quint16 SharedLabel = 0xFD, Number = 0x203, Label = 0x204, Boolean = 0x205;
constexpr quint16 Formula3 = 0x206, Result = 0x207, Packed = 0x27E, Formula4 = 0x406;
constexpr quint16 Begin5 = 0x809;
constexpr quint16 Format2 = 0x1E, Format = 0x41E, CellFormat3 = 0x243, CellFormat4 = 0x443;
constexpr quint16 CellFormat = 0xE0;
constexpr quint8 CalculateOnLoad = 2;
constexpr quint16 OfWorkbook = 5, OfWorkbook4 = 0x100;  // what a Begin begins

bool isBegin(quint16 id) { return id == 0x009 || id == 0x209 || id == 0x409 || id == Begin5; }
}  // namespace biff

Unreadable anotherFormat() {
    return Unreadable(
        "It is not a workbook in a format that can be read.  Open it in Excel and save it as an "
        "Excel 97-2003 workbook (XLS).");
}

double unpacked(quint32 packed) {
    const double number = packed & 2 ? double(qint32(packed) >> 2)
                                     : std::bit_cast<double>(quint64(packed & ~3u) << 32);
    return packed & 1 ? number / 100 : number;
}

// A record's data together with those of the records in which it goes on.
class ContinuedData {
   public:
    ContinuedData(ByteReader data, ByteReader following) : data_(data), following_(following) {}

    bool hasMore() {
        while (!data_.left()) {
            if (following_.left() < 4 || ByteReader(following_).u16() != biff::Continue)
                return false;
            data_ = nextRecord(following_).data;
        }
        return true;
    }

    // As Excel 97 writes it, with its number of characters in one byte or two.
    QString text(int sizeOfCount = 2) {
        const qsizetype count = number(sizeOfCount);
        quint32 flags = number(1);
        const qint64 runs = flags & 8 ? number(2) : 0, further = flags & 4 ? number(4) : 0;
        QString text;
        while (text.size() < count) {
            if (!data_.left()) flags = number(1);  // each record says anew how wide characters are
            while (text.size() < count && data_.left())
                text += QChar(flags & 1 ? data_.u16() : quint16(data_.u8()));
        }
        for (qint64 rest = 4 * runs + further; rest > 0 && hasMore();)
            rest -= data_.take(std::min<qint64>(rest, data_.left())).size();
        return text;
    }

   private:
    quint32 number(int size) {
        quint32 number = 0;
        for (int i = 0; i < size; ++i) {
            if (!hasMore()) throw damagedFile();
            number |= quint32(data_.u8()) << 8 * i;
        }
        return number;
    }

    ByteReader data_, following_;
};

class WorkbookReader {
   public:
    struct Entry {
        QString name;
        qint64 place;
    };

    explicit WorkbookReader(QByteArrayView file);
    Sheet read(const Entry& sheet);

    std::vector<Entry> sheets;

   private:
    void readWhatSheetsShare();
    void readSetting(BinaryRecord record);
    void readNumberFormat(BinaryRecord record);
    void addNumberFormat(int number, const QString& format);
    void readCell(BinaryRecord record);
    void readFormula(ByteReader result);
    QString oldText(ByteReader data, int sizeOfCount) const;
    QString text(ByteReader data, int sizeOfCount) const;
    ByteReader placed(ByteReader data, int sizeOfFormat);
    void setCellFormat(int number);
    void setNumberFormat(int number);
    void put(Cell cell) { cells_.push_back({row_, column_, std::move(cell)}); }
    void putText(const QString& text);
    void putNumber(double number);
    void putError(quint8 code);
    void putFlag(bool flag) { putText(flag ? "TRUE" : "FALSE"); }

    QByteArray stream_;
    ByteReader rest_;
    bool isBefore5_ = true, is97_ = false;
    int codePage_ = 1252;
    QStringList sharedTexts_;
    int numberFormats_ = 0;                // before Excel 5.0 they are counted from 0
    std::map<int, NumberFormat> telling_;  // those of them that say more than the number
    std::vector<int> cellFormats_;         // the number format of each

    std::vector<Sheet::Placed> cells_;
    int row_ = 0, column_ = 0;
    const NumberFormat* format_ = nullptr;
    bool awaitsResult_ = false;
    std::vector<Sheet::Placed> withoutResult_;  // as programs write them that do not calculate
    bool hasResults_ = false;
};

WorkbookReader::WorkbookReader(QByteArrayView file)
    : stream_(isCompoundFile(file) ? streamOf(file, {"Workbook", "Book"}).value_or("not here")
                                   : file.toByteArray()),
      rest_(stream_) {
    if (stream_.size() < 2 || !biff::isBegin(ByteReader(stream_).u16())) throw anotherFormat();
    BinaryRecord begin = nextRecord(rest_);
    const quint16 version = begin.data.u16(), kind = begin.data.u16();
    isBefore5_ = begin.id != biff::Begin5;
    is97_ = !isBefore5_ && version == 0x600;
    for (const int builtIn : {9, 10, 14, 15, 16, 17, 18, 19, 20, 21, 22, 45, 46, 47})
        if (!isBefore5_) addNumberFormat(builtIn, builtIn < 14 ? "0%" : "m/d/yy");
    if (kind == (isBefore5_ ? biff::OfWorkbook4 : biff::OfWorkbook))
        readWhatSheetsShare();
    else
        sheets.push_back({{}, 0});
}

void WorkbookReader::readWhatSheetsShare() {
    for (;;) {
        const qint64 place = stream_.size() - rest_.left();
        BinaryRecord record = nextRecord(rest_);
        if (record.id == biff::End) return;
        if (biff::isBegin(record.id)) {  // Excel 4.0 has its sheets right here
            if (sheets.empty()) sheets.push_back({{}, place});
            return;
        }
        readSetting(record);
        if (record.id == biff::SheetEntry && !isBefore5_) {
            const quint32 begin = record.data.u32();
            const bool isWorksheet = record.data.skip(1).u8() == 0;
            if (isWorksheet) sheets.push_back({text(record.data, 1), begin});
        } else if (record.id == biff::SharedTexts) {
            const quint32 count = record.data.skip(4).u32();
            for (ContinuedData texts(record.data, rest_);
                 sharedTexts_.size() < count && texts.hasMore();)
                sharedTexts_ += texts.text();
        }
    }
}

void WorkbookReader::readSetting(BinaryRecord record) {
    if (record.id == biff::CodePage) codePage_ = record.data.u16();
    if (record.id == biff::Password)
        throw Unreadable(
            "It is protected by a password.  Open it in Excel and save it without one.");
    readNumberFormat(record);
}

// One that is damaged says nothing, and the numbers are still there.
void WorkbookReader::readNumberFormat(BinaryRecord record) try {
    switch (record.id) {
        case biff::Format2:
            return addNumberFormat(numberFormats_++, oldText(record.data, 1));
        case biff::Format: {
            const int number = record.data.u16();
            return addNumberFormat(isBefore5_ ? numberFormats_++ : number,
                                   text(record.data, is97_ ? 2 : 1));
        }
        case biff::CellFormat3:
        case biff::CellFormat4:
            return cellFormats_.push_back(record.data.skip(1).u8());
        case biff::CellFormat:
            return cellFormats_.push_back(record.data.skip(2).u16());
    }
} catch (const Unreadable&) {
}

void WorkbookReader::addNumberFormat(int number, const QString& format) {
    telling_.erase(number);
    if (NumberFormat read(format); !read.isPlain()) telling_.emplace(number, std::move(read));
}

Sheet WorkbookReader::read(const Entry& sheet) {
    rest_ = ByteReader(stream_).skip(sheet.place);
    if (!biff::isBegin(nextRecord(rest_).id)) throw damagedFile();
    // Charts lie within their sheet, between a Begin and an End of their own.
    for (int depth = 1; depth > 0;) {
        const BinaryRecord record = nextRecord(rest_);
        readSetting(record);
        if (biff::isBegin(record.id))
            ++depth;
        else if (record.id == biff::End)
            --depth;
        else if (depth == 1)
            readCell(record);
    }
    // Where other formulas have results, an empty text or a zero is one.
    if (!hasResults_) cells_.insert(cells_.end(), withoutResult_.begin(), withoutResult_.end());
    return Sheet(std::move(cells_));
}

// Notes where the cell stands, and answers its content.
ByteReader WorkbookReader::placed(ByteReader data, int sizeOfFormat) {
    row_ = data.u16();
    column_ = data.u16();
    awaitsResult_ = false;
    format_ = nullptr;
    if (sizeOfFormat == 2) setCellFormat(data.u16());
    if (sizeOfFormat == 3) setNumberFormat(data.skip(1).u16() & 0x3F);
    return data;
}

void WorkbookReader::setCellFormat(int number) {
    setNumberFormat(number < std::ssize(cellFormats_) ? cellFormats_[std::size_t(number)] : 0);
}

void WorkbookReader::setNumberFormat(int number) {
    const auto found = telling_.find(number);
    format_ = found == telling_.end() ? nullptr : &found->second;
}

void WorkbookReader::readCell(BinaryRecord record) {
    const auto content = [&] { return placed(record.data, record.id < biff::Formula ? 3 : 2); };
    switch (record.id) {
        case biff::Integer2:
            return putNumber(content().u16());
        case biff::Number2:
        case biff::Number:
            return putNumber(content().f64());
        case biff::Packed:
            return putNumber(unpacked(content().u32()));
        case biff::PackedRow:
            for (ByteReader cells = placed(record.data, 0); cells.left() >= 6; ++column_) {
                setCellFormat(cells.u16());
                putNumber(unpacked(cells.u32()));
            }
            return;
        case biff::Label2:
            return putText(oldText(content(), 1));
        case biff::Label:
        case biff::RichLabel:
            return putText(text(content(), 2));
        case biff::SharedLabel:
            return putText(sharedTexts_.value(content().u32()));
        case biff::Boolean2:
        case biff::Boolean: {
            const QByteArrayView valueAndError = content().take(2);
            if (valueAndError[1])
                putError(quint8(valueAndError[0]));
            else
                putFlag(valueAndError[0]);
            return;
        }
        case biff::Formula:
            return readFormula(placed(record.data, isBefore5_ ? 3 : 2));
        case biff::Formula3:
        case biff::Formula4:
            return readFormula(content());
        case biff::Result2:
        case biff::Result:
            if (std::exchange(awaitsResult_, false))
                putText(record.id == biff::Result ? text(record.data, 2) : oldText(record.data, 1));
    }
}

void WorkbookReader::readFormula(ByteReader result) {
    ByteReader behind = ByteReader(result).skip(6);
    const bool isNumber = behind.u16() != 0xFFFF;
    const bool isForLater = behind.left() && behind.u8() & biff::CalculateOnLoad;
    const double number = isNumber ? ByteReader(result).f64() : 0;
    const int kind = isNumber ? -1 : result.u8();
    if (isNumber ? number == 0 && isForLater : kind == 3)
        withoutResult_.push_back({row_, column_, Cell::error("#FORMULA WITHOUT RESULT!")});
    else
        hasResults_ = true;
    if (isNumber) return putNumber(number);
    awaitsResult_ = kind == 0;  // a text, in a record that follows
    if (kind == 1) putFlag(result.skip(1).u8());
    if (kind == 2) putError(result.skip(1).u8());
}

QString WorkbookReader::oldText(ByteReader data, int sizeOfCount) const {
    const qsizetype count = sizeOfCount == 1 ? data.u8() : data.u16();
    const QByteArrayView bytes = data.take(std::min(count, data.left()));
    QString text = tables::CodePage::windows().toText({bytes.data(), std::size_t(bytes.size())});
    // Of other code pages we know what all have in common.
    if (codePage_ != 1252 && codePage_ != 32769 && codePage_ != 1200)
        for (QChar& character : text)
            if (character.unicode() > 127) character = u'?';
    return text;
}

QString WorkbookReader::text(ByteReader data, int sizeOfCount) const {
    if (!is97_) return oldText(data, sizeOfCount);
    if (data.left() <= sizeOfCount) return {};  // an empty one may lack its flags
    return ContinuedData(data, rest_).text(sizeOfCount);
}

void WorkbookReader::putText(const QString& text) {
    if (!text.isEmpty()) put(text);
}

void WorkbookReader::putError(quint8 code) {
    static const std::map<quint8, QString> names = {
        {0x00, "#NULL!"}, {0x07, "#DIV/0!"}, {0x0F, "#VALUE!"}, {0x17, "#REF!"},
        {0x1D, "#NAME?"}, {0x24, "#NUM!"},   {0x2A, "#N/A"}};
    if (const auto name = names.find(code); name != names.end()) put(Cell::error(name->second));
}

void WorkbookReader::putNumber(double number) {
    if (std::isfinite(number)) put({number, format_ ? format_->shown(number) : QString()});
}

}  // namespace

Sheet readWorkbook(QByteArrayView bytes, const QString& sheetName) {
    WorkbookReader workbook(bytes);
    for (const WorkbookReader::Entry& sheet : workbook.sheets)
        if (sheetName.isEmpty() || sheet.name.isEmpty() ||
            sheet.name.compare(sheetName, Qt::CaseInsensitive) == 0)
            return workbook.read(sheet);
    throw Unreadable(("It has no worksheet " + sheetName).trimmed() + ".");
}

}  // namespace exchange
