// Makes a PDF file and a document for word processors of a page that ships with the program:
//
//     make_documents PAGE.HTM FILE.PDF FILE.doc
#include <QFile>
#include <QGuiApplication>
#include <QPdfWriter>
#include <QSaveFile>
#include <QTextDocument>
#include <QTextTable>
#include <cstdio>

namespace {

bool writePdf(const QTextDocument& page, const QString& path) {
    QSaveFile file(path);
    if (!file.open(QFile::WriteOnly)) return false;
    {
        QPdfWriter pdf(&file);
        pdf.setTitle(page.metaInformation(QTextDocument::DocumentTitle));
        pdf.setPageSize(QPageSize(QPageSize::Letter));
        pdf.setResolution(96);  // the page gives its sizes in pixels
        page.print(&pdf);
    }
    return file.commit();
}

QByteArray richText(const QTextFragment& piece) {
    QByteArray text = piece.charFormat().fontWeight() > QFont::Normal ? "{\\b " : "{";
    for (const QChar character : piece.text()) {
        const bool isPlain = character.unicode() < 128 && !QString("\\{}").contains(character);
        text += isPlain ? QByteArray(1, character.toLatin1())
                        : "\\u" + QByteArray::number(qint16(character.unicode())) + "?";
    }
    return text + "}";
}

// Rich text, which word processors open under this name too. The cells of a table stand at tab stops.
bool writeDoc(const QTextDocument& page, const QString& path) {
    QByteArray text = "{\\rtf1\\ansi{\\fonttbl{\\f0\\fswiss Arial;}}\n";
    for (QTextBlock block = page.begin(); block.isValid(); block = block.next()) {
        const QTextTable* table = QTextCursor(block).currentTable();
        const int column = table ? table->cellAt(block.position()).column() : 0;
        const int sizes[] = {21, 34, 26};  // in half points, by the level of the heading
        if (column == 0)
            text += "\\pard\\sa120\\tx4300\\tx5800\\fs" +
                    QByteArray::number(sizes[std::min(block.blockFormat().headingLevel(), 2)]) +
                    " ";
        for (auto piece = block.begin(); !piece.atEnd(); ++piece)
            text += richText(piece.fragment());
        text += table && column + 1 < table->columns() ? "\\tab " : "\\par\n";
    }
    QSaveFile file(path);
    return file.open(QFile::WriteOnly) && file.write(text + "}\n") > 0 && file.commit();
}

}  // namespace

int main(int argc, char** argv) {
#ifndef Q_OS_WIN
    qputenv("QT_QPA_PLATFORM", "offscreen");  // a build has no display
#endif
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    QFile source(arguments.value(1));
    if (arguments.size() == 4 && source.open(QFile::ReadOnly)) {
        QTextDocument page;
        page.setHtml(QString::fromUtf8(source.readAll()));
        if (writePdf(page, arguments[2]) && writeDoc(page, arguments[3])) return 0;
    }
    std::fputs("make_documents PAGE.HTM FILE.PDF FILE.doc: the files could not be made\n", stderr);
    return 1;
}
