// The printers as the running system has them; everybody else asks printers().
#pragma once

#include <QPrinter>

#include "classes/printer_names.h"
#include "printing/printers.h"

namespace printing {

class SystemPrinters : public Printers {
   public:
    QStringList installed() override { return classes::installedPrinters(); }
    QString defaultPrinter() override { return classes::defaultPrinter(); }
    Result print(const PrintJob& job, bool withDialog) override;
};

// Pages bring their own margins and are painted from edge to edge. Real printers have margins, too, and Qt refuses
// a QPageLayout with smaller ones as a whole, size and orientation included. Set one by one, they hold.
bool usesWholeSheet(QPrinter& printer, QPageLayout::Orientation orientation);

}  // namespace printing
