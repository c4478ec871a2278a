#include "core/client/conversion.h"

#include <QFile>
#include <QFileInfo>
#include <algorithm>

#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/client/exclusive.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/ledger/balances.h"
#include "tables/cursor.h"
#include "tables/file.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Record;
using tables::Table;
using tables::TableError;
using tables::Trouble;

namespace {

void (*afterConversion)(const QString& stem) = nullptr;

constexpr tables::OpenOptions HeaderOnly = {.readOnly = true, .ask = false, .withIndex = false};

// .B1 ... .B8, whose record lengths tell the release.
std::span<const MemberTable> convertedTables() { return memberTables().first(8); }

bool isCurrent(const MemberTable& member, const Table& table) {
    return table.layout().recordLength() == member.recordLength;
}

bool isCurrent(const QString& stem) {
    return std::ranges::all_of(convertedTables(), [&](const MemberTable& member) {
        return isCurrent(member, openMember(stem, member.member, HeaderOnly));
    });
}

struct Names {
    const char* content;
    const char* inNotice;  // of its index
};
const Names& namesOf(const MemberTable& member) {
    static const Names names[] = {{"Company Information", ""},
                                  {"Chart of Accounts", "CHART OF ACCOUNTS"},
                                  {"Lookup file for various fields", "LOOKUPS"},
                                  {"Cash Transactions Header File", "TRANSACTIONS HEADERS"},
                                  {"Cash Transactions Details File", "TRANSACTIONS DETAILS"},
                                  {"Journal Entries Header File", "JOURNALS HEADERS"},
                                  {"Journal Entries Details File", "JOURNALS DETAILS"},
                                  {"Journals File", "JOURNALS"}};
    return names[int(member.member) - 1];
}

QString missingTables(const QString& stem) {
    QStringList missing;
    for (const MemberTable& member : convertedTables())
        if (!exists(memberPath(stem, member.member)))
            missing += QString("B%1 (%2)").arg(int(member.member)).arg(namesOf(member).content);
    return missing.join("\n\n");
}

// The closing account of an older profile is carried into the table when it is made, and never again:
// it is not made while the profile cannot be read.
void makeMissingClosingAccounts(const QString& stem) {
    if (exists(memberPath(stem, Member::ACCLOSE))) return;
    try {
        openMember(stem, Member::COPRO, HeaderOnly);
        Make_B(Member::ACCLOSE, stem);
    } catch (const TableError&) {
        // Whoever opens the tables next says what is wrong.
    }
}

bool mayWriteProfile(const QString& stem) {
    try {
        openMember(stem, Member::COPRO, {.ask = false, .withIndex = false});
        return WRITE_OK(folderOf(stem));  // each save makes a file beside the tables
    } catch (const TableError& error) {
        if (isDamage(error.trouble)) throw;
        return false;
    }
}

void buildMissingIndexes(const QString& stem) {
    for (const MemberTable& member : convertedTables()) {
        if (member.tags.empty() || exists(stem + member.indexExtension())) continue;
        // An older table may lack the fields; its conversion builds the index.
        if (!isCurrent(member, openMember(stem, member.member, HeaderOnly))) continue;
        asking().notice(
            QString(" RE-CREATING MISSING INDEX FILE FOR %1 ").arg(namesOf(member).inNotice),
            Asking::Notice::Staying);
        openMember(stem, member.member, {.ask = false});
    }
    asking().clearNotice();
}

QString releaseOf(int lengthOfB1) {
    switch (lengthOfB1) {
        case 2058:
            return Settings::gc_VerNum;
        case 1918:
            return "5.0";
        case 1916:
            return "4.0";
        case 1166:
            return "3.0";
        case 1165:
            return "2.0";
        case 1157:
        case 949:
            return "1.0";
        default:
            return lengthOfB1 > 1918 ? "N" : "";
    }
}

template <class Value>
void set(Record& record, QByteArrayView field, const Value& value) {
    record.set(record.layout().field(field), value);
}

// One that cannot be read counts as 0: what follows from it can be corrected later, but a client file
// that is not converted cannot be used at all.
tables::Decimal number(const Record& record, QByteArrayView name) {
    const tables::Field& field = record.layout().field(name);
    return record.isReadable(field) ? record.number(field) : tables::Decimal();
}

std::int64_t integer(const Record& record, QByteArrayView field) {
    return number(record, field).rounded(0)->units();
}

void completeProfile(Record& profile) {
    if (integer(profile, "FS_YEAR") == 0) {
        set(profile, "FS_YEAR", 1);
        set(profile, "FS_FOOTER", "See accompanying notes and accountants' report.");
        set(profile, "FS_GRPCODE", 1);
        set(profile, "FS_GRPSMRY", false);
        set(profile, "FS_BS", true);
        set(profile, "FS_IS", true);
        set(profile, "FS_IS_SS", true);
        set(profile, "FS_CF", true);
        set(profile, "FS_BS_FMT", 1);
        set(profile, "FS_IS_FMT", 1);
        set(profile, "FS_BS_PAGE", 3);
        set(profile, "FS_IS_PAGE", 4);
        set(profile, "FS_SS_PAGE", 6);
        set(profile, "FS_CF_PAGE", 5);
        set(profile, "FS_ROUND", true);
        set(profile, "FS_LJSTFY", false);
        set(profile, "FS_GRP_DPT", false);
    }
    for (const char* field : {"DEFSORT", "DEFBOOK"})
        if (integer(profile, field) == 0) set(profile, field, 1);
}

void classifyCashFlow(Record& account) {
    const std::int64_t type = integer(account, "ACTNO");
    if (type >= FirstIncomeType) return;  // income and expenses have no class
    const char* kind = "O";
    if (type == 30) {  // fixed assets, and their depreciation
        const tables::Decimal zero, balance = number(account, "BB1");
        if (balance != zero) kind = balance > zero ? "I" : "Z";
    } else if (type == 40) {
        kind = "I";
    } else if (type == 60 || type == 70) {
        kind = "F";
    }
    set(account, "CASHFLOW", kind);
}

// What a table of an older release did not have.
std::function<void(Record&)> completionOf(Member member, const tables::Layout& old) {
    if (member == Member::COPRO) return completeProfile;
    if (member == Member::COA && !old.find("CASHFLOW")) return classifyCashFlow;
    return {};
}

// Older releases left these beside a client file when its conversion was interrupted.
void removeLeftovers(const QString& stem) {
    for (const MemberTable& member : convertedTables())
        for (const char* mark : {"Z", "T"})
            QFile::remove(tables::actualPath(memberPath(stem, member.member) + mark));
}

// Broken off in its middle, an exchange of tables is finished by whoever opens one of them next.
bool isFinished(const QString& stem) {
    try {
        return isCurrent(stem);
    } catch (const TableError&) {
        return false;
    }
}

// The table that has refused, or whose index has.
const MemberTable& blamed(const TableError& error, const MemberTable& atWork) {
    for (const MemberTable& member : memberTables())
        for (const QString& extension : {QString(member.extension), member.indexExtension()})
            if (!extension.isEmpty() && error.file.endsWith(extension, Qt::CaseInsensitive))
                return member;
    return atWork;
}

void tellUnconverted(const QString& stem, const MemberTable& atWork, const TableError& error) {
    const QString why = error.trouble == Trouble::DoesNotFit
                            ? QString()
                            : "\n\n" + error.file + "\n( " + error.detail + " )";
    if (error.trouble == Trouble::DoesNotFit)
        asking().tell("VALUE DOES NOT FIT!",
                      "The following value has no room in the current structure of the file, and "
                      "would be lost:\n\n" +
                          error.file + "\n( " + error.detail + " )",
                      Icon::Stop);
    asking().tell(
        "UNABLE TO UPDATE FILE STRUCTURES!",
        "There was a problem when attempting to update the structures for this file:\n\n" + stem +
            "  -  ( File id: " + blamed(error, atWork).alias +
            " )\n\nYou will need to contact HALVIK to resolve this problem.\n\nYou will "
            "NOT be able to select this file with this version of Zorvane until this "
            "problem is resolved." +
            why,
        Icon::Stop);
}

// All tables or none. Nobody else gets to them from the beginning to the end.
bool convert(const QString& stem) {
    const MemberTable* atWork = &memberTables().front();
    try {
        std::vector<Table> old;
        std::optional<NewClientFile> made;
        try {
            for (const MemberTable& member : convertedTables())
                old.push_back(openMember(stem, member.member,
                                         {.exclusive = true, .ask = false, .withIndex = false}));
            made.emplace(stem, old);
        } catch (const TableError& error) {
            if (error.trouble != Trouble::InUse) throw;
            old.clear();
            return OpenExcl(error.file) && convert(stem);  // it may be free by now
        }
        for (std::size_t i = 0; i < old.size(); ++i) {
            if (isCurrent(convertedTables()[i], old[i])) continue;
            atWork = &convertedTables()[i];
            tables::Cursor records(old[i]);
            tables::copyRecords(
                records, memberPath(made->stem(), atWork->member),
                tables::Layout::parse(atWork->fields)->inCodePageOf(old[i].layout()),
                tables::Cut::Never, completionOf(atWork->member, old[i].layout()));
        }
        old.clear();
        made->putInPlace(NewClientFile::Others::Stay);
    } catch (const TableError& error) {
        if (!isFinished(stem)) {
            tellUnconverted(stem, *atWork, error);
            return false;
        }
    }
    removeLeftovers(stem);
    if (afterConversion) afterConversion(stem);
    return true;
}

}  // namespace

void setAfterConversion(void (*converted)(const QString& stem)) { afterConversion = converted; }

bool ALL_FILES_PRESENT(const QString& stem) {
    try {
        asking().notice(" VERIFYING ALL FILES ARE PRESENT ... ", Asking::Notice::Staying);
        tables::recover(memberPath(stem, Member::COPRO));  // tables that are being exchanged
        const QString missing = missingTables(stem);
        makeMissingClosingAccounts(stem);
        asking().clearNotice();
        if (!missing.isEmpty()) {
            asking().tell("UNABLE TO SELECT FILE BECAUSE SOME FILES ARE MISSING!",
                          "Unable to select the file:  " + stem +
                              "\nbecause the following files are missing!\n\n" + missing,
                          Icon::Stop);
            return false;
        }
        if (!mayWriteProfile(stem)) {
            asking().tell(
                "FILE ACCESS DENIED",
                "The company information file (" + stem +
                    ".B1) cannot be selected since an error occurred while trying to write to "
                    "it.\n\nIt is recommended that you check with your computer administrator "
                    "that you have proper rights to access and modify the file.",
                Icon::Stop);
            return false;
        }
        requireWholeTables(stem);
        profileOf(stem);  // which has a record
        buildMissingIndexes(stem);
        return true;
    } catch (const TableError& error) {
        asking().clearNotice();
        tellUnreadable(stem, error);
        return false;
    }
}

bool CORRECT_VERSION(const QString& stem) {
    try {
        if (isCurrent(stem)) return true;
        if (GetVersionB1(stem) == "N") {
            asking().tell(
                "FILE HAS BEEN CONVERTED TO A NEW VERSION!?",
                "The data file you selected appears to be NEWER than the version of Zorvane you "
                "are running.  It may be that you (or someone else) selected this file with a "
                "newer version of Zorvane and it has been converted to the newer version.",
                Icon::Stop);
            return false;
        }
    } catch (const TableError& error) {
        tellUnreadable(stem, error);
        return false;
    }
    if (!QFileInfo::exists(settings().gcSysFiles + "NOASK2UPDATE.MEM")) {
        asking().showStatusPanel(false);
        const bool llOK2Update = asking().FILE_ASK2UPDATE(stem);
        asking().showStatusPanel(true);
        if (!llOK2Update) return false;
    }
    return convert(stem);
}

QString GetVersionB1(const QString& stem) {
    return releaseOf(openMember(stem, Member::COPRO, HeaderOnly).layout().recordLength());
}

void tellUnreadable(const QString& stem, const TableError& error) {
    const QString why = error.trouble == tables::Trouble::InUse ? "in use by another program!"
                                                                : "damaged or can not be read!";
    QString text = "Unable to select the file:  " + stem + "\nbecause the following file is " +
                   why + "\n\n" + error.file + "\n( " + error.detail + " )";
    if (const QString copy = tables::actualPath(error.file + 'Z'); QFileInfo::exists(copy))
        text +=
            "\n\nA copy of it that an interrupted update has left may still be good:\n\n" + copy;
    asking().tell("UNABLE TO SELECT FILE!", text, Icon::Stop);
}

}  // namespace core
