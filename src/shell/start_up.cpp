#include "shell/start_up.h"

#include <QApplication>
#include <QDir>
#include <QFile>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QWidget>

#include "clientfiles/listing/file_list_table.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/conversion.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "platform/copy_file.h"
#include "platform/first_instance.h"
#include "platform/folders.h"
#include "platform/rights.h"
#include "shell/command.h"
#include "shell/updates/updater_files.h"
#include "tables/file.h"

namespace shell {

using core::settings;

void takeWord(const QString& word) { settings().gcAllUsers = word.startsWith("ALL") ? "ALL" : ""; }

void SYSTEM_SETUP(const QString& word) {
    takeWord(word);
    core::Settings& ours = settings();
    ours.gcSysAllUsers = platform::systemFolder(ours.gcVerPrefix, platform::For::AllUsers);
    QDir().mkpath(ours.gcSysAllUsers);
    setUpIn(ours.gcAllUsers.isEmpty()
                ? platform::systemFolder(ours.gcVerPrefix, platform::For::User)
                : ours.gcSysAllUsers);
}

void setUpIn(const QString& systemFolder) {
    static const core::ClientTableRules rules;
    tables::setTableRules(&rules);
    tables::setBusyQuestion(askToRetry);
    core::setAfterConversion(clientfiles::readAgain);

    settings().gcSysFiles = systemFolder;
    settings().gcTempDir = platform::withSeparator(systemFolder + "TEMP");
    // Where that fails, making the configuration tells why.
    QDir().mkpath(settings().gcTempDir);
    provideUpdater();
    core::DECLARE_PUBLICS();
}

bool isTheOnlyCopy(const QString& prefix, QWidget& mainWindow) {
    if (settings().glDevelopment) return true;
    mainWindow.winId();  // makes the QWindow
    bool isFirst = true;
    runCommand([&] { isFirst = platform::FirstInstance(prefix, *mainWindow.windowHandle()); });
    return isFirst;
}

void prepareConfiguration(const QString& word) {
    if (word.startsWith("NEWCFG")) QFile::remove(core::configurationPath());
    core::MAKE_CFG();
    for (const QString& folder : {settings().gcDataDir, settings().gcBU_Dest, settings().gcArcDir})
        platform::eraseAbandonedFiles(folder);
    shareSystemFolder();
    if (word.startsWith("ASK2UPDATE")) QFile::remove(settings().gcSysFiles + "NOASK2UPDATE.MEM");
}

void useClassicControls() {
    if (auto* ours = qobject_cast<QProxyStyle*>(QApplication::style()))
        ours->setBaseStyle(QStyleFactory::create("Windows"));
}

void shareSystemFolder() {
    const core::Settings& ours = settings();
    // Where the computer has no folder for all users, it is this user's own.
    const QString own = platform::systemFolder(ours.gcVerPrefix, platform::For::User);
    if (!ours.gcAllUsers.isEmpty() && ours.gcSysFiles != own)
        platform::letEverybodyWrite(ours.gcSysFiles);
}

void openLastFile(const QString& word) {
    const QString stem = core::stemOfRecent(settings().gcLastFile[1]);
    // Nobody waits for a floppy disk at the start.
    if (stem.isEmpty() || core::isOnFloppyDisk(stem)) return;
    if (settings().glAutoSelect && !word.startsWith("NOSELECT")) core::QuikSelect("1", false);
}

QString programCaption(const QString& name, const QString& version) {
    return name + " - Version " + version + " - " + core::SayDate(settings().gc_VerDate, 1);
}

void COPY_FROM_USER_FOLDER(const QString& lcUserFolder) {
    if (!core::asking().agree(
            "COPY FILES FROM USER FOLDER TO *ALL* USER'S FOLDER?",
            "It appears that you want to run Zorvane for ALL users on this computer.\n\nOK TO COPY "
            "REQUIRED FILES FROM YOUR USER FOLDER TO THE *ALL* USER'S FOLDER?"))
        return;
    const auto atTheEnd = qScopeGuard([] { core::asking().clearNotice(); });
    for (const QFileInfo& file : QDir(lcUserFolder).entryInfoList(QDir::Files)) {
        core::asking().notice(" COPYING FILE ... " + file.fileName());
        const QString copy = tables::actualPath(settings().gcSysFiles + file.fileName());
        if (!platform::copyFile(file.filePath(), copy))
            throw tables::TableError(tables::Trouble::Failed, copy, "it could not be written");
    }
}

QString SPREADTEXT(const QString& lcText) {
    QString spread;
    for (QChar letter : lcText.left(lcText.trimmed().size()))
        spread.append(letter).append(' ');
    return spread;
}

}  // namespace shell
