#include "person.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QHeaderView>
#include <QLineEdit>
#include <QMenu>
#include <QMenuBar>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QTabBar>
#include <QTest>
#include <QTimer>
#include <QToolBar>
#include <csignal>
#include <cstdio>
#include <thread>

#include "classes/controls.h"
#include "classes/messages/work_window.h"
#include "classes/screens.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/settings.h"
#include "shell/app_menu.h"
#include "shell/main_window.h"
#include "tables/file.h"
#include "tables/layout.h"

using classes::a_form;

namespace {

const char* const Words[] = {"Rent",
                             "Office supplies",
                             "Miller & Sons",
                             "CASH",
                             "O'Neil",
                             "Sales",
                             "100% \"new\"",
                             "M\xFCller",
                             "EQUIP",
                             "Line, with comma",
                             "x",
                             "*.*",
                             "Loan A",
                             "ACME",
                             "  blank first",
                             "A",
                             "EQUIPMENT",
                             "Repairs",
                             "TRAVEL",
                             "Q1"};

bool matches(const QString& name, const char* pattern) {
    return name.contains(QRegularExpression(pattern, QRegularExpression::CaseInsensitiveOption));
}

QString nameOf(const QWidget& widget) {
    const QString name = widget.objectName();
    return name.isEmpty() ? widget.metaObject()->className() : name;
}

// As a person sees it, with nothing over it.
bool isInReach(const QWidget& widget) {
    return widget.isVisible() && widget.isEnabled() && !widget.visibleRegion().isEmpty();
}

template <class Widget>
std::vector<Widget*> inReach(const QWidget& window) {
    std::vector<Widget*> found;
    for (Widget* each : window.findChildren<Widget*>())
        if (isInReach(*each)) found.push_back(each);
    return found;
}

// How likely a button is pressed that has this name.
int weightOf(const QString& button) {
    if (matches(button, "^cmd(Save|OK|Next|Finish|Select|Apply|Assign|Import|Export|Reset$|Start)"))
        return 8;
    if (matches(button, "^cmd(Add|New|Edit|Print|View|PTF|Update|Backup|Restore|Rebuild|Change)"))
        return 5;
    if (matches(button, "Cancel|Close|Quit|Exit|Done")) return 1;
    return 3;
}

}  // namespace

Person::Person(const Wanted& wanted)
    : wanted_(wanted), random_(wanted.seed), names_(classes::allNames()) {
    std::ranges::shuffle(names_, random_);
    tables::File::onChange = [this](const tables::File::Change& change) {
        if (++changes_ != wanted_.diesAt) return;
        note(QString("dies before it can %1 %2").arg(change.what, change.path));
        std::raise(SIGKILL);
    };
    then([this] { act(); });
}

void Person::note(const QString& what) {
    last_ = what;
    std::printf("%d %s: %s\n", step_, qPrintable(frontName_), qPrintable(what));
}

template <class Item>
Item Person::likely(const std::vector<std::pair<Item, int>>& weighted) {
    int all = 0;
    for (const auto& [item, weight] : weighted)
        all += weight;
    int at = below(std::max(1, all));
    for (const auto& [item, weight] : weighted)
        if ((at -= weight) < 0) return item;
    return weighted.back().first;
}

// What she does may open a screen, which waits in a loop of its own: so it is only told here, and is done
// when this has come back.
void Person::act() {
    if (changes_ != std::exchange(changesNoted_, changes_))
        std::printf("wrote in %s | %s\n", qPrintable(frontName_), qPrintable(last_));
    QWidget* const popup = QApplication::activePopupWidget();
    QWidget* front = QApplication::activeModalWidget();
    if (!front) front = classes::Desk::desk().top();
    if (!front) front = &shell::MainWindow::main();
    if (front != std::exchange(front_, front)) {
        stepsInFront_ = 0;
        frontName_ = nameOf(*front);
        std::printf("in %s | %s\n", qPrintable(nameOf(*front)), qPrintable(front->windowTitle()));
    }
    ++stepsInFront_;

    if (++step_ > wanted_.steps) {
        note("the system ends the program");
        then([] { std::raise(SIGTERM); });
        return;
    }
    // Sometimes she is called away in the middle of something, and a colleague changes what she edits.
    if (front != &shell::MainWindow::main() && inPercent(2))
        then([] { std::this_thread::sleep_for(std::chrono::seconds(1)); });
    if (popup)
        isInPopup(*popup);
    else if (auto* chooser = qobject_cast<QFileDialog*>(front))
        choosesFile(*chooser);
    else if (auto* box = qobject_cast<classes::Box*>(front))
        answers(*box);
    else if (front == &shell::MainWindow::main())
        beginsCommand();
    else
        worksIn(*front);
    then([this] { act(); });
}

// A press and its release, as far apart as another thing may happen.
void Person::clicks(QWidget& widget, QPoint place, bool twice) {
    const QPointer<QWidget> target(&widget);
    const auto at = [=](const auto& does) {
        then([=] {
            if (!target || !target->isVisible()) return;
            QWidget* const window = target->window();
            if (window->windowHandle()) does(window->windowHandle(), target->mapTo(window, place));
        });
    };
    if (twice)
        return at([](QWindow* window, QPoint there) {
            QTest::mouseDClick(window, Qt::LeftButton, {}, there);
        });
    at([](QWindow* window, QPoint there) { QTest::mousePress(window, Qt::LeftButton, {}, there); });
    at([](QWindow* window, QPoint there) {
        QTest::mouseRelease(window, Qt::LeftButton, {}, there);
    });
}

// --- In the main window

void Person::beginsCommand() {
    auto& window = shell::MainWindow::main();
    const QList<QAction*> pads = window.menuBar()->actions();
    const int choice = below(100);
    if (pads.isEmpty() || !window.isVisible()) {
        types("\r");
    } else if (inPercent(core::selectedClient().glFileSelected ? 12 : 80)) {
        opensCommonClient();
    } else if (choice < (wanted_.seed / 2 % 3 == 0 ? 80 : 30)) {  // some have a busy day
        runsErrand();
    } else if (choice < 55) {
        asksSupport();
    } else if (choice < 90) {
        QAction* pad = likely<QAction*>(
            {{pads[0], 6}, {pads[1], 6}, {pads[2], 2}, {pads[3], 8}, {pads[4], 7}, {pads[5], 2}});
        note("opens the menu " + pad->text());
        clicks(*window.menuBar(), window.menuBar()->actionGeometry(pad).center());
    } else if (choice < 97) {
        pressesButton(window);
    } else {
        strikesAnyKey();
    }
}

QString Person::callForSupport() {
    static const QStringList Arguments[] = {{},           {".T."}, {".F."},       {"1"},
                                            {"2", ".T."}, {"02"},  {"03", ".T."}, {"1001", "1002"},
                                            {"ABC"}};
    const QString name = names_.takeFirst();
    names_.append(name);
    QStringList arguments = oneOf(Arguments);
    if (inPercent(30)) arguments = {accountNumber(), accountNumber(), accountNumber()};
    if (inPercent(10)) arguments = {core::selectedClient().gcFileSelected};
    return "DO " + name + (arguments.isEmpty() ? "" : " WITH " + arguments.join(", "));
}

// Otherwise each would soon be alone with some empty client of her own.
void Person::opensCommonClient() {
    const QDir data(core::settings().gcDataDir);
    const QStringList clients =
        data.entryList({inPercent(75) ? "ABC.B1" : "RANDOM*.B1"}, QDir::Files);
    if (clients.isEmpty()) return types("\r");
    const QString stem = core::stemOf(data.filePath(oneOf(clients)));
    note("opens " + stem);
    then([=] { shell::runAsOption([=] { core::SELECT_FILE(stem, false); }); });
}

void Person::asksSupport() {
    const QString call = callForSupport();
    note("asks support: " + call);
    types("{Alt+H}s{F4}" + call + "\r");
}

// The ways that everybody knows by heart. Where something comes between, the rest of the keys goes there.
void Person::runsErrand() {
    const auto entry = [&](const QString& pad) {
        QString keys = "{Alt+T}" + pad + "{Alt+A}" + QString::number(100 + below(9000)) + '\r' +
                       date() + '\r' + text() + '\r' + amount() + '\r' + text() + '\r';
        for (int lines = below(3); lines > 0; --lines)
            keys += accountNumber() + "\r\r" + amount() + '\r';
        return keys + accountNumber() + "\r\r\r{Alt+S}";
    };
    const std::vector<std::pair<const char*, std::function<QString()>>> errands = {
        {"a receipt", [&] { return entry("r"); }},
        {"a disbursement", [&] { return entry("d"); }},
        {"a journal entry",
         [&] {
             const int books = core::selectedClient().gnNO_BOOKS;
             return "{Alt+T}j{Alt+A}\r" + text() + '\r' + date() + '\r' +
                    QString("\r").repeated(books) + accountNumber() + '\r' + amount() + '\r' +
                    accountNumber() + "\r\r\r{Alt+S}";
         }},
        {"an entry deleted",
         [&] {
             return QString("{Alt+T}") + oneOf(std::array{"r", "d", "j"}) +
                    "{Alt+N}{Alt+N}{Alt+D}yy";
         }},
        {"an entry changed",
         [&] {
             return QString("{Alt+T}") + oneOf(std::array{"r", "d", "j"}) + "{Alt+N}{Alt+E}\r\r" +
                    text() + "\r\r{Alt+S}";
         }},
        {"an account",
         [&] {
             return "{Alt+A}a{Alt+A}" + QString::number(1000 + below(9000)) + '\r' + text() +
                    "\r{Alt+S}";
         }},
        {"an account changed", [&] { return "{Alt+A}a{Alt+N}{Alt+E}\r" + text() + "\r{Alt+S}"; }},
        {"an account deleted", [&] { return QString("{Alt+A}a{Alt+N}{Alt+N}{Alt+D}y"); }},
        {"an account renumbered",
         [&] {
             return "{Alt+K}fn" + accountNumber() + '\r' + QString::number(1000 + below(9000)) +
                    '\r';
         }},
        {"a new client",
         [&] {
             return "{Alt+F}cnNEW" + QString::number(below(4)) + '\r' + text() +
                    "\r123125\r12-3456789\rc\r4\r{Alt+N}" + QString::number(1 + below(3)) +
                    "\r{Alt+R}";
         }},
        {"an import",
         [&] { return "{Alt+A}i" + QString("{Down}").repeated(below(8)) + "{Alt+N}"; }},
        {"the year reset", [] { return QString("{Alt+K}{Home}\r{Alt+S}{Alt+R}\ry\r"); }},
        {"a backup", [] { return QString("{Alt+F}b{Alt+N}{Alt+S}{Alt+B}\r"); }},
        {"a restore", [] { return QString("{Alt+F}b{Alt+R}{Alt+N}"); }},
        {"the year before", [] { return QString("{Alt+K}u{Alt+U}{Alt+S}y\r"); }},
        {"all posted anew",
         [&] {
             return "{Alt+K}f" + oneOf(std::array<QString, 2>{"j", "c"}) + "{Alt+O}y";
         }},
        {"a report to a file",
         [&] { return "{Alt+R}" + QString("{Down}").repeated(below(22)) + "\r{Alt+F}"; }},
    };
    const auto& [what, keys] = oneOf(errands);
    note(QString("errand: ") + what);
    types(keys());
}

// --- In front of all else

void Person::isInPopup(QWidget& popup) {
    if (auto* menu = qobject_cast<QMenu*>(&popup); menu && !inPercent(5)) {
        std::vector<std::pair<QAction*, int>> bars;
        for (QAction* bar : menu->actions()) {
            if (!bar->isEnabled() || !bar->isVisible() || bar->isSeparator()) continue;
            const int times = done_[bar->text()] + (bar->text().contains("E&xit") ? 3 : 0);
            bars.emplace_back(bar, 1000 / (1 + times * times));
        }
        if (bars.empty()) return types("{Esc}");
        QAction* bar = likely(bars);
        ++done_[bar->text()];
        note("chooses " + bar->text());
        return clicks(*menu, menu->actionGeometry(bar).center());
    }
    note("in a list that has dropped down");
    types(QString(oneOf(std::array{"{Down}", "{Up}", "{PgDown}", "{Home}"})).repeated(below(6)) +
          (inPercent(85) ? "\r" : "{Esc}"));
}

void Person::choosesFile(QFileDialog& chooser) {
    if (stepsInFront_ > 6 || inPercent(8)) return note("chooses nothing"), types("{Esc}");
    QStringList known;
    if (chooser.acceptMode() == QFileDialog::AcceptSave) {
        known = {wanted_.folder + "/SAVED" + QString::number(below(5))};
    } else if (chooser.fileMode() == QFileDialog::Directory) {
        known = {wanted_.folder};
        for (QDirIterator folders(wanted_.folder, QDir::Dirs | QDir::NoDotAndDotDot,
                                  QDirIterator::Subdirectories);
             folders.hasNext();)
            known += folders.next();
    } else {
        QStringList patterns;
        for (const QString& filter : chooser.nameFilters())  // "Workbooks (*.xls *.xlw)"
            patterns += filter.section('(', -1).remove(')').split(' ', Qt::SkipEmptyParts);
        if (inPercent(5)) patterns.clear();
        for (QDirIterator files(wanted_.folder, patterns, QDir::Files,
                                QDirIterator::Subdirectories);
             files.hasNext();)
            known += files.next();
    }
    known.sort();
    if (known.isEmpty()) return note("finds no file"), types("{Esc}");
    const QString file = oneOf(known);
    note("chooses the file " + file);
    auto* name = chooser.findChild<QLineEdit*>("fileNameEdit");
    if (name && !(chooser.acceptMode() == QFileDialog::AcceptSave && inPercent(60)))
        name->setText(file);
    types("\r");
}

void Person::answers(classes::Box& box) {
    if (inPercent(2)) return handlesMainWindow();  // as one does who has not seen the message come
    const QString title = box.windowTitle();
    const auto* told = box.findChild<QTextEdit*>("text");
    const QString says = told ? told->toPlainText().simplified().left(160) : QString();
    if (auto* field = box.findChild<QLineEdit*>(); field && inPercent(80)) field->setText(text());

    // An import without the old entries leaves what they have posted in the other books, until all is
    // posted anew. With an even seed nothing is re-posted before the check.
    const bool losesEntries =
        matches(title, "^DELETE (CASH TRANSACTIONS|JOURNAL ENTRIES) AND CONT");
    const bool isShy = (losesEntries && wanted_.seed % 2 == 0) ||
                       matches(title, "DELETE.*(CLIENT|FILE)|ERASE|EXIT|TERMINATE");
    std::vector<std::pair<QPushButton*, int>> buttons;
    for (auto* button : box.findChildren<QPushButton*>()) {
        const bool goesOn = button->objectName() == "cmdYes" || button->objectName() == "cmdOK";
        buttons.emplace_back(button, goesOn ? (isShy ? 0 : 80) : 12);
    }
    QPushButton* button = likely(buttons);
    note(title + " (" + says + "): " + button->text());
    if (inPercent(10)) return types("{Esc}"), clicks(*button);
    inPercent(50) ? clicks(*button)
                  : types(button->text().contains('&') ? button->text().mid(1, 1).toLower() : "\r");
}

// --- In a screen

void Person::worksIn(QWidget& window) {
    // There is little to do in some, and all are left in the end.
    const bool isSmall = matches(frontName_, "preview|CALENDAR|REPORTS_LIST|SYSTEM_INFO|SPLASH");
    if (inPercent(isSmall ? 30 : stepsInFront_ < 15 ? 2 : stepsInFront_ < 45 ? 12 : 50))
        return leaves(window);
    // Nobody waits for everything.
    if (inPercent(3))
        QTimer::singleShot(below(300), this, [] {
            if (auto* work = dynamic_cast<classes::WorkWindow*>(QApplication::activeModalWidget()))
                work->reject();
        });
    const int choice = below(100);
    if (choice < 50) return fillsIn();
    if (choice < 84) return pressesButton(window);
    if (choice < 96) {
        std::vector<QWidget*> controls = inReach<QWidget>(window);
        std::erase_if(controls, [](QWidget* each) { return each->focusPolicy() == Qt::NoFocus; });
        if (controls.empty()) return types("\t");
        QWidget* control = oneOf(controls);
        note("clicks on " + nameOf(*control));
        const QRegion seen = control->visibleRegion();
        const QRect there = seen.boundingRect();
        return clicks(*control,
                      there.topLeft() + QPoint(below(there.width()), below(there.height())),
                      inPercent(20));
    }
    strikesAnyKey();
}

void Person::leaves(QWidget& window) {
    note("leaves");
    std::vector<QAbstractButton*> ways;
    for (QAbstractButton* button : inReach<QAbstractButton>(window))
        if (matches(button->objectName(), "Cancel|Close|Quit|Exit|Done")) ways.push_back(button);
    if (inPercent(15)) {  // by its close box
        const QPointer<QWidget> closed =
            qobject_cast<a_form*>(&window) ? window.parentWidget() : &window;
        return then([=] {
            if (closed) closed->close();
        });
    }
    if (ways.empty() || inPercent(40)) return types("{Esc}");
    clicks(*oneOf(ways));
}

void Person::pressesButton(QWidget& window) {
    std::vector<std::pair<QAbstractButton*, int>> buttons;
    const auto offer = [&](const QWidget& holder, int part) {
        for (QAbstractButton* button : inReach<QAbstractButton>(holder))
            buttons.emplace_back(button, 100 * weightOf(button->objectName()) / part /
                                             (1 + done_[button->objectName()] / 8));
    };
    offer(window, 1);
    if (&window != &shell::MainWindow::main() && qobject_cast<a_form*>(&window))
        for (QToolBar* bar : shell::MainWindow::main().findChildren<QToolBar*>())
            offer(*bar, 6);
    if (buttons.empty()) return types("\t");
    QAbstractButton* button = likely(buttons);
    ++done_[button->objectName()];
    note("presses " + nameOf(*button) + ' ' + button->text());
    const QKeySequence access = button->shortcut();
    if (!access.isEmpty() && inPercent(50)) return types('{' + access.toString() + '}');
    clicks(*button, inPercent(90) ? QPoint(std::min(6, button->width() / 2), button->height() / 2)
                                  : button->rect().center());
}

void Person::handlesMainWindow() {
    const QPointer<QWidget> window = &shell::MainWindow::main();
    if (inPercent(25)) {
        note("closes the main window");
        return then([=] { window->close(); });
    }
    const QSize size(640 + below(900), 480 + below(500));
    note(QString("makes the main window %1 x %2").arg(size.width()).arg(size.height()));
    then([=] { window->resize(size); });
}

void Person::strikesAnyKey() {
    if (inPercent(12)) return handlesMainWindow();
    static const char* const Keys[] = {
        "{Esc}",    "{F1}",     "{F2}",     "{F3}",     "{F4}",       "{F5}",        "{F6}",
        "{F7}",     "{F8}",     "{F9}",     "{F10}",    "{F12}",      "{Del}",       "{Ins}",
        "{Ctrl+C}", "{Ctrl+V}", "{Ctrl+X}", "{Ctrl+Z}", "{Ctrl+A}",   "{Ctrl+Tab}",  "{Shift+Tab}",
        "{PgDown}", "{PgUp}",   "{Ctrl+N}", "{Ctrl+P}", "{Ctrl+S}",   "{Ctrl+D}",    "{Ctrl+Del}",
        "{Home}",   "{End}",    "{Alt+F4}", "{Left}",   "{Right}",    "{Backspace}", "{Ctrl+Home}",
        "{Alt+K}",  "{Alt+Y}",  "{Alt+P}",  "{Alt+I}",  "{Ctrl+End}", "{Alt+Down}",  "+",
        "-",        "?",        "*",        "0"};
    QString keys;
    for (int left = 1 + below(4); left > 0; --left)
        keys += oneOf(Keys);
    note("strikes " + keys);
    types(keys);
}

// --- What she enters

void Person::fillsIn() {
    QWidget* const holder = QApplication::focusWidget();
    const QString next = inPercent(60) ? "\t" : "\r";
    if (!holder) return types("\t");
    if (auto* list = qobject_cast<QAbstractItemView*>(holder)) return walksIn(*list);
    if (qobject_cast<QAbstractButton*>(holder)) {
        note("passes " + nameOf(*holder));
        return types(inPercent(35) ? " " : "\t");
    }
    QString keys;
    if (qobject_cast<QComboBox*>(holder) || qobject_cast<QAbstractSpinBox*>(holder))
        keys = QString(inPercent(70) ? "{Down}" : "{Up}").repeated(below(5));
    else if (auto* box = qobject_cast<QLineEdit*>(holder)) {
        const bool isCell = qobject_cast<QAbstractItemView*>(box->parentWidget()->parentWidget());
        if (dynamic_cast<classes::a_datebox*>(box))
            keys = inPercent(70) ? date() : "";
        else if (dynamic_cast<classes::a_numberbox*>(box))
            keys = inPercent(70) ? amount() : "";
        else if (!inPercent(25))
            keys = isCell && inPercent(70) ? accountNumber() : fitting(box->objectName());
    } else if (qobject_cast<QPlainTextEdit*>(holder)) {
        return note("writes into " + nameOf(*holder)),
               types(text() + "\r" + text() + "{Ctrl+Tab}\t");
    }
    note("fills " + nameOf(*holder) + " with " + keys);
    types(keys + next);
}

void Person::walksIn(QAbstractItemView& list) {
    note("walks in " + nameOf(list));
    if (auto* headings = list.findChild<QHeaderView*>();
        headings && headings->isVisible() && inPercent(8))
        return clicks(*headings->viewport(), {below(std::max(1, headings->width())), 5});
    const int rows = list.model() ? list.model()->rowCount() : 0;
    if (rows > 0 && inPercent(30)) {
        const QRect cell = list.visualRect(list.model()->index(below(std::min(rows, 12)), 0));
        if (!cell.isEmpty()) return clicks(*list.viewport(), cell.center(), inPercent(25));
    }
    static const char* const Keys[] = {"{Down}",  "{Down}", "{Up}", "{PgDown}", "{Home}",
                                       "{End}",   " ",      " ",    "\r",       "\t",
                                       "{Right}", "a",      "1"};
    for (int left = 1 + below(5); left > 0; --left)
        types(oneOf(Keys));
    if (inPercent(40)) types("\t");
}

QString Person::text() { return QString::fromLatin1(oneOf(Words)); }

QString Person::amount() {
    if (inPercent(10)) return oneOf(std::array{"0", "-1", "99999999999.99", ".01", "", "1,5"});
    return (inPercent(15) ? "-" : "") + QString::number(1 + below(90000)) + '.' +
           QString::number(10 + below(90));
}

QString Person::date() {
    if (inPercent(5)) return oneOf(std::array{"022925", "133125", "010100", "1"});
    const QDate end = core::selectedClient().gdYr_End;
    return (end.isValid() ? end : QDate(2025, 12, 31)).addDays(-below(365)).toString("MMddyy");
}

// Read past the engine, which would have the table open while the program wants it for itself.
QString Person::accountNumber() {
    const QString path = core::memberPath(core::selectedClient().gcFileSelected, core::Member::COA);
    static const auto layout = tables::Layout::parse(core::memberTable(core::Member::COA).fields);
    const tables::Field& ACNO = layout->field("ACNO");
    QFile chart(path);
    QByteArray header;
    if (chart.open(QFile::ReadOnly)) header = chart.read(32);
    if (header.size() == 32 && !inPercent(5)) {
        const auto begins = qFromLittleEndian<quint16>(header.constData() + 8);
        const auto length = qFromLittleEndian<quint16>(header.constData() + 10);
        const int count = int(qFromLittleEndian<quint32>(header.constData() + 4));
        if (count > 0 && chart.seek(begins + qint64(below(count)) * length)) {
            const QByteArray record = chart.read(length);
            QString number = QString::fromLatin1(record.mid(ACNO.offset, ACNO.width)).trimmed();
            if (inPercent(20)) number.remove('-');
            if (!number.isEmpty()) return number;
        }
    }
    return QString::number(1000 + below(9000));
}

QString Person::fitting(const QString& box) {
    if (matches(box, "AC_?NO|Account")) return accountNumber();
    if (matches(box, "JCode|Journal")) return QString("0%1").arg(1 + below(5));
    if (matches(box, "RefNo|Phone|Number|Code|Port")) return QString::number(below(1000));
    if (matches(box, "Mail|_To|CC$")) return "ann@firm.example";
    if (matches(box, "^txtCOL_")) return QString(QChar('A' + below(6)));
    if (matches(box, "^txt(START|LEN)_")) return QString::number(1 + below(30));
    if (matches(box, "FileName|Filename|NewName|txtName|txtFID|ConsolName"))
        return "FILE" + QString::number(below(6));
    if (matches(box, "Command") && inPercent(70)) return callForSupport();
    if (matches(box, "Command"))
        return oneOf(std::array{"HELP", "TABLES", "SETTING", "ROWS COA WITH 1, 5", "STRUCTURE JTD",
                                "ROWS CONFIG", "EXIT", "nonsense"});
    if (matches(box, "ACPic")) return oneOf(std::array{"9999", "99999", "9999-99", "XXXXXX"});
    return text();
}
