// What the screens of the balance sheet and the income statement share. The first format lists up to six
// years under the usual head of reports; the others are compilations of one year, with a page footer.
#pragma once

#include "statements/proforma/proforma_rows.h"
#include "statements/years_screen.h"

namespace statements {

class ProformaScreen : public YearsScreen {
    Q_OBJECT

   protected:
    // Places book, years, memo and format. The screen adds its page numbers, and then the last options.
    ProformaScreen(const char* name, const QString& caption, const QString& suffix,
                   const QStringList& compilations, const char* memoLabel);
    classes::a_spinner* addPageNumber(const char* name, int usual, const QString& note = {});
    void addJustification();

    virtual void formatChanged();
    bool isCompilation() const { return opgFormat->chosen() > 1; }
    ShownYears shownYears() const { return {book(), year(), spnYears->value()}; }
    void setCompilationHead(printing::ReportRun& run, const QString& company,
                            const QString& statement, const QString& yearEnd) const;

    classes::a_optiongroup* opgFormat;

   private:
    void yearsChanged();
    void yearsLimited() override;
    void addForCompilations(QWidget* control);

    QLabel* lblMemo = nullptr;
    classes::a_checkbox* chkJustification = nullptr;
    std::vector<QWidget*> ofCompilations_;
};

}  // namespace statements
