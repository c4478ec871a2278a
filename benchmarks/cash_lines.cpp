#include "cash_lines.h"

#include <QDir>
#include <QRegularExpression>
#include <QScopeGuard>

#include "classes/desk.h"
#include "core/configuration/settings.h"
#include "core/ledger/ledger.h"
#include "platform/folders.h"
#include "support/typist.h"
#include "tables/structure.h"

namespace bench {

namespace {

constexpr char Receipts[] = "TRANSACTIONS_CASH_RECEIPTS";

struct CashTask {
    const char* name;
    double aim;
    const char* before;  // null: it is the opening of the screen that counts
    const char* counted;
    const char *control, *shows;  // afterwards, in both clients
};

// clang-format off
const CashTask CashTasks[] = {
    {"cash receipts: open", ReadsAll, nullptr, "", "txtRefNo", "101"},
    {"cash receipts: another sort", ReadsAll, "{Alt+O}{Right}", "{Left}", "txtRefNo", "101"},
    {"cash receipts: next", 2, "\r", "{Alt+N}", "txtRefNo", "102"},
    {"cash receipts: a key in the payee box", 2, "{Alt+E}\r\rPayee 00001", "{Backspace}", "txtPayee", "Payee 0000"},
    {"cash receipts: save an edit", 2, "{Alt+E}", "{Alt+S}", "cmdEdit", "&Edit"},
    {"cash receipts: save a new one", 2, "{Alt+A}A\r123024\rPayee 00007\r7\rNew\r4001\r\r\r", "{Alt+S}", "cmdAdd", "&Add"},
    {"cash receipts: prior payments", ReadsAll, "{Alt+E}", "{Alt+Y}", "cmdSelect", "&Select"},
};
// clang-format on

QString systemFolderOf(const QString& stem) { return platform::withSeparator(stem + "-system"); }

// Those that the tasks look for were used longest ago, and are found last.
void storePayees(const QString& stem, int count) {
    QDir().mkpath(systemFolderOf(stem));
    const QString path = systemFolderOf(stem) + "ZRV_AC.DBF";
    tables::createTable(path, *tables::Layout::parse("SOURCE C(20), TEXT C(40), USED T"));
    const tables::Table store(path);
    tables::Unit::run(store, [&](tables::Unit& unit) {
        tables::Record payee = store.newRecord();
        payee.set(store.field("SOURCE"), "PAYEE");
        for (int n = 0; n < count; ++n) {
            payee.set(store.field("TEXT"), QString::asprintf("Payee %05d", n));
            payee.set(store.field("USED"), QDateTime({2024, 1, 1}, {9, 0}).addSecs(n));
            unit.append(store, payee);
        }
    });
}

void takeBackNewReceipt(const QString& stem) {
    core::Ledger ledger(stem);
    constexpr auto Kind = core::EntryKind::Receipt;
    tables::Cursor header(ledger.headers(Kind), "REFNO");
    if (header.seekWhole("A")) ledger.remove(ledger.read(Kind, header.number()));
}

Work inCashScreen(const BesideLedger& client, const CashTask& task) {
    const Work typed = client.atScreen(Receipts, [task](Typist& typist) {
        if (task.before) typist.types(task.before), typist.then(startClock);
        typist.types(task.counted);
        typist.then(stopClock);
        typist.then([task] {
            const QWidget* control = classes::Desk::desk().top()->findChild<QWidget*>(task.control);
            if (!control || !control->property("text").toString().startsWith(task.shows))
                throw std::runtime_error(std::string("it has not led to ") + task.shows);
        });
    });
    return [typed, stem = client.stem] {
        QString& folder = core::settings().gcSysFiles;
        const auto asBefore = qScopeGuard(
            [&folder, before = std::exchange(folder, systemFolderOf(stem))] { folder = before; });
        typed();
        takeBackNewReceipt(stem);
        return 0;
    };
}

qsizetype linesLike(const QByteArray& text, const char* pattern) {
    return QString::fromUtf8(text).split('\n').filter(QRegularExpression(pattern)).size();
}

}  // namespace

std::vector<Line> cashLines(const BesideLedger& books, const QString& sample) {
    BesideLedger small = books;
    small.stem = sample;
    storePayees(books.stem, 10'000);
    storePayees(small.stem, 10);

    std::vector<Line> lines;
    for (const CashTask& task : CashTasks)
        lines.push_back(
            {task.name, task.aim, inCashScreen(books, task), inCashScreen(small, task)});
    // The references of the disbursements begin with 2. Our line for an entry stands for its bank's.
    lines.push_back({"listing of receipts (ledger register)", 0.5,
                     books.report(Receipts, "{Alt+E}{Alt+C}\t\t\t\t\t\r{Alt+D}"),
                     books.ledger({"register", "%cash", "and", "not", "code", "^2"}), [=] {
                         const qsizetype ours = linesLike(books.ours(), R"(^\W*J?\d+ .*\d\.\d\d)");
                         return ours > 1000 && ours == linesLike(books.theirs(), R"(\$)");
                     }});
    return lines;
}

}  // namespace bench
