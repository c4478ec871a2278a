#include "lookups/select.h"

#include <QFileInfo>

#include "core/asking.h"
#include "platform/folders.h"

namespace lookups {

namespace {

constexpr int LongestName = 120;

const QList<core::FileQuestion::Filter> ClientFiles = {
    {"ZRV Data Files (*.B2 only)", "*.B2"},
    {"Client Info Files Only (*.B1)", "*.B1"},
    {"Asset/Client Files (*.B2;*.B1)", "*.B2;*.B1"}};
const QList<core::FileQuestion::Filter> Archives = {{"ZRV Backup Files (*.ZIP only)", "*.ZIP"}};

}  // namespace

QString SELECT(const FileToSelect& file) {
    using Question = core::FileQuestion;
    const Question question = {
        .title = file.title,
        .filters = file.type == FileType::B1 ? ClientFiles : Archives,
        .folder = file.lcSelectDir,
        .purpose = file.isForSaving ? Question::For::Saving : Question::For::Opening,
        .anyName = true};
    for (;;) {
        const QString path = core::asking().chooseFile(question);
        if (QFileInfo(path).fileName().size() <= LongestName) return platform::inCapitals(path);
        core::asking().tell(
            "FILE NAME TOO LONG!",
            QString("A file name may have %1 characters at most!").arg(LongestName));
    }
}

}  // namespace lookups
