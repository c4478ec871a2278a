// How a file comes into its place, and what happens to the one that was there.
#include <gmock/gmock.h>

#include <QRegularExpression>

#include "samples.h"
#include "support/files.h"
#include "support/full_disk.h"

namespace report_writer {
namespace {

using namespace samples;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

constexpr FileType AllTypes[] = {FileType::Pdf, FileType::Doc,  FileType::Rtf, FileType::Xls,
                                 FileType::Txt, FileType::Html, FileType::Xml};

// As a careless maker writes one: A4, with size and font inherited by the page, and no table of places.
constexpr char ForeignPdf[] = R"(%PDF-1.2
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[3 0 R]/Count 1/MediaBox[0 0 595 842]
/Resources<</Font<</F1<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>>>>>>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/Contents 4 0 R>> endobj
4 0 obj <</Length 43>> stream
BT /F1 12 Tf 72 700 Td (Cover letter) Tj ET
endstream endobj
trailer <</Root 1 0 R/Size 5>>
%%EOF
)";

struct ReportFiles : WithFiles {
    // The size and the first line of each page.
    std::vector<std::string> pagesOf(const QString& pdf) const {
        outputOf("qpdf", {"--check", pdf});
        const QStringList texts = outputOf("pdftotext", {"-layout", pdf, "-"}).split('\f');
        std::vector<std::string> pages;
        for (const auto& size : QRegularExpression(R"(size: +(\d+ x \d+))")
                                    .globalMatch(outputOf("pdfinfo", {"-l", "99", pdf})))
            pages.push_back(
                (size.captured(1) + ' ' + texts.value(pages.size()).trimmed().section('\n', 0, 0))
                    .toStdString());
        return pages;
    }

    const Pages upright{trialBalance(), accounts(60)}, across{worksheet(), accounts(4)};
    const QString path = folder.filePath("Smith, Jöhn.pdf");
    const QString name = QFileInfo(path).fileName();
};

TEST_F(ReportFiles, PartsMakeOnePdfThatReplacesTheOldOne) {
    writeFile(path, ForeignPdf);
    written(name, FileType::Pdf, {across, upright, across});
    EXPECT_THAT(pagesOf(path), ElementsAre("792 x 612 WORKSHEET", "612 x 792 TRIAL BALANCE",
                                           "612 x 792 TRIAL BALANCE", "792 x 612 WORKSHEET"));
    EXPECT_EQ(contentOf(folder.path()).size(), 1);
}

TEST_F(ReportFiles, APdfOfAnotherMakerIsContinuedAgainAndAgain) {
    writeFile(path, ForeignPdf);
    written(name, FileType::Pdf, {across}, true);
    written(name, FileType::Pdf, {upright}, true);
    EXPECT_THAT(pagesOf(path), ElementsAre("595 x 842 Cover letter", "792 x 612 WORKSHEET",
                                           "612 x 792 TRIAL BALANCE", "612 x 792 TRIAL BALANCE"));
}

TEST_F(ReportFiles, WithoutAFileToContinueANewOneIsBegun) {
    EXPECT_THAT(pagesOf(written(name, FileType::Pdf, {across}, true)),
                ElementsAre("792 x 612 WORKSHEET"));
}

TEST_F(ReportFiles, WhatCannotBeContinuedStaysAsItIs) {
    const QString locked = folder.filePath("locked.pdf");
    outputOf("qpdf", {"--encrypt", "user", "owner", "256", "--",
                      written(name, FileType::Pdf, {across}), locked});
    writeFile(path, "Not a PDF at all");
    const ::Content before = contentOf(folder.path());
    EXPECT_THAT([&] { written("locked.pdf", FileType::Pdf, {across}, true); },
                ThrowsMessage<NotWritten>(HasSubstr("password")));
    EXPECT_THAT([&] { written(name, FileType::Pdf, {across}, true); },
                ThrowsMessage<NotWritten>(HasSubstr("not a PDF")));
    EXPECT_EQ(contentOf(folder.path()), before);
}

TEST_F(ReportFiles, APdfWhosePagesCannotBeFoundIsNotContinued) {
    const std::pair<const char*, const char*> damages[] = {
        {"/Pages 2 0 R", "/Pages 9 0 R"}, {"/Kids", "/Kins"}, {"/Count 1", "/Count 4"}};
    for (const auto& [sound, damaged] : damages) {
        const QByteArray old = QByteArray(ForeignPdf).replace(sound, damaged);
        writeFile(path, old);
        EXPECT_THAT([&] { written(name, FileType::Pdf, {across}, true); },
                    ThrowsMessage<NotWritten>(HasSubstr("damaged")))
            << damaged;
        EXPECT_TRUE(readFile(path) == old);
    }
}

TEST_F(ReportFiles, OneThatIsNotFinishedLeavesNoTrace) {
    writeFile(path, ForeignPdf);
    const ::Content before = contentOf(folder.path());
    for (const FileType type : AllTypes)
        for (const bool append : {false, true}) {
            ReportFile(path, type, append).add(upright);
            EXPECT_EQ(contentOf(folder.path()), before);
        }
}

TEST_F(ReportFiles, AFullDiskIsToldEvenAtTheLastByte) {
    for (const FileType type : AllTypes)
        for (const bool append : {false, true}) {
            writeFile(path, ForeignPdf);
            const ::Content before = contentOf(folder.path());
            const qint64 size = QFileInfo(written(name, type, {upright, upright}, append)).size();
            for (const qint64 room : {qint64(100), size - 1}) {
                restore(folder.path(), before);
                const FullDisk disk(room);
                EXPECT_THROW(written(name, type, {upright, upright}, append), NotWritten)
                    << int(type) << ' ' << room;
                EXPECT_TRUE(contentOf(folder.path()) == before);
            }
        }
}

TEST_F(ReportFiles, APlaceWhereNoFileCanBeIsToldAtOnce) {
    EXPECT_THROW(ReportFile(folder.filePath("gone/report.pdf"), FileType::Pdf), NotWritten);
    EXPECT_THROW(ReportFile(folder.path(), FileType::Xls), NotWritten);
}

}  // namespace
}  // namespace report_writer
