// The container in which Excel 5.0 and later keep a workbook: a small file system of sectors.
#pragma once

#include <QByteArray>
#include <QStringList>
#include <optional>

namespace exchange {

bool isCompoundFile(QByteArrayView bytes);

// The first of these streams that it has, in any letter case; as much of it as the file holds. Throws
// Unreadable.
std::optional<QByteArray> streamOf(QByteArrayView file, const QStringList& names);

}  // namespace exchange
