#include "clientfiles/listing/refresh_question.h"

#include "classes/controls/a_pathbox.h"
#include "classes/fields.h"

namespace clientfiles {

using namespace classes;

RefreshQuestion::RefreshQuestion(const char* name, const QString& caption, Ask& ask)
    : a_form(name, caption), ask_(ask), isAgreed_(ask == Ask::All) {
    if (ask != Ask::Each) release();
}

QVBoxLayout* RefreshQuestion::addFile(const QString& label, const QString& path) {
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new a_label(label));
    lines->addWidget(new a_pathbox("txtFile", path));
    return lines;
}

void RefreshQuestion::addButtons(const std::array<Answer, 4>& yesNoAllNone) {
    static constexpr struct {
        const char* name;
        bool isAgreed;
        Ask ask;
    } meanings[] = {{"cmdYes", true, Ask::Each},
                    {"cmdNo", false, Ask::Each},
                    {"cmdAll", true, Ask::All},
                    {"cmdNone", false, Ask::None}};
    auto* buttons = new Buttons({});
    static_cast<QVBoxLayout*>(layout())->addLayout(buttons);
    for (std::size_t i = 0; i < yesNoAllNone.size(); ++i) {
        auto* button = new a_commandbutton(meanings[i].name, yesNoAllNone[i].caption);
        button->setToolTip(yesNoAllNone[i].toolTip);
        // A key that two buttons share presses neither, so only the answers for this one file have theirs.
        if (meanings[i].ask != Ask::Each) button->setShortcut({});
        buttons->addWidget(button);
        connect(button, &QPushButton::clicked, this, [this, i] {
            isAgreed_ = meanings[i].isAgreed;
            ask_ = meanings[i].ask;
            release();
        });
    }
}

}  // namespace clientfiles
