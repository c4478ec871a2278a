// Controls that are made and placed in one line.
#pragma once

#include <QBoxLayout>

#include "classes/controls.h"

namespace classes {

template <class Control>
Control* withTip(const QString& tip, Control* control) {
    control->setToolTip(tip);
    return control;
}

template <class Button = a_commandbutton>
Button* makeButton(const char* name, const QString& caption, const std::function<void()>& press) {
    auto* button = new Button(name, caption);
    QObject::connect(button, &QPushButton::clicked, button, press);
    return button;
}

// Puts a text below one of the options, where that option's own begins.
inline void explainOption(a_optiongroup& group, int option, QWidget* text) {
    auto* line = new QHBoxLayout;
    line->addSpacing(21);
    line->addWidget(text, 0, Qt::AlignLeft);
    auto& lines = static_cast<QBoxLayout&>(*group.layout());
    lines.setSpacing(2);
    lines.insertLayout(lines.indexOf(group.option(option)) + 1, line);
}

// A box that only shows a text, from its beginning. It has room for about `width` characters.
inline a_textbox* makeDisplay(const char* name, const QString& text = {}, int width = 50) {
    auto* box = new a_textbox(name, width);
    box->setLength(0);
    box->setReadOnly(true);
    QObject::connect(box, &QLineEdit::textChanged, box, [box] { box->setCursorPosition(0); });
    box->setText(text);
    return box;
}

// One that takes the room which its line has.
inline a_textbox* makeWideDisplay(const char* name, const QString& text = {}) {
    a_textbox* box = makeDisplay(name, text);
    box->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return box;
}

// The same for a text of several lines.
inline a_editbox* makeLongDisplay(const char* name, const QString& text = {}) {
    auto* box = new a_editbox(name);
    box->setReadOnly(true);
    box->setFocusPolicy(Qt::ClickFocus);
    QPalette colours = box->palette();
    colours.setColor(QPalette::Base, colours.color(QPalette::Window));
    box->setPalette(colours);
    box->setText(text);
    return box;
}

}  // namespace classes
