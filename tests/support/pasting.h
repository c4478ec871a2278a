// Paste as a person chooses it with the right mouse button.
#pragma once

#include <QApplication>
#include <QContextMenuEvent>
#include <QMenu>

inline void choosePaste() {
    auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
    for (QAction* action : menu->actions())
        if (action->text().startsWith("&Paste")) action->trigger();
    menu->close();
}

inline void pasteByMenu(QWidget& box) {
    const QPoint middle = box.rect().center();
    QContextMenuEvent wanted(QContextMenuEvent::Mouse, middle, box.mapToGlobal(middle));
    QApplication::sendEvent(&box, &wanted);
    choosePaste();
}
