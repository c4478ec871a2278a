// The updater's own window classes: it has none of the main program's. Its windows are made of xfrm, xtxt,
// xlbl and xshp; the toolbar and the number box have files of their own.
#pragma once

#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QSpinBox>
#include <QTabWidget>
#include <QTableView>
#include <QTimer>
#include <QToolBar>

namespace updater {

using xcnt = QFrame;
using xctl = QWidget;
using xedt = QPlainTextEdit;
using xgrd = QTableView;
using ximg = QLabel;
using xlin = QFrame;
using xlst = QListWidget;
using xolb = QFrame;
using xsep = QAction;
using xshp = QFrame;
using xspn = QSpinBox;
using xtmr = QTimer;
using xtxt = QLineEdit;
using xcbo = QComboBox;

struct xcus : QObject {
    void release() { deleteLater(); }
};

class xfrm : public QWidget {
   public:
    explicit xfrm(QWidget* parent = nullptr, const QString& caption = "Form2");
    void showCentred();

    bool Closable = true;  // by the user

   protected:
    void closeEvent(QCloseEvent* event) override;
};

struct xfrs : QObject {
    xfrm Form1{nullptr, "Form1"};
};

struct xlbl : QLabel {
    explicit xlbl(const QString& caption = "Label1") : QLabel(caption) {}
};
struct xcmd : QPushButton {
    explicit xcmd(const QString& caption = "Command1") : QPushButton(caption) {}
};
struct xtstoolbarbutton : xcmd {
    xtstoolbarbutton() : xcmd("") {}
};
struct xopt : QRadioButton {
    explicit xopt(const QString& caption = "Option1") : QRadioButton(caption) {}
};
struct xtbr : QToolBar {
    explicit xtbr(const QString& caption = "Toolbar1") : QToolBar(caption) {}
};
struct xpgf : QTabWidget {
    xpgf();
};

// Enter moves on, as Tab does.
class xchk : public QCheckBox {
   public:
    explicit xchk(const QString& caption = "Check1") : QCheckBox(caption) {}

   protected:
    void keyPressEvent(QKeyEvent* event) override;
};

class ButtonsWithValue : public QFrame {
   public:
    int value = 1;  // the button that was pressed last

   protected:
    explicit ButtonsWithValue(const QList<QAbstractButton*>& buttons);
};
struct xcmg : ButtonsWithValue {
    xcmg() : ButtonsWithValue({new xcmd, new xcmd("Command2")}) {}
};
struct xopg : ButtonsWithValue {
    xopg() : ButtonsWithValue({new xopt, new xopt("Option2")}) {}
};
struct xcmgnavtext : ButtonsWithValue {
    xcmgnavtext()
        : ButtonsWithValue(
              {new xcmd("&First"), new xcmd("&Prior"), new xcmd("&Next"), new xcmd("&Last")}) {}
};

QIcon picture(const QString& name);  // those that cmake/updater.cmake names

}  // namespace updater
