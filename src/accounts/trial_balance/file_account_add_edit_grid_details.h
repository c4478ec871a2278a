// What the Visual Trial Balance leaves out of one account in one book: its classification and its prior
// years. The window blocks nothing, and goes on showing what it was opened with.
#pragma once

#include <QDialog>
#include <optional>

#include "classes/resizer.h"
#include "tables/record.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS : public QDialog {
    Q_OBJECT

   public:
    // `adjusted` is its balance as the grid shows it.
    FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS(QWidget* screen, const tables::Record& account, int book,
                                       tables::Money adjusted);

   private:
    std::optional<classes::Resizer> resizer_;
};

}  // namespace accounts
