#include "clientfiles/path_field.h"

#include "classes/look.h"

namespace clientfiles {

PathBox::PathBox(const char* name, const QString& path) : a_textbox(name) {
    setReadOnly(true);
    setRoom(maxLength(), QString(50, 'n'));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    showPath(path);
}

void PathBox::showPath(const QString& path) {
    setText(path);
    setToolTip(path);
}

ChooserButton::ChooserButton(const char* name, const QString& toolTip)
    : a_commandbutton(name, "...") {
    setToolTip(toolTip);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

QSize ChooserButton::sizeHint() const {
    const int height = classes::look::fieldHeight(*this);
    return {height + 2, height * 10 / 11};  // what has a text gets a tenth more
}

}  // namespace clientfiles
