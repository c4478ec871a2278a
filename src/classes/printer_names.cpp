#include "classes/printer_names.h"

#include <QOperatingSystemVersion>
#include <QPrinterInfo>

namespace classes {

namespace {

// Windows brings such a printer along.
constexpr bool HasPdfPrinter =
    QOperatingSystemVersion::currentType() != QOperatingSystemVersion::Windows;

}  // namespace

QStringList installedPrinters() {
    QStringList names = QPrinterInfo::availablePrinterNames();
    if (HasPdfPrinter) names += PdfPrinter;
    return names;
}

QString defaultPrinter() {
    const QString name = QPrinterInfo::defaultPrinterName();
    return name.isEmpty() && HasPdfPrinter ? PdfPrinter : name;
}

}  // namespace classes
