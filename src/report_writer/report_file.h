// A file that reports are written to. It grows beside its target and takes that one's place when it is
// finished; until then, and after any failure, a file that was there is as it was.
//
//     ReportFile file(path, FileType::Pdf);
//     file.add(Pages(layout, rows));  // once for each part
//     file.finish();
#pragma once

#include <QString>
#include <memory>
#include <optional>
#include <stdexcept>

#include "report_writer/pages.h"

class QSaveFile;

namespace report_writer {

enum class FileType { Pdf, Doc, Rtf, Xls, Txt, Html, Xml };

// By "PDF", "FDOC", "FRTF", "XLS", "PLAIN", "HTML" or "XML"; trailing blanks don't count.
std::optional<FileType> fileTypeOf(QStringView code);

class NotWritten : public std::runtime_error {
   public:
    explicit NotWritten(const QString& why) : std::runtime_error(why.toStdString()), reason(why) {}
    const QString reason;  // for a message: "Permission denied"
};

class Format;

// Each step may throw NotWritten, after which the object is of no more use. One that is not finished
// leaves no trace.
class ReportFile {
   public:
    // `append`: the parts follow the pages of the PDF at `path`, if there is one. Other types ignore it.
    ReportFile(const QString& path, FileType type, bool append = false);
    ~ReportFile();

    void add(const Pages& part);
    void finish();  // after at least one part

   private:
    void checkWriting() const;

    std::unique_ptr<QSaveFile> file_;
    std::unique_ptr<Format> format_;
};

}  // namespace report_writer
