#include "core/stored_paths.h"

#include <QRegularExpression>

#include "tables/text.h"

namespace core {

namespace {
const QRegularExpression& escape() {
    static const QRegularExpression expression("%u([0-9A-F]{4})");
    return expression;
}
}  // namespace

QString storedPath(const QString& path) {
    QString stored;
    for (qsizetype i = 0; i < path.size(); ++i) {
        const QStringView character = QStringView(path).mid(i, 1);
        // What looks like one is not to be read as one.
        const bool isEscape = character == u"%" && escape().match(path.mid(i, 6)).hasMatch();
        if (isEscape || !tables::CodePage::windows().has(character))
            stored +=
                "%u" + QString("%1").arg(character[0].unicode(), 4, 16, QChar(u'0')).toUpper();
        else
            stored += character;
    }
    return stored;
}

QString pathFromStored(const QString& stored) {
    QString path;
    qsizetype end = 0;
    for (const QRegularExpressionMatch& match : escape().globalMatch(stored)) {
        path += stored.mid(end, match.capturedStart() - end);
        path += QChar(match.captured(1).toUShort(nullptr, 16));
        end = match.capturedEnd();
    }
    return path + stored.mid(end);
}

}  // namespace core
