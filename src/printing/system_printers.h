// The printers as the running system has them; everybody else asks printers().
#pragma once

#include "classes/printer_names.h"
#include "printing/printers.h"

namespace printing {

class SystemPrinters : public Printers {
   public:
    QStringList installed() override { return classes::installedPrinters(); }
    QString defaultPrinter() override { return classes::defaultPrinter(); }
    Result print(const PrintJob& job, bool withDialog) override;
};

}  // namespace printing
