// The older screen for workpaper references: one account and one book at a time. Enter saves and goes on;
// whoever leaves otherwise is asked. No menu opens it.
#pragma once

#include "classification/quick_entry/one_account_screen.h"

namespace classification {

class FILE_QUICK_ENTRY_WP_REFS : public OneAccountScreen {
    Q_OBJECT

   public:
    FILE_QUICK_ENTRY_WP_REFS();

   private:
    void showValues() override;
    bool mayLeave() override;
    void keyPressEvent(QKeyEvent* event) override;
    QString storedReference(int book) const;
    bool isChanged() const;
    bool save();

    classes::a_textbox* const txtWPRef;
    QList<classes::a_textbox*> ofBooks_;
};

}  // namespace classification
