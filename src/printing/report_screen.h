// The screen on which a report is asked for: the printer, the report's own options, memo line, landscape
// and file, and the buttons Print, View and Cancel.
//
//     RPT_JOURNALS_LISTING::RPT_JOURNALS_LISTING(const QString& caption)
//         : ReportScreen("RPT_JOURNALS_LISTING", caption, "_Journals_Listing") {
//         addBook();
//         addMemo();
//         addLandscape();
//     }
//     void RPT_JOURNALS_LISTING::gen_report(ReportRun& run) {
//         setHeadings(run, "JOURNALS LISTING");
//         run.REPORT_FORM(layout("journals_listing"), journalRows(stem));
//     }
#pragma once

#include "classes/a_form.h"
#include "classes/fields.h"
#include "printing/report_run.h"

namespace printing {

class ReportScreen : public classes::a_form {
    Q_OBJECT

   public:
    // `suffix` follows the client's name in that of the report's file. Without a printer the screen says
    // so, and doesn't open. An empty caption gives the general one.
    ReportScreen(const char* name, const QString& caption, const QString& suffix);

   protected:
    // Placing the controls, from above; the printer stands over them, the box for a file and the buttons
    // below. Those that a screen has not added are null.
    classes::Fields* const fields;
    void addBook();
    void addYear();
    void alignWithBook(QWidget* list);  // book, year and this list get one width
    void addZeroBalances();
    void addDepartments();
    void addMemo();
    void addLandscape(const QString& caption = "&Landscape format?");
    // For the chosen format. Where it is printed one way alone, the box says which; else it is clear again.
    enum class WayUp { Either, Upright, Landscape };
    void setWayUp(WayUp way);
    classes::a_checkbox* addBox(const char* name, const QString& caption, bool isTicked = false);
    void addNote(const QString& text);  // that explains something; it wraps
    void setToFile(bool toFile);        // instead of the client's default

    // Builds the parts and hands them to the run, which the screen finishes afterwards.
    virtual void gen_report(ReportRun& run) = 0;
    // With book and memo as chosen; where there is a year, also lcBalDesc, lcPriorYear (that before it)
    // and llPriorYr.
    void setHeadings(ReportRun& run, const QString& title) const;
    QString layout(const QString& name) const;  // with "_l" for landscape
    int book() const { return cboBook->id(); }
    int year() const { return cboPeriod->id() - 1; }  // 0: this one; else the prior year
    // After printer and file the screen closes, unless glRFP is on, the run has failed, or it says so here.
    virtual bool staysOpen(const ReportRun&) const { return false; }

    void shown() override;
    virtual void shownAgain() {}  // after a run for which it was hidden

    classes::a_commandbutton* cmdChgPrinter;
    classes::a_checkbox* chkToFile;
    classes::a_books* cboBook = nullptr;
    classes::a_period* cboPeriod = nullptr;
    classes::a_checkbox *chkZEROBAL = nullptr, *chkGrpbyDept = nullptr, *chkLandscape = nullptr;
    classes::a_textbox* txtRptMemo = nullptr;

   private:
    void addPrinter();
    QLayout* makeButtons();
    void changePrinter();
    void runReport(Output output);

    const QString suffix_;
    classes::a_textbox* txtPrinter;
    classes::a_commandbutton *cmdPrint, *cmdPreview;
};

}  // namespace printing
