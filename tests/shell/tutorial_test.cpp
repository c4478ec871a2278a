// The tutorial is followed to the letter, in the real windows. Steps and figures are read from the shipped
// page itself, so the test fails when page and program part. What its marks mean:
//
//     <b class="menu">File &gt; Exit</b>      chosen in the menu
//     <b class="press">Save</b>               a button or box is clicked
//     <b class="pick">PDF</b>                 picked in the drop-down list that has it
//     <b class="row">Rent</b>                 that cell of a list is clicked
//     <kbd>Enter</kbd> <code>4001</code>      a key, and what is typed
//     <samp data-in="txtEB">5.00</samp>       this control shows exactly that
//     <samp>completed</samp>                  it stands somewhere in the window in front
//     <samp class="file">A.pdf</samp>         the data folder has that file
//     <tr class="line">                       its cells are a line of the list or the preview in front
//     <img src="help/entry.png">              with ZRV_SHOTS it is taken now (scripts/take_pictures.sh)
#include <QAbstractButton>
#include <QDir>
#include <QMenu>
#include <QRegularExpression>
#include <QTableView>
#include <QTest>
#include <QTextDocumentFragment>

#include "at_keyboard.h"
#include "platform/folders.h"
#include "printing/preview.h"
#include "report_writer/report_file.h"
#include "shell/menu.h"

namespace {

QString shippedPage(const QString& file) {
    return QString::fromUtf8(readFile(platform::programFolder() + file));
}

QString plain(const QString& html) {
    return QTextDocumentFragment::fromHtml(html).toPlainText().simplified();
}

QString withoutAccessKey(QString caption) { return caption.remove('&').simplified(); }

QString attribute(const QString& name, const QString& attributes) {
    return QRegularExpression(name + "=\"([^\"]*)\"").match(attributes).captured(1);
}

const QRegularExpression Mark(
    R"(<(?|(b|tr) (class="\w+")>(.*?)</\1|(kbd|code|samp)([^>]*)>(.*?)</\1|(img)([^>]*))>)",
    QRegularExpression::DotMatchesEverythingOption);

struct Tutorial : AtKeyboard {
    void follows(const QString& tag, const QString& attributes, const QString& html);

    void choosesInMenu(const QStringList& path);
    void goesDownInMenuTo(const QString& item, int mostKeys = 30);
    void presses(const QString& caption);
    void picks(const QString& item);
    void clicksCell(const QString& text);
    void takes(const QString& picture);

    void isAstray(const QString& why) {
        ADD_FAILURE() << "line " << line << " of the tutorial, in \""
                      << qPrintable(front().windowTitle()) << "\": " << qPrintable(why);
        takePicture("astray");
        givesUp();
        QCoreApplication::exit(1);
    }
    void finds(const QString& wanted, const QStringList& seen) {
        if (!seen.contains(wanted)) isAstray("no \"" + wanted + "\" among\n" + seen.join('\n'));
    }

    template <class Control>
    static QList<Control*> inSight() {
        QList<Control*> controls = front().findChildren<Control*>();
        controls.removeIf([](const Control* each) { return !each->isVisible(); });
        return controls;
    }
    static QString textOf(const QWidget& control) {
        for (const char* property : {"text", "plainText", "currentText"})
            if (const QVariant text = control.property(property); text.isValid())
                return text.toString().simplified();
        return {};
    }
    static QStringList linesInFront();

    qsizetype line = 0;
};

void Tutorial::follows(const QString& tag, const QString& attributes, const QString& html) {
    const QString text = plain(html), kind = attribute("class", attributes);
    if (tag == "code") return types(text);
    if (tag == "kbd")
        return types(text == "Enter" ? "\r" : text == "Space" ? " " : '{' + text + '}');
    if (tag == "img") return takes(attribute("src", attributes));
    if (kind == "menu") return choosesInMenu(text.split(" > "));
    if (kind == "press") return presses(text);
    if (kind == "pick") return picks(text);
    if (kind == "row") return clicksCell(text);
    if (kind == "line") return finds(plain(QString(html).replace("<td>", " ")), linesInFront());
    if (kind == "file") return finds(text, QDir(core::settings().gcDataDir).entryList());
    if (tag != "samp") return isAstray("an unknown mark: " + kind);

    const QString control = attribute("data-in", attributes);
    QStringList shown;
    for (const QWidget* each : inSight<QWidget>())
        if (control.isEmpty() || each->objectName() == control) shown += textOf(*each);
    if (!control.isEmpty() || shown.filter(text).isEmpty()) finds(text, shown);
}

void Tutorial::choosesInMenu(const QStringList& path) {
    if (&front() != &shell::MainWindow::main()) return isAstray("the menu is out of reach");
    for (const shell::MenuItem& pad : shell::mainMenu())
        if (withoutAccessKey(pad.prompt) == path.first())
            types('{' + QKeySequence::mnemonic(pad.prompt).toString() + '}');
    for (const QString& item : path.mid(1)) {
        goesDownInMenuTo(item);
        types("\r");
    }
}

void Tutorial::goesDownInMenuTo(const QString& item, int mostKeys) {
    then([=, this] {
        const auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
        const QAction* marked = menu ? menu->activeAction() : nullptr;
        if (marked && withoutAccessKey(marked->text().section('\t', 0, 0)) == item) return;
        if (mostKeys == 0) return isAstray("the menu has no " + item);
        types("{Down}");
        goesDownInMenuTo(item, mostKeys - 1);
    });
}

// Of a long caption the page may give the beginning.
void Tutorial::presses(const QString& caption) {
    QList<QAbstractButton*> whole, begun;
    QStringList all;
    for (QAbstractButton* button : inSight<QAbstractButton>()) {
        if (!button->isEnabled()) continue;
        all += withoutAccessKey(button->text());
        if (all.last().startsWith(caption)) (all.last() == caption ? whole : begun) += button;
    }
    const QList<QAbstractButton*>& found = whole.isEmpty() ? begun : whole;
    if (found.size() != 1) return isAstray("not one \"" + caption + "\" among " + all.join(", "));
    QTest::mouseClick(found[0], Qt::LeftButton, {}, QPoint(8, found[0]->height() / 2));
}

void Tutorial::picks(const QString& item) {
    QStringList all;
    for (QComboBox* list : inSight<QComboBox>()) {
        for (int row = 0; list->isEnabled() && row < list->count(); ++row) {
            all += list->itemText(row);
            if (!all.last().contains(item)) continue;
            list->setFocus();
            const int rows = row - list->currentIndex();
            return types(QString(rows < 0 ? "{Up}" : "{Down}").repeated(std::abs(rows)));
        }
    }
    finds(item, all);
}

void Tutorial::clicksCell(const QString& text) {
    for (QTableView* list : inSight<QTableView>()) {
        const QAbstractItemModel& cells = *list->model();
        for (int column = 0; column < cells.columnCount(); ++column)
            for (const QModelIndex& cell :
                 cells.match(cells.index(0, column), Qt::DisplayRole, text, 1)) {
                list->scrollTo(cell);
                return QTest::mouseClick(list->viewport(), Qt::LeftButton, {},
                                         list->visualRect(cell).center());
            }
    }
    finds(text, linesInFront());
}

// With single blanks between the cells, and without dollar signs.
QStringList Tutorial::linesInFront() {
    QStringList lines;
    if (const auto* preview = qobject_cast<printing::Preview*>(&front()))
        for (const std::string& printed : linesOf(preview->job.pages))
            lines += QString::fromStdString(printed).remove('|').remove('$').simplified();
    for (const QTableView* list : inSight<QTableView>())
        for (int row = 0; row < list->model()->rowCount(); ++row) {
            QString cells;
            for (int column = 0; column < list->model()->columnCount(); ++column)
                cells += list->model()->index(row, column).data().toString() + ' ';
            lines += cells.simplified();
        }
    return lines;
}

// A screen with its frame; a report as a PDF.
void Tutorial::takes(const QString& picture) {
    const QString folder = qEnvironmentVariable("ZRV_SHOTS");
    if (folder.isEmpty()) return;
    const QString stem = folder + '/' + QFileInfo(picture).baseName();
    if (const auto* preview = qobject_cast<printing::Preview*>(&front())) {
        report_writer::ReportFile file(stem + ".pdf", report_writer::FileType::Pdf);
        file.add(preview->job.pages);
        file.finish();
    } else {
        // As wide as the page: the help window scales so roughly that minus signs get lost.
        const QPixmap screen = front().parentWidget()->grab();
        screen.scaledToWidth(780, Qt::SmoothTransformation).save(stem + ".png");
    }
}

QStringList commandsOf(const std::vector<shell::MenuItem>& items, const QString& path = {}) {
    QStringList commands;
    for (const shell::MenuItem& item : items) {
        const QString whole = path + withoutAccessKey(item.prompt);
        if (!item.bars.empty())
            commands += commandsOf(item.bars, whole + " > ");
        else if (whole != path)
            commands += whole;
    }
    return commands;
}

QStringList everyMatch(const char* pattern, const QString& page) {
    QStringList found;
    for (const QRegularExpressionMatch& match : QRegularExpression(pattern).globalMatch(page))
        found += plain(match.captured(1));
    return found;
}

}  // namespace

TEST_F(Tutorial, FollowedToTheLetterGivesItsFigures) {
    const QString page = shippedPage("zrv_tutorial_nv.htm");
    ASSERT_EQ(page, shippedPage("ZRV_TUTORIAL.HTM"));
    EXPECT_EQ(
        everyMatch(R"((\d[\d,]*[.,]\d\d+))", QString(page).remove(Mark)).join(' ').toStdString(),
        "")
        << "amounts that nobody checks";

    spends([&] {
        for (const QRegularExpressionMatch& mark : Mark.globalMatch(page))
            then([=, this] {
                line = page.left(mark.capturedStart()).count('\n') + 1;
                follows(mark.captured(1), mark.captured(2), mark.captured(3));
            });
    });
    EXPECT_GT(line, page.left(page.lastIndexOf("<samp")).count('\n'));
}

TEST(HelpPages, NameEveryCommandAndNothingThatIsNotThere) {
    const NewUser user;
    const QStringList commands = commandsOf(shell::mainMenu());
    const QStringList described =
        everyMatch(R"(<b>([^<]*)</b>)", shippedPage("ZRV.HTM").section("id=\"file\"", 1));
    for (const QString& command : commands)
        EXPECT_TRUE(described.contains(command.section(" > ", 1))) << qPrintable(command);

    const QDir folder(platform::programFolder());
    for (const QString& file : folder.entryList({"ZRV*.HTM", "ZRV*.HTML"})) {
        const QString page = shippedPage(file);
        for (const QString& named : everyMatch(R"(<b>([^<]*&gt;[^<]*)</b>)", page))
            EXPECT_FALSE(commands.filter(named).isEmpty()) << qPrintable(file + ": " + named);
        for (const QString& link : everyMatch(R"((?:href|src)="([^"]*))", page)) {
            const QString target = link.startsWith('#') ? file : link.section('#', 0, 0);
            const QString place = link.section('#', 1);
            EXPECT_TRUE(folder.exists(target) &&
                        (place.isEmpty() || shippedPage(target).contains("id=\"" + place + '"')))
                << qPrintable(file + ": " + link);
        }
    }
}
