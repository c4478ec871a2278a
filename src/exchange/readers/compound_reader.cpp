#include "exchange/readers/compound_reader.h"

#include <algorithm>
#include <vector>

#include "exchange/readers/binary_records.h"

namespace exchange {

namespace {

// Places in the header, and in an entry of the folder.
constexpr int SectorShiftAt = 30, FolderAt = 48, FineLimitAt = 56, FineTableAt = 60;
constexpr int OverflowAt = 68, TableListAt = 76, HeaderSize = 512;
constexpr int NameSizeAt = 64, KindAt = 66, LeftAt = 68, RightAt = 72, ChildAt = 76;
constexpr int FirstSectorAt = 116, StreamSizeAt = 120, EntrySize = 128;
constexpr int StreamKind = 2, FineSectorSize = 64;

quint32 u32At(QByteArrayView bytes, qint64 place) { return ByteReader(bytes).skip(place).u32(); }

// Sectors of one size, and the table that says which follows which.
struct Sectors {
    QByteArrayView bytes;
    qint64 size;
    QByteArray table = {};

    qint64 count() const { return (bytes.size() + size - 1) / size; }

    // The last one may be short.
    QByteArrayView sector(quint32 number) const {
        return bytes.sliced(number * size, std::min(size, bytes.size() - number * size));
    }

    QByteArray chain(quint32 number) const {
        QByteArray content;
        for (qint64 steps = 0; number < count(); ++steps) {
            if (steps == count()) throw damagedFile();  // it goes round in a circle
            content.append(sector(number));
            number = u32At(table, number * qint64(4));
        }
        return content;
    }
};

Sectors sectorsOf(QByteArrayView file) {
    const int shift = ByteReader(file).skip(SectorShiftAt).u16();
    if ((shift != 9 && shift != 12) || file.size() < 1 << shift) throw damagedFile();
    Sectors sectors{file.sliced(1 << shift), 1 << shift};

    QByteArray list = file.sliced(TableListAt, HeaderSize - TableListAt).toByteArray();
    quint32 overflow = u32At(file, OverflowAt);
    for (qint64 steps = 0; overflow < sectors.count() && steps < sectors.count(); ++steps) {
        const QByteArrayView more = sectors.sector(overflow);
        overflow = u32At(more, sectors.size - 4);
        list.append(more.chopped(4));
    }
    for (ByteReader numbers(list); numbers.left() && sectors.table.size() < 4 * sectors.count();) {
        const quint32 number = numbers.u32();
        if (number >= sectors.count()) break;
        sectors.table.append(sectors.sector(number));
    }
    return sectors;
}

// Those at the top first: a workbook may hold other workbooks, whose streams have the same names.
std::vector<QByteArrayView> entriesOf(QByteArrayView folder) {
    const std::size_t count = std::size_t(folder.size() / EntrySize);
    const auto entry = [=](std::size_t n) { return folder.sliced(n * EntrySize, EntrySize); };
    std::vector<QByteArrayView> entries;
    std::vector<bool> isSeen(count);
    for (std::vector<quint32> waiting{u32At(folder, ChildAt)}; !waiting.empty();) {
        const quint32 number = waiting.back();
        waiting.pop_back();
        if (number >= count || isSeen[number]) continue;
        isSeen[number] = true;
        entries.push_back(entry(number));
        for (const int side : {LeftAt, RightAt})
            waiting.push_back(u32At(entry(number), side));
    }
    if (entries.empty())
        for (std::size_t number = 0; number < count; ++number)
            entries.push_back(entry(number));
    return entries;
}

QString nameOfStream(QByteArrayView entry) {
    if (entry[KindAt] != StreamKind) return {};
    const int length = std::min(ByteReader(entry).skip(NameSizeAt).u16() / 2 - 1, NameSizeAt / 2);
    QString name;
    for (ByteReader letters(entry); name.size() < length;)
        name += QChar(letters.u16());
    return name;
}

}  // namespace

bool isCompoundFile(QByteArrayView bytes) { return bytes.startsWith("\xD0\xCF\x11\xE0"); }

std::optional<QByteArray> streamOf(QByteArrayView file, const QStringList& names) {
    const Sectors sectors = sectorsOf(file);
    const QByteArray folder = sectors.chain(u32At(file, FolderAt));
    const std::vector<QByteArrayView> entries = entriesOf(folder);
    for (const QString& name : names) {
        for (const QByteArrayView entry : entries) {
            if (nameOfStream(entry).compare(name, Qt::CaseInsensitive) != 0) continue;
            const quint32 first = u32At(entry, FirstSectorAt), size = u32At(entry, StreamSizeAt);
            if (size >= u32At(file, FineLimitAt)) return sectors.chain(first).left(size);

            // Short streams share the chain of the folder's first entry.
            const QByteArray shared = sectors.chain(u32At(folder, FirstSectorAt));
            const Sectors fine{shared, FineSectorSize, sectors.chain(u32At(file, FineTableAt))};
            return fine.chain(first).left(size);
        }
    }
    return {};
}

}  // namespace exchange
