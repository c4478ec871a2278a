// Client files know the letters of western languages only.
#pragma once

#include "classes/controls/a_textbox.h"
#include "core/asking.h"
#include "tables/text.h"
#include "tables/value.h"

namespace classes {

inline QString hasOtherLetters(const QString& text) {
    return text + "\n\nhas characters that can not be saved in a client file.";
}

// What a person is told when a field has refused what he typed; `detail` is the table's reason.
inline QString whyRefused(const tables::Value& typed, const QString& detail) {
    const auto* text = std::get_if<QString>(&typed);
    if (text && !tables::CodePage::windows().has(*text)) return hasOtherLetters(*text);
    return "What you have entered in this field can not be saved.\n\n" + detail;
}

// False: one of the boxes holds others. Says so, and sets the cursor there.
inline bool canBeStored(const QList<a_textbox*>& boxes) {
    for (a_textbox* box : boxes) {
        if (!box->isEnabled() || tables::CodePage::windows().has(box->text())) continue;
        core::asking().tell("UNABLE TO SAVE!", hasOtherLetters(box->text()));
        box->setFocus();
        return false;
    }
    return true;
}

}  // namespace classes
