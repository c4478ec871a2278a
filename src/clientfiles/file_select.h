// Opening a client file that lies anywhere, through the system's chooser.
#pragma once

#include <QString>

namespace clientfiles {

// Asks until an existing client file is chosen or the person gives up, and selects it.
void file_select();

// The chooser alone, for client files ("B1") or backups ("ZIP"). Empty when it is cancelled.
QString FILE_SELECT(const QString& title, const QString& lcSelectDir, const QString& type = "B1");

}  // namespace clientfiles
