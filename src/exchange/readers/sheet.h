// Rows of cells, as every reader gives them. Rows and columns count from 0, the empty ones too; only cells
// that hold something take memory.
#pragma once

#include <QString>
#include <cmath>
#include <span>
#include <vector>

#include "tables/money.h"

namespace exchange {

// A number or a text by itself, whatever its neighbours are.
class Cell {
   public:
    Cell() = default;
    Cell(QString text) : text_(std::move(text)) {}
    // `shown`: the amount that its worksheet shows, where the number alone says something else.
    Cell(double number, QString shown = {}) : text_(std::move(shown)), number_(number) {}

    // The failed result of a formula: no text, and as an amount "#REF!".
    static Cell error(QString shown) { return Cell(INFINITY, std::move(shown)); }

    bool isNumber() const { return std::isfinite(number_); }
    QString text() const;  // of a number its plain digits
    QString trimmed() const { return text().trimmed(); }
    QString shown() const { return text_.isEmpty() ? text() : text_; }
    // By itself; those of a whole file are read by Amounts.
    tables::Money amount() const;

   private:
    QString text_;
    double number_ = NAN;
};

class Sheet {
   public:
    struct Placed {
        int row, column;
        Cell cell;
    };

    // Valid while its sheet lives.
    class Row {
       public:
        const Cell& operator[](int column) const;  // an empty one where there is none
        int place() const { return place_; }
        std::span<const Placed> cells() const { return cells_; }  // those that hold something

       private:
        friend class Sheet;
        Row(int place, std::span<const Placed> cells) : place_(place), cells_(cells) {}

        int place_;
        std::span<const Placed> cells_;
    };

    // In any order; of two in one place the later one counts.
    explicit Sheet(std::vector<Placed> cells = {});

    // Up to the last one that holds something.
    int rowCount() const { return cells_.empty() ? 0 : cells_.back().row + 1; }
    int columnCount() const { return columnCount_; }

    Row row(int place) const;
    std::vector<Row> filledRows(int from = 0) const;

   private:
    std::vector<Placed> cells_;
    int columnCount_ = 0;
};

// Its first 15 digits, which is what a spreadsheet shows, and never an exponent: "1000", "-537.42".
QString plainDigits(double number);

// "A" is 0, "AB" 27; -1 for what are no letters.
int columnOf(const QString& letters);

}  // namespace exchange
