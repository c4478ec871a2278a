#include "housekeeping/backup/file_backup_restore_option.h"

#include <QGroupBox>
#include <QSet>

#include "classes/messages/work_window.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_archives.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "housekeeping/backup/backup_contents.h"
#include "housekeeping/backup/file_backrest_wizard.h"
#include "housekeeping/backup/restore_messages.h"
#include "housekeeping/pieces.h"
#include "platform/folders.h"

namespace housekeeping {

using namespace classes;
using core::Icon;

namespace {

// Whoever has been renamed since is in the backup under his former name.
QString clientsIn(const QString& archive) {
    constexpr qsizetype Most = 20;
    const QStringList clients = core::clientFilesIn(platform::ZipArchive(archive));
    if (clients.isEmpty()) return {};
    return "\n\nThe client files in it:  " +
           clients.first(std::min(clients.size(), Most)).join(", ") +
           (clients.size() > Most ? ", ..." : "");
}

}  // namespace

FILE_BACKUP_RESTORE_OPTION::FILE_BACKUP_RESTORE_OPTION(Wizard& wizard, BackupChoices& choices)
    : WizardStep(wizard, {.name = "FILE_BACKUP_RESTORE_OPTION",
                          .caption = BackupWizardCaption,
                          .heading = "Restore Data from Backup File",
                          .description = {},
                          .buttons = Buttons::Previous}),
      choices_(choices),
      txtSource(new a_pathbox("txtSource", choices.lcSource)),
      txtDestination(new a_pathbox("txtDestination", choices.lcDestination)),
      cmdSource(new a_dots_button("cmdSource")),
      cmdDestination(new a_dots_button("cmdDestination")),
      txtOneFile(new a_textbox("txtOneFile", 40, a_textbox::OneValue)),
      opgOneAll(new a_optiongroup("opgOneAll", {"Restore &all files", "Restore &just this file:"})),
      opgRestoreFolder(
          new a_optiongroup("opgRestoreFolder",
                            {"&I will select folder", "Restore data to the &DEFAULT data folder.",
                             "Restore files to the folder that the &backup file is located in"},
                            "  Restore file(s) to the following folder  ")) {
    setMinimumSize(BackupStepSize);
    for (QWidget* shownOnly : {txtSource, txtDestination})
        shownOnly->setFocusPolicy(Qt::ClickFocus);
    auto* cmdView = new a_commandbutton("cmdView", "&View Contents");
    fields->addWide(framed("  Backup File to Restore Data From  ",
                           {inOneLine({txtSource, cmdSource, cmdView})}));
    fields->addWide(whichFiles());
    opgRestoreFolder->layout()->addWidget(inOneLine({txtDestination, cmdDestination}));
    fields->addWide(holds(opgRestoreFolder, choices.lnRestoreFolder));
    followDestinationOption();
    cmdNext->setText("&Restore");

    opgRestoreFolder->changed = [this] { followDestinationOption(); };
    connect(cmdSource, &QPushButton::clicked, this, &FILE_BACKUP_RESTORE_OPTION::chooseSource);
    connect(cmdView, &QPushButton::clicked, this, &FILE_BACKUP_RESTORE_OPTION::viewContents);
    connect(cmdDestination, &QPushButton::clicked, this, [this] {
        chooseFolderFor(*txtDestination, choices_.lcDestination,
                        "Restore Destination Drive and/or Directory?", choices_.lcDestination,
                        cmdNext);
    });
}

QWidget* FILE_BACKUP_RESTORE_OPTION::whichFiles() {
    holds(opgOneAll, choices_.lnOne_All);
    placeBelow(*opgOneAll, BackupChoices::OneFile,
               inOneLine({holds(txtOneFile, choices_.lcOne_File)}));
    txtOneFile->setEnabled(choices_.lnOne_All == BackupChoices::OneFile);
    opgOneAll->changed = [this] {
        txtOneFile->setEnabled(opgOneAll->chosen() == BackupChoices::OneFile);
        txtOneFile->setFocus();
    };
    return opgOneAll;
}

void FILE_BACKUP_RESTORE_OPTION::chooseSource() {
    const QString chosen = selectBackupFile(
        choices_.lcSource.isEmpty() ? whereBackupsLie() : core::folderOf(choices_.lcSource));
    if (chosen.isEmpty()) return;
    txtSource->setText(choices_.lcSource = chosen);
    followDestinationOption();
    opgOneAll->option(opgOneAll->chosen())->setFocus();
}

void FILE_BACKUP_RESTORE_OPTION::followDestinationOption() {
    if (opgRestoreFolder->chosen() == BackupChoices::BesideBackup && choices_.lcSource.isEmpty()) {
        core::asking().tell("NO BACKUP FILE SELECTED!",
                            "You must select a backup file before you can select this option!",
                            Icon::Stop);
        opgRestoreFolder->choose(BackupChoices::ChosenFolder);
        cmdSource->setFocus();
    }
    const int place = opgRestoreFolder->chosen();
    if (place == BackupChoices::DataFolder) choices_.lcDestination = core::settings().gcDataDir;
    if (place == BackupChoices::BesideBackup)
        choices_.lcDestination = core::folderOf(choices_.lcSource);
    txtDestination->setText(choices_.lcDestination);
    cmdDestination->setEnabled(place == BackupChoices::ChosenFolder);
}

bool FILE_BACKUP_RESTORE_OPTION::hasSource(Icon icon) {
    const QString source = choices_.lcSource.trimmed();
    if (source.isEmpty())
        return refuseAt(cmdSource, "BACKUP FILE NOT SELECTED!",
                        "You must select a backup file in order to display the contents.", icon);
    if (!core::exists(source))
        return refuseAt(cmdSource, "BACKUP FILE DOES NOT EXIST!",
                        "The backup file selected does not exist.", icon);
    return source.endsWith(".ZIP", Qt::CaseInsensitive) ||
           refuseAt(cmdSource, "BACKUP FILE NOT A ZIP FILE!",
                    "The backup file you selected does not have a ZIP extension!", icon);
}

void FILE_BACKUP_RESTORE_OPTION::viewContents() {
    if (!hasSource(Icon::Exclamation)) return;
    const Hidden hidden(*this);
    showContents(choices_.lcSource.trimmed());
}

bool FILE_BACKUP_RESTORE_OPTION::verify() {
    if (!hasSource(Icon::Stop)) return false;
    const bool isOneFile = choices_.lnOne_All == BackupChoices::OneFile;
    if (isOneFile && txtOneFile->isEmpty())
        return refuseAt(
            txtOneFile, "FILE NAME TO RESTORE NOT ENTERED!",
            "You elected to restore one file; however, you did not enter a file name to restore!");
    if (isOneFile && choices_.lcOne_File.contains('.'))
        return refuseAt(txtOneFile, "FILENAME CONTAINS AN EXTENSION!",
                        "It appears that you have entered an extension for the file you want to "
                        "restore.  Re-enter the filename but DO NOT enter an extension!");
    return !choices_.lcDestination.isEmpty() ||
           refuseAt(cmdDestination, "RESTORE DESTINATION NOT SELECTED!",
                    "You MUST select a drive and/or directory where the files will be restored!");
}

void FILE_BACKUP_RESTORE_OPTION::next() {
    restore();
    moveTo(0);
}

void FILE_BACKUP_RESTORE_OPTION::restore() {
    const QString archive = choices_.lcSource.trimmed();
    const QString folder = platform::withSeparator(choices_.lcDestination);
    const QString name =
        choices_.lnOne_All == BackupChoices::OneFile ? choices_.lcOne_File.trimmed() : QString();
    std::optional<Restore> files;
    try {
        files.emplace(archive, folder, name);
    } catch (const tables::TableError& error) {
        return tellNothingRestored(reasonOf(error));
    }
    if (files->isEmpty())
        return tellNothingRestored(
            "The backup file " + archive + " holds no file" +
            (name.isEmpty() ? "s." : " named " + name + '.' + clientsIn(archive)));
    if (!files->replaced().isEmpty() && !agreesToOverwrite(files->replaced(), folder)) return;

    const QString selected = core::selectedClient().gcFileSelected;
    const Restore::Outcome outcome =
        files->run(WorkWindow("Zorvane Backup Status", archive).progress());
    if (outcome.selected) choices_.client = *outcome.selected;
    tellOutcome(outcome, folder);
    for (const QString& client : outcome.restored)
        takeNoteOfReplaced(files->stemOf(client), selected);
    for (const auto& [client, error] : outcome.refused)
        if (error.mayBeWritten()) takeNoteOfReplaced(files->stemOf(client), selected);
    if (!outcome.hasWritten() || !agreesToList(folder)) return;
    QSet<QString> folders = {folder};
    for (const QString& client : outcome.restored)
        folders += core::folderOf(files->stemOf(client));
    if (auto list = clientfiles::openFileList())
        for (const QString& restoredTo : folders)
            list->addrestoredfiles(restoredTo);
}

}  // namespace housekeeping
