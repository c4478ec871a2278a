// One of the file types: writes the parts of a report file to a device that stays open while it lives.
// Whether the device took the bytes is for its owner to find out.
#pragma once

#include <QIODevice>
#include <memory>

#include "report_writer/pages.h"

namespace report_writer {

class Format {
   public:
    virtual ~Format() = default;
    virtual void add(const Pages& part) = 0;
    virtual void finish() = 0;
};

std::unique_ptr<Format> pdfFormat(QIODevice& file);
std::unique_ptr<Format> pdfFormatContinuing(const QString& oldPdf, QIODevice& file);
std::unique_ptr<Format> rtfFormat(QIODevice& file);
std::unique_ptr<Format> xlsFormat(QIODevice& file);
std::unique_ptr<Format> textFormat(QIODevice& file);
std::unique_ptr<Format> htmlFormat(QIODevice& file);
std::unique_ptr<Format> xmlFormat(QIODevice& file);

}  // namespace report_writer
