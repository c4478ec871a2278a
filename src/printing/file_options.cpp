#include "printing/file_options.h"

#include <QFileInfo>

#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/error.h"
#include "tables/memory_file.h"

namespace printing {

namespace {

constexpr char SavedOptions[] = "PTF_OPTIONS.MEM";

QString reportFolderOr(const QString& other) {
    const QString own = core::selectedClient().gcR2D_Folder;
    return platform::withSeparator(own.isEmpty() ? other : own);
}

}  // namespace

QString clientFolder() {
    const QString stem = core::selectedClient().gcFileSelected;
    if (stem.isEmpty()) return core::settings().gcDataDir;
    return core::folderOf(stem);
}

FileOptions proposedFile(const QString& suffix) {
    FileOptions options;
    options.lcFilename = QFileInfo(core::selectedClient().gcFileSelected).fileName() + suffix;
    options.lcPTF_Folder = reportFolderOr(clientFolder());
    return options;
}

void saveOptions(const FileOptions& options, const QString& folder) {
    tables::MemoryFile saved;
    saved.set("lcPTF_Type", options.lcPTF_Type);
    saved.set("lcPTF_Folder", core::storedPath(options.lcPTF_Folder));
    saved.set("llPTF_Open_After_Printing", options.llPTF_Open_After_Printing);
    saved.write(platform::withSeparator(folder) + SavedOptions);
}

void restoreOptions(FileOptions& options) {
    tables::MemoryFile saved;
    try {
        const tables::NoQuestions unasked;
        saved = tables::MemoryFile::read(core::settings().gcSysFiles + SavedOptions);
    } catch (const tables::TableError&) {
        return;  // what the report proposes will do
    }
    options.lcPTF_Type = saved.text("lcPTF_Type", options.lcPTF_Type).trimmed();
    const QString folder = core::pathFromStored(saved.text("lcPTF_Folder").trimmed());
    options.lcPTF_Folder = reportFolderOr(folder.isEmpty() ? options.lcPTF_Folder : folder);
    options.llPTF_Open_After_Printing =
        saved.flag("llPTF_Open_After_Printing", options.llPTF_Open_After_Printing);
}

bool isFileName(const QString& name) {
    return core::FNAME_OK(QString(name).replace('.', '_')) && !platform::isDeviceName(name);
}

bool mayBeWritten(const QString& file) {
    return !core::exists(file) ||
           core::asking().agree("OVERWRITE FILE?", "OK to overwrite file?", core::Button::No);
}

void tellNotWritten(const QString& file, const QString& reason) {
    core::asking().tell("FILE COULD NOT BE WRITTEN!",
                        "The report could not be written to the file:\n\n" + file + "\n( " +
                            reason +
                            " )\n\nThe file may be open in another program, or its folder may be "
                            "missing, full or protected.",
                        core::Icon::Stop);
}

}  // namespace printing
