// Qt paints new pages; it cannot read a PDF, so qpdf puts them behind those of an old one.
#define POINTERHOLDER_TRANSITION 4

#include <QBuffer>
#include <QCoreApplication>
#include <QPainter>
#include <QPdfWriter>
#include <qpdf/Pipeline.hh>
#include <qpdf/QPDF.hh>
#include <qpdf/QPDFExc.hh>
#include <qpdf/QPDFPageDocumentHelper.hh>
#include <qpdf/QPDFSystemError.hh>
#include <qpdf/QPDFWriter.hh>

#include "report_writer/format.h"
#include "report_writer/report_file.h"
#include "report_writer/type.h"

namespace report_writer {

namespace {

class NewPdf : public Format {
   public:
    explicit NewPdf(QIODevice& file) : writer_(&file) {
        writer_.setResolution(Inch);
        writer_.setCreator(QCoreApplication::applicationName());
    }

    void add(const Pages& part) override {
        writer_.setPageLayout(part.paper());
        if (!painter_.isActive()) writer_.setTitle(part.report().title);
        for (int page = 0; page < part.count(); ++page) {
            if (!(painter_.isActive() ? writer_.newPage() : painter_.begin(&writer_)))
                throw NotWritten("A page could not be begun.");
            part.paint(painter_, page, part.paper().fullRectPixels(Inch));
        }
    }

    void finish() override {
        if (!painter_.isActive() || !painter_.end()) throw NotWritten("It has no pages.");
    }

   private:
    QPdfWriter writer_;
    QPainter painter_;
};

class IntoDevice : public Pipeline {
   public:
    explicit IntoDevice(QIODevice& device) : Pipeline("report", nullptr), device_(device) {}
    void write(const unsigned char* bytes, size_t size) override {
        device_.write(reinterpret_cast<const char*>(bytes), qint64(size));
    }
    void finish() override {}

   private:
    QIODevice& device_;
};

constexpr char Damaged[] = "The existing file is not a PDF file, or it is damaged.";

class ContinuedPdf : public Format {
   public:
    ContinuedPdf(const QString& oldPdf, QIODevice& file) : oldPdf_(oldPdf), file_(file) {
        newBytes_.open(QIODevice::WriteOnly);
    }

    void add(const Pages& part) override { newPages_.add(part); }

    void finish() override {
        newPages_.finish();
        try {
            join();
        } catch (const QPDFExc& error) {
            throw NotWritten(error.getErrorCode() == qpdf_e_password
                                 ? "The existing PDF file is protected by a password."
                                 : Damaged);
        } catch (const QPDFSystemError& error) {
            throw NotWritten(qt_error_string(error.getErrno()));
        } catch (const std::exception&) {
            throw NotWritten(Damaged);
        }
    }

   private:
    // The old file is open only in here: Windows lets nothing take the place of an open file.
    void join() {
        QPDF all, added;
        all.setSuppressWarnings(true);
        all.processFile(oldPdf_.toUtf8().constData());
        // qpdf would add pages to a list that isn't there, without a word.
        if (all.getAllPages().empty()) throw NotWritten(Damaged);
        added.processMemoryFile("report", newBytes_.data().constData(), size_t(newBytes_.size()));
        QPDFPageDocumentHelper pages(all);
        for (const QPDFPageObjectHelper& page : QPDFPageDocumentHelper(added).getAllPages())
            pages.addPage(page, false);

        IntoDevice out(file_);
        QPDFWriter writer(all);
        writer.setOutputPipeline(&out);
        writer.setMinimumPDFVersion(added.getPDFVersion());
        writer.setDecodeLevel(qpdf_dl_none);  // what others have written is copied as it is
        writer.write();
    }

    const QString oldPdf_;
    QIODevice& file_;
    QBuffer newBytes_;
    NewPdf newPages_{newBytes_};
};

}  // namespace

std::unique_ptr<Format> pdfFormat(QIODevice& file) { return std::make_unique<NewPdf>(file); }

std::unique_ptr<Format> pdfFormatContinuing(const QString& oldPdf, QIODevice& file) {
    return std::make_unique<ContinuedPdf>(oldPdf, file);
}

}  // namespace report_writer
