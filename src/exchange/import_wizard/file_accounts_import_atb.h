// Asks which of ATB's balances and groups go into the client's books and sets of group codes.
#pragma once

#include "classes/a_form.h"
#include "classes/held_values.h"
#include "exchange/converters/atb.h"

namespace exchange {

class FILE_ACCOUNTS_IMPORT_ATB : public classes::a_form {
    Q_OBJECT
   public:
    // The mapping is that of the screen once OK is pressed.
    FILE_ACCOUNTS_IMPORT_ATB(AtbMapping& mapping, const core::Numbered<bool, 3>& llBook);

    bool llOK2Continue = false;

   private:
    QWidget* books(AtbMapping& mapping, const core::Numbered<bool, 3>& llBook);
    QWidget* groups(AtbMapping& mapping);
    classes::a_combobox* numbered(const QByteArray& name, const QStringList& texts, int& chosen);

    classes::HeldValues values_;
};

}  // namespace exchange
