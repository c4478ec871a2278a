// A read that fails while somebody works on a screen, as it happens on a network, or a write. He is told, what he
// has typed stays, and what was saved or deleted is not said to have failed.
#include "accounts/file_account_add_edit.h"
#include "classification/file_journals_add_edit.h"
#include "classification/file_quick_entry_beg_balances3.h"
#include "classification/groups/file_groups_add_edit.h"
#include "classification/quick_entry/file_quick_entry_wp_refs3.h"
#include "clientfiles/information/file_client_information.h"
#include "support/at_sample.h"
#include "support/every_write.h"
#include "transactions/adjustment/file_account_add_edit_grid_adj.h"
#include "transactions/cash/cash_screen.h"
#include "transactions/transactions_journal_entries.h"

namespace {

using core::Button;
using core::Member;

// Agrees to everything.
struct Agreeing : Answers {
    Button show(const core::Message& message) override {
        titles << message.title;
        return message.buttons == core::Buttons::Ok ? Button::Ok : Button::Yes;
    }
    bool hasTold(const char* title) const { return titles.contains(title); }
    bool hasToldOfFailure() const { return hasTold("ERROR ENCOUNTERED!") || isNotSaved(); }
    bool isNotSaved() const { return hasTold("UNABLE TO SAVE!") || hasTold("CHANGES NOT SAVED!"); }
    QStringList titles;
};

struct Work {
    const char* what;
    std::function<std::unique_ptr<classes::a_form>(const QString& stem)> screen;
    const char* typed;  // {cmdAdd} presses that button, {txtName} goes to that box
    const char* save;
};
const Work Works[] = {
    {"a journal entry",
     [](const QString& stem) {
         using Screen = transactions::TRANSACTIONS_JOURNAL_ENTRIES;
         return std::make_unique<Screen>(stem, Screen::Start{});
     },
     "{cmdAdd}{grdEntries}1002\t5\t1001\t\t5\t", "cmdAdd"},
    {"a receipt",
     [](const QString& stem) {
         return std::make_unique<transactions::CashScreen>(stem, core::EntryKind::Receipt);
     },
     "{cmdAdd}\t\tSmith\t50\tMemo\t6003\t", "cmdAdd"},
    {"an account",
     [](const QString&) { return std::make_unique<accounts::FILE_ACCOUNT_ADD_EDIT>(); },
     "{cmdAdd}1999\t{txtACName}Till\t", "cmdAdd"},
    {"balances",
     [](const QString& stem) {
         return std::make_unique<classification::FILE_QUICK_ENTRY_BEG_BALANCES3>(stem);
     },
     "7\t8\t", "cmdDone"},
    {"a journal",
     [](const QString& stem) {
         return std::make_unique<classification::FILE_JOURNALS_ADD_EDIT>(stem);
     },
     "{cmdAdd}{txtDesc}Payroll\t", "cmdAdd"},
    {"a group code",
     [](const QString&) { return std::make_unique<classification::FILE_GROUPS_ADD_EDIT>(); },
     "{cmdAdd}PLANT\t", "cmdAdd"},
    {"workpaper references",
     [](const QString&) { return std::make_unique<classification::FILE_QUICK_ENTRY_WP_REFS3>(); },
     "A1\t", "cmdDone"},
    {"the client's name",
     [](const QString&) { return std::make_unique<clientfiles::FILE_CLIENT_INFORMATION>(false); },
     "{txtCompany}Miller\t", "cmdOK"},
};

struct AtWork : AtSample {
    std::string state() {
        QStringList rows;
        const auto add = [&](Member member, const QByteArray& fields) {
            const tables::Table table = core::openMember(stem, member);
            for (tables::Cursor row(table); row.next();) {
                rows << QString::number(int(member));
                for (const QByteArray& field : fields.split(' '))
                    rows.back() += "|" + row.text(table.field(field)).trimmed();
            }
        };
        add(Member::COPRO, "COMPANY"), add(Member::JRLS, "DESC"), add(Member::LUPS, "CODE");
        add(Member::COA, "ACNO ACNA WPREF1 BB1 TR1 JE1 EB1 TR3 JE3 EB3");
        add(Member::JTH, "REFNO POST2BOOK"), add(Member::JTD, "HTNO ACNO AMT");
        add(Member::CTH, "REFNO POST2BOOK"), add(Member::CTD, "HTNO ACNO AMT");
        rows.sort();  // an edited entry gets new lines
        return rows.join('\n').toStdString();
    }
    // As long as nothing has failed.
    void typeAll(const char* keys, const Agreeing& agreeing) {
        for (; *keys && !agreeing.hasToldOfFailure(); ++keys) {
            if (*keys != '{') {
                type(QByteArray(keys, 1));
                continue;
            }
            const QByteArray name(keys + 1, std::strchr(keys, '}') - keys - 1);
            name.startsWith("cmd") ? press(name) : control(name)->setFocus();
            keys += name.size() + 1;
        }
    }
};

struct FailedReads : AtWork, testing::WithParamInterface<Work> {};
INSTANTIATE_TEST_SUITE_P(, FailedReads, testing::ValuesIn(Works));

TEST_P(FailedReads, LoseNothing) {
    const QString folder = QFileInfo(stem).path();
    const Content files = contentOf(folder);
    const std::string before = state();
    std::string after;
    constexpr int Step = 7;  // every read takes ten seconds
    bool hasFailed = true;
    for (int at = 0; hasFailed; at += at ? Step : 1) {
        SCOPED_TRACE(testing::Message() << GetParam().what << ", read " << at);
        restore(folder, files);
        core::loadProfileOf(stem);
        Agreeing agreeing;
        const auto screen = GetParam().screen(stem);
        in(*screen, [&] {
            std::optional<FailingReads> failing;
            if (at > 0) failing.emplace(at, FailingReads::Once);
            typeAll(GetParam().typed, agreeing);
            const bool isTyped = !agreeing.hasToldOfFailure();
            if (isTyped) press(GetParam().save);
            hasFailed = !failing || failing->hasFailed();
            failing.reset();
            const std::string left = state();
            if (at == 0) after = left;
            if (!isTyped) {
                EXPECT_EQ(left, before);
                EXPECT_FALSE(screen->isReleased());
                return;
            }
            const bool isSaved = left == after;
            EXPECT_TRUE(isSaved ? !agreeing.isNotSaved()
                                : left == before && agreeing.hasToldOfFailure())
                << agreeing.titles.join(" / ").toStdString();
            if (isSaved) return;
            press(GetParam().save);
            EXPECT_EQ(state(), after);
        });
    }
    EXPECT_NE(after, before);
}

// What he wants to delete, and `typed` leads to it.
const Work Deletions[] = {
    {"a journal entry", Works[0].screen, "", "cmdEdit"},
    {"a receipt", Works[1].screen, "", "cmdEdit"},
    {"an account", Works[2].screen, "9002", "cmdEdit"},
    {"a journal", Works[4].screen, "04", "cmdEdit"},
    {"a group code", Works[5].screen, "", "cmdEdit"},
};
struct FailedDeletions : AtWork, testing::WithParamInterface<Work> {
    // Answers false when nothing was left that could fail.
    template <class Failing>
    bool deleteWhile(const std::function<Failing()>& fails, const std::string& before,
                     const std::string& after) {
        core::loadProfileOf(stem);
        Agreeing agreeing;
        bool hasFailed = false;
        const auto screen = GetParam().screen(stem);
        in(*screen, [&] {
            typeAll(GetParam().typed, agreeing);
            {
                const Failing failing = fails();
                press("cmdDelete");
                hasFailed = failing.hasFailed();
            }
            ASSERT_FALSE(screen->isReleased());
            const std::string left = state();
            if (!agreeing.hasTold("CHANGES MAY HAVE BEEN SAVED!"))
                EXPECT_EQ(left, agreeing.hasToldOfFailure() ? before : after)
                    << agreeing.titles.join(" / ").toStdString();
            if (left != before) return;
            // Nothing of the deletion is left in what he does next.
            press(GetParam().save), press(GetParam().save);
            EXPECT_EQ(state(), before);
            press("cmdDelete");
            EXPECT_EQ(state(), after);
        });
        return hasFailed;
    }
};
INSTANTIATE_TEST_SUITE_P(, FailedDeletions, testing::ValuesIn(Deletions));

TEST_P(FailedDeletions, LeaveNothingBehind) {
    tables::Record journal = core::openMember(stem, Member::JRLS).newRecord();
    journal.set(journal.layout().field("JCODE"), "04");
    journal.set(journal.layout().field("DESC"), "Payroll");
    tables::append(core::openMember(stem, Member::JRLS), journal);
    const QString folder = QFileInfo(stem).path();
    const Content files = contentOf(folder);
    const std::string before = state();
    std::string after;
    {
        Agreeing agreeing;
        const auto screen = GetParam().screen(stem);
        in(*screen, [&] { typeAll(GetParam().typed, agreeing), press("cmdDelete"); });
        after = state();
    }
    ASSERT_NE(after, before);
    bool hasFailed = true;
    for (int at = 1; hasFailed; at += 5) {
        SCOPED_TRACE(testing::Message() << GetParam().what << ", read " << at);
        restore(folder, files);
        hasFailed = deleteWhile<FailingReads>([&] { return FailingReads(at, FailingReads::Once); },
                                              before, after);
    }
    hasFailed = true;
    for (int at = 1; hasFailed; ++at) {
        SCOPED_TRACE(testing::Message() << GetParam().what << ", write " << at);
        restore(folder, files);
        hasFailed = deleteWhile<FailingWrites>([&] { return FailingWrites(at); }, before, after);
    }
}

// What he has typed when a colleague brings back the third book.
const Work Entries[] = {
    Works[0],
    Works[1],
    {"a quick adjustment",
     [](const QString& stem) {
         return std::make_unique<transactions::FILE_ACCOUNT_ADD_EDIT_GRID_ADJ>(stem, "1002");
     },
     "{grdEntries}\t5\t1001\t\t5\t", "cmdSave"},
};
struct FailedFollowing : AtWork, testing::WithParamInterface<Work> {};
INSTANTIATE_TEST_SUITE_P(, FailedFollowing, testing::ValuesIn(Entries));

TEST_P(FailedFollowing, PostsToTheBookThatIsBack) {
    core::Ledger(stem).setPostsToAllBooks(true);
    const QString folder = QFileInfo(stem).path();
    const Content files = contentOf(folder);
    std::string after;
    bool hasFailed = true;
    for (int at = 0; hasFailed; ++at) {
        SCOPED_TRACE(testing::Message() << GetParam().what << ", read " << at);
        restore(folder, files);
        core::loadProfileOf(stem);
        Agreeing agreeing;
        const auto screen = GetParam().screen(stem);
        in(*screen, [&] {
            typeAll(GetParam().typed, agreeing);
            setNumberOfBooks(stem, 3);
            std::optional<FailingReads> failing;
            if (at > 0) failing.emplace(at, FailingReads::Once);
            press(GetParam().save);
            hasFailed = !failing || failing->hasFailed();
            failing.reset();
            for (int again = 0; again < 3 && !screen->isReleased(); ++again)
                if (text(GetParam().save) == "&Save") press(GetParam().save);
            if (at == 0) after = state();
            EXPECT_EQ(state(), after);
        });
    }
    EXPECT_THAT(after, testing::HasSubstr("|111"));
}

}  // namespace
