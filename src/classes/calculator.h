// The calculator that menu, toolbars and F7 bring up. It stands over the main window and blocks nothing.
#pragma once

#include <QWidget>

#include "classes/calculation.h"

class QLabel;

namespace classes {

// Brings it up, or the calculator program KDX where that is installed. Never hides it.
void openCalculator();
void toggleCalculator();  // the same, but hides it when it is shown

class Calculator : public QWidget {
    Q_OBJECT

   public:
    explicit Calculator(QWidget* parent);

   protected:
    void keyPressEvent(QKeyEvent* event) override;
    void showEvent(QShowEvent* event) override;

   private:
    void press(char key);
    void paste();

    Calculation calculation_;
    QLabel* pending_;
    QLabel* shown_;
};

// --- No screen calls this one; it belongs to the system and stays.

// Brings it up and says how to close it; hides it when it is in front.
void Call_Calculator();

}  // namespace classes
