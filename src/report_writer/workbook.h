// A workbook in the binary format of Excel 97 and later (BIFF8). It is gathered in memory, since the
// file begins with what its sheets have in common.
#pragma once

#include <QHash>
#include <QIODevice>
#include <QStringList>
#include <map>
#include <vector>

#include "report_writer/little_endian.h"
#include "report_writer/type.h"

namespace report_writer {

struct CellFormat {
    enum Side {
        Left = 1,
        Right = 3,
        CenteredAcross = 6
    };  // the last over the empty cells behind it
    enum Border { None = 0, Single = 1, Double = 6 };

    Type type{200};
    QString picture = "General";
    Side side = Left;
    int indent = 0;
    bool wraps = false;
    bool atBottom = false;
    Border above = None, below = None;

    bool operator==(const CellFormat&) const = default;
};

struct SheetSetup {
    QString name;             // made fit for a sheet, and to differ from the others
    std::vector<int> widths;  // in digits
    int headRows = 0;         // they stay in sight, and are printed on each page
    bool landscape = false;
};

class Workbook {
   public:
    static constexpr int RowsOfSheet = 65536;
    static constexpr int LongestText = 4000;

    void addSheet(SheetSetup setup);

    // Into the last sheet; row by row, and from the left. A text is never taken for a formula.
    void putText(int row, int column, const CellFormat& format, const QString& text);
    void putNumber(int row, int column, const CellFormat& format, double number);
    void putEmpty(int row, int column, const CellFormat& format);

    // Spreadsheets don't measure the rows of a file that they open.
    void needHeight(Twips height);  // for the row of the last cell

    void write(QIODevice& file) const;

   private:
    struct Sheet {
        SheetSetup setup;
        int rows = 0;
        std::map<int, Twips> heights = {};
        QByteArray cells = {};
    };

    Bytes cellAt(int row, int column, const CellFormat& format);
    QString freeName(const QString& wanted) const;
    QByteArray formatRecords() const;
    QByteArray printedHeadRecords() const;
    QByteArray textRecords() const;

    std::vector<Sheet> sheets_;
    QList<CellFormat> formats_;
    QStringList texts_;
    QHash<QString, qsizetype> placesOfTexts_;
    qint64 textCells_ = 0;
};

}  // namespace report_writer
