#include "tables/units/own_files.h"

#include <QFile>
#include <QFileInfo>
#include <algorithm>

#include "tables/set_lock.h"

namespace tables {

namespace {

bool isSameName(const QString& a, const QString& b) {
    return QFileInfo(a).fileName().compare(QFileInfo(b).fileName(), Qt::CaseInsensitive) == 0;
}

// The memos and indexes of a table that stands alone.
bool isCompanion(const QString& file, const QString& table) {
    static const QStringList Extensions = {"FPT", "DBT", "TBK", "CDX"};
    const QFileInfo info(file);
    const std::optional<TableRules::Index> index = tableRules().indexOf(table);
    return (index && isSameName(index->path, file)) ||
           (Extensions.contains(info.suffix().toUpper()) &&
            isSameName(info.completeBaseName(), QFileInfo(table).completeBaseName()));
}

TableSet setOfAny(const QString& file) {
    const std::optional<TableSet> set = tableRules().setOfCompanion(file);
    return set ? *set : setOf(file);
}

// Written beside its place, or the side file of such a one: nobody's file yet.
bool isUnfinished(const QString& file) {
    const QString name = QFileInfo(file).fileName();
    return name.startsWith(".~") || name.startsWith("..~");
}

bool saysTheSame(const QString& other, const SideFile& side) {
    QFile file(other);
    return file.open(QFile::ReadOnly) && file.readAll() == side.content();
}

}  // namespace

bool keepsToItsSet(const SideFile& side, const TableSet& set) {
    const auto isOwnTable = [&](const Note::Table& table) {
        return isSameName(setOf(table.path).sideFile, set.sideFile);
    };
    const auto mayBeExchanged = [&](const QString& file) {
        if (file.isEmpty() || isUnfinished(file) || isCompanion(file, set.owner)) return true;
        const QString its = setOfAny(file).sideFile;
        return isSameName(its, set.sideFile) || saysTheSame(its, side);
    };
    return std::ranges::all_of(side.note()->tables, isOwnTable) &&
           std::ranges::all_of(side.note()->exchange, [&](const Replacement& file) {
               return mayBeExchanged(file.target) && mayBeExchanged(file.source);
           });
}

}  // namespace tables
