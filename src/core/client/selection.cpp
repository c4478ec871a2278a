#include "core/client/selection.h"

#include <QList>
#include <algorithm>
#include <functional>
#include <optional>

#include "core/asking.h"
#include "core/client/auto_archive.h"
#include "core/client/client_tables.h"
#include "core/client/conversion.h"
#include "core/client/selected_client.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/unit.h"

namespace core {

using tables::Record;
using tables::Table;
using tables::TableError;
using tables::Trouble;

namespace {

// The notes about it; nothing where the file is not marked.
std::optional<QString> checkoutOf(const Record& profile) {
    const tables::Field* checkedOut = profile.layout().find("READ_ONLY");  // older files lack it
    if (!checkedOut || !profile.flag(*checkedOut)) return {};
    return profile.text(profile.layout().field("RO_NOTES")).trimmed();
}

QString checkoutText(const QString& notes) {
    const QString why = "regarding why this file is marked as checked out.";
    return "This file is marked as CHECKED OUT and should not be selected!  " +
           (notes.isEmpty() ? "The user who checked out this file did NOT enter any notes " + why
                            : "Shown below are the notes " + why + "\n\nNOTES:  " + notes);
}

bool wantsCheckedOutFile(const QString& stem) {
    const std::optional<QString> notes = checkoutOf(profileOf(stem));
    return !notes ||
           asking().agree("SELECT CHECKED-OUT FILE?",
                          checkoutText(*notes) + "\n\nDo you still wish to select this file?");
}

bool isOnDisk(const QString& stem) {
    try {
        return IS_DATA_FILE(memberPath(stem, Member::COPRO));
    } catch (const TableError&) {
        return true;  // what is wrong is said when it is opened
    }
}

struct RecentFile {
    QString stem;
    QString company;  // and year end
    bool operator==(const RecentFile&) const = default;
};

qsizetype placeOf(const QList<RecentFile>& files, const QString& stem) {
    const auto found = std::ranges::find_if(
        files, [&](const RecentFile& file) { return platform::isSamePath(file.stem, stem); });
    return found == files.end() ? -1 : found - files.begin();
}

// Other copies of the program, the configuration and the Quick Access pane change the list in the
// table. So that nothing of theirs is lost, `change` gets it as it stands there; it may run twice.
void changeRecentFiles(const std::function<void(QList<RecentFile>&)>& change) {
    Settings& settings = core::settings();
    const Table table = openConfiguration();
    const auto field = [&](const char* name, int n) -> const tables::Field& {
        return table.field(name + QByteArray::number(n));
    };
    QList<RecentFile> files;
    const auto write = [&](tables::Unit& unit) {
        const Record before = unit.record(table, configurationIn(table).number());
        files.clear();
        for (int n = 1; n <= settings.gcLastFile.count; ++n)
            files.append({stemOfRecent(pathFromStored(before.text(field("LASTFILE", n)))),
                          before.text(field("LASTCOMP", n)).trimmed()});

        const QList<RecentFile> unchanged = files;
        change(files);
        Record after = before;
        for (int n = 1; n <= files.size(); ++n) {
            const RecentFile& file = files[n - 1];
            if (file == unchanged[n - 1]) continue;
            after.set(field("LASTFILE", n), QString("%1. %2").arg(n).arg(storedPath(file.stem)));
            after.set(field("LASTCOMP", n), file.company);
        }
        unit.change(table, before, after);
    };
    tables::Unit::run(table, write, tables::Flush::Later);
    for (int n = 1; n <= files.size(); ++n) {
        settings.gcLastFile[n] = QString("%1. %2").arg(n).arg(files[n - 1].stem).trimmed();
        settings.gcLastComp[n] = files[n - 1].company;
    }
}

}  // namespace

QString SELECT_FILE(const QString& lcFileSelected, bool llShowClientInfo, bool llUpdateMRSF) {
    const QString stem = lcFileSelected;
    const bool isAnother = !selectedClient().glFileSelected ||
                           !platform::isSamePath(selectedClient().gcFileSelected, stem);
    try {
        if (!llShowClientInfo && isOnDisk(stem) && !wantsCheckedOutFile(stem)) return stem;
        if (!ALL_FILES_PRESENT(stem) || !CORRECT_VERSION(stem)) return {};
        if (settings().glAutoArc && selectedClient().glFileSelected && isAnother &&
            NEED_TO_ARCHIVE(selectedClient().gcFileSelected))
            AUTO_ARCHIVE(stem);
        SELECT_FILE2(stem);
    } catch (const TableError& error) {
        // A value that cannot be read does not know where it stands.
        const QString file = error.file.isEmpty() ? memberPath(stem, Member::COPRO) : error.file;
        tellUnreadable(stem, TableError(error.trouble, file, error.detail));
        return {};
    }

    asking().updateStatusPanel();
    if (llUpdateMRSF) UPDATE_MRSF();
    if (llShowClientInfo) asking().FILE_CLIENT_INFORMATION();
    // What was changed before a file was selected once more is still to be archived.
    if (settings().glAutoArc && isAnother) SAVE_BA_TIMES();
    return stem;
}

void SELECT_FILE2(const QString& stem) {
    COPRO2MEM(profileOf(stem));
    selectedClient().glFileSelected = true;
    selectedClient().gcFileSelected = stem;
    selectedClient().isCheckoutKnown = checkoutOf(selectedClient().profile).has_value();
}

void tellCheckedOut(const QString& notes) {
    selectedClient().isCheckoutKnown = true;
    asking().tell("FILE IS MARKED AS CHECKED-OUT!",
                  (notes.isEmpty() ? "" : "WARNING:  ") + checkoutText(notes));
}

void followCheckout() {
    SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return;
    std::optional<QString> notes;
    try {
        const tables::NoQuestions meanwhile;
        notes = checkoutOf(profileOf(client.gcFileSelected));
    } catch (const TableError&) {
        return;  // the command that needs the file says what is wrong with it
    }
    if (!notes)
        client.isCheckoutKnown = false;
    else if (!client.isCheckoutKnown)
        tellCheckedOut(*notes);
}

QString QuikSelect(const QString& lcFileNumber, bool llShowClientInfo) {
    const QString stem = stemOfRecent(settings().gcLastFile[lcFileNumber.toInt()]);
    if (isOnFloppyDisk(stem) &&
        !asking().agree("FLOPPY DISK READY?",
                        "Be sure that your data disk has been inserted in your floppy disk "
                        "drive!\n\nIS YOUR FLOPPY DISK INSERTED?"))
        return {};
    if (!isOnDisk(stem)) {
        if (asking().agree("FILE NOT FOUND OR FILE NOT ACCESSIBLE!",
                           "The file you attempted to select " + stem +
                               " was not found or not accessible!\n\nDO YOU WISH TO REMOVE THIS "
                               "FILE FROM THE LIST OF MOST RECENTLY SELECTED FILES?"))
            REMOVE_FROM_MRSF(stem);
        return {};
    }
    return SELECT_FILE(stem, llShowClientInfo);
}

QString stemOfRecent(const QString& entry) { return entry.mid(2).trimmed(); }
bool isOnFloppyDisk(const QString& stem) { return stem.startsWith('A') || stem.startsWith('B'); }

void UPDATE_MRSF() {
    const SelectedClient& client = selectedClient();
    const RecentFile selected{client.gcFileSelected,
                              (client.gcCompany + ' ' + SayDate(client.gdYr_End, 10)).trimmed()};
    try {
        const tables::NoQuestions meanwhile;
        changeRecentFiles([&](QList<RecentFile>& files) {
            const qsizetype place = placeOf(files, selected.stem);
            files.removeAt(place < 0 ? files.size() - 1 : place);
            files.prepend(selected);
        });
    } catch (const TableError&) {
        // The list does without it: its path is too long, the disk is full, somebody else holds the
        // configuration. The client is selected all the same.
    }
}

void REMOVE_FROM_MRSF(const QString& stem) {
    changeRecentFiles([&](QList<RecentFile>& files) {
        const qsizetype place = placeOf(files, stem);
        if (place < 0) return;
        files.removeAt(place);
        files.append(RecentFile());
    });
}

void renameInMRSF(const QString& stem, const QString& renamed) {
    try {
        const tables::NoQuestions meanwhile;
        changeRecentFiles([&](QList<RecentFile>& files) {
            if (placeOf(files, stem) < 0) return;
            // An earlier client file of that name has gone.
            if (const qsizetype gone = placeOf(files, renamed); gone >= 0) {
                files.removeAt(gone);
                files.append(RecentFile());
            }
            files[placeOf(files, stem)].stem = renamed;
        });
    } catch (const TableError&) {
        // As in UPDATE_MRSF.
    }
}

}  // namespace core
