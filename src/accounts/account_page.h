// A page of the account screen. It places its controls and switches them; the screen fills and stores
// those that stand for fields of the account.
#pragma once

#include <vector>

#include "classes/a_form_data_entry.h"

namespace accounts {

class AccountPage {
   public:
    using Status = classes::a_form_data_entry::Status;

    struct FieldBox {
        QByteArray field;
        classes::a_textbox* box;
    };
    std::vector<FieldBox> boxes;

   protected:
    // A box for this field, named after it.
    template <class Box, class Shape>
    Box* boxFor(const QByteArray& field, Shape shape) {
        auto* box = new Box(("txt" + field).constData(), shape);
        boxes.push_back({field, box});
        return box;
    }
};

}  // namespace accounts
