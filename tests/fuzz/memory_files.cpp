// Memory files: anything may stand in them, and what was understood is written and read unchanged.
#include <QFile>
#include <QTemporaryDir>
#include <cstdlib>

#include "tables/error.h"
#include "tables/file.h"
#include "tables/memory_file.h"

using namespace tables;

namespace {

QByteArray contentOf(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) std::abort();
    return file.readAll();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const QTemporaryDir folder("/dev/shm/fuzz-XXXXXX");
    const QString path = folder.filePath("saved.mem");
    File::withoutFlush = true;
    const MemoryFile read =
        MemoryFile::parse({reinterpret_cast<const char*>(data), qsizetype(size)});
    try {
        read.write(path);
    } catch (const TableError& error) {
        if (error.trouble != Trouble::DoesNotFit) throw;
        return 0;
    }
    const QByteArray first = contentOf(path);
    MemoryFile::read(path).write(path);
    if (contentOf(path) != first) std::abort();
    return 0;
}
