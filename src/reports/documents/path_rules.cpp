#include "reports/documents/path_rules.h"

#include <QDir>

namespace reports {

namespace {

constexpr int LongestMessage = 1024;

QString withSlashes(QString path) { return path.replace('\\', '/'); }
qsizetype lastSeparator(const QString& path) { return withSlashes(path).lastIndexOf('/'); }

QString withoutLastSeparator(const QString& folder) {
    const QString trimmed = folder.trimmed();
    return withSlashes(trimmed).endsWith('/') ? trimmed.chopped(1) : trimmed;
}

QString asProperName(const QString& text) {
    QString name = text.toLower();
    for (qsizetype at = 0; at < name.size(); ++at)
        if (at == 0 || name[at - 1] == ' ') name[at] = name[at].toUpper();
    return name;
}

QString inCaseOf(const QString& model, const QString& text) {
    if (model == model.toUpper()) return text.toUpper();
    if (model == model.toLower()) return text.toLower();
    return model == asProperName(model) ? asProperName(text) : text;
}

// Where `part` stands in the path, as far as the system lets it count; else -1.
qsizetype placeOfFolder(const QString& part, const QString& path,
                        FolderReplacement::System system) {
    const qsizetype place = withSlashes(path).indexOf(withSlashes(part), 0, Qt::CaseInsensitive);
    return place > 0 && system != FolderReplacement::System::Windows ? -1 : place;
}

}  // namespace

QString folderOfDocument(const QString& path) {
    return path.left(std::max<qsizetype>(0, lastSeparator(path)));
}

QString nameOfDocument(const QString& path) { return path.mid(lastSeparator(path) + 1); }

bool isSameFolder(const QString& folder, const QString& other) {
    return withSlashes(withoutLastSeparator(folder)) == withSlashes(withoutLastSeparator(other));
}

QString increment_year(const QString& path) {
    const qsizetype place = path.indexOf('2');
    const QString digits = place < 0 ? QString() : path.mid(place, 4);
    const int year = digits.toInt();
    if (year < 2000 || year > 2150) return path;
    return QString(path).replace(digits, QString::number(year + 1));
}

FolderReplacement::System FolderReplacement::thisSystem() {
    return QDir::separator() == '\\' ? System::Windows : System::Other;
}

bool FolderReplacement::selects(const QString& path) const {
    return !oldFolder.trimmed().isEmpty() && placeOfFolder(oldFolder.trimmed(), path, system) >= 0;
}

QString FolderReplacement::of(const QString& path) const {
    const QString old = withoutLastSeparator(oldFolder) + '/';
    const qsizetype place = selects(path) ? placeOfFolder(old, path, system) : -1;
    if (place < 0) return path;
    const QString folder = withoutLastSeparator(newFolder), rest = path.mid(place + old.size());
    if (system == System::Other) return folder + '/' + withSlashes(rest);
    return path.left(place) + inCaseOf(path.mid(place, old.size()), folder + '\\') + rest;
}

QString relinkingText(const QString& oldPath, const QString& chosen, const QStringList& ofFolder) {
    QString text = oldPath + "\n\nwill be replaced with \n\n" + chosen;
    if (ofFolder.size() <= 1) return text;
    text +=
        "\n\nThe following files were in the same original folder as this file. Do you also want "
        "to update these files to the same new folder?\n\n";
    const qsizetype linesAbove = text.count('\n');
    for (const QString& path : ofFolder)
        if (!path.startsWith(oldPath)) text += path + '\n';
    if (text.size() <= LongestMessage) return text.trimmed();

    text.truncate(LongestMessage);
    text.truncate(text.lastIndexOf('\n', text.lastIndexOf('\n') - 1) + 1);
    const qsizetype more = ofFolder.size() - 1 - (text.count('\n') - linesAbove);
    return text + QString("Plus %1 more file%2").arg(more).arg(more == 1 ? "" : "s");
}

}  // namespace reports
