// The model of all screens that show the records of a table one by one; its sample is the chart of
// accounts with the group codes of the first set. No menu opens it.
#pragma once

#include "classes/entry_screen.h"

namespace classes {

class blank_form_data_entry_add_edit : public EntryScreen {
    Q_OBJECT

   public:
    explicit blank_form_data_entry_add_edit(const QString& stem);

   protected:
    void setDefaults(tables::Record& account) override;
    void begun() override;
    bool verify_data() override;
    bool verify_key() override;
    tables::RecordNumber writeRecord() override;
    void search() override;
    void browse() override;
    void print() override;

   private:
    QString pickCode(const char* FTYPE, const char* field, const QString& caption);

    const tables::Table codes_;  // LUPS
    a_textbox* txtACNO;
    a_textbox* txtACNA;
    a_textbox* txtG1;
    a_textbox* txtG1S;
};

}  // namespace classes
