// The dialogs behind Define Layout. They have no Cancel: however one is closed, the layout is what its
// boxes hold.
#pragma once

#include "classes/a_form.h"
#include "classes/held_values.h"
#include "exchange/import/file_layouts.h"

namespace exchange {

class LayoutDialog : public classes::a_form {
    Q_OBJECT
   protected:
    LayoutDialog(const char* name, const QString& kindOfFile);

    // The rows of number, name and balance, with the boxes that say where each stands.
    using Rows = std::vector<std::vector<QWidget*>>;
    static Rows fieldRows(const Rows& boxes, const QString& balance = "Beginning Balance");
    void arrange(const QStringList& headingsOfBoxes, const Rows& rows,
                 const QWidgetList& below = {});

    virtual void store() { values_.store(); }
    virtual const char* check() = 0;  // as the layouts answer
    void QueryUnload() override;

    classes::HeldValues values_;
};

class FILE_ACCOUNTS_IMPORT_CSV : public LayoutDialog {
    Q_OBJECT
   public:
    explicit FILE_ACCOUNTS_IMPORT_CSV(CsvLayout& layout);

   private:
    const char* check() override { return layout_.check(); }
    CsvLayout& layout_;
};

class FILE_ACCOUNTS_IMPORT_XLS : public LayoutDialog {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_IMPORT_XLS(XlsLayout& layout, bool llPriorYr);

   private:
    void store() override;
    const char* check() override { return layout_.check(llImportTypes); }
    XlsLayout& layout_;
    bool llImportTypes = false;  // has to be confirmed each time
};

class FILE_ACCOUNTS_IMPORT_TXT : public LayoutDialog {
    Q_OBJECT
   public:
    explicit FILE_ACCOUNTS_IMPORT_TXT(TxtLayout& layout);

   private:
    const char* check() override { return layout_.check(); }
    TxtLayout& layout_;
};

}  // namespace exchange
