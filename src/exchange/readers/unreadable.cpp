#include "exchange/readers/unreadable.h"

#include "tables/file.h"

namespace exchange {

namespace {

constexpr std::int64_t LargestImportFile = 1 << 29;

QString reasonOf(const tables::TableError& error) {
    using enum tables::Trouble;
    switch (error.trouble) {
        case InUse:
            return "It is in use.  Close it in the program that has it open.";
        case Denied:
            return "You do not have the right to read it.";
        case NotFound:
            return "It is missing or can not be reached.";
        case NotATable:
        case UnknownKind:
            return "It is not a table of a kind that can be read.";
        default:
            return "It is damaged ( " + error.detail + " ).";
    }
}

}  // namespace

Unreadable::Unreadable(const tables::TableError& error) : Unreadable(reasonOf(error), error.file) {}

QByteArray bytesOfFile(const QString& path) {
    try {
        const auto file = tables::File::open(tables::actualPath(path), tables::File::Access::Read);
        const std::int64_t size = file->size();
        if (size > LargestImportFile) throw Unreadable("It is too large.", path);
        QByteArray bytes(size, Qt::Uninitialized);
        file->read(0, bytes.data(), std::size_t(size));
        return bytes;
    } catch (const tables::TableError& error) {
        throw Unreadable(error);
    }
}

}  // namespace exchange
