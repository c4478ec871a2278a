// The printers of this computer. Outside Windows a PDF file is always one of them, and the default one
// where the system has none.
#pragma once

#include <QStringList>

namespace classes {

inline const QString PdfPrinter = "Print to File (PDF)";

QStringList installedPrinters();
QString defaultPrinter();  // empty when there is none

}  // namespace classes
