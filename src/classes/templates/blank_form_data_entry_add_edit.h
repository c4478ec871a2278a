// The model of all screens that show the records of a table one by one; its sample is the chart of
// accounts with the group codes of the first set. No menu opens it.
#pragma once

#include "classes/entry_screen.h"

namespace classes {

class blank_form_data_entry_add_edit : public EntryScreen {
    Q_OBJECT

   public:
    // Reports stand in a later room, so `openReports` is handed in; a copy of this screen opens its
    // own in print().
    explicit blank_form_data_entry_add_edit(
        const QString& stem, std::function<void()> openReports = [] {});

   protected:
    void setDefaults(tables::Record& account) override;
    void begun() override;
    bool verify_data() override;
    bool verify_key() override;
    bool mayStillDelete() override;
    tables::RecordNumber writeRecord() override;
    void search() override;
    void browse() override;
    void print() override { openReports_(); }

   private:
    QString pickCode(const char* FTYPE, const char* field, const QString& caption);

    const std::function<void()> openReports_;
    const tables::Table codes_;  // LUPS
    a_textbox* txtACNO;
    a_textbox* txtACNA;
    a_textbox* txtG1;
    a_textbox* txtG1S;
};

}  // namespace classes
