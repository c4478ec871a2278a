// Removes all workpaper references of the client who is selected when Remove is pressed. Its window
// stands beside the desk and blocks nothing; it waits while a screen is open there.
#pragma once

#include <QDialog>

namespace housekeeping {

class HOUSEKEEPING_REMOVE_WP_REF : public QDialog {
   public:
    static void bringUp();  // comes back at once; there is one such window at most

   private:
    explicit HOUSEKEEPING_REMOVE_WP_REF(QWidget* parent);
    void remove();
};

}  // namespace housekeeping
