// The model of all screens that list the records of a table and show one of them in full; its sample is
// the list of journals. No menu opens it.
#pragma once

#include "classes/entry_screen.h"

namespace classes {

class blank_form_data_entry_w_grid : public EntryScreen {
    Q_OBJECT

   public:
    // With a journal code it begins with the details of that journal. Reports stand in a later
    // room, so `openListing` is handed in; a copy of this screen opens its own in print().
    explicit blank_form_data_entry_w_grid(
        const QString& stem, const QString& JCODE = {}, std::function<void()> openListing = [] {});

   protected:
    void setDefaults(tables::Record& journal) override;
    void begun() override;
    bool verify_data() override;
    bool verify_key() override;
    void print() override { openListing_(); }

   private:
    const std::function<void()> openListing_;
    a_textbox* txtJCode;
    a_textbox* txtDesc;
};

}  // namespace classes
