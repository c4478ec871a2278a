// The main window. Screens open in its middle, which says below them which client is selected.
#pragma once

#include <QMainWindow>

#include "classes/desk.h"

class QLabel;

namespace shell {

class MainWindow : public QMainWindow {
    Q_OBJECT

   public:
    MainWindow();
    // Comes back when it is on the screen, so that what the start says and asks finds its place.
    void open();
    void showSelectedClient();
    void showPanel(bool visible) { panel_->setVisible(visible); }
    // The system ends the program: what is open closes, and nothing is asked.
    void end();

   protected:
    void closeEvent(QCloseEvent* event) override;

   private:
    classes::Desk* desk_;
    QWidget* panel_;
    QLabel* company_;
    QLabel* yearEnd_;
    QLabel* file_;
};

}  // namespace shell
