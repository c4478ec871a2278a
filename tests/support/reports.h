// For tests of screens that print. With ZRV_SHOTS set to a folder, whatever is printed is left there as a
// PDF named after the test.
//
//     struct Journals : WithReports {};
//     TEST_F(Journals, AreListed) {
//         selectNewClient();
//         RPT_JOURNALS_LISTING screen;
//         EXPECT_THAT(printed(screen, [&] { press("chkLandscape"); }),
//                     Contains("02 | Cash Receipts | CASH RECEIPTS"));
//     }
#pragma once

#include "printing/printers.h"
#include "support/at_desk.h"

namespace printing {
class Preview;
}

// Title, headings, and then each line with " | " between the cells that show something.
using ReportLines = std::vector<std::string>;
ReportLines linesOf(const report_writer::Pages& pages);

// In the place of the system's printers while it lives: notes what it is given.
class NotedPrinters : public printing::Printers {
   public:
    NotedPrinters() : before_(printing::setPrinters(this)) {}
    ~NotedPrinters() override { printing::setPrinters(before_); }

    QStringList names = {"Front Desk", "Back Office"};  // the first is the default one
    Result result = Result::Printed;
    struct Noted {
        printing::PrintJob job;
        QString printer;
        bool withDialog;
        ReportLines lines;
    };
    std::vector<Noted> jobs;

    QStringList installed() override { return names; }
    QString defaultPrinter() override { return names.value(0); }
    Result print(const printing::PrintJob& job, bool withDialog) override;

   private:
    printing::Printers* const before_;
};

struct WithReports : AtDesk {
    // Opens a report screen, does this in it and presses Print. Answers the lines of all parts.
    ReportLines printed(classes::a_form& screen, const std::function<void()>& steps = {});
    // The same into a file of this type, which is taken as proposed. Answers its path.
    QString written(classes::a_form& screen, const std::function<void()>& steps = {},
                    const QString& type = "PLAIN");
    // Does this in the next preview that opens, and closes it.
    void thenInPreview(const std::function<void(printing::Preview&)>& steps);

    void pick(const char* list, int row);  // of a drop-down list, from 0, as a person does

    NotedPrinters printers;
};
