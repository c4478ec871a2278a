// Behind the header come the sectors: the stream, the folder, the table that chains them all, and the
// list of those sectors of the table for which the header has no room.
#include "report_writer/compound_file.h"

#include <algorithm>

#include "report_writer/little_endian.h"

namespace report_writer {

namespace {

constexpr qint64 SectorSize = 512, NumbersInSector = SectorSize / 4, ListedInHeader = 109;
constexpr qint64 ShortestStream = 4096;  // shorter ones would have to live in a second, finer table
constexpr quint32 Free = 0xFFFFFFFF, EndOfChain = 0xFFFFFFFE, OfTable = 0xFFFFFFFD,
                  OfList = 0xFFFFFFFC;

qint64 partsOf(qint64 whole, qint64 part) { return (whole + part - 1) / part; }

// How many sectors each thing takes.
struct Plan {
    explicit Plan(qint64 streamSize) : stream(partsOf(streamSize, SectorSize)) {
        while (table * NumbersInSector < firstOfList() + list) {
            ++table;
            list = partsOf(std::max<qint64>(0, table - ListedInHeader), NumbersInSector - 1);
        }
    }
    qint64 folderSector() const { return stream; }
    qint64 firstOfTable() const { return stream + 1; }
    qint64 firstOfList() const { return firstOfTable() + table; }
    quint32 tableSector(qint64 place) const {
        return place < table ? quint32(firstOfTable() + place) : Free;
    }

    qint64 stream, table = 0, list = 0;
};

QByteArray headerOf(const Plan& plan) {
    Bytes header;
    header.u8(0xD0, 0xCF, 0x11, 0xE0, 0xA1, 0xB1, 0x1A, 0xE1).fillUpTo(24);
    header.u16(0x3E, 3, 0xFFFE, 9, 6).fillUpTo(44);
    header.u32(plan.table, plan.folderSector(), 0, ShortestStream, EndOfChain, 0);
    header.u32(plan.list ? plan.firstOfList() : EndOfChain, plan.list);
    for (qint64 place = 0; place < ListedInHeader; ++place)
        header.u32(plan.tableSector(place));
    return header;
}

enum class Entry { Unused = 0, Stream = 2, Root = 5 };

QByteArray entryOf(Entry kind, const QString& name = {}, qint64 size = 0) {
    const bool isUsed = kind != Entry::Unused, isRoot = kind == Entry::Root;
    Bytes entry;
    entry.utf16(name).fillUpTo(64).u16(isUsed ? (name.size() + 1) * 2 : 0).u8(kind, isUsed);
    entry.u32(Free, Free, isRoot ? 1 : Free).fillUpTo(116);
    return entry.u32(isRoot ? EndOfChain : 0, size, 0);
}

QByteArray tableOf(const Plan& plan) {
    Bytes table;
    for (qint64 next = 1; next < plan.stream; ++next)
        table.u32(next);
    table.u32(EndOfChain, EndOfChain);  // of the stream, and of the folder
    for (qint64 place = 0; place < plan.table + plan.list; ++place)
        table.u32(place < plan.table ? OfTable : OfList);
    return table.fillUpTo(plan.table * SectorSize, '\xFF');
}

QByteArray listOf(const Plan& plan) {
    Bytes list;
    qint64 listed = ListedInHeader;
    for (qint64 sector = 1; sector <= plan.list; ++sector) {
        for (qint64 place = 1; place < NumbersInSector; ++place)
            list.u32(plan.tableSector(listed++));
        list.u32(sector < plan.list ? plan.firstOfList() + sector : EndOfChain);
    }
    return list;
}

}  // namespace

void writeCompoundFile(QIODevice& file, const QString& streamName, const QByteArrayList& pieces) {
    qint64 filled = 0;
    for (const QByteArray& piece : pieces)
        filled += piece.size();
    const qint64 size = std::max(filled, ShortestStream);
    const Plan plan(size);

    file.write(headerOf(plan));
    for (const QByteArray& piece : pieces)
        file.write(piece);
    file.write(QByteArray(plan.stream * SectorSize - filled, 0));
    file.write(entryOf(Entry::Root, "Root Entry") + entryOf(Entry::Stream, streamName, size) +
               entryOf(Entry::Unused) + entryOf(Entry::Unused));
    file.write(tableOf(plan));
    file.write(listOf(plan));
}

}  // namespace report_writer
