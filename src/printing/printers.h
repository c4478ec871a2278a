// The printers, and the one among them to which reports go until the program ends.
#pragma once

#include <QStringList>

#include "report_writer/pages.h"

namespace printing {

struct PrintJob {
    report_writer::Pages pages;
    QString title;
    QString file = {};  // proposed where the printer is a file
};

// The system's own, unless a test has put others in their place (tests/support/reports.h).
class Printers {
   public:
    virtual ~Printers() = default;

    virtual QStringList installed() = 0;
    virtual QString defaultPrinter() = 0;  // empty when there is none

    enum class Result { Printed, Cancelled, Failed };  // a failure has been told
    // On the current printer, or as the person says in the system's dialog.
    virtual Result print(const PrintJob& job, bool withDialog) = 0;

    QString current() { return chosen_.isEmpty() ? defaultPrinter() : chosen_; }
    bool choose(const QString& printer);  // false: there is none of that name

   private:
    QString chosen_;
};

Printers& printers();
Printers* setPrinters(Printers* others);  // not owned; answers which they were before

inline bool SET_PRINTER(const QString& lcPrinter) { return printers().choose(lcPrinter.trimmed()); }
bool IS_PRINTERS(bool llShowMessage = true);

}  // namespace printing
