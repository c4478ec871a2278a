// Bytes as binary office files have them.
#pragma once

#include <QByteArray>
#include <QtEndian>
#include <bit>
#include <cstdint>

namespace report_writer {

// Each call appends its numbers: Bytes().u16(row, column).f64(number).
class Bytes : public QByteArray {
   public:
    Bytes& u8(auto... numbers) { return (put(quint8(numbers)), ..., *this); }
    Bytes& u16(auto... numbers) { return (put(quint16(numbers)), ..., *this); }
    Bytes& u32(auto... numbers) { return (put(quint32(numbers)), ..., *this); }
    Bytes& f64(double number) { return put(std::bit_cast<quint64>(number)), *this; }
    Bytes& utf16(QStringView text) {
        for (const QChar letter : text)
            u16(letter.unicode());
        return *this;
    }
    Bytes& fillUpTo(qsizetype length, char filler = 0) {
        return append(length - size(), filler), *this;
    }

   private:
    void put(auto number) {
        const auto stored = qToLittleEndian(number);
        append(reinterpret_cast<const char*>(&stored), sizeof stored);
    }
};

}  // namespace report_writer
