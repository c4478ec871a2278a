#include "classes/controls/a_optiongroup.h"

#include <QBoxLayout>
#include <QRadioButton>

namespace classes {

a_optiongroup::a_optiongroup(const char* name, const QStringList& options, const QString& caption,
                             Qt::Orientation direction)
    : QGroupBox(caption) {
    setObjectName(name);
    auto* places = new QBoxLayout(
        direction == Qt::Vertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight, this);
    if (caption.isEmpty()) places->setContentsMargins(0, 0, 0, 0);
    for (const QString& text : options) {
        auto* option = new QRadioButton(text);
        const int number = int(options_.buttons().size()) + 1;
        option->setObjectName(QString("%1_%2").arg(name).arg(number));
        options_.addButton(option, number);
        places->addWidget(option);
    }
    places->addStretch();
    choose(options.isEmpty() ? 0 : 1);
    connect(&options_, &QButtonGroup::idClicked, this, [this](int option) {
        const int before = std::exchange(before_, option);
        if (before != option) change([=, this] { choose(before); });
    });
}

void a_optiongroup::choose(int option) {
    before_ = option;
    // A group that always has a choice would not give it up.
    options_.setExclusive(false);
    for (QAbstractButton* button : options_.buttons()) {
        const bool isChosen = options_.id(button) == option;
        button->setChecked(isChosen);
        // The cursor enters a group at its choice. Qt sees to that only once it has been there.
        button->setFocusPolicy(isChosen || !options_.button(option) ? Qt::StrongFocus
                                                                    : Qt::ClickFocus);
    }
    options_.setExclusive(true);
}

void a_optiongroup::setEntry(const tables::Value& value) { choose(int(tables::integerOf(value))); }

void a_optiongroup::paintEvent(QPaintEvent* event) {
    if (!title().isEmpty()) QGroupBox::paintEvent(event);
}

}  // namespace classes
