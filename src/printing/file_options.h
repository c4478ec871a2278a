// What a person chooses for a report's file, and what is remembered of it for the next one.
#pragma once

#include <QString>

namespace printing {

struct FileOptions {
    QString lcFilename;  // without folder and extension
    QString lcPTF_Type = "PDF";
    QString lcPTF_Folder;
    bool llPTF_Open_After_Printing = false;
    bool llAppendPDF = false;
    QString lcFile;  // the whole path
    bool llEmail = false;
};

// Of the selected client's files; without one, the data folder.
QString clientFolder();
// The selected client's name with this suffix, in his report folder, or else beside his files.
FileOptions proposedFile(const QString& suffix);

// Type, folder and opening, in the file PTF_OPTIONS.MEM of a folder. The selected client's report folder
// goes before the one that was saved.
void saveOptions(const FileOptions& options, const QString& folder);  // throws TableError
void restoreOptions(FileOptions& options);

// Unlike a client file's it may have full stops.
bool isFileName(const QString& name);
// There is no such file, or the person agrees to replace it.
bool mayBeWritten(const QString& file);
void tellNotWritten(const QString& file, const QString& reason);

}  // namespace printing
