// A box into which numbers are typed as into an adding machine: the digits come in from the right, and
// the point stands still. With two decimals 1, 2, 3 and 4 give 12.34; "-" and "+" set the sign.
// No screen calls this one; it belongs to the system and stays.
#pragma once

#include "classes/controls/a_textbox.h"

namespace classes {

class a_textbox_numeric : public a_numberbox {
    Q_OBJECT

   public:
    explicit a_textbox_numeric(const char* name, const char* mask = Amount);

    bool calculator_entry = true;  // false: as any other box

   protected:
    void focusInEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

   private:
    void setvalue();
    void readDigits();

    QString cSoFar;  // the digits, behind a minus if need be
};

}  // namespace classes
