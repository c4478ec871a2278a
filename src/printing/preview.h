// The window in which a report is looked at before it is printed.
#pragma once

#include <QDialog>

#include "printing/printers.h"

namespace printing {

class PageView;

class Preview : public QDialog {
    Q_OBJECT

   public:
    // Its caption is the job's title. Printing goes through the system's dialog.
    Preview(const PrintJob& job, bool canPrint);

    void run();  // comes back when it is closed

    const PrintJob job;

   private:
    void DockIt(QWidget* toolbar);

    PageView* const view_;
};

}  // namespace printing
