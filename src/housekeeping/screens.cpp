#include "housekeeping/screens.h"

#include "classes/screens.h"
#include "housekeeping/archives/file_archive_temp_msg.h"
#include "housekeeping/archives/file_arclist.h"
#include "housekeeping/archives/file_arclist_maintenance.h"
#include "housekeeping/backup/backup_ask.h"
#include "housekeeping/backup/file_backrest_wizard.h"
#include "housekeeping/new_year/housekeeping_reset_new_yr.h"
#include "housekeeping/new_year/housekeeping_reset_new_yr_info.h"
#include "housekeeping/new_year/housekeeping_unreset_prior_yr.h"
#include "housekeeping/repairs/account_types.h"
#include "housekeeping/repairs/housekeeping_change_aclen.h"
#include "housekeeping/repairs/housekeeping_change_acno.h"
#include "housekeeping/repairs/housekeeping_fix_account_type_numbers.h"
#include "housekeeping/repairs/housekeeping_remove_wp_ref.h"
#include "housekeeping/repairs/repost_screen.h"

namespace housekeeping {

using classes::Arguments;
using classes::nameScreen;
using classes::Needs;

namespace {

void namePlainProgram(const char* name, const std::function<void()>& program,
                      Needs needs = Needs::Client) {
    classes::nameProgram(
        name, [program](const Arguments&) { program(); }, needs);
}

}  // namespace

void nameScreens() {
    // The steps of a wizard lead to each other: each name begins it there.
    for (const char* name : {"file_backrest_wizard", "FILE_BACKUP_1"})
        namePlainProgram(name, [] { file_backrest_wizard(); });
    namePlainProgram("FILE_BACKUP_OPTION", [] { file_backrest_wizard(BackupChoices::BackUp); });
    namePlainProgram("FILE_BACKUP_RESTORE_OPTION",
                     [] { file_backrest_wizard(BackupChoices::Restore); });
    nameScreen("BACKUP_ASK", [](const Arguments& arguments) {
        return std::make_unique<BACKUP_ASK>(arguments.value(0), arguments.value(1));
    });

    namePlainProgram("HOUSEKEEPING_RESET_NEW_YR", resetForNewYear);
    nameScreen<HOUSEKEEPING_RESET_NEW_YR_INFO>("HOUSEKEEPING_RESET_NEW_YR_INFO", Needs::Nothing);
    namePlainProgram("HOUSEKEEPING_UNRESET_PRIOR_YR", unresetToPriorYear);

    for (const char* name : {"file_arclist", "FILE_ARCLIST"})
        namePlainProgram(name, file_arclist);
    namePlainProgram("FILE_ARCLIST_MAINTENANCE", [] {
        ArchiveCopies copies;
        FILE_ARCLIST_MAINTENANCE(copies).run();
    });
    nameScreen<FILE_ARCHIVE_TEMP_MSG>("FILE_ARCHIVE_TEMP_MSG", Needs::Nothing);

    nameScreen<HOUSEKEEPING_REPOST_JOURNAL_ENTRIES>("HOUSEKEEPING_REPOST_JOURNAL_ENTRIES");
    nameScreen<HOUSEKEEPING_REPOST_CASH_TRANSACTIONS>("HOUSEKEEPING_REPOST_CASH_TRANSACTIONS");
    nameScreen<HOUSEKEEPING_CHANGE_ACLEN>("HOUSEKEEPING_CHANGE_ACLEN");
    nameScreen<HOUSEKEEPING_CHANGE_ACNO>("HOUSEKEEPING_CHANGE_ACNO");
    nameScreen<HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS>("HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS");
    namePlainProgram("fix_account_types", fix_account_types, Needs::Nothing);
    namePlainProgram("HOUSEKEEPING_REMOVE_WP_REF", HOUSEKEEPING_REMOVE_WP_REF::bringUp);
}

}  // namespace housekeeping
