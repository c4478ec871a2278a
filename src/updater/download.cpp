#include "updater/download.h"

#include <QCoreApplication>
#include <QDir>
#include <QScopeGuard>

#include "core/asking.h"
#include "core/clock.h"
#include "core/configuration/installation.h"
#include "core/files.h"
#include "core/transfer/ftp_routines.h"
#include "platform/processes.h"
#include "tables/memory_file.h"
#include "updater/configuration_table.h"
#include "updater/messages.h"
#include "updater/package/package.h"
#include "updater/windows/download_forms.h"

namespace updater {

using core::asking;
using core::Icon;
using core::installationSetting;

namespace {

constexpr int Endpoints = 3;
const QString AltXToAbort = "\n\n ALT-X TO ABORT DOWNLOAD ";

QString ofEndpoint(const char* setting, int endpoint) {
    return "Update/" + (setting + QString::number(endpoint));
}

enum class Fetched { Whole, Failed, OtherSize };

// The connection to one endpoint.
class myFtp : public platform::FtpConnection {
   public:
    explicit myFtp(const RunState& run) : run_(run) { cancelKey = Qt::ALT | Qt::Key_X; }

    bool connectTo(int endpoint, const char* hostSetting = "Host") {
        connect(core::ftpAccount(ofEndpoint(hostSetting, endpoint), ofEndpoint("User", endpoint),
                                 ofEndpoint("Password", endpoint)));
        endIfAborted();
        return errorNumber == 0;
    }

    qint64 sizeOf(const QString& name) {  // 0 when it is not there
        const std::vector<Entry> found = list(run_.folderOnServer() + name);
        endIfAborted();
        return found.size() == 1 ? std::max<qint64>(found.front().size, 0) : 0;
    }

    std::optional<Descriptor> fetchDescriptor() {
        const qint64 size = sizeOf(run_.descriptor());
        if (size == 0 || size > LargestDescriptor ||
            fetch(run_.descriptor(), size) != Fetched::Whole)
            return {};
        return Descriptor::read(run_.ownDescriptor());
    }

    Fetched fetchPackage(qint64 lnFileSize, DownloadWindow& window) {
        if (lnFileSize > LargestPackage) return Fetched::OtherSize;
        window_ = &window;
        window.showCentred();
        return fetch(run_.package(), lnFileSize);
    }

    QString errorLines(int numberWidth) const {
        return "Error Number: " + QString::number(errorNumber).rightJustified(numberWidth) +
               "\nError Message: " + errorMessage.trimmed();
    }

   private:
    void endIfAborted() const {
        if (isCancelled) CLOSE_WIND();
    }

    Fetched fetch(const QString& name, qint64 size) {
        const QString unfinished = run_.gcSysFiles + name + '.' +
                                   QString::number(QCoreApplication::applicationPid()) + ".part";
        const auto atTheEnd = qScopeGuard([&] { QFile::remove(unfinished); });
        QFile::remove(unfinished);
        download(run_.folderOnServer() + name, unfinished, size);
        endIfAborted();
        if (errorNumber != 0) return Fetched::Failed;
        if (QFileInfo(unfinished).size() != size) return Fetched::OtherSize;
        tables::renameOver(unfinished, tables::actualPath(run_.gcSysFiles + name));
        return Fetched::Whole;
    }

    void progress(qint64 bytes, int buffers) override {
        if (window_ && buffers > 0) window_->showBytes(bytes);
        if (window_ && buffers == -1) std::exchange(window_, nullptr)->hide();
    }

    const RunState& run_;
    DownloadWindow* window_ = nullptr;
};

void showWaiting(const QString& text) {
    asking().notice(text + AltXToAbort, core::Asking::Notice::Staying);
}

const QString Causes =
    "\nYour computer may not be able to access the internet - verify that you have a good "
    "connection.\nComputer conflict - you may need to reboot your computer.";
const QString MayBeCorrupt =
    "\n\nThis may mean the file is corrupt or the download was incomplete.\n\nYou can try the "
    "download again.";

void tellNoEndpoint() {
    asking().tell("UPDATE CANNOT PROCEED!",
                  "The updater program was unable to connect to any of the HALVIK FTP sites.\n\n"
                  "This could be cause by various problems; such as:\n\nHALVIK FTP sites are down "
                  "for maintenance - you may need to wait an hour and try again." +
                      Causes);
}

void tellNoDescriptor() {
    asking().tell("UNABLE TO DOWNLOAD UPDATE!",
                  "Something went wrong.  The HALVIK FTP site may be down for maintenance.  Wait a "
                  "few minutes and try downloading the update again or call HALVIK at " +
                      installationSetting("Maker/Telephone") +
                      " anytime between 8:30 a.m. and 5:00 p.m. CST or email technical support "
                      "at " +
                      installationSetting("Maker/Mailbox") + " for assistance.");
}

void tellRetired(const QString& name) {
    asking().tell("UPDATES NO LONGER AVAILABLE FOR THIS VERSION OF " + name.toUpper() + '!',
                  "You are using a version of " + name +
                      " that is no longer being updated.  You should contact HALVIK to upgrade to "
                      "the current version.\n\nContact HALVIK by calling " +
                      installationSetting("Maker/Telephone") + '.',
                  Icon::Stop);
}

void downloadPackage(RunState& run, myFtp& ftp, qint64 lnFileSize) {
    PROGRESS2 window(&run.window, lnFileSize);
    const Fetched fetched = ftp.fetchPackage(lnFileSize, window);
    run.llContinueOn = fetched == Fetched::Whole;
    if (fetched == Fetched::Failed)
        asking().tell("UNABLE TO DOWNLOAD UPDATE!",
                      "The update could not be downloaded for the following reason:\n\n" +
                          ftp.errorLines(10) +
                          "\n\nIf you continue to get this message, notify HALVIK Techincal "
                          "Support.",
                      Icon::Stop);
    if (fetched == Fetched::OtherSize)
        asking().tell("DOWNLOADED FILE NOT THE CORRECT SIZE!",
                      "The update file was downloaded; however, it is not the correct size." +
                          MayBeCorrupt +
                          "  If you continue to get this error, call HALVIK Technical Support for "
                          "assistance at " +
                          installationSetting("Maker/Telephone") + '.',
                      Icon::Stop);
}

void downloadAsBefore(RunState& run, myFtp& ftp, qint64 lnFileSize) {
    run.llupdaterequired = true;
    Progress window(&run.window, lnFileSize);
    const Fetched fetched = ftp.fetchPackage(lnFileSize, window);
    run.llContinueOn = fetched == Fetched::Whole;
    if (run.llContinueOn) return;
    const QString what =
        fetched == Fetched::Failed
            ? "The update option was unable to download the update for the following reason:\n\n" +
                  ftp.errorLines(0) + "\n\nIf"
            : "The update file is not the correct size after the download." + MayBeCorrupt +
                  " However, if";
    asking().tell("Unable to Proceed!",
                  what +
                      " you continue to get this message, you can manually download the update "
                      "from our website by going to " +
                      installationSetting("Update/DownloadPage") + '.',
                  Icon::Stop);
}

}  // namespace

void go_ftp(RunState& run) {
    constexpr const char* Ordinals[Endpoints] = {"FIRST", "SECOND", "THIRD"};
    run.llContinueOn = false;
    for (int endpoint = 1; endpoint <= Endpoints; ++endpoint) {
        myFtp ftp(run);
        showWaiting(QString(" PLEASE WAIT WHILE WE ATTEMPT TO CONNECT TO THE %1 HALVIK FTP SITE")
                        .arg(Ordinals[endpoint - 1]));
        if (!ftp.connectTo(endpoint)) continue;
        showWaiting(" SUCCESSFULLY CONNECTED TO THE " +
                    installationSetting(ofEndpoint("Label", endpoint)) +
                    "\n\n WE ARE NOW DETERMINING IF THE UPDATE IS MORE CURRENT THAN THE VERSION "
                    "YOU HAVE ... ");
        const std::optional<Descriptor> descriptor = ftp.fetchDescriptor();
        asking().clearNotice();
        if (!descriptor) return tellNoDescriptor();
        if (descriptor->isRetired()) {
            tellRetired(run.lcappname);
            CLOSE_WIND();
        }
        if (!descriptor->isNewerThan(run.programFile())) {
            run.window.hide();
            tell::mostCurrent(run.lcappname);
            stampNoUpdateNeeded(run);
            run.llupdaterequired = false;
            QFile::remove(run.ownDescriptor());
            return;
        }
        if (const qint64 size = ftp.sizeOf(run.package())) return downloadPackage(run, ftp, size);
    }
    asking().clearNotice();
    tellNoEndpoint();
}

bool go_ftp_silently(const RunState& run) {
    const QString noCheck = tables::actualPath(run.gcSysFiles + "NO_BACKGROUND_CHECK.MEM");
    for (int endpoint = 1; endpoint <= Endpoints; ++endpoint) {
        myFtp ftp(run);
        if (!ftp.connectTo(endpoint)) continue;
        const std::optional<Descriptor> descriptor = ftp.fetchDescriptor();
        if (!descriptor) return false;
        QFile::remove(noCheck);
        const QString program = run.lcappfolder + run.programName();
        return !descriptor->isRetired() && core::exists(program) &&
               descriptor->isNewerThan(program);
    }
    tables::MemoryFile variables;
    variables.set("ldSilentCheck", core::today());
    variables.write(noCheck);
    return false;
}

void get_mem(RunState& run) {
    run.llContinueOn = false;
    CONNECT connecting(&run.window);
    connecting.showCentred();
    myFtp ftp(run);
    asking().noticeAndWait("Alt-x to abort download...", std::chrono::seconds(1));
    for (int endpoint = 1; endpoint <= Endpoints; ++endpoint) {
        if (!ftp.connectTo(endpoint, endpoint == 1 ? "Host" : "Address")) continue;
        if (const qint64 size = ftp.sizeOf(run.package())) {
            connecting.hide();
            return downloadAsBefore(run, ftp, size);
        }
    }
    connecting.hide();
    asking().tell("UPDATE CAN NOT PROCEED!",
                  "The updater program was unable to connect to the HALVIK FTP website.\n\nThis "
                  "could be cause by various problems; such as:\n\nHALVIK FTP sites are down for "
                  "maintenance - may need to wait an hour and try again." +
                      Causes +
                      "\n\nYou can manually download the update by going to our download web page "
                      "at " +
                      installationSetting("Update/DownloadPage"));
}

void eraseUnfinishedDownloads(const RunState& run) {
    QDir folder(run.gcSysFiles);
    for (const QString& name : folder.entryList({"upd_*.part"}, QDir::Files)) {
        const qint64 process = name.section('.', -2, -2).toLongLong();
        if (process <= 0 || !platform::isRunning(process)) folder.remove(name);
    }
}

}  // namespace updater
