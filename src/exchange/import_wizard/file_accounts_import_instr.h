// How to prepare the file for one type of import, as the shipped table IMPORT_INSTRUCTIONS tells it.
#pragma once

#include "classes/a_form.h"
#include "exchange/import/import_choices.h"
#include "printing/report_run.h"

namespace exchange {

class FILE_ACCOUNTS_IMPORT_INSTR : public classes::a_form {
    Q_OBJECT
   public:
    explicit FILE_ACCOUNTS_IMPORT_INSTR(ImportType type);

   private:
    void shown() override { cmdClose->setFocus(); }
    void print(printing::Output output);

    tables::RowList INSTRUCTIONS{"APP C(60), INSTRUCT C(100)"};  // the one row
    classes::a_commandbutton* cmdClose;
};

}  // namespace exchange
