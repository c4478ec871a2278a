#include "printing/printers.h"

#include "core/asking.h"
#include "printing/system_printers.h"

namespace printing {

namespace {

Printers* inTheirPlace = nullptr;

}  // namespace

bool Printers::choose(const QString& printer) {
    if (!installed().contains(printer)) return false;
    chosen_ = printer;
    return true;
}

Printers& printers() {
    static SystemPrinters ofTheSystem;
    return inTheirPlace ? *inTheirPlace : ofTheSystem;
}

Printers* setPrinters(Printers* others) { return std::exchange(inTheirPlace, others); }

bool IS_PRINTERS(bool llShowMessage) {
    if (!printers().defaultPrinter().isEmpty()) return true;
    if (llShowMessage)
        core::asking().tell("NO PRINTERS INSTALLED!",
                            "You do not appear to have any printers installed; therefore, you can "
                            "not PRINT or VIEW reports!");
    return false;
}

}  // namespace printing
