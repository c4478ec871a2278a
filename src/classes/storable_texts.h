// Client files know the letters of western languages only.
#pragma once

#include "classes/a_textbox.h"
#include "core/asking.h"
#include "tables/text.h"

namespace classes {

// False: one of the boxes holds others. Says so, and sets the cursor there.
inline bool canBeStored(const QList<a_textbox*>& boxes) {
    for (a_textbox* box : boxes) {
        if (!box->isEnabled() || tables::CodePage::windows().has(box->text())) continue;
        core::asking().tell(
            "UNABLE TO SAVE!",
            box->text() + "\n\nhas characters that can not be saved in a client file.");
        box->setFocus();
        return false;
    }
    return true;
}

}  // namespace classes
