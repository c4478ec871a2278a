#include "clientfiles/path_box.h"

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

}  // namespace clientfiles
