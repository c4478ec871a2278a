// What a report looks like, as data: its columns, and the lines that are printed for each row, around
// each group of rows, and around the whole. No measures stand in it: the writer fits it to the paper,
// upright or across, and every file type takes from it what it can show.
//
//     Layout layout;
//     layout.columns = {{"ACNO", "Account"}, {.name = "ACNA", .heading = "Name", .grows = true},
//                       {"ATB", "Balance", Kind::Amount}};
//     layout.groups = {{.by = "ACCOUNT_TYPE",
//                       .foot = {{Style::Subtotal, {{"ACNA", text("Total")}, {"ATB", sum("ATB")}}}}}};
#pragma once

#include <QByteArray>
#include <QString>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "tables/row_list.h"

namespace report_writer {

using Row = tables::RowList::Row;

// Headings and switches of a run, by their names in any letter case: lcRT_TITLE, llShowOutofBal. One that
// was not set is missing, empty, 0 and false. A name that is not in value_names.cpp is a fault.
class Values {
   public:
    template <class T>
    void set(QByteArrayView name, const T& value) {
        values_[keyOf(name)] = tables::valueOf(value);
    }
    void set(QByteArrayView name, const char* text) { set(name, QString::fromUtf8(text)); }

    tables::Value value(QByteArrayView name) const;
    QString text(QByteArrayView name) const;
    tables::Money money(QByteArrayView name) const;
    int integer(QByteArrayView name) const;
    bool flag(QByteArrayView name) const;

   private:
    static QByteArray keyOf(QByteArrayView name);

    std::map<QByteArray, tables::Value> values_;
};

// What a line sees while it is printed. Its rows are those of the group in whose head or foot it stands;
// for a row's own line those of the innermost group, and else all. Hidden rows are among them.
class Scope {
   public:
    virtual ~Scope() = default;

    virtual const Row& row() const = 0;  // in a head the first one, in a foot the last
    // With a condition it looks at each of the rows, every time; the Content `sum` does so only once.
    virtual tables::Money sum(QByteArrayView column,
                              const tables::RowList::Condition& only = {}) const = 0;
    virtual int count() const = 0;
    virtual bool any(const tables::RowList::Condition& condition) const = 0;
    virtual tables::Money running(QByteArrayView column) const = 0;  // the sum up to and with row()
    virtual bool isFirst() const = 0;                                // is row() the first of them?
    virtual const Scope& report() const = 0;                         // all rows

    // What `work` answers for these rows; it is asked the first time only.
    using Work = std::function<tables::Money(const Scope&)>;
    virtual tables::Money once(const std::shared_ptr<const Work>& work) const = 0;
};

using Content = std::function<tables::Value(const Scope&)>;  // a missing value prints blank
using When = std::function<bool(const Scope&)>;              // none: always

Content field(const QByteArray& column);
Content text(const QString& text);
Content amount(tables::Money amount);
Content sum(const QByteArray& column, tables::RowList::Condition only = {});
Content running(const QByteArray& column);
Content difference(Content from, Content less);

enum class Kind {
    Text,  // also a number without separators, a date, Yes and No
    Amount,
    RoundAmount,  // an amount that is printed in whole units when the run asks for it
    Number,       // with the decimals that it has
    Percent,      // the same, and a percent sign
    Date,
};

// It gets the room that its heading and its longest value need. When no column has a heading, there are
// no column heads.
struct Column {
    QByteArray name;       // cells go by it; a row's own line shows the field of that name
    QString heading = {};  // may have several lines
    Kind kind = Kind::Text;
    bool grows = false;  // takes the room that is left, and its texts wrap when they need more
    QString over =
        {};  // a heading above its own, which it shares with neighbours that have the same
    // Its amount, where no field holds it as it is printed. Cells and sums of this name take it.
    std::function<tables::Money(const Row&)> computed = {};

    bool holdsAmounts() const { return kind == Kind::Amount || kind == Kind::RoundAmount; }
};

enum class Align { Left, Center, Right };

// One whose column the layout doesn't have is left out; of several in one column the first is printed
// that has something to show.
struct Cell {
    QByteArray column;
    Content content = {};  // none: the field that the column is named after
    int span = 1;          // columns that it may take, from its own on
    When when = {};
    std::optional<Kind> kind = {};    // none: that of its column
    std::optional<Align> align = {};  // none: figures right; texts left, unless alone among figures
};

enum class Style {
    Plain,
    Note,     // smaller, and stays with the line before it
    Heading,  // headings stay with the line behind them
    Subheading,
    Subtotal,  // totals are ruled, and never the first line of a page
    Total,
    GrandTotal,
    Warning,
    Blank,
    WriteIn,  // room to write in by hand
};

// One without anything to show is left out, unless it is Blank or WriteIn.
struct Line {
    Style style = Style::Plain;
    std::vector<Cell> cells = {};
    When when = {};
    int indent = 0;  // steps, of its first cell
};
using Lines = std::vector<Line>;
Line wholeRow(const std::vector<Column>& columns);  // each shows its field

// Rows that follow each other and have the same values in the columns `by`. The headings of its head
// are repeated on each page that it goes on to. When all its rows are hidden it is left out, unless its
// foot shows an amount that the totals around it need to add up.
struct Group {
    QByteArray by;
    Lines head = {}, foot = {};
    bool newPage = false;
    // Of the innermost group: its rows are one item, which is shaded as one and stays on one page.
    bool together = false;
    std::function<tables::Value(const Row&)> key = {};  // what else they share: the month of a date
};

struct Layout {
    bool landscape = false;
    bool statement = false;   // a financial statement: centered head, larger type, wider margins
    bool wholeUnits = false;  // for RoundAmount, whatever the run asks for

    QString name;  // among the parts of one file: that of a workbook's sheet. None: the title

    // On every page; empty ones are left out.
    QString title;
    QStringList headings;  // below it: company, book, memo
    QString pageFoot;      // beside date and page number
    int firstPage = 1;     // from 1 on they are "Page 1 of 2", else "Page 3"

    std::vector<Column> columns;
    Lines head;
    std::vector<Group> groups;  // from the outermost
    Lines lines;                // for each row; none: the whole row
    Lines foot;

    tables::RowList::Condition hidden;  // rows that are not printed, but count in all sums
    bool shaded = false;                // every other row
    bool llShade = false;               // beginning with the first one, not the second
};

}  // namespace report_writer
