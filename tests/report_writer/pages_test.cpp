// The pages, as a PDF reader finds them.
#include <gmock/gmock.h>

#include <QPainter>
#include <QRegularExpression>
#include <QXmlStreamReader>

#include "core/clock.h"
#include "report_writer/paging.h"
#include "samples.h"

namespace report_writer {
namespace {

using namespace samples;
using testing::Contains;
using testing::ElementsAre;

struct Word {
    QString text;
    QRectF box;  // in points
};

struct Paper {
    QSizeF size;
    std::vector<Word> words;
};

using Texts = std::vector<std::string>;

struct PrintedPages : WithFiles {
    PrintedPages() { core::stopClockAt({QDate(2013, 2, 11), QTime(14, 30)}); }
    ~PrintedPages() override { core::stopClockAt({}); }

    std::vector<Texts> textsOf(const Pages& pages) const {
        const QString text =
            outputOf("pdftotext", {"-layout", written("pages.pdf", FileType::Pdf, {pages}), "-"});
        std::vector<Texts> all;
        for (const QString& page : text.split('\f', Qt::SkipEmptyParts)) {
            all.emplace_back();
            for (const QString& line : page.split('\n', Qt::SkipEmptyParts))
                all.back().push_back(line.simplified().toStdString());
        }
        return all;
    }

    std::vector<Paper> papersOf(const Pages& pages) const {
        QXmlStreamReader xml(
            outputOf("pdftotext", {"-bbox", written("pages.pdf", FileType::Pdf, {pages}), "-"}));
        const auto number = [&](const char* name) {
            return xml.attributes().value(name).toDouble();
        };
        std::vector<Paper> papers;
        while (!xml.atEnd()) {
            if (xml.readNext() != QXmlStreamReader::StartElement) continue;
            if (xml.name() == u"page") papers.push_back({{number("width"), number("height")}, {}});
            if (xml.name() != u"word") continue;
            const QRectF box(QPointF(number("xMin"), number("yMin")),
                             QPointF(number("xMax"), number("yMax")));
            papers.back().words.push_back({xml.readElementText(), box});
        }
        return papers;
    }
};

TEST_F(PrintedPages, EachHasHeadsAndNumberAndGoesOnWithItsGroup) {
    const std::vector<Texts> pages = textsOf(Pages(trialBalance(), accounts(120)));
    ASSERT_EQ(pages.size(), 3);
    for (std::size_t page = 0; page < 3; ++page) {
        EXPECT_EQ(pages[page][0], "TRIAL BALANCE");
        EXPECT_EQ(pages[page][4], "Account Name Balance Adjustments Balance Ref.");
        EXPECT_EQ(pages[page].back(),
                  "02/11/2013 2:30 PM Page " + std::to_string(page + 1) + " of 3");
    }
    EXPECT_EQ(pages[0][5], "Balance Sheet");
    EXPECT_EQ(pages[1][5], "Balance Sheet (continued)");
    EXPECT_EQ(pages[2][5], "Income Statement (continued)");
    EXPECT_THAT(pages[2], Contains("Total of all accounts 0.00 0.00 0.00"));
}

TEST_F(PrintedPages, ALongTitleIsDividedBehindTheReportsName) {
    for (const auto& [name, gap, rest] :
         {std::tuple("GROUPED TRIAL BALANCE", " - ",
                     "Primary Group Code is: Group 1 ( Sorted by Group Code )"),
          {"CASH RECEIPTS LISTING FOR JOURNAL:", "  ", "02 - CASH RECEIPTS ( Cash A/C# 1001 )"}}) {
        Layout layout = trialBalance();
        layout.title = QString(name) + gap + rest;
        const Texts page = textsOf(Pages(layout, accounts(2)))[0];
        EXPECT_EQ(page[0], name);
        EXPECT_EQ(page[1], rest);
    }
}

TEST_F(PrintedPages, AContinuedHeadingLeavesItsOpeningBalanceBehind) {
    const std::vector<Texts> pages = textsOf(Pages(ledger(), postings(1, 60)));
    ASSERT_EQ(pages.size(), 2);
    EXPECT_EQ(pages[0][4], "A1000 Bank account 100.00");
    EXPECT_EQ(pages[0][6], "01/02/2012 Check 1 (100.25) 2,499.75");
    EXPECT_EQ(pages[1][4], "A1000 Bank account (continued)");
}

TEST_F(PrintedPages, AStatementHasAPageForEachPartFromItsOwnFirstNumber) {
    Layout layout = statement();
    layout.firstPage = 3;
    layout.groups[0].newPage = true;
    const std::vector<Texts> pages = textsOf(Pages(layout, statementRows(), true));
    ASSERT_EQ(pages.size(), 2);
    EXPECT_THAT(pages[0],
                ElementsAre("Harbor Light Marine Supply, Inc.", "Balance Sheet",
                            "December 31, 2012", "Assets", "Current Assets", "Cash 48,211",
                            "Accounts receivable 112,000", "Total Current Assets 160,211",
                            "Equipment", "Vehicles 64,000", "Accumulated depreciation (21,501)",
                            "Total Equipment 42,500", "Total Assets 202,710",
                            "02/11/2013 2:30 PM See accountant's compilation report. Page 3"));
    EXPECT_EQ(pages[1][3], "Liabilities and Equity");
    EXPECT_THAT(pages[1].back(), testing::EndsWith("Page 4"));
    layout.firstPage = 1;  // it is bound with others all the same
    EXPECT_THAT(textsOf(Pages(layout, statementRows()))[0].back(), testing::EndsWith("Page 1"));
}

TEST_F(PrintedPages, AnOuterHeadingGoesAlongToTheNewPageOfItsFirstGroup) {
    Layout layout = statement();
    layout.groups[1].newPage = true;
    Texts tops;
    for (const Texts& page : textsOf(Pages(layout, statementRows())))
        tops.push_back(page[3] + ": " + page[4]);
    EXPECT_THAT(tops, ElementsAre("Assets: Current Assets", "Assets (continued): Equipment",
                                  "Liabilities and Equity: Liabilities",
                                  "Liabilities and Equity (continued): Equity"));
}

// With groups of every length, each kind of line comes to stand at the end of a page.
TEST_F(PrintedPages, NoTotalIsOrphanedAndNoHeadingStranded) {
    for (int length = 1; length <= 60; ++length) {
        const Pages pages(ledger(), postings(200 / length, length));
        const Paging& paging = pages.paging();
        const std::vector<PrintedLine>& lines = pages.report().lines;
        auto next = lines.begin();
        for (const Page& page : paging.pages) {
            SCOPED_TRACE(std::to_string(length) + " lines, page " +
                         std::to_string(&page - &paging.pages[0]));
            const auto first = std::ranges::find_if(
                page, [](const Placed& placed) { return !isHeading(placed.line->style); });
            ASSERT_NE(first, page.end());
            EXPECT_TRUE(isHeading(page.front().line->style));
            EXPECT_EQ(first->line->style, Style::Plain);
            EXPECT_FALSE(isHeading(page.back().line->style));
            Twips bottom = paging.frame.bodyTop;
            for (const Placed& placed : page) {
                bottom += placed.before + placed.height;
                if (next != lines.end() && placed.line == &*next) ++next;
            }
            EXPECT_LE(bottom, paging.frame.bodyBottom);
        }
        EXPECT_EQ(next, lines.end()) << "a line is missing";
    }
}

TEST_F(PrintedPages, AReportOfTotalsAloneFillsItsPagesAndKeepsItsEndTogether) {
    Layout layout = ledger();
    layout.groups[0].head = {};
    layout.lines = {{.when = [](const Scope&) { return false; }}};
    for (int groups = 60; groups <= 90; ++groups) {
        const Pages pages(layout, postings(groups, 1));
        EXPECT_LE(pages.count(), 4);
        EXPECT_EQ(pages.paging().pages.back().front().line->style, Style::Subtotal) << groups;
    }
}

TEST_F(PrintedPages, FiguresStandAtOneDecimalPointWithParenthesesHanging) {
    RowList rows("NAME C(1), AMT N(17,2)");
    rows.add(QString("x"), tables::Money::fromCents(111111100));
    rows.add(QString("x"), tables::Money::fromCents(-825));
    Layout layout;
    layout.columns = {{.name = "NAME", .grows = true}, {"AMT", "", Kind::Amount}};
    layout.foot = {{Style::Total, {{"AMT", sum("AMT")}}},
                   {.cells = {{.column = "AMT", .kind = Kind::RoundAmount}}},
                   {.cells = {{.column = "AMT",
                               .content = [](const Scope&) { return tables::Decimal(125, 1); },
                               .kind = Kind::Percent}}}};
    // What follows the point, in thousandths of the type's nine points.
    const std::map<QString, int> tails = {{"1,111,111.00", 278 + 2 * 556},
                                          {"(8.25)", 278 + 2 * 556 + 333},
                                          {"1,111,102.75", 278 + 2 * 556},
                                          {"(8)", 333},
                                          {"12.5%", 278 + 556 + 889}};
    std::vector<double> points;
    const std::vector<Paper> papers = papersOf(Pages(layout, rows, true));
    for (const Word& word : papers[0].words)
        if (tails.contains(word.text))
            points.push_back(word.box.right() - tails.at(word.text) * 0.009);
    ASSERT_EQ(points.size(), tails.size());
    EXPECT_THAT(points, testing::Each(testing::DoubleNear(points[0], 0.15)));
}

void expectInsideAndApart(const Paper& paper) {
    const QRectF inside = QRectF({}, paper.size).adjusted(36, 34, -36, -34);
    for (auto word = paper.words.begin(); word != paper.words.end(); ++word) {
        EXPECT_TRUE(inside.contains(word->box)) << qPrintable(word->text);
        for (auto other = paper.words.begin(); other != word; ++other)
            EXPECT_FALSE(word->box.adjusted(0, 0.5, 0, -0.5).intersects(other->box))
                << qPrintable(word->text) << " on " << qPrintable(other->text);
    }
}

TEST_F(PrintedPages, NothingIsCutOffOrCoveredWithTheWidestValues) {
    for (Layout layout : {trialBalance(), worksheet()})
        for (const bool landscape : {false, true}) {
            layout.landscape = landscape;
            layout.headings = {"Company", QString(120, 'Q')};
            layout.pageFoot = QString(120, 'Q');
            const std::vector<Paper> papers = papersOf(Pages(layout, widestAccounts(4)));
            ASSERT_EQ(papers.size(), 1);
            EXPECT_EQ(papers[0].size, landscape ? QSizeF(792, 612) : QSizeF(612, 792));
            expectInsideAndApart(papers[0]);
            QStringList words;
            for (const Word& word : papers[0].words)
                words << word.text;
            EXPECT_EQ(words.join("").count('Q'), 240);
            EXPECT_EQ(words.filter("MM").join("").size() + words.count("M"), 2 * 40 + 2 * 35);
            EXPECT_EQ(words.filter(QRegularExpression(R"(^\(?999,999,999,999\.99\)?$)")).size(),
                      12);
        }
}

TEST_F(PrintedPages, UsualValuesNeitherWrapNorShrinkAndSharedHeadingsStandOverTheirPair) {
    const Pages pages(worksheet(), accounts(10));
    EXPECT_EQ(pages.paging().measures.typeSize, 180);
    const Texts page = textsOf(pages)[0];
    EXPECT_EQ(page[3], "Unadjusted Adjustments Adjusted Trial Balance");
    EXPECT_EQ(page[8], "A1003 Accumulated Depreciation - Vehicles 209.17 209.17");

    std::map<QString, std::vector<double>> middles;
    const std::vector<Paper> papers = papersOf(pages);
    for (const Word& word : papers[0].words)
        middles[word.text].push_back(word.box.center().x());
    std::ranges::sort(middles["Credit"]);
    EXPECT_THAT(middles["Adjustments"],
                ElementsAre(testing::AllOf(testing::Gt(middles["Credit"][0]),
                                           testing::Lt(middles["Credit"][1]))));
}

TEST_F(PrintedPages, ANoteLongerThanAPageGoesOnWithEveryWord) {
    QStringList words;
    for (int n = 0; n < 2000; ++n)
        words << QString("n’%1").arg(n);
    const Pages pages(record(), profile(words.join(' ')));
    EXPECT_THAT(textsOf(pages)[0],
                testing::IsSupersetOf({"Client since 03/05/1998", "Fee 1,250.00"}));
    QStringList found;
    for (const Paper& paper : papersOf(pages)) {
        expectInsideAndApart(paper);
        for (const Word& word : paper.words)
            if (word.text.startsWith("n’")) found << word.text;
    }
    EXPECT_GT(pages.count(), 1);
    found.sort();
    words.sort();
    EXPECT_EQ(found, words);
}

TEST_F(PrintedPages, APictureInAnySizeShowsThePageWhereItIsAskedFor) {
    const Pages pages(trialBalance(), accounts(10));
    for (const int width : {425, 1700}) {
        QImage image(width + 100, width * 22 / 17, QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        pages.paint(painter, 0, QRectF(100, 0, width, image.height()));
        EXPECT_TRUE(painter.transform().isIdentity());
        QRect inked;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (qGray(image.pixel(x, y)) < 230) inked |= QRect(x, y, 1, 1);
        const double inch = width / 8.5;
        EXPECT_NEAR((inked.left() - 100) / inch, 0.6, 0.03);
        EXPECT_NEAR((inked.right() - 100) / inch, 7.9, 0.03);
        EXPECT_NEAR(inked.bottom() / inch, 10.5, 0.05);
    }
}

}  // namespace
}  // namespace report_writer
