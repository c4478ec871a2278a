#include "exchange/readers/lotus_reader.h"

#include <cmath>

#include "exchange/readers/binary_records.h"
#include "tables/text.h"

namespace exchange {

namespace {

namespace lotus {
constexpr quint16 End = 0x01, Password = 0x02, Label = 0x16, Long = 0x17, Short = 0x18;
constexpr quint16 LongFormula = 0x19, Result = 0x1A, Packed = 0x25, Double = 0x27;
constexpr quint16 DoubleFormula = 0x28;
constexpr int BeginSize = 26, FirstVersion = 0x1000, LastVersion = 0x1005;
constexpr std::uint8_t CodePage850 = 0x02;  // as tables mark it

// Not finite where the cell holds an error, or a text that follows.
double longNumber(ByteReader data) {
    const double fraction = double(data.u64());
    const quint16 exponent = data.u16();
    if ((exponent & 0x7FFF) == 0x7FFF) return NAN;
    return std::ldexp(exponent & 0x8000 ? -fraction : fraction, (exponent & 0x7FFF) - 16383 - 63);
}

double shortNumber(qint16 packed) {
    constexpr double Factors[] = {5000, 500, 0.05, 0.005, 0.0005, 0.00005, 1. / 16, 1. / 64};
    return packed & 1 ? (packed >> 4) * Factors[packed >> 1 & 7] : packed >> 1;
}

double packedNumber(quint32 packed) {
    const double digits = packed & 0x20 ? -double(packed >> 6) : double(packed >> 6);
    const double power = std::pow(10., packed & 0x0F);
    return packed & 0x10 ? digits / power : digits * power;
}

QString text(ByteReader data) {
    std::string bytes;
    while (data.left()) {
        const quint8 byte = data.u8();
        if (byte == 0) break;
        if (byte >= 0x20)
            bytes += char(byte);
        else if (byte != 1 && data.left())  // it begins a character of another script
            data.skip(1);
    }
    return tables::CodePage::byMark(CodePage850).toText(bytes);
}

std::optional<Cell> cell(quint16 id, ByteReader data) {
    if (id == Label || id == Result) {
        const QString label = text(data.skip(id == Label ? 1 : 0));  // behind its alignment sign
        return label.isEmpty() ? std::optional<Cell>() : label;
    }
    const double number = id == Short                       ? shortNumber(qint16(data.u16()))
                          : id == Packed                    ? packedNumber(data.u32())
                          : id == Long || id == LongFormula ? longNumber(data)
                                                            : data.f64();
    // The text that is a formula's result follows, and takes its place.
    return std::isfinite(number) ? Cell(number) : Cell::error("ERR");
}

bool isCell(quint16 id) {
    return (id >= Label && id <= Result) || id == Packed || id == Double || id == DoubleFormula;
}

bool isWorksheet(ByteReader file) {
    if (file.left() < 6 || file.u16() != 0 || file.u16() != BeginSize) return false;
    const int version = file.u16();
    return version >= FirstVersion && version <= LastVersion;
}
}  // namespace lotus

}  // namespace

Sheet readLotus(QByteArrayView bytes) {
    ByteReader file(bytes);
    if (!lotus::isWorksheet(file))
        throw Unreadable(
            "It is not a Lotus 1-2-3 worksheet in the format WK3 or WK4.  Open it in Excel and "
            "save it as an Excel 97-2003 workbook (XLS).");

    std::vector<Sheet::Placed> cells;
    for (;;) {
        auto [id, data] = nextRecord(file);
        if (id == lotus::End) return Sheet(std::move(cells));
        if (id == lotus::Password) throw Unreadable("It is protected by a password.");
        if (!lotus::isCell(id)) continue;
        const int row = data.u16(), sheet = data.u8(), column = data.u8();
        if (sheet != 0) continue;
        if (auto cell = lotus::cell(id, data)) cells.push_back({row, column, std::move(*cell)});
    }
}

}  // namespace exchange
