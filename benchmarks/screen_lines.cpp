#include "screen_lines.h"

#include <QAbstractItemView>
#include <QMainWindow>
#include <QScopeGuard>

#include "beside_ledger.h"
#include "classes/desk.h"
#include "classes/screens.h"
#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "full_client.h"
#include "nobody.h"
#include "shell/screens.h"
#include "support/typist.h"
#include "tables/unit.h"

namespace bench {

namespace {

constexpr double Twice = 2;

// Keys as the Typist takes them.
struct Task {
    const char* name;
    double aim;
    const char* screen;
    const char* before;  // null: it is the opening of the screen that counts
    const char* counted;
    // What the uppermost screen shows afterwards, in both clients: a control and the beginning of its
    // text. That of a list is the number of its current row and the first cell there.
    const char *control, *shows;
    const char* after = "";  // takes back what was saved; the account 7777 goes by itself
};

constexpr char Accounts[] = "FILE_ACCOUNT_ADD_EDIT", Journals[] = "FILE_JOURNALS_ADD_EDIT",
               Balances[] = "FILE_QUICK_ENTRY_BEG_BALANCES3",
               Lookup[] = "TRANSACTIONS_LOOKUP_ACNO_JE", Entries[] = "TRANSACTIONS_JOURNAL_ENTRIES";

// clang-format off
const Task Tasks[] = {
    {"accounts: open", ReadsAll, Accounts, nullptr, "", "txtACNO", "1001"},
    {"accounts: next", Twice, Accounts, "", "{Alt+N}", "txtACNO", "1002"},
    {"accounts: save an edit", Twice, Accounts, "{Alt+E}Bank", "{Alt+S}", "lstAccounts", "1: 1001 - Bank", "{Alt+E}Cash in Bank{Alt+S}"},
    {"accounts: save a new one", Twice, Accounts, "{Alt+A}7777\rNew", "{Alt+S}", "lstAccounts", "48: 7777"},
    {"accounts: delete", ReadsAll, Accounts, "{Alt+A}7777\rNew{Alt+S}", "{Alt+D}", "txtACNO", "9001"},
    {"view of cash transactions: open", ReadsAll, Accounts, "", "{Alt+V}", "grdRows", "1: "},
    {"view of cash transactions: next", Twice, Accounts, "{Alt+V}\t", "{Down}", "grdRows", "2: "},
    {"view of journal entries: open", ReadsAll, Accounts, "1056", "{Alt+J}", "grdRows", "1: "},
    {"view of groups: open", ReadsAll, Accounts, "1056{Alt+G}", "{Alt+O}", "grdRows", "1: "},
    {"view of cash transactions: close", Twice, Accounts, "{Alt+V}", "{Alt+C}", "txtACNO", "1001"},
    {"quick add, from the lookup: open", Twice, Lookup, "", "{Alt+N}", "txtACNO", ""},
    {"quick add, from the lookup: save", Twice, Lookup, "{Alt+N}7777\rNew", "{Alt+O}", "grdLookUp", "48: 7777"},
    {"journals: open", Twice, Journals, nullptr, "", "txtJCode", "01"},
    {"journals: next", Twice, Journals, "", "{Alt+N}", "txtJCode", "02"},
    {"journals: save", Twice, Journals, "{Alt+E}ADJUSTMENTS", "{Alt+S}", "cmdEdit", "&Edit", "{Alt+E}JOURNAL ENTRIES{Alt+S}"},
    {"quick entry of balances: open", ReadsAll, Balances, nullptr, "", "grdCOA", "1: 1001"},
    {"quick entry of balances: next", Twice, Balances, "5", "\r", "grdCOA", "2: 1002"},
    {"quick entry of balances: save, next book", ReadsAll, Balances, "5\r", "{Alt+B}{Down}", "grdCOA", "1: 1001", "{Up}\r12000{Alt+D}"},
    {"visual trial balance: next", Twice, "FILE_ACCOUNT_ADD_EDIT_GRID", "", "{Down}", "gridACCOUNTS", "2: 1002"},
    {"account types: a mark", Twice, "FILE_ACCOUNT_ASSIGN_TYPES", "{Down}", " ", "grdAccounts", "2: 1002"},
    {"workpaper references: a typed one", Twice, "FILE_QUICK_ENTRY_WP_REFS3", "A-1", "{Down}", "grdAccounts", "2: 1002", "{Up}{Del}{Down}"},
    {"account lookup: open", ReadsAll, Lookup, nullptr, "", "grdLookUp", "1: 1001"},
    {"account lookup: next", Twice, Lookup, "", "{Down}", "grdLookUp", "2: 1002"},
    {"account lookup: search", Twice, Lookup, "", "6", "grdLookUp", "31: 6001"},
    {"journal entries: open", ReadsAll, Entries, nullptr, "", "txtRefNo", "AJE001"},
    {"journal entries: next", Twice, Entries, "\r", "{Alt+N}", "txtRefNo", "AJE002"},
    {"journal entries: save an edit", Twice, Entries, "{Alt+E}\r\r\r\r\r\r\r7\r\r7\r", "{Alt+S}", "txtCredits", "7.00", "{Alt+E}\r\r\r\r\r\r\r4000\r\r4000\r{Alt+S}"},
    {"journal entries: save a new one", Twice, Entries, "{Alt+A}A\rNew\r123124\r\r\r6003\r7\r1056\r\r\r", "{Alt+S}", "grdLookUp", "1: A", "{Alt+D}"},
};
// clang-format on

// Says Yes to whatever is to be confirmed; a refusal or a warning is a fault of the task.
class Agreeing : public Nobody {
   public:
    core::Button show(const core::Message& message) override {
        return message.buttons == core::Buttons::YesNo ? core::Button::Yes : Nobody::show(message);
    }
};

QString shownIn(const QWidget* control) {
    if (auto* list = qobject_cast<const QAbstractItemView*>(control))
        return QString("%1: %2")
            .arg(list->currentIndex().row() + 1)
            .arg(list->currentIndex().siblingAtColumn(0).data().toString());
    return control ? control->property("text").toString() : "(no such control)";
}

void check(const Task& task) {
    const QString shown = shownIn(classes::Desk::desk().top()->findChild<QWidget*>(task.control));
    if (!shown.startsWith(task.shows))
        throw std::runtime_error("it has led to " + shown.toStdString());
}

std::int64_t perform(const Task& task, QWidget& window, const QString& stem) {
    core::selectedClient().gcFileSelected = stem;
    core::selectedClient().glFileSelected = true;
    core::COPRO2MEM(core::profileOf(stem));
    window.show();
    Agreeing person;
    const auto asBefore =
        qScopeGuard([before = core::setAsking(&person)] { core::setAsking(before); });

    Typist typist;
    classes::Loop loop;
    if (!task.before) typist.then(startClock);
    typist.then([&] { classes::runNamed(task.screen); });
    if (task.before) typist.types(task.before), typist.then(startClock);
    typist.types(task.counted);
    typist.then(stopClock);
    typist.then([&] { check(task); });
    typist.types(task.after);
    closeScreens(typist, [&] { loop.end(); });
    loop.run();
    const tables::Table COA = core::openMember(stem, core::Member::COA);
    if (const auto added = core::findAccount(COA, "7777")) tables::erase(COA, added->number());
    return 0;
}

}  // namespace

std::vector<Line> screenLines(const QString& sample) {
    const QString full = sample + " FULL";
    makeFullClient(sample, full);
    shell::nameScreens();
    const auto window = mainWindow();

    std::vector<Line> lines;
    for (const Task& task : Tasks)
        lines.push_back({task.name, task.aim, [=] { return perform(task, *window, full); },
                         [=] { return perform(task, *window, sample); }});
    return lines;
}

}  // namespace bench
