#include "at_housekeeping.h"

#include <QProgressBar>
#include <QTimer>

#include "classes/messages/work_window.h"
#include "core/accounts.h"
#include "core/files.h"
#include "core/ledger/ledger.h"
#include "housekeeping/screens.h"
#include "tables/cursor.h"
#include "tables/structure.h"

namespace housekeeping {

using core::Member;
using tables::Cursor;
using tables::Table;

namespace {

std::string textsOf(const tables::Record& record, const QByteArray& fields) {
    QStringList texts;
    for (const QByteArray& name : fields.split(' ')) {
        const tables::Field& field = record.layout().field(name);
        texts +=
            field.decimals == 2 ? record.money(field).toString() : record.text(field).trimmed();
    }
    return texts.join(' ').toStdString();
}

void expectInStep(const Table& table, const tables::TagSpec& tag) {
    const tables::Field* key = table.findField(tag.name);
    const bool isPlain = key && key->isText() && (tag.key == tag.name || tag.name == "ACNO");
    tables::RecordNumber count = 0;
    for (Cursor row(table, tag.name), search(table, tag.name); row.next(); ++count)
        if (isPlain && !search.seekWhole(row.text(*key)))
            ADD_FAILURE() << qPrintable(row.text(*key)) << " is not found by " << tag.name.data();
    EXPECT_EQ(count, table.liveCount()) << qPrintable(table.path()) << ' ' << tag.name.data();
}

}  // namespace

std::string stateOf(const QString& stem) {
    std::string state;
    for (const core::MemberTable& member : core::memberTables()) {
        const Table table = openMember(stem, member.member);
        for (Cursor row(table); row.next();)
            state +=
                QByteArray::fromStdString(row.record().bytes()).simplified().toStdString() + '\n';
        for (const tables::TagSpec& tag : member.tags)
            expectInStep(table, tag);
    }
    for (const std::string& row : archivedRows(stem))
        state += row + '\n';
    return state;
}

std::string accountIn(const QString& stem, const QString& ACNO, const QByteArray& fields) {
    const auto account = core::findAccount(openMember(stem, Member::COA), ACNO);
    return account ? textsOf(*account, fields) : "(no such account)";
}

std::string profileIn(const QString& stem, const QByteArray& fields) {
    return textsOf(core::profileOf(stem), fields);
}

tables::RecordNumber recordOf(const QString& stem, const QString& ACNO) {
    return core::findAccount(openMember(stem, Member::COA), ACNO).value().number();
}

std::vector<std::string> archivedRows(const QString& stem) {
    std::vector<std::string> rows;
    if (!core::exists(stem + ".B6A")) return rows;
    const Table JTA(stem + ".B6A");
    for (Cursor row(JTA); row.next();)
        rows.push_back(textsOf(row.record(), "REFNO ACNO AMT"));
    return rows;
}

void addEntry(const QString& stem, const QString& REFNO,
              const std::vector<core::EntryLine>& lines) {
    core::Ledger ledger(stem);
    core::Entry entry = ledger.proposal(core::EntryKind::JournalEntry, "01");
    const tables::Record profile = core::profileOf(stem);
    entry.DATE = profile.date(profile.layout().field("YR_END"));
    entry.REFNO = REFNO;
    entry.DESC = "Adjustment";
    entry.POST2BOOK = QString(ledger.bookCount(), '1').leftJustified(3, '0');
    entry.lines = lines;
    if (const auto objection = ledger.add(entry))
        throw tables::TableError(tables::Trouble::Failed, stem, objection->message.text);
}

void makeProfileOlder(const QString& stem) {
    auto fields = tables::parseFields(core::memberTable(Member::COPRO).fields);
    while (fields.back().name != "DEFBOOK")
        fields.pop_back();
    tables::changeFields(memberPath(stem, Member::COPRO), fields);
}

AtHousekeeping::AtHousekeeping() { nameScreens(); }

void AtHousekeeping::run(const QString& name, const std::vector<Visit>& visits) {
    std::size_t next = 0;
    QList<QPointer<classes::a_form>> visited;
    std::function<void()> look;
    QObject untilItEnds;
    // A visit may wait in a screen that the next one is meant for.
    look = [&] {
        QTimer::singleShot(0, &untilItEnds, look);
        classes::a_form* screen = desk->top();
        if (!screen || visited.contains(screen)) return;
        visited += screen;
        if (next == visits.size() || screen->objectName() != visits[next].first) {
            ADD_FAILURE() << "not expected: " << qPrintable(screen->objectName());
            return screen->release();
        }
        visits[next++].second();
        EXPECT_TRUE(screen->isReleased()) << "still open: " << qPrintable(screen->objectName());
        screen->release();
    };
    QTimer::singleShot(0, &untilItEnds, look);
    classes::runNamed(name);
    EXPECT_EQ(next, visits.size()) << "screens that were opened";
    EXPECT_EQ(answers.standingNotice, "");
    EXPECT_TRUE(answers.isStatusPanelShown);
}

AtHousekeeping::Visit AtHousekeeping::skipsBackup() {
    return {"BACKUP_ASK", [this] { press("cmdSkip"); }};
}

void AtHousekeeping::thenCancelWorkAt(int percent) {
    auto* timer = new QTimer(desk);
    QObject::connect(timer, &QTimer::timeout, desk, [=] {
        auto* work = dynamic_cast<classes::WorkWindow*>(QApplication::activeModalWidget());
        if (!work || work->findChild<QProgressBar*>()->value() < percent) return;
        timer->stop();
        work->findChild<QPushButton*>("cmdCancel")->click();
    });
    timer->start();
}

}  // namespace housekeeping
