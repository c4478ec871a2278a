// The box in which a person types the beginning of what he looks for. It empties itself whenever the
// cursor comes, and handles every key alone: the cursor never moves within its text, nor away from it
// by Tab or an arrow.
#pragma once

#include "classes/a_textbox.h"
#include "classes/typed_search.h"

namespace classes {

class a_searchbox : public a_textbox {
    Q_OBJECT

   public:
    explicit a_searchbox(const char* name);

    const QString& search_value() const { return search_.text(); }
    void setFieldLength(int field_length) { search_.field_length = field_length; }
    void setKeepsSmallLetters() { search_.capitals = false; }
    void empty();

   signals:
    void searched(const QString& text);  // trailing blanks aside; never for an empty text
    void entered();                      // Enter
    void cancelled();                    // Esc

   protected:
    void focusInEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    bool focusNextPrevChild(bool) override { return false; }

   private:
    TypedSearch search_;
};

}  // namespace classes
