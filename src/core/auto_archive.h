// Dated copies of a client file, made when the user leaves it and anything in it has changed.
#pragma once

#include <QString>

namespace core {

void AUTO_ARCHIVE();  // the selected file, unless it is such a copy itself
bool NEED_TO_ARCHIVE(const QString& stem);
void SAVE_BA_TIMES();
bool IS_BA();  // false: the selected file is such a copy, and the user does not wish to work in it

}  // namespace core
