// A page of the configuration, filled from the top down, so that all of them look alike.
#pragma once

#include "classes/controls.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"

namespace shell {

class ConfigPage {
   public:
    static constexpr int Width = 88;  // in characters

    explicit ConfigPage(QWidget* page);
    ~ConfigPage() { lines_->addStretch(1); }

    void say(const QString& text);
    void add(QWidget* control) { lines_->addWidget(control); }
    void add(QLayout* controls) { lines_->addLayout(controls); }
    classes::Fields* addFields();
    classes::a_commandbutton* addButton(const char* name, const QString& caption,
                                        const std::function<void()>& press);

   private:
    QVBoxLayout* const lines_;
};

}  // namespace shell
