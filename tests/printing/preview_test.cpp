#include "printing/preview.h"

#include <QLineEdit>
#include <QPrintDialog>
#include <QPrintEngine>
#include <QRadioButton>
#include <QTest>
#include <QTimer>

#include "layouts/layouts.h"
#include "printing/page_view.h"
#include "printing/system_printers.h"
#include "support/files.h"
#include "support/full_disk.h"
#include "support/mouse.h"
#include "support/reports.h"

namespace {

using namespace printing;
using core::Button;

struct LongReport : WithReports {
    PrintJob job() const {
        tables::RowList rows("JCODE C(2), TYPE N(1), DESC C(40), ACNO C(20), ACNA C(40)");
        for (int i = 0; i < 300; ++i)
            rows.add(QString("01"), 3, QString("Journal %1").arg(i));
        return {
            {*layouts::layoutNamed("journals_listing", {}), rows}, "LONG", user.path("long.pdf")};
    }
    void inPreview(const std::function<void(Preview&, PageView&)>& steps) {
        thenInPreview([&](Preview& preview) {
            ASSERT_TRUE(QTest::qWaitFor([&] { return QApplication::activeWindow() == &preview; }));
            steps(preview, *preview.findChild<PageView*>());
        });
        Preview(job(), true).run();
    }
};

TEST_F(LongReport, IsPagedThroughByKeysButtonsAndNumber) {
    inPreview([&](Preview& preview, PageView& view) {
        const int last = preview.job.pages.count();
        ASSERT_GT(last, 4);
        auto* const number = preview.findChild<QSpinBox*>("spnPage");
        for (const int zoom : {PageView::WholePage, 25, 50}) {
            view.setZoom(zoom);
            const std::pair<Qt::Key, int> keys[] = {{Qt::Key_End, last},      {Qt::Key_Right, last},
                                                    {Qt::Key_Left, last - 1}, {Qt::Key_Home, 1},
                                                    {Qt::Key_Left, 1},        {Qt::Key_Right, 2}};
            for (const auto& [key, page] : keys) {
                QTest::keyClick(preview.focusWidget(), key);
                EXPECT_EQ(number->value(), page) << "at zoom " << zoom;
            }
        }
        mouse::clicks(*preview.findChild<QWidget*>("cmdNext"), 2);
        EXPECT_EQ(number->value(), 4);

        number->setFocus(), number->selectAll();
        QTest::keyClicks(number, "2\r");
        EXPECT_EQ(view.page(), 1);
        EXPECT_EQ(preview.focusWidget(), &view);
        EXPECT_TRUE(preview.isVisible());
    });
}

TEST_F(LongReport, KeepsItsPageWhenZoomedAndPrintsThroughTheDialog) {
    inPreview([&](Preview& preview, PageView& view) {
        view.setZoom(100);
        view.showPage(3);
        QTest::keyClicks(&view, "++++++");
        EXPECT_EQ(preview.findChild<QComboBox*>("cboZoom")->currentText(), "400%");
        EXPECT_EQ(view.page(), 3);
        QTest::keyClick(&view, Qt::Key_P, Qt::ControlModifier);
        QTest::keyClick(&view, Qt::Key_Escape);
        EXPECT_FALSE(preview.isVisible());
    });
    ASSERT_EQ(printers.jobs.size(), 1u);
    EXPECT_TRUE(printers.jobs[0].withDialog);
}

TEST_F(LongReport, DialogProposesAllPages) {
    SystemPrinters system;
    ASSERT_TRUE(system.choose(classes::PdfPrinter));
    QTimer::singleShot(0, [] {
        QTimer::singleShot(0, [] {
            auto* const dialog = qobject_cast<QPrintDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            EXPECT_EQ(dialog->fromPage(), 1);
            EXPECT_EQ(dialog->toPage(), dialog->maxPage());
            dialog->reject();
        });
    });
    EXPECT_EQ(system.print(job(), true), Printers::Result::Cancelled);
}

TEST_F(LongReport, IsLaidOutForThePaperChosenInTheDialog) {
    SystemPrinters system;
    ASSERT_TRUE(system.choose(classes::PdfPrinter));
    QTimer::singleShot(0, [] {
        QTimer::singleShot(0, [] {
            auto* const dialog = qobject_cast<QPrintDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            EXPECT_EQ(dialog->printer()->pageLayout().orientation(), QPageLayout::Portrait);
            dialog->printer()->setPageOrientation(QPageLayout::Landscape);
            dialog->printer()->setPageSize(QPageSize(QPageSize::Legal));
            dialog->accept();
        });
    });
    const PrintJob printed = job();
    EXPECT_EQ(system.print(printed, true), Printers::Result::Printed);
    const QByteArray pdf = readFile(printed.file);
    const qsizetype sheets = pdf.count("/MediaBox [0 0 1008.000000 612.000000]");
    EXPECT_GT(sheets, printed.pages.count());  // fewer lines have room on each
    EXPECT_EQ(sheets, pdf.count("/Type /Page\n"));
}

TEST_F(LongReport, PagesThatCannotBeReadOrAreNotThereAreTold) {
    SystemPrinters system;
    ASSERT_TRUE(system.choose(classes::PdfPrinter));
    const PrintJob printed = job();
    const QString last = QString::number(printed.pages.count());
    const auto print = [&](const QString& typed) {
        QTimer::singleShot(0, [&] {
            QTimer::singleShot(0, [&] {
                auto* const dialog = qobject_cast<QPrintDialog*>(QApplication::activeModalWidget());
                ASSERT_TRUE(dialog);
                dialog->findChild<QRadioButton*>("pagesRadioButton")->setChecked(true);
                dialog->findChild<QLineEdit*>("pagesLineEdit")->setText(typed);
                dialog->accept();
            });
        });
        return system.print(printed, true);
    };
    for (const QString& typed : {QString("3-"), QString("1;3"), QString("4-2"), "1,1" + last}) {
        answers.expect("REPORT NOT PRINTED!");
        EXPECT_EQ(print(typed), Printers::Result::Failed) << typed.toStdString();
        EXPECT_FALSE(QFile::exists(printed.file));
    }
    EXPECT_EQ(print("1,3-" + last), Printers::Result::Printed);
    EXPECT_EQ(readFile(printed.file).count("/Type /Page\n"), printed.pages.count() - 1);
}

// Takes no page layout with smaller margins than its own, as Qt's engines for real printers do.
struct LaserEngine : QPrintEngine {
    explicit LaserEngine(QPrintEngine& sheets) : sheets(sheets) {}
    void setProperty(PrintEnginePropertyKey key, const QVariant& value) override {
        if (key == PPK_QPageLayout && value.value<QPageLayout>().margins().left() < 5) return;
        sheets.setProperty(key, value);
    }
    QVariant property(PrintEnginePropertyKey key) const override { return sheets.property(key); }
    bool newPage() override { return sheets.newPage(); }
    bool abort() override { return sheets.abort(); }
    int metric(QPaintDevice::PaintDeviceMetric id) const override { return sheets.metric(id); }
    QPrinter::PrinterState printerState() const override { return sheets.printerState(); }

    QPrintEngine& sheets;
};

struct Laser : QPrinter {
    Laser() { setEngines(&engine, sheets.paintEngine()); }

    QPrinter sheets;
    LaserEngine engine{*sheets.printEngine()};
};

TEST(SystemPrinters, PrinterWithMarginsTakesTheWholeSheetEitherWayUp) {
    for (const auto orientation : {QPageLayout::Landscape, QPageLayout::Portrait}) {
        for (const auto size : {QPageSize::Letter, QPageSize::A4}) {
            Laser printer;
            EXPECT_TRUE(printer.setPageSize(QPageSize(size)));
            EXPECT_TRUE(usesWholeSheet(printer, orientation));
            const QPageLayout sheet(QPageSize(size), orientation, QMarginsF());
            EXPECT_EQ(printer.pageLayout().fullRectPoints(), sheet.fullRectPoints());
            EXPECT_EQ(QSize(printer.width(), printer.height()),
                      sheet.fullRectPixels(printer.resolution()).size());
        }
    }
}

TEST_F(LongReport, PdfFileIsAPrinterThatAsksWhereToWrite) {
    SystemPrinters system;
    EXPECT_FALSE(system.defaultPrinter().isEmpty());
    ASSERT_TRUE(system.choose(classes::PdfPrinter));
    const PrintJob printed = job();
    writeFile(printed.file, "old");

    answers.expect(classes::PdfPrinter, printed.file);
    answers.expect("OVERWRITE FILE?", Button::No);
    answers.expect(classes::PdfPrinter, Button::Cancel);
    EXPECT_EQ(system.print(printed, false), Printers::Result::Cancelled);
    EXPECT_EQ(readFile(printed.file), "old");

    answers.expect(classes::PdfPrinter, user.path("gone/new"));
    answers.expect("FILE COULD NOT BE WRITTEN!");
    EXPECT_EQ(system.print(printed, false), Printers::Result::Failed);

    answers.expect(classes::PdfPrinter, user.path("new"));
    EXPECT_EQ(system.print(printed, false), Printers::Result::Printed);
    EXPECT_EQ(readFile(user.path("new.pdf")).count("/Type /Page\n"), printed.pages.count());

    const FullDisk disk(readFile(user.path("new.pdf")).size() - 1);
    answers.expect(classes::PdfPrinter, printed.file);
    answers.expect("OVERWRITE FILE?", Button::Yes);
    answers.expect("FILE COULD NOT BE WRITTEN!");
    EXPECT_EQ(system.print(printed, false), Printers::Result::Failed);
    EXPECT_TRUE(readFile(printed.file) == "old");
}

}  // namespace
