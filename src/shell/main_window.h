// The main window. Its middle says which client is selected.
#pragma once

#include <QMainWindow>

class QLabel;

namespace shell {

class MainWindow : public QMainWindow {
    Q_OBJECT

   public:
    MainWindow();
    // Comes back when it is on the screen, so that what the start says and asks finds its place.
    void open();
    void showSelectedClient();

   protected:
    void closeEvent(QCloseEvent* event) override;

   private:
    QLabel* company_;
    QLabel* yearEnd_;
    QLabel* file_;
};

}  // namespace shell
