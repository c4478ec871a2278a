// The main window. Screens open in its middle, which says below them which client is selected.
#pragma once

#include <QMainWindow>

#include "classes/desk.h"

class QToolBar;

namespace shell {

class FILESELECTED;
class QUICK_ACCESS;

class MainWindow : public QMainWindow {
    Q_OBJECT

   public:
    MainWindow();
    ~MainWindow() override;
    static MainWindow& main();   // the program's one
    static MainWindow* ifAny();  // screens work on any desk

    // Comes back when it is on the screen, so that what the start says and asks finds its place.
    void open();
    void setStarting(bool isStarting);  // closing it waits until the start is over
    void makeToolbar();                 // anew, with or without words as the settings say
    void makeMenu();
    void followSettings();  // toolbar, panel and pane, after settings were loaded
    void makePanel();       // anew, in the size that the settings say
    void makePane();        // unless the settings want none
    FILESELECTED* panel() const { return panel_; }
    QUICK_ACCESS* pane() const;  // null where there is none

    // While an option runs, the menu waits, and toolbar and pane make room for its screens.
    void beginOption();
    void endOption();
    bool isBusy() const { return isInOption_ || desk_->top(); }

    void showSelectedClient();
    void showPanel(bool visible);
    // The system ends the program: what is open closes, and nothing is asked.
    void end();
    void shutDown();      // ON_SHUTDOWN, once; closing the window does it
    void quitAtOnce();    // without it: the updater waits for the program file
    void releaseParts();  // panel, pane and toolbar

   protected:
    void closeEvent(QCloseEvent* event) override;
    QMenu* createPopupMenu() override { return nullptr; }  // it would offer to hide the toolbar

   private:
    void switchMenu(bool works);
    void closeSoon();

    classes::Desk* desk_;
    QToolBar* oMMToolbar = nullptr;
    bool isStarting_ = false;
    bool isInOption_ = false;
    bool isToClose_ = false;  // when the start or the option is over
    bool isShutDown_ = false;
    FILESELECTED* panel_ = nullptr;
};

}  // namespace shell
