// What a client file was before each of its years was closed: ZIP archives beside it, named
// ABC_31-Dec-2024__.ZRX.
#pragma once

#include <QDate>
#include <QString>
#include <vector>

namespace housekeeping {

QString unresetArchiveOf(const QString& stem, const QDate& yearEnd);

struct UnresetArchive {
    QString path;
    QString date;  // as the name has it
    QDate yearEnd;
};
// In the order of their names, letter case aside.
std::vector<UnresetArchive> unresetArchivesOf(const QString& stem);
// The place of the year that was closed last before `yearEnd`. Archives of later ones may be there, too: he has
// been taken back before.
int closedLast(const std::vector<UnresetArchive>& archives, const QDate& yearEnd);

}  // namespace housekeeping
