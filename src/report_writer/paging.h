// Where the pages of a report end, and what stands on each from top to bottom. Painted pages and the
// word processor's file are both made from it.
#pragma once

#include <map>
#include <vector>

#include "report_writer/measures.h"

namespace report_writer {

// A text of the frame that all pages have.
struct Caption {
    QString text;
    Type type;
    Extent room;
    Align align;
    QStringList rows;

    Twips height() const { return Twips(rows.size()) * type.leading(); }
};

struct Frame {
    static constexpr Twips HeadingGap = 50;  // below each caption of the page's head
    static constexpr Twips RuleGap = 60;     // between a rule and the captions that it sets off

    std::vector<Caption> head;
    std::vector<Caption> sharedHeads, columnHeads;
    Caption date, foot, pageNumber;  // the last without its text

    Twips columnHeadsTop, sharedHeadsHeight, columnHeadsHeight;
    Twips bodyTop, bodyBottom;
    Twips footTop;
};

// A line on a page, or some rows of one whose texts are too long to stay together.
struct Placed {
    const PrintedLine* line;
    int firstRow, rows;
    bool isWhole;
    Twips before;  // empty room above it
    Twips height;
};
using Page = std::vector<Placed>;

struct Paging {
    explicit Paging(Report lines);
    Paging(const Paging&) = delete;  // the pages point to its lines

    const Report report;
    Measures measures;
    Frame frame;
    std::map<int, PrintedLine> continued;  // headings as they are repeated, by their line
    std::vector<Page> pages;

    QString numberOf(int page) const;  // "Page 2 of 7" for page 1
    QStringList rowsOf(const Placed& placed, const PrintedCell& cell) const;

   private:
    void layOut(Twips smallerBy);
};

}  // namespace report_writer
