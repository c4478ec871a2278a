#include "exchange/readers/text_reader.h"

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
    return value += text.sliced(begin, at - begin);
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
