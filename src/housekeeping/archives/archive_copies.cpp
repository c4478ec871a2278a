#include "housekeeping/archives/archive_copies.h"

#include <QRegularExpression>

#include "clientfiles/listing/file_facts.h"
#include "core/client/auto_archive.h"
#include "core/client/client_files.h"
#include "core/client/put_back.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/progress_note.h"
#include "housekeeping/pieces.h"
#include "tables/cursor.h"

namespace housekeeping {

using core::Member;
using tables::TableError;
using tables::Trouble;

namespace {

// A mark may have been written on another system.
QString nameIn(const QString& stem) {
    static const QRegularExpression separator(R"([\\/])");
    return stem.section(separator, -1);
}

tables::Table lookInto(const QString& stem, Member member) {
    return core::openMember(stem, member, {.readOnly = true, .ask = false, .withIndex = false});
}

}  // namespace

ArchiveCopies::ArchiveCopies()
    : ARCLIST("FILENAME C(50), LAST_MODI D, NO_BOOKS C(1), ACCOUNTS N(6)"),
      client_(core::selectedClient().gcFileSelected) {
    const QString folder = core::settings().gcArcDir;
    const core::ProgressNote note(" POPULATING FILE LIST FOR ZORVANE FILES FOUND IN " + folder +
                                  " DATA FOLDER ");
    if (core::isArchiveCopy(client_)) {
        const QString original = core::lcUnArcFile(client_);
        const bool isThere = core::exists(memberPath(original, Member::COPRO));
        client_ = isThere ? original : core::settings().gcDataDir + nameIn(original);
    }
    for (const QString& copy : core::archiveCopiesOf(client_)) {
        core::asking().notice(" POPULATING LIST FOR ZORVANE ARCHIVE FILES FOUND IN " + folder +
                                  " ARCHIVE FOLDER \n\n ADDING FILE ... " + copy + ".B1",
                              core::Asking::Notice::Staying);
        add(copy);
    }
}

void ArchiveCopies::add(const QString& copy) {
    const QString stem = stemOf(copy);
    tables::RowList::Row& row = ARCLIST.add(copy);
    try {
        const tables::Table COPRO = lookInto(stem, Member::COPRO);
        if (tables::Cursor company(COPRO); company.first())
            row.set("NO_BOOKS", company.text(COPRO.field("NO_BOOKS")).trimmed());
        if (!core::exists(memberPath(stem, Member::COA))) {
            row.set("ACCOUNTS", WithoutChart);
            row.set("LAST_MODI", core::today());
            return;
        }
        const tables::Table COA = lookInto(stem, Member::COA);
        row.set("ACCOUNTS", COA.isWhole() ? std::int64_t(COA.recordCount()) : Corrupt);
        if (COA.isWhole()) row.set("LAST_MODI", COA.lastWrite().date());
    } catch (const TableError&) {
        row.set("ACCOUNTS", Corrupt);
    }
}

bool ArchiveCopies::has(int mark) const {
    return std::ranges::any_of(ARCLIST, [=](auto& row) { return row.integer("ACCOUNTS") == mark; });
}

QString ArchiveCopies::stemOf(const QString& copy) { return core::settings().gcArcDir + copy; }

QString ArchiveCopies::originalOf(const QString& copy) const {
    return core::isArchiveCopy(stemOf(copy)) ? core::lcUnArcFile(stemOf(copy)) : client_;
}

void ArchiveCopies::unarchive(const QString& copy, const core::AskedClientFile& replaced) const {
    const tables::NoQuestions meanwhile;
    if (!core::exists(memberPath(client_, Member::COPRO)))
        throw TableError(Trouble::NotFound, stemOf(copy),
                         "it was made from \"" + client_ + "\", which is no client file");
    putBack(client_, stemOf(copy), core::NewClientFile::Others::Stay, replaced,
            [&](core::NewClientFile& made) {
                made.copyFrom(stemOf(copy));
                return true;
            });
}

ArchiveCopies::Erased ArchiveCopies::erase(const std::function<bool(const QString&)>& goes) {
    const tables::NoQuestions meanwhile;
    Erased erased;
    QStringList gone;
    for (const tables::RowList::Row& row : ARCLIST) {
        const QString copy = row.text("FILENAME");
        try {
            if (!goes(copy) || core::isSelected(stemOf(copy))) continue;
            core::eraseClientFile(stemOf(copy));
            gone += copy;
        } catch (const TableError& error) {
            erased.refusals += reasonOf(error);
        }
    }
    ARCLIST.removeIf([&](auto& row) { return gone.contains(row.text("FILENAME")); });
    erased.count = int(gone.size());
    return erased;
}

ArchiveCopies::Erased ArchiveCopies::eraseBefore(const QDate& date) {
    return erase([&](const QString& copy) { return core::dateOfCopy(copy) < date; });
}

ArchiveCopies::Erased ArchiveCopies::eraseNewerThan(const QString& copy) {
    const QString original = originalOf(copy);
    return erase([&](const QString& other) {
        return core::dateOfCopy(other) > core::dateOfCopy(copy) &&
               core::isSameClientFile(originalOf(other), original);
    });
}

}  // namespace housekeeping
