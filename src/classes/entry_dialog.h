// A dialog in which nothing is stored, or sent, before one of its buttons. Its close box asks before it drops what was
// entered. Cancel and Esc go on without a question, as on screens that edit records.
#pragma once

#include "classes/a_form.h"

namespace classes {

bool agreesToLoseChanges();  // asks

class EntryDialog : public a_form {
    Q_OBJECT

   public:
    using a_form::a_form;

   protected:
    virtual bool isTyped() const;  // something that closing it would lose

    void QueryUnload() override;
    void giveUp() override { release(); }
    void keyPressEvent(QKeyEvent* event) override;
    void showEvent(QShowEvent* event) override;

   private:
    std::vector<tables::Value> entries() const;  // of all its controls

    std::optional<std::vector<tables::Value>> begun_;  // when it opened
};

}  // namespace classes
