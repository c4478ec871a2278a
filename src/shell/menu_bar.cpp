#include "shell/menu_bar.h"

#include <QShortcut>

#include "classes/type_ahead.h"
#include "core/selected_client.h"

namespace shell {

MenuBar::MenuBar(QWidget* window, std::function<void(OptionCode)> APP_MENU)
    : QMenuBar(window), APP_MENU_(std::move(APP_MENU)) {
    setContextMenuPolicy(Qt::PreventContextMenu);  // it would offer to remove the toolbar
    for (const MenuItem& pad : mainMenu())
        fill(*addMenu(pad.prompt), pad.bars);
}

void MenuBar::fill(QMenu& menu, const std::vector<MenuItem>& bars) {
    for (const MenuItem& bar : bars) {
        QAction* action = add(menu, bar);
        if (!bar.needsFile) continue;
        connect(&menu, &QMenu::aboutToShow, action,
                [action] { action->setEnabled(core::selectedClient().glFileSelected); });
    }
}

QAction* MenuBar::add(QMenu& menu, const MenuItem& bar) {
    if (bar.isSeparator()) return menu.addSeparator();
    if (!bar.bars.empty()) {
        QMenu* submenu = menu.addMenu(bar.prompt);
        fill(*submenu, bar.bars);
        return submenu->menuAction();
    }
    const auto send = [this, code = bar.code] { APP_MENU_(code); };
    QAction* action = menu.addAction(bar.prompt);
    connect(action, &QAction::triggered, this, [this, send] { classes::runLater(*this, send); });
    if (!bar.shortcut.isEmpty()) {
        // The key belongs to the window, since the menu is disabled while a screen is open.
        action->setText(bar.prompt + '\t' + bar.shortcut);
        auto* key = new QShortcut(QKeySequence(bar.shortcut), parentWidget());
        key->setContext(Qt::ApplicationShortcut);
        key->setAutoRepeat(false);
        connect(key, &QShortcut::activated, this, send);
    }
    return action;
}

}  // namespace shell
