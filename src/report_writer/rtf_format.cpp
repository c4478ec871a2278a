// Rich text: a section for each part, with the page's head and foot as the word processor's own. Each of
// our pages is a table, because one long table takes word processors minutes to lay out.
#include <algorithm>

#include "report_writer/format.h"
#include "report_writer/grid.h"
#include "report_writer/paging.h"
#include "report_writer/progress.h"

namespace report_writer {

namespace {

constexpr QRgb Colors[] = {Black, Gray, Red, LightRule, Shade};

// Tables and sections must be kept apart by a paragraph; this one is a point high.
constexpr char TinyParagraph[] = "\\pard\\plain\\fs2\\sl-20\\slmult0";

QByteArray word(const char* name, int number) { return '\\' + (name + QByteArray::number(number)); }

int rtfNumberOf(QRgb color) { return int(std::ranges::find(Colors, color) - Colors) + 1; }

QByteArray rtfOf(const QString& text) {
    QByteArray rtf;
    for (const QChar letter : text) {
        const char16_t code = letter.unicode();
        if (code == '\\' || code == '{' || code == '}') rtf += '\\';
        if (code == '\n')
            rtf += "\\line ";
        else if (code < 0x80)
            rtf += char(code);
        else if (code <= 0xFF)
            rtf += "\\'" + QByteArray::number(code, 16);
        else
            rtf += word("u", std::int16_t(code)) + "\\'3f";
    }
    return rtf;
}

QByteArray border(const char* side, Twips thickness, QRgb color, const char* kind = "\\brdrs") {
    return side + (kind + word("brdrw", thickness)) + word("brdrcf", rtfNumberOf(color));
}

// Ends with the blank behind which the text follows.
QByteArray rtfOf(const Type& type) {
    return word("fs", type.size / 10) + (type.bold ? "\\b" : "") +
           (type.color == Black ? QByteArray() : word("cf", rtfNumberOf(type.color))) + ' ';
}

QByteArray paragraph(const Type& type, Align align, Twips left, Twips right) {
    constexpr const char* Sides[] = {"\\ql", "\\qc", "\\qr"};
    return Sides[int(align)] + word("li", left) + word("ri", right) + word("sl", -type.leading()) +
           "\\slmult0";
}

// `guess` is shown by programs that compute no fields.
QByteArray fieldOf(const QByteArray& instruction, int guess, const Type& type) {
    return "{\\field{\\*\\fldinst " + instruction + "}{\\fldrslt" + rtfOf(type) +
           QByteArray::number(guess) + "}}";
}

class TableRow {
   public:
    TableRow(Twips leastHeight, const char* kind = "")
        : definition_("\\trowd\\trgaph0\\trleft0" + word("trrh", leastHeight) + kind) {}

    // `right` counts from the margin; `content` is the look of a paragraph and its text.
    void add(Twips right, const QByteArray& look, const QByteArray& content) {
        definition_ += look + word("cellx", right);
        cells_ += "\\pard\\plain\\intbl" + content + "\\cell\n";
    }
    QByteArray rtf() const {
        return cells_.isEmpty() ? QByteArray() : definition_ + '\n' + cells_ + "\\row\n";
    }

   private:
    QByteArray definition_, cells_;
};

class Section {
   public:
    // `countsOn`: its pages are numbered with those of the whole file, not from its own first number. That
    // number is unknown to some word processors, so that each of these pages is a section, and has it in words.
    Section(const Paging& paging, QIODevice& file, bool countsOn)
        : paging_(paging),
          measures_(paging.measures),
          frame_(paging.frame),
          file_(file),
          countsOn_(countsOn) {}

    void write() {
        int number = paging_.report.firstPage;
        file_.write(setup(number) + pageHead() + pageFoot(number));
        const QByteArray heads = columnHeads();
        for (const Page& page : paging_.pages) {
            Progress::note(int(&page - paging_.pages.data()) + 1, int(paging_.pages.size()));
            // A long text is written whole where it begins, and the word processor breaks it.
            const auto rest = std::ranges::find_if(page, &Placed::firstRow);
            const bool isFirst = &page == &paging_.pages.front();
            const char* const pageBreak = isFirst || !countsOn_ ? "" : "\\pagebb";
            if (!isFirst && !countsOn_ && rest == page.end())
                file_.write(TinyParagraph + QByteArray("\\par\\sect") + setup(number) + pageHead() +
                            pageFoot(number));
            if (rest == page.end()) file_.write(TinyParagraph + (pageBreak + ("\\par\n" + heads)));
            for (auto placed = rest == page.end() ? page.begin() : rest + 1; placed != page.end();
                 ++placed)
                file_.write(rowOf(*placed));
            ++number;
        }
        file_.write(TinyParagraph);
    }

   private:
    QByteArray setup(int number) const {
        return "\\sectd\\sbkpage" + QByteArray(paging_.report.landscape ? "\\lndscpsxn" : "") +
               word("pgwsxn", measures_.paperWidth) + word("pghsxn", measures_.paperHeight) +
               word("marglsxn", measures_.sideMargin) + word("margrsxn", measures_.sideMargin) +
               word("margtsxn", frame_.columnHeadsTop - 100) +
               word("margbsxn", measures_.paperHeight - frame_.footTop + Frame::RuleGap) +
               word("headery", measures_.topMargin) + word("footery", measures_.bottomMargin - 40) +
               (countsOn_ ? "\\pgncont" : "\\pgnrestart" + word("pgnstarts", number)) + '\n';
    }

    QByteArray pageHead() const {
        QByteArray rtf = "{\\header";
        for (const Caption& caption : frame_.head)
            rtf +=
                "\\pard\\plain" + word("sa", Frame::HeadingGap) +
                paragraph(caption.type, caption.align, measures_.padding(), measures_.padding()) +
                rtfOf(caption.type) + rtfOf(caption.text) + "\\par\n";
        if (frame_.head.empty()) rtf += TinyParagraph + QByteArray("\\par");
        return rtf + "}\n";
    }

    QByteArray pageFoot(int number) const {
        TableRow row(0);
        const auto add = [&](const Caption& caption, Twips right, const QByteArray& text) {
            const Twips padding = caption.align == Align::Center ? 0 : measures_.padding();
            row.add(right - measures_.sideMargin, border("\\clbrdrt", Hairline, LightRule),
                    paragraph(caption.type, caption.align, padding, padding) +
                        word("sb", Frame::RuleGap) + rtfOf(caption.type) + text);
        };
        const Type& type = frame_.pageNumber.type;
        add(frame_.date, frame_.foot.room.left, rtfOf(frame_.date.text));
        add(frame_.foot, frame_.foot.room.right, rtfOf(frame_.foot.text));
        add(frame_.pageNumber, measures_.body().right,
            countsOn_ ? "Page " + fieldOf("PAGE", number, type) + " of " +
                            fieldOf("NUMPAGES", int(paging_.pages.size()), type)
                      : "Page " + QByteArray::number(number));
        return "{\\footer" + row.rtf() + TinyParagraph + "\\par}\n";
    }

    QByteArray columnHeads() const {
        std::vector<PrintedLine> lines = headLinesOf(paging_.report);
        if (lines.empty()) lines.emplace_back();  // for the rule alone
        const Type type = ColumnHeadLook.type(measures_.typeSize);
        QByteArray rtf;
        for (const PrintedLine& line : lines) {
            const bool isLast = &line == &lines.back();
            TableRow row(isLast ? frame_.columnHeadsHeight : frame_.sharedHeadsHeight, "\\trhdr");
            for (const Slot& slot : slotsOf(line, paging_.report)) {
                const QByteArray spacing =
                    isLast ? word("sa", Frame::RuleGap)
                           : border("\\brdrb", Hairline, Gray) + word("brsp", 40) + word("sa", 20);
                row.add(rightOf(slot),
                        "\\clvertalb" + (isLast ? border("\\clbrdrb", Strong, Black) : ""),
                        slot.cell ? textParagraph(line, slot, type) + spacing + rtfOf(type) +
                                        rtfOf(slot.cell->text())
                                  : QByteArray("\\fs2"));
            }
            rtf += row.rtf();
        }
        return rtf;
    }

    QByteArray rowOf(const Placed& placed) const {
        const PrintedLine& line = *placed.line;
        const bool isWriteIn = line.style == Style::WriteIn;
        QByteArray look = isWriteIn ? border("\\clbrdrb", Hairline, LightRule) : QByteArray();
        if (line.shaded) look += word("clcbpat", rtfNumberOf(Shade));
        TableRow row(
            placed.isWhole ? placed.before + placed.height - (isWriteIn ? Hairline : 0) : 0,
            placed.isWhole ? "\\trkeep" : "");
        for (const Slot& slot : slotsOf(line, paging_.report))
            row.add(rightOf(slot), look, contentOf(placed, slot));
        return row.rtf();
    }

    QByteArray contentOf(const Placed& placed, const Slot& slot) const {
        const PrintedLine& line = *placed.line;
        const Type type = measures_.typeOf(line.style);
        const Twips air = std::max(0, placed.height - placed.rows * type.leading()) / 2;
        // An empty cell is ready to be typed into, and no higher than its row.
        if (!slot.cell) return word("sl", -std::min(type.leading(), placed.height)) + rtfOf(type);

        const PrintedCell& cell = *slot.cell;
        QByteArray rtf =
            cell.figure() ? figureParagraph(line, slot, type) : textParagraph(line, slot, type);
        if (cell.figure() && isTotal(line.style)) {
            rtf += word("sb", placed.before) + border("\\brdrt", Thin, Black) + word("brsp", air);
            if (line.style == Style::GrandTotal)
                rtf += border("\\brdrb", Thin, Black, "\\brdrdb") + word("brsp", 10);
        } else {
            rtf += word("sb", placed.before + air);
        }
        return rtf + rtfOf(type) + rtfOf(cell.text());
    }

    // With a little more room than on our pages, so that no other program wraps it sooner.
    QByteArray textParagraph(const PrintedLine& line, const Slot& slot, const Type& type) const {
        Extent room = measures_.roomOf(line, *slot.cell);
        if (slot.cell->align == Align::Left) room.right += measures_.padding() / 2;
        if (slot.cell->align == Align::Right) room.left -= measures_.padding() / 2;
        return paragraphIn(room, slot, type);
    }

    QByteArray figureParagraph(const PrintedLine& line, const Slot& slot, const Type& type) const {
        const Twips left = isTotal(line.style)
                               ? measures_.ruleOf(slot.column).left - measures_.padding() / 4
                               : measures_.edges[slot.column];
        return paragraphIn({left, measures_.endOfFigure(line, *slot.cell, slot.cell->text())}, slot,
                           type);
    }

    QByteArray paragraphIn(Extent room, const Slot& slot, const Type& type) const {
        return paragraph(type, slot.cell->align, room.left - measures_.edges[slot.column],
                         measures_.edges[slot.column + slot.span] - room.right);
    }

    Twips rightOf(const Slot& slot) const {
        return measures_.edges[slot.column + slot.span] - measures_.sideMargin;
    }

    const Paging& paging_;
    const Measures& measures_;
    const Frame& frame_;
    QIODevice& file_;
    const bool countsOn_;
};

class RtfFormat : public Format {
   public:
    explicit RtfFormat(QIODevice& file) : file_(file) {
        file_.write(
            "{\\rtf1\\ansi\\ansicpg1252\\uc1\\deff0{\\fonttbl{\\f0\\fswiss\\fcharset0 "
            "Arial;}}\n{\\colortbl;");
        for (const QRgb color : Colors)
            file_.write(word("red", qRed(color)) + word("green", qGreen(color)) +
                        word("blue", qBlue(color)) + ';');
        file_.write("}\n");
    }

    void add(const Pages& part) override {
        if (std::exchange(isBegun_, true)) file_.write("\\sect");
        countsOn_ = countsOn_ && !part.report().isBound();
        Section(part.paging(), file_, countsOn_).write();
    }

    void finish() override { file_.write("\\par}\n"); }

   private:
    QIODevice& file_;
    bool isBegun_ = false;
    bool countsOn_ = true;
};

}  // namespace

std::unique_ptr<Format> rtfFormat(QIODevice& file) { return std::make_unique<RtfFormat>(file); }

}  // namespace report_writer
