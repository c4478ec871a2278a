// What an accountant can do in front of the whole program, with its real windows: type, and look. With
// ZRV_SHOTS set to a folder, what she sees is left there in numbered pictures.
#pragma once

#include <QComboBox>
#include <QMenu>
#include <QPainter>
#include <QTextEdit>
#include <source_location>

#include "shell/program.h"
#include "support/files.h"
#include "support/reports.h"
#include "support/typist.h"

struct AtKeyboard : testing::Test, Typist {
    using Place = std::source_location;

    ~AtKeyboard() override { application.unhandled = {}; }

    // From the program's start until she leaves it.
    void spends(const std::function<void()>& day) {
        shell::Program program(application);
        ASSERT_TRUE(program.start(shell::Program::Splash::LeftOut));
        shell::MainWindow::main().showNormal();
        shell::MainWindow::main().resize(1280, 640);
        day();
        types("{Alt+F}e");
        then([] { QCoreApplication::exit(2); });  // it should have ended by now
        ASSERT_EQ(program.run(), 0);
    }

    // Anything else ends her day: further keys would only go astray.
    void expects(const std::function<QString()>& seen, const QString& wanted, Place place) {
        then([=, this] {
            if (seen().contains(wanted)) return;
            ADD_FAILURE_AT(place.file_name(), int(place.line()))
                << "expected: " << qPrintable(wanted) << "\nseen: " << qPrintable(seen())
                << "\nin: " << qPrintable(front().windowTitle());
            takePicture("astray");
            givesUp();
            QCoreApplication::exit(1);
        });
    }
    void isIn(const QString& caption, Place place = Place::current()) {
        expects([] { return front().windowTitle(); }, caption, place);
    }
    void reads(const char* control, const QString& text, Place place = Place::current()) {
        const auto shown = [=] {
            const QWidget* found = front().findChild<QWidget*>(control);
            return '"' + (found ? found->property("text").toString() : "(no such control)") + '"';
        };
        expects(shown, '"' + text + '"', place);
    }
    void isTold(const QString& text, Place place = Place::current()) {
        const auto told = [] {
            const QWidget* box = QApplication::activeModalWidget();
            return box ? box->findChild<QTextEdit*>()->toPlainText() : "(no message)";
        };
        expects(told, text, place);
    }
    // In the list that has the cursor.
    void goesDownTo(const QString& item, int mostKeys = 25, Place place = Place::current()) {
        then([=, this] {
            if (mostKeys == 0 || marked().contains(item)) return expects(marked, item, place);
            types("{Down}");
            goesDownTo(item, mostKeys - 1, place);
        });
    }
    void tabsTo(const char* control, int mostKeys = 25, Place place = Place::current()) {
        then([=, this] {
            const auto focused = [] { return QApplication::focusWidget()->objectName(); };
            if (mostKeys == 0 || focused() == control) return expects(focused, control, place);
            types("\t");
            tabsTo(control, mostKeys - 1, place);
        });
    }
    void goesDownInMenuTo(const QString& item, int mostKeys = 25, Place place = Place::current()) {
        then([=, this] {
            const auto bar = [] {
                const auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
                return menu && menu->activeAction() ? '"' + menu->activeAction()->text() : "";
            };
            if (mostKeys == 0 || bar() == '"' + item) return expects(bar, '"' + item, place);
            types("{Down}");
            goesDownInMenuTo(item, mostKeys - 1, place);
        });
    }
    void looksAt(const char* what) {
        then([=, this] { takePicture(what); });
    }

    static QWidget& front() {
        if (QWidget* box = QApplication::activeModalWidget()) return *box;
        if (QWidget* screen = classes::Desk::desk().top()) return *screen;
        return shell::MainWindow::main();
    }
    static QString marked() {
        auto* list = qobject_cast<QComboBox*>(QApplication::focusWidget());
        return list ? list->currentText() : "(the cursor is in no list)";
    }
    void takePicture(const char* what) {
        const QString folder = qEnvironmentVariable("ZRV_SHOTS");
        if (folder.isEmpty()) return;
        QWidget& window = shell::MainWindow::main();
        QPixmap picture = window.grab();
        if (QWidget* box = QApplication::activeModalWidget()) {
            const QRect place(window.mapFromGlobal(box->mapToGlobal(QPoint())), box->size());
            QPainter painter(&picture);
            painter.drawPixmap(place, box->grab());
            painter.drawRect(place);
        }
        picture.save(
            QString("%1/%2 %3.png").arg(folder).arg(++pictures, 2, 10, QChar('0')).arg(what));
    }

    classes::Application& application = static_cast<classes::Application&>(*qApp);
    NewUser user;
    NotedDesktop desktop;
    NotedPrinters printers;
    const Quickly quickly;
    int pictures = 0;
};
