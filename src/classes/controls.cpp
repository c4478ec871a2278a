#include "classes/controls.h"

#include <QKeyEvent>

#include "classes/pictures.h"

namespace classes {

a_commandbutton::a_commandbutton(const char* name, const QString& caption) : QPushButton(caption) {
    setObjectName(name);
    setAutoDefault(false);
}

QSize a_commandbutton::sizeHint() const {
    // Short captions give buttons of one size.
    const QSize least(fontMetrics().averageCharWidth() * 14, fontMetrics().height() + 12);
    return QPushButton::sizeHint().expandedTo(least);
}

void a_commandbutton::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        click();
    else
        QPushButton::keyPressEvent(event);
}

a_lookup_button::a_lookup_button(const char* name, const QString& picture)
    : a_commandbutton(name, {}) {
    setIcon(classes::picture(picture));
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

QSize a_lookup_button::sizeHint() const {
    const int side = QLineEdit().sizeHint().height();
    return {side, side};
}

void a_lookup_button::resizeEvent(QResizeEvent* event) {
    a_commandbutton::resizeEvent(event);
    const int side = pictureSize(std::min(width(), height()) - 6);
    setIconSize({side, side});
}

a_checkbox::a_checkbox(const char* name, const QString& caption) : QCheckBox(caption) {
    setObjectName(name);
    connect(this, &QCheckBox::clicked, this, [this] {
        if (changed) changed();
    });
}

void a_checkbox::setEntry(const tables::Value& value) {
    const bool* isTrue = std::get_if<bool>(&value);
    setChecked(isTrue && *isTrue);
}

a_container::a_container(const char* name) {
    setObjectName(name);
    turn_on_off = false;
}

a_label::a_label(const QString& text, const char* name) : QLabel(text) {
    setObjectName(name);
    setTextFormat(Qt::PlainText);
}

}  // namespace classes
