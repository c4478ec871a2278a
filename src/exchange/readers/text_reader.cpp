#include "exchange/readers/text_reader.h"

#include <QRegularExpression>
#include <QStringDecoder>

#include "exchange/readers/unreadable.h"
#include "tables/text.h"

namespace exchange {

namespace {

constexpr char EndOfFile = 26;

QString decoded(QByteArrayView bytes) {
    if (bytes.startsWith("\xFF\xFE") || bytes.startsWith("\xFE\xFF"))
        return QStringDecoder(QStringDecoder::Utf16).decode(bytes);
    if (const qsizetype end = bytes.indexOf(EndOfFile); end >= 0) bytes.truncate(end);
    if (bytes.startsWith("\xEF\xBB\xBF")) return QString::fromUtf8(bytes.sliced(3));
    if (bytes.isValidUtf8()) return QString::fromUtf8(bytes);
    return tables::CodePage::windows().toText({bytes.data(), std::size_t(bytes.size())});
}

// With "\n" at the end of each line but perhaps the last.
QString textOfFile(QByteArrayView bytes) {
    // A workbook's first 26 stands before its first zero.
    const bool isWorkbook = bytes.startsWith("\xD0\xCF\x11\xE0");
    QString text = decoded(bytes);
    if (const qsizetype end = text.indexOf(QLatin1Char(EndOfFile)); end >= 0) text.truncate(end);
    while (text.endsWith(QChar::Null))
        text.chop(1);
    if (isWorkbook || text.contains(QChar::Null)) throw Unreadable("It is not a text file.");
    return text.replace("\r\n", "\n").replace(u'\r', u'\n');
}

// Other separators give accounts like "2900;KAPITAL". A name or an amount may have some of them, too.
void refuseOtherSeparators(const QString& text) {
    static const QRegularExpression quoted("\"[^\"]*\"");
    constexpr int LinesLookedAt = 100;
    struct Separator {
        QChar character;
        const char* name;
        int lines = 0;
    } separators[] = {{u',', "commas"}, {u';', "semicolons"}, {u'\t', "tabs"}, {u'|', "|"}};
    int lines = 0;
    for (const QStringView line : QStringView(text).tokenize(u'\n')) {
        if (++lines > LinesLookedAt) break;
        const QString bare = line.toString().remove(quoted);
        for (Separator& separator : separators)
            separator.lines += bare.count(separator.character) > 1;
    }
    const Separator& usual = *std::ranges::max_element(separators, {}, &Separator::lines);
    if (usual.character != u',')
        throw Unreadable(QString("Its columns are separated by %1, not by commas.  Save it with "
                                 "commas, or as an Excel 97-2003 workbook (XLS).")
                             .arg(usual.name));
}

// From the opening quote to behind the closing one.
QString quotedValue(QStringView text, qsizetype& at, int row) {
    QString value;
    for (;;) {
        const qsizetype quote = text.indexOf(u'"', ++at);
        if (quote < 0)
            throw Unreadable(QString("A quotation mark in row %1 is never closed.").arg(row + 1));
        value += text.sliced(at, quote - at);
        at = quote + 1;
        if (at == text.size() || text[at] != u'"') return value;
        value += u'"';
    }
}

// Up to the comma or the line's end behind it.
QString nextValue(QStringView text, qsizetype& at, int row) {
    QString value;
    qsizetype first = at;
    while (first < text.size() && text[first] == u' ')
        ++first;
    if (first < text.size() && text[first] == u'"') value = quotedValue(text, at = first, row);
    const qsizetype begin = at;
    while (at < text.size() && text[at] != u',' && text[at] != u'\n')
        ++at;
    value += text.sliced(begin, at - begin);
    // So that a spreadsheet keeps the zeros of an account number, some write it as a formula.
    const bool isFormula = value.size() > 3 && value.startsWith(u"=\"") && value.endsWith(u'"');
    return isFormula ? value.sliced(2).chopped(1) : value;
}

}  // namespace

Sheet readLines(QByteArrayView bytes) {
    const QString text = textOfFile(bytes);
    std::vector<Sheet::Placed> cells;
    int row = 0;
    for (const QStringView line : QStringView(text).tokenize(u'\n')) {
        if (!line.isEmpty()) cells.push_back({row, 0, line.toString()});
        ++row;
    }
    return Sheet(std::move(cells));
}

Sheet readCommaSeparated(QByteArrayView bytes) {
    const QString text = textOfFile(bytes);
    refuseOtherSeparators(text);
    std::vector<Sheet::Placed> cells;
    int row = 0, column = 0;
    for (qsizetype at = 0; at < text.size(); ++at) {
        QString value = nextValue(text, at, row);
        if (!value.isEmpty()) cells.push_back({row, column, std::move(value)});
        if (at < text.size() && text[at] == u',')
            ++column;
        else
            ++row, column = 0;
    }
    return Sheet(std::move(cells));
}

}  // namespace exchange
