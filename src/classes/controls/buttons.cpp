#include "classes/controls/buttons.h"

#include <QKeyEvent>
#include <QPainter>
#include <QShortcut>
#include <QStyleOptionFocusRect>

#include "classes/look.h"
#include "classes/pictures.h"

namespace classes {

namespace {

constexpr const char* Repeats = "repeats";

}  // namespace

void allowRepeats(QAbstractButton& button) { button.setProperty(Repeats, true); }
bool mayBeRepeated(const QAbstractButton& button) { return button.property(Repeats).toBool(); }

a_commandbutton::a_commandbutton(const char* name, const QString& caption) : QPushButton(caption) {
    setObjectName(name);
    setAutoDefault(false);
}

QSize a_commandbutton::sizeHint() const {
    // Short captions give buttons of one size.
    const QSize least(fontMetrics().averageCharWidth() * 14, fontMetrics().height() + 10);
    return QPushButton::sizeHint().expandedTo(least);
}

void a_commandbutton::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        click();
    else
        QPushButton::keyPressEvent(event);
}

a_commandbutton* cancelButton(QObject* dialog, const std::function<void()>& giveUp) {
    auto* cmdCancel = new a_commandbutton("cmdCancel", "&Cancel");
    cmdCancel->givesUp = true;
    QObject::connect(cmdCancel, &QPushButton::clicked, dialog, giveUp);
    return cmdCancel;
}

a_lookup_button::a_lookup_button(const char* name, const QString& picture)
    : a_commandbutton(name, {}) {
    setIcon(classes::picture(picture));
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void a_lookup_button::serve(QWidget& box) {
    fillsIn = &box;
    setFocusPolicy(Qt::NoFocus);
    setToolTip("Lookup (F4)");
    new QShortcut(Qt::Key_F4, &box, this, &QPushButton::click, Qt::WidgetShortcut);
}

QSize a_lookup_button::sizeHint() const {
    return {look::fieldHeight(*this) + 2, look::fieldHeight(*this)};
}

void a_lookup_button::resizeEvent(QResizeEvent* event) {
    a_commandbutton::resizeEvent(event);
    const int side = pictureSize(std::min(width(), height()) - 6);
    setIconSize({side, side});
}

a_dots_button::a_dots_button(const char* name, const QString& caption)
    : a_commandbutton(name, caption) {
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

QSize a_dots_button::sizeHint() const {
    return {fontMetrics().horizontalAdvance(text()) + fontMetrics().height(),
            look::fieldHeight(*this)};
}

a_hyperlink::a_hyperlink(const char* name, const QString& caption)
    : a_commandbutton(name, caption) {
    setCursor(Qt::PointingHandCursor);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

QSize a_hyperlink::sizeHint() const {
    return fontMetrics().size(Qt::TextShowMnemonic, text()) + QSize(6, 4);
}

void a_hyperlink::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    QFont underlined = font();
    underlined.setUnderline(true);
    painter.setFont(underlined);
    painter.setPen(palette().color(isEnabled() ? QPalette::Link : QPalette::ButtonText));
    painter.drawText(rect().adjusted(3, 0, 0, 0), Qt::AlignVCenter | Qt::TextHideMnemonic, text());
    if (!hasFocus()) return;
    QStyleOptionFocusRect focus;
    focus.initFrom(this);
    style()->drawPrimitive(QStyle::PE_FrameFocusRect, &focus, &painter, this);
}

a_flexible_commandbutton::a_flexible_commandbutton(const char* name, const QString& type)
    : a_commandbutton(name, "Command1"), button_type(type) {
    change_button();
}

void a_flexible_commandbutton::change_button() {
    const QString type = button_type.toUpper();
    setText(type == "A" ? "&Add" : type == "B" ? "&Browse" : "Command1");
}

}  // namespace classes
