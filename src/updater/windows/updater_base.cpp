#include "updater/windows/updater_base.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QScreen>

namespace updater {

xfrm::xfrm(QWidget* parent, const QString& caption) : QWidget(parent, Qt::Window) {
    setWindowTitle(caption);
}

void xfrm::showCentred() {
    move(screen()->availableGeometry().center() - rect().center());
    show();
}

void xfrm::closeEvent(QCloseEvent* event) { event->setAccepted(Closable); }

xpgf::xpgf() {
    auto* page = new QWidget;
    page->setAutoFillBackground(true);
    addTab(page, "Page1");
}

void xchk::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        focusNextChild();
    else
        QCheckBox::keyPressEvent(event);
}

ButtonsWithValue::ButtonsWithValue(const QList<QAbstractButton*>& buttons) {
    auto* line = new QHBoxLayout(this);
    for (QAbstractButton* button : buttons) {
        line->addWidget(button);
        connect(button, &QAbstractButton::clicked, this,
                [this, number = line->count()] { value = number; });
    }
    buttons.front()->setChecked(true);
}

QIcon picture(const QString& name) { return QIcon(":/updater/" + name + "-32.png"); }

}  // namespace updater
