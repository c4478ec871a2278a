#include "updater/package/descriptor.h"

#include <QFileInfo>
#include <QRegularExpression>

#include "tables/file.h"
#include "tables/memory_file.h"

namespace updater {

bool isVersion(const QString& text) {
    return text.contains(QRegularExpression(R"(\A[A-Za-z0-9_-]+\z)"));
}

QDateTime readAsUniversal(const QDateTime& time) { return {time.date(), time.time(), Qt::UTC}; }

QDateTime versionOf(const QString& programFile) {
    return QFileInfo(tables::actualPath(programFile)).lastModified().toUTC();
}

std::optional<Descriptor> Descriptor::read(const QString& path) {
    QFile file(tables::actualPath(path));
    if (!file.open(QFile::ReadOnly)) return {};
    const auto variables = tables::MemoryFile::parse(file.read(LargestDescriptor));
    const QDateTime time = readAsUniversal(variables.time("ltUpdate"));
    if (!time.isValid()) return {};
    return Descriptor{time, variables.text("lcSignature")};
}

void Descriptor::write(const QString& path) const {
    tables::MemoryFile variables;
    variables.set("ltUpdate", ltUpdate);
    if (!lcSignature.isEmpty()) variables.set("lcSignature", lcSignature);
    variables.write(path);
}

Descriptor Descriptor::retired() { return {QDate(1980, 1, 1).startOfDay(Qt::UTC), {}}; }

bool Descriptor::isNewerThan(const QString& programFile) const {
    const QDateTime installed = versionOf(programFile);
    return !installed.isValid() || ltUpdate > installed;
}

QByteArrayList Descriptor::whatIsSigned(const UpdateNames& names, const QByteArray& package) const {
    const QString head = names.package() + '\n' + ltUpdate.toString("yyyyMMddHHmmss") + '\n';
    return {head.toUtf8(), package};
}

}  // namespace updater
