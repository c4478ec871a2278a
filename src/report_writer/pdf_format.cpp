// Qt paints new pages; it cannot read a PDF, so qpdf puts them behind those of an old one.
#include <qpdf/qpdf-c.h>

#include <QBuffer>
#include <QCoreApplication>
#include <QFile>
#include <QPainter>
#include <QPdfWriter>

#include "platform/late_library.h"
#include "report_writer/format.h"
#include "report_writer/progress.h"
#include "report_writer/report_file.h"
#include "report_writer/type.h"

namespace report_writer {

namespace {

LOADED_LATE(qpdf_add_page);
LOADED_LATE(qpdf_cleanup);
LOADED_LATE(qpdf_get_buffer);
LOADED_LATE(qpdf_get_buffer_length);
LOADED_LATE(qpdf_get_error);
LOADED_LATE(qpdf_get_error_code);
LOADED_LATE(qpdf_get_num_pages);
LOADED_LATE(qpdf_get_page_n);
LOADED_LATE(qpdf_get_pdf_version);
LOADED_LATE(qpdf_init);
LOADED_LATE(qpdf_init_write_memory);
LOADED_LATE(qpdf_read);
LOADED_LATE(qpdf_read_memory);
LOADED_LATE(qpdf_register_progress_reporter);
LOADED_LATE(qpdf_set_decode_level);
LOADED_LATE(qpdf_set_minimum_pdf_version);
LOADED_LATE(qpdf_set_suppress_warnings);
LOADED_LATE(qpdf_silence_errors);
LOADED_LATE(qpdf_write);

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
            Progress::note(page + 1, part.count());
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

constexpr char Damaged[] = "The existing file is not a PDF file, or it is damaged.";

// A PDF file as qpdf holds it.
class Pdf {
   public:
    Pdf() : pdf_(qpdf_init()) {
        qpdf_silence_errors(pdf_);
        qpdf_set_suppress_warnings(pdf_, QPDF_TRUE);
    }
    Pdf(const Pdf&) = delete;
    ~Pdf() { qpdf_cleanup(&pdf_); }

    void read(const QString& path) {
        if (QFile file(path); !file.open(QIODevice::ReadOnly)) throw NotWritten(file.errorString());
        qpdf_read(pdf_, path.toUtf8().constData(), "");
        check();
        // qpdf would add pages to a list that isn't there, without a word.
        const int pages = qpdf_get_num_pages(pdf_);
        check();
        if (pages == 0) throw NotWritten(Damaged);
    }
    void read(const QByteArray& bytes) {  // which must stay
        qpdf_read_memory(pdf_, "report", bytes.constData(), quint64(bytes.size()), "");
        check();
    }

    void writeFollowedBy(Pdf& added, QIODevice& file) {
        const int pages = qpdf_get_num_pages(added.pdf_);
        added.check();
        for (int page = 0; page < pages; ++page) {
            Progress::note(page + 1, pages);
            qpdf_add_page(pdf_, added.pdf_, qpdf_get_page_n(added.pdf_, size_t(page)), QPDF_FALSE);
            check();
        }
        qpdf_init_write_memory(pdf_);
        check();
        qpdf_set_minimum_pdf_version(pdf_, qpdf_get_pdf_version(added.pdf_));
        qpdf_set_decode_level(pdf_, qpdf_dl_none);  // what others have written is copied as it is
        qpdf_register_progress_reporter(
            pdf_, [](int, void*) { Progress::note(); }, nullptr);
        qpdf_write(pdf_);
        check();
        // A disk that is full takes a part, and fails only at the rest.
        QByteArrayView rest(qpdf_get_buffer(pdf_), qsizetype(qpdf_get_buffer_length(pdf_)));
        while (!rest.isEmpty()) {
            const qint64 written = file.write(rest.data(), rest.size());
            if (written <= 0) throw NotWritten(file.errorString());
            rest = rest.sliced(written);
        }
    }

   private:
    void check() {
        if (const qpdf_error error = qpdf_get_error(pdf_))
            throw NotWritten(qpdf_get_error_code(pdf_, error) == qpdf_e_password
                                 ? "The existing PDF file is protected by a password."
                                 : Damaged);
    }

    qpdf_data pdf_;
};

class ContinuedPdf : public Format {
   public:
    ContinuedPdf(const QString& oldPdf, QIODevice& file) : oldPdf_(oldPdf), file_(file) {
        newBytes_.open(QIODevice::WriteOnly);
    }

    void add(const Pages& part) override { newPages_.add(part); }

    // The old file is open only in here: Windows lets nothing take the place of an open file.
    void finish() override {
        newPages_.finish();
        Pdf all, added;
        all.read(oldPdf_);
        added.read(newBytes_.data());
        all.writeFollowedBy(added, file_);
    }

   private:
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
