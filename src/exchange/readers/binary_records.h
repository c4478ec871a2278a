// The bytes of spreadsheet files, read so that no length or place in them leads outside: whatever would
// throws Unreadable.
#pragma once

#include <QByteArrayView>
#include <QtEndian>
#include <bit>

#include "exchange/readers/unreadable.h"

namespace exchange {

inline Unreadable damagedFile() { return Unreadable("It is damaged or cut off."); }

// Takes little-endian numbers from the front.
class ByteReader {
   public:
    explicit ByteReader(QByteArrayView bytes = {}) : rest_(bytes) {}

    qsizetype left() const { return rest_.size(); }
    QByteArrayView take(qint64 count) {
        if (count < 0 || count > left()) throw damagedFile();
        const QByteArrayView taken = rest_.first(count);
        rest_ = rest_.sliced(count);
        return taken;
    }
    ByteReader& skip(qint64 count) { return take(count), *this; }

    quint8 u8() { return number<quint8>(); }
    quint16 u16() { return number<quint16>(); }
    quint32 u32() { return number<quint32>(); }
    quint64 u64() { return number<quint64>(); }
    double f64() { return std::bit_cast<double>(u64()); }

   private:
    template <class Number>
    Number number() {
        return qFromLittleEndian<Number>(take(sizeof(Number)).data());
    }

    QByteArrayView rest_;
};

// Both Excel and 1-2-3 write records of an id, a size, and that many bytes.
struct BinaryRecord {
    quint16 id;
    ByteReader data;
};

inline BinaryRecord nextRecord(ByteReader& stream) {
    const quint16 id = stream.u16();
    return {id, ByteReader(stream.take(stream.u16()))};
}

}  // namespace exchange
