#include "report_writer/report_file.h"

#include <QFileInfo>
#include <QSaveFile>

#include "report_writer/format.h"
#include "tables/text.h"

namespace report_writer {

namespace {

std::unique_ptr<Format> formatOf(FileType type, QSaveFile& file, bool append) {
    switch (type) {
        case FileType::Doc:  // word processors open rich text under this name as well
        case FileType::Rtf:
            return rtfFormat(file);
        case FileType::Xls:
            return xlsFormat(file);
        case FileType::Txt:
            return textFormat(file);
        case FileType::Html:
            return htmlFormat(file);
        case FileType::Xml:
            return xmlFormat(file);
        case FileType::Pdf:
            break;
    }
    if (append && QFileInfo(file.fileName()).size() > 0)
        return pdfFormatContinuing(file.fileName(), file);
    return pdfFormat(file);
}

}  // namespace

std::optional<FileType> fileTypeOf(QStringView code) {
    static constexpr std::pair<const char16_t*, FileType> Codes[] = {
        {u"PDF", FileType::Pdf}, {u"FDOC", FileType::Doc},  {u"FRTF", FileType::Rtf},
        {u"XLS", FileType::Xls}, {u"PLAIN", FileType::Txt}, {u"HTML", FileType::Html},
        {u"XML", FileType::Xml}};
    for (const auto& [known, type] : Codes)
        if (tables::sameText(code, known)) return type;
    return std::nullopt;
}

ReportFile::ReportFile(const QString& path, FileType type, bool append)
    : file_(std::make_unique<QSaveFile>(path)) {
    if (!file_->open(QIODevice::WriteOnly)) throw NotWritten(file_->errorString());
    format_ = formatOf(type, *file_, append);
}

ReportFile::~ReportFile() = default;

void ReportFile::add(const Pages& part) {
    format_->add(part);
    checkWriting();
}

void ReportFile::finish() {
    format_->finish();
    checkWriting();
    if (!file_->commit()) throw NotWritten(file_->errorString());
}

// QSaveFile::commit() overlooks a disk that is too full for the last bytes, so they are flushed here.
void ReportFile::checkWriting() const {
    if (file_->error() != QFileDevice::NoError || !file_->flush())
        throw NotWritten(file_->errorString());
}

}  // namespace report_writer
