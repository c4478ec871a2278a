// Paths as they stand in tables and memory files. Those know 256 characters; a folder may be called
// anything. A character that they lack is written as "%u" and its four hexadecimal digits: the folder
// "Łódź" is "%u0141ód%u017A". All others stay as they are, so that older releases read them.
#pragma once

#include <QString>

namespace core {

QString storedPath(const QString& path);
QString pathFromStored(const QString& stored);

}  // namespace core
