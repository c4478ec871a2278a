#pragma once

#include <QString>

namespace core {

// Can files be made under this name (a stem or a file; the extension does not count)? With the stem of
// a client file that is to be copied there: is it another one, and does the place take such a copy?
// Says what is wrong. Nothing remains of the attempt, and what is there already stays as it is.
bool Create_Files_OK(const QString& lcFile, const QString& lcFile2Copy = {});

}  // namespace core
