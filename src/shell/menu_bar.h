// The menu bar, made of mainMenu(). Its bars and their keys hand their codes to `APP_MENU`.
#pragma once

#include <QMenuBar>
#include <functional>

#include "shell/menu.h"

namespace shell {

class MenuBar : public QMenuBar {
   public:
    MenuBar(QWidget* window, std::function<void(OptionCode)> APP_MENU);

   private:
    QMenu* makeMenu(const MenuItem& item, QWidget& parent);
    QAction* add(QMenu& menu, const MenuItem& bar);

    const std::function<void(OptionCode)> APP_MENU_;
};

}  // namespace shell
