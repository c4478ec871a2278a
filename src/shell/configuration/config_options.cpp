// The pages of the configuration on which options are ticked, chosen and typed.
#include "clientfiles/book_rows.h"
#include "core/asking.h"
#include "shell/configuration/cfg_wizard_smtp.h"
#include "shell/configuration/config.h"
#include "shell/configuration/config_page.h"
#include "shell/configuration/q_rpts.h"
#include "shell/configuration/recent_clients.h"

namespace shell {

using namespace classes;

namespace {

a_checkbox* tickBox(ConfigControls& controls, const QByteArray& field, const QString& caption,
                    const QString& tip = {}) {
    return controls.edits(field, withTip(tip, new a_checkbox(QByteArray("chk" + field), caption)));
}

a_combobox* numberList(const char* name, const QList<int>& numbers) {
    auto* list = new a_combobox(name);
    for (const int number : numbers)
        list->add(QString("%1").arg(number, 2, 10, QChar('0')), number);
    return list;
}

}  // namespace

void CONFIG::fillStartUpPage(QWidget* page) {
    ConfigPage(page).add(tickBox(
        controls_, "AUTOSELECT",
        "Automatically select last opened client file when program starts.",
        "Start Zorvane with the same client file that was in use when the program was closed."));
}

void CONFIG::fillAccountsPage(QWidget* page) {
    QList<int> years(100);
    std::iota(years.begin(), years.end(), 0);
    auto* frame =
        withTip("Choose how to handle dates when you type only the last two digits of a year.",
                new QGroupBox("[  2-Digit Year Entry  ]"));
    auto* fields = new Fields(frame);
    fields->add(
        "Set the first two digits of the year to:",
        controls_.edits("CENTURY", numberList("cboCENTURY", {19, 20}), tables::valueOf(20)));
    fields->add("When last two digits of the year are greater than:",
                controls_.edits("ROLLOVER", numberList("cboROLLOVER", years)));

    ConfigPage lines(page);
    lines.say("Determine if the account listing is displayed when selecting Add / Edit Accounts.");
    lines.add(tickBox(controls_, "ACCTLIST",
                      "Display account listing first when choosing Add / Edit Accounts"));
    lines.add(new a_line);
    lines.say("Determine the default behavior when entering dates.");
    lines.add(frame);
}

void CONFIG::fillReportsPage(QWidget* page) {
    ConfigPage lines(page);
    lines.say("Enable the following report options.");
    lines.add(tickBox(controls_, "RFP",
                      "Return to report screen after print, print to file, or email report",
                      "Keeps report options screen from closing when reports are printed."));
    lines.add(tickBox(controls_, "PFP", "Prompt for printer when printing reports",
                      "Shows printer selection prompt when printing.  When turned off, the Windows "
                      "Control Panel default printer is used."));
    lines.add(tickBox(controls_, "RSHADING", "Shade alternating lines on reports",
                      "Use shading for every other line on reports"));
}

void CONFIG::fillDisplayPage(QWidget* page) {
    auto* chkThemes = tickBox(controls_, "XPTHEMES", "Use the Windows theme",
                              "Switches between Windows theme and classic appearance.");
    chkThemes->changed = [] {
        core::asking().tell("SCREEN SETTING UPDATED",
                            "This setting will take effect next time you start Zorvane!",
                            core::Icon::Information);
    };
    auto* cboSize =
        numberList("cboFORMADJ", {92, 95, 100, 105, 110, 115, 120, 125, 130, 140, 150, 160});
    cboSize->setToolTip("Make the screens larger or smaller.");

    ConfigPage lines(page);
    lines.say(
        "The following settings allow you to enable Window's themes and adjust the size of the "
        "screen based on a percentage of the default screen resolution.");
    lines.add(chkThemes);
    lines.addFields()->add("Default screen size",
                           controls_.edits("FORMADJ", cboSize, tables::valueOf(100)));
    lines.add(tickBox(controls_, "WTOOLBAR", "Show words and graphics on toolbars"));
}

void CONFIG::fillMailPage(QWidget* page, int profile) {
    const QByteArray n = QByteArray::number(profile);
    const auto change = [this](const std::function<void()>& work) {
        controls_.take();
        work();
        showSettings();
    };
    const auto configure = [=, this] {
        const Hidden hidden(*this);
        CFG_WIZARD_SMTP(pending_, profile).run();
    };
    const auto remove = [=, this] {
        for (const char letter : std::string_view("DARUWPNO"))
            pending_.set("SMTP_" + (letter + n), QString());
    };

    ConfigPage lines(page);
    lines.say("Setup your outgoing mail server (SMTP) so that reports can be emailed.");
    Fields* fields = lines.addFields();
    fields->add("Description",
                controls_.edits("SMTP_D" + n, makeDisplay(QByteArray("txtDescription" + n))));
    fields->add("Server Address",
                controls_.edits("SMTP_A" + n, makeDisplay(QByteArray("txtServer" + n))));
    fields->add(
        {}, {makeButton(QByteArray("cmdConfigure" + n), "Configure", [=] { change(configure); }),
             makeButton(QByteArray("cmdRemove" + n), "Remove", [=] { change(remove); })});
}

void CONFIG::fillBooksPage(QWidget* page) {
    using clientfiles::BookRows;
    auto* rows = new BookRows(BookRows::usualTypes(), BookRows::Rounding::LeftOut);
    for (int n = 1; n <= rows->books.count; ++n) {
        const QByteArray BT = "BT" + QByteArray::number(n);
        const BookRows::Book& book = rows->books[n];
        controls_.edits(BT, book.cboType);
        controls_.edits(BT + "D", book.txtDescription);
    }
    auto* spnNO_BOOKS =
        controls_.edits("NO_BOOKS", new a_spinner("spnNO_BOOKS", 1, rows->books.count));
    followers_.push_back(
        spnNO_BOOKS->changed = [=] { rows->setNumberOfBooks(spnNO_BOOKS->value()); });

    ConfigPage lines(page);
    lines.say(
        "Using the options below, new data files will default to this number of books and book "
        "data.");
    lines.addFields()->add("Allow for this number of books", spnNO_BOOKS);
    lines.add(rows);
}

void CONFIG::fillPromptsPage(QWidget* page, const QString& text, const QByteArray& prefix,
                             const QString& caption) {
    ConfigPage lines(page);
    lines.say(text);
    Fields* fields = lines.addFields();
    for (int n = 1; n <= 10; ++n) {
        const QByteArray field = prefix + QByteArray::number(n) + "PROMPT";
        if (n == 6) fields->nextColumn();
        fields->add(QString("%1 #%2").arg(caption).arg(n),
                    controls_.edits(field, new a_textbox(QByteArray("txt" + field), 20)));
    }
}

void CONFIG::fillQuickAccessPage(QWidget* page) {
    const auto options = [this](const QByteArray& field, const QString& caption,
                                const QStringList& texts) {
        return controls_.edits(field, new a_optiongroup(QByteArray("opg" + field), texts, caption));
    };
    auto* lists = new QGroupBox("Favorite Reports:");
    auto* buttons = new QVBoxLayout(lists);
    buttons->addWidget(makeButton("cmdFavorites", "Edit Favorite Reports List",
                                  [this] { Q_RPTS(pending_).run(); }));
    buttons->addWidget(makeButton("cmdRecentClients", "Edit Recent Clients List",
                                  [this] { RECENT_CLIENTS(pending_).run(); }));
    auto* grid = new QGridLayout;
    grid->addWidget(options("QANAME", "Recent Client Display Options:",
                            {"Show company name and year end", "Show folder and file name",
                             "Show file name without folder"}),
                    0, 0);
    grid->addWidget(options("QAOPEN", "Quick Access Pane Startup Options:",
                            {"Open in the last saved position",
                             "Open docked on the right side of the main window",
                             "Open docked on the left side of the main window", "Don't open"}),
                    0, 1);
    grid->addWidget(
        options("QACLICK", "Click Options:",
                {"Single click to perform the action", "Double click to perform the action"}),
        1, 0);
    grid->addWidget(lists, 1, 1);

    ConfigPage lines(page);
    lines.say("Customize the Quick Access Pane for fast access to frequent tasks");
    lines.add(grid);
}

}  // namespace shell
