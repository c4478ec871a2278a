#include "core/client/selection.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>

#include "core/configuration/configuration.h"
#include "support/answers.h"
#include "support/client.h"
#include "tables/unit.h"

namespace core {

using tables::Record;
using tables::Table;

namespace {

void change(const Table& table, const std::function<void(Record&)>& set) {
    Record record = table.record(1);
    set(record);
    ASSERT_EQ(tables::change(table, table.record(1), record), tables::Written::Done);
}

class Selection : public testing::Test {
   protected:
    Selection() {
        MAKE_CFG();
        store("");
    }
    // The recent files as the table has them: "A B C" are the stems, with their companies "a b c".
    void store(const QString& stems) {
        const QStringList list = stems.split(' ');
        change(openConfiguration(), [&](Record& record) {
            for (int n = 1; n <= 8; ++n) {
                const QString stem = list.value(n - 1);
                record.set(lastFile(record, n), QString("%1. %2").arg(n).arg(stem));
                record.set(lastComp(record, n), stem.toLower());
            }
        });
    }
    QString stored() const {
        const Record record = openConfiguration().record(1);
        QStringList stems;
        for (int n = 1; n <= 8; ++n) {
            const QString entry = record.text(lastFile(record, n));
            EXPECT_TRUE(entry.startsWith(QString("%1.").arg(n))) << entry.toStdString();
            EXPECT_EQ(settings().gcLastFile[n], entry);
            const QString company = record.text(lastComp(record, n));
            EXPECT_EQ(settings().gcLastComp[n], company);
            stems += entry.mid(3);
            EXPECT_TRUE(stems.last().size() > 1 || company == stems.last().toLower());
        }
        return stems.join(' ').trimmed();
    }
    static const tables::Field& lastFile(const Record& record, int n) {
        return record.layout().field("LASTFILE" + QByteArray::number(n));
    }
    static const tables::Field& lastComp(const Record& record, int n) {
        return record.layout().field("LASTCOMP" + QByteArray::number(n));
    }

    NewUser user;
    Answers answers;
};

}  // namespace

TEST_F(Selection, TakesOverTheClient) {
    const QString abc = user.makeClient("ABC", "Brown Ltd.");
    answers.expect("FILE_CLIENT_INFORMATION");
    EXPECT_EQ(SELECT_FILE(abc), abc);

    EXPECT_TRUE(selectedClient().glFileSelected);
    EXPECT_EQ(selectedClient().gcFileSelected, abc);
    EXPECT_EQ(selectedClient().gcCompany, "Brown Ltd.");
    EXPECT_EQ(selectedClient().gdYr_End, QDate(2025, 12, 31));
    EXPECT_EQ(selectedClient().gnACLEN, 4);
    EXPECT_EQ(selectedClient().gnNO_BOOKS, 2);
    EXPECT_EQ(selectedClient().gcBT[2], "BK");
    EXPECT_EQ(selectedClient().gcR2D_Folder, "");
    EXPECT_EQ(selectedClient().gnDefSort, 1);
    EXPECT_EQ(answers.statusPanelUpdates, 1);
    EXPECT_EQ(stored(), abc);
    EXPECT_EQ(settings().gcLastFile[1], "1. " + abc);
    EXPECT_EQ(settings().gcLastComp[1], "Brown Ltd. 12/31/25");

    // An archive copy, for instance, does not come into the list.
    const QString other = user.makeClient("OTHER");
    EXPECT_EQ(SELECT_FILE(other, false, false), other);
    EXPECT_EQ(selectedClient().gcFileSelected, other);
    EXPECT_EQ(stored(), abc);
}

TEST_F(Selection, RemembersTheLastEightFiles) {
    const struct {
        const char *before, *selected, *after;
    } selections[] = {
        {"", "X", "X"},
        {"A B C", "X", "X A B C"},
        {"A B C D E F G H", "X", "X A B C D E F G"},
        {"A B C D E F G H", "E", "E A B C D F G H"},
        {"A B C D E F G H", "H", "H A B C D E F G"},
        {"A B C D E F G H", "A", "A B C D E F G H"},
        {"A B", "b", "b A B"},  // another letter case is another file
    };
    for (const auto& selection : selections) {
        store(selection.before);
        selectedClient().gcFileSelected = selection.selected;
        selectedClient().gcCompany = QString(selection.selected).toLower();
        selectedClient().gdYr_End = {};
        UPDATE_MRSF();
        EXPECT_EQ(stored(), selection.after) << selection.before;
    }
    const struct {
        const char *before, *removed, *after;
    } removals[] = {{"A B C D E F G H", "C", "A B D E F G H"},
                    {"A B C D E F G H", "H", "A B C D E F G"},
                    {"A B", "X", "A B"},
                    {"A", "A", ""}};
    for (const auto& removal : removals) {
        store(removal.before);
        REMOVE_FROM_MRSF(removal.removed);
        EXPECT_EQ(stored(), removal.after) << removal.before;
    }
    const struct {
        const char *before, *renamed, *after;
    } renamings[] = {{"A B C", "B", "A NEW C"},
                     {"A NEW C D", "C", "A NEW D"},  // that of another file, which has gone
                     {"A NEW C", "X", "A NEW C"}};
    for (const auto& renaming : renamings) {
        store(renaming.before);
        renameInMRSF(renaming.renamed, "NEW");
        EXPECT_EQ(stored(), renaming.after) << renaming.before;
    }
}

TEST_F(Selection, KeepsARenamedCompanyInTheList) {
    store("A B");
    selectedClient().gcFileSelected = "A";
    selectedClient().gcCompany = "Renamed";
    selectedClient().gdYr_End = QDate(2025, 12, 31);
    UPDATE_MRSF();
    EXPECT_EQ(settings().gcLastComp[1], "Renamed 12/31/25");
    Record record = openConfiguration().record(1);
    EXPECT_EQ(record.text(lastComp(record, 1)), "Renamed 12/31/25");

    selectedClient().gcFileSelected = "X";
    UPDATE_MRSF();
    record = openConfiguration().record(1);
    EXPECT_EQ(record.text(lastFile(record, 2)), "2. A");
    EXPECT_EQ(record.text(lastComp(record, 2)), "Renamed 12/31/25");
}

TEST_F(Selection, GoesOnWithoutARecentFileThatTheTableCannotHold) {
    store("A B");
    const QString folder(240, 'x');
    QDir(user.folder.path()).mkpath(folder);
    const QString stem = user.makeClient("../" + folder + "/ABC");
    EXPECT_EQ(SELECT_FILE(stem, false), stem);
    EXPECT_EQ(selectedClient().gcFileSelected, stem);
    const Record record = openConfiguration().record(1);
    EXPECT_EQ(record.text(lastFile(record, 1)), "1. A");
}

TEST_F(Selection, IsNotStoppedByAColleagueInClientInformation) {
    const QString abc = user.makeClient("ABC");
    const auto held = tables::File::open(abc + ".B11", tables::File::Access::ReadWrite,
                                         tables::File::Sharing::Exclusive);
    EXPECT_EQ(SELECT_FILE(abc, false), abc);
    EXPECT_EQ(selectedClient().gcFileSelected, abc);
}

TEST_F(Selection, IsNotStoppedByAListThatSomebodyElseHolds) {
    store("A B");
    const QString abc = user.makeClient("ABC");
    tables::setBusyQuestion(
        [](const tables::TableError&) -> bool { throw std::logic_error("nobody is to be asked"); });
    {
        const auto held = tables::File::open(configurationPath(), tables::File::Access::ReadWrite,
                                             tables::File::Sharing::Exclusive);
        answers.expect("FILE_CLIENT_INFORMATION");
        EXPECT_EQ(SELECT_FILE(abc), abc);
    }
    tables::setBusyQuestion(nullptr);
    EXPECT_EQ(selectedClient().gcFileSelected, abc);
}

TEST_F(Selection, FindsARecentFileInAFolderOfAnyLetters) {
    QDir(user.folder.path()).mkpath(QString::fromUtf8("Łódź"));
    const QString stem = user.makeClient(QString::fromUtf8("../Łódź/ABC"));
    EXPECT_EQ(SELECT_FILE(stem, false), stem);
    selectedClient() = SelectedClient();
    CFG_TO_MEM();
    EXPECT_EQ(QuikSelect("1"), stem);
    REMOVE_FROM_MRSF(stem);
    EXPECT_EQ(stored(), "");
}

TEST_F(Selection, AsksBeforeACheckedOutFileIsSelected) {
    const QString abc = user.makeClient("ABC"), other = user.makeClient("OTHER");
    SELECT_FILE(other, false);
    const QString marked = "This file is marked as CHECKED OUT and should not be selected!  ";
    const struct {
        const char* notes;
        QString text;
    } cases[] = {
        {" At home until Monday ",
         marked + "Shown below are the notes regarding why this file is marked as checked "
                  "out.\n\nNOTES:  At home until Monday\n\nDo you still wish to select this "
                  "file?"},
        {"", marked + "The user who checked out this file did NOT enter any notes regarding "
                      "why this file is marked as checked out.\n\nDo you still wish to select "
                      "this file?"}};
    for (const auto& one : cases) {
        change(openMember(abc, Member::COPRO), [&](Record& record) {
            record.set(record.layout().field("READ_ONLY"), true);
            record.set(record.layout().field("RO_NOTES"), one.notes);
        });
        answers.expect("SELECT CHECKED-OUT FILE?", Button::No);
        EXPECT_EQ(SELECT_FILE(abc, false), abc);
        EXPECT_EQ(answers.texts.last(), one.text);
        EXPECT_EQ(selectedClient().gcFileSelected, other);
    }
    answers.expect("SELECT CHECKED-OUT FILE?", Button::Yes);
    SELECT_FILE(abc, false);
    EXPECT_EQ(selectedClient().gcFileSelected, abc);
    answers.expect("FILE_CLIENT_INFORMATION");  // which shows the mark itself
    SELECT_FILE(abc);
}

TEST_F(Selection, RefusesADamagedFileAndStaysWhereItWas) {
    const QString other = user.makeClient("OTHER", "Brown Ltd.");
    SELECT_FILE(other, false);
    const auto write = [](const QString& path, qint64 at, const QByteArray& bytes) {
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        file.seek(at);
        file.write(bytes);
    };
    const struct {
        const char* what;
        const char* extension;
        std::function<void(const QString& path)> damage;
    } cases[] = {
        {"empty", ".B1", [](const QString& path) { QFile::resize(path, 0); }},
        {"header cut off", ".B2", [](const QString& path) { QFile::resize(path, 100); }},
        {"last record cut off", ".B8",
         [](const QString& path) { QFile::resize(path, QFile(path).size() - 20); }},
        {"no table", ".B1", [&](const QString& path) { write(path, 0, "Dear Sir or Madam"); }},
        {"no record", ".B1", [&](const QString& path) { write(path, 4, QByteArray(4, '\0')); }},
        {"lost number", ".B1",
         [&](const QString& path) {
             const Table profile(path);
             write(path, profile.layout().headerLength() + profile.field("ACLEN").offset, "**");
         }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        const QString abc = user.makeClient("ABC");
        {
            const Table journals = openMember(abc, Member::JRLS);
            Record journal = journals.newRecord();
            tables::append(journals, journal);
        }
        one.damage(abc + one.extension);
        const auto isRefused = [&] {
            EXPECT_EQ(selectedClient().gcFileSelected, other);
            EXPECT_EQ(selectedClient().gcCompany, "Brown Ltd.");
            EXPECT_TRUE(answers.texts.last().contains(abc + one.extension))
                << answers.texts.last().toStdString();
        };
        answers.expect("UNABLE TO SELECT FILE!");
        EXPECT_EQ(SELECT_FILE(abc), "");
        isRefused();
        // As at the program's start.
        settings().gcLastFile[1] = "1. " + abc;
        answers.expect("UNABLE TO SELECT FILE!");
        EXPECT_EQ(QuikSelect("1"), "");
        isRefused();
    }
}

TEST_F(Selection, OffersToForgetARecentFileThatIsGone) {
    const QString abc = user.makeClient("ABC");
    store("A:\\ABC " + abc + " " + abc + "X");
    CFG_TO_MEM();

    answers.expect("FLOPPY DISK READY?", Button::No);
    EXPECT_EQ(QuikSelect("1"), "");
    answers.expect("FLOPPY DISK READY?", Button::Yes);
    answers.expect("FILE NOT FOUND OR FILE NOT ACCESSIBLE!", Button::No);
    EXPECT_EQ(QuikSelect("1"), "");
    EXPECT_FALSE(selectedClient().glFileSelected);

    answers.expect("FILE NOT FOUND OR FILE NOT ACCESSIBLE!", Button::Yes);
    EXPECT_EQ(QuikSelect("3"), "");
    EXPECT_EQ(answers.texts.last(),
              "The file you attempted to select " + abc +
                  "X was not found or not accessible!\n\nDO YOU WISH TO REMOVE THIS FILE FROM THE "
                  "LIST OF MOST RECENTLY SELECTED FILES?");
    EXPECT_EQ(stored(), "A:\\ABC " + abc);

    EXPECT_EQ(QuikSelect("2"), abc);
    EXPECT_EQ(stored(), abc + " A:\\ABC");
}

}  // namespace core
