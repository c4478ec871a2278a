#include "core/transfer/ftp_routines.h"

#include <QFileInfo>
#include <QLocale>
#include <QScopeGuard>

#include "core/asking.h"
#include "core/configuration/encipherment.h"
#include "core/configuration/installation.h"
#include "core/first_lines.h"
#include "platform/folders.h"
#include "platform/transfer/zip.h"
#include "tables/file.h"

namespace core {

using namespace std::chrono_literals;

namespace {

constexpr int MostSends = 10;
const QString ToAbort = " TO ABORT TRANSFER - PRESS CTRL-X ";

class myFTP : public platform::FtpConnection {
   public:
    ~myFTP() override { asking().clearNotice(); }

    // False: the user has given up.
    bool connectTo(const platform::FtpAccount& account) {
        site_ = account.host;
        for (;;) {
            say(" ATTEMPTING TO CONNECT TO FTP SITE " + site_);
            if (connect(account) == 0) return true;
            if (!agrees("TRY TO CONNECT AGAIN?", "Unable to connect to", "connect again"))
                return false;
        }
    }
    void announce(const QString& job) {
        asking().noticeAndWait(
            " CONNECTION TO FTP SITE " + site_ + " SUCCESSFUL ... PREPARING " + job + ' ', 1s);
    }
    void bindCancelKey() { cancelKey = Qt::CTRL | Qt::Key_X; }

    void begin(const QString& file, qint64 size) {
        lcSourceFile = file;
        lnSourceFileSize = size;
        lnBytesTransferred = 0;
    }
    QString preparing() const {
        return " PREPARING TO TRANSFER FILE " + lcSourceFile + " ... " +
               bytesText(lnSourceFileSize) + " bytes \r\n" + ToAbort;
    }
    QString success() const {
        return "The file " + lcSourceFile + " ( " + bytesText(lnBytesTransferred) +
               " bytes ) was SUCCESSFULLY transferred!";
    }
    bool isWhole() const { return isAscii || lnBytesTransferred == lnSourceFileSize; }

    QString failure(const QString& unable) const {
        return unable + " FTP site " + site_ + ".\n\nError#:  " + QString::number(errorNumber) +
               "\n\nError Message:  " + errorMessage + "\n\n";
    }
    bool agrees(const QString& title, const QString& unable, const QString& retry) const {
        asking().clearNotice();
        return !isCancelled &&
               asking().agree(title, failure(unable) + "Would you like to try to " + retry + '?');
    }
    static void say(const QString& text) { asking().notice(text, Asking::Notice::Staying); }

   private:
    void progress(qint64 bytes, int buffers) override {
        if (buffers <= 0) return;
        lnBytesTransferred = bytes;
        const qint64 percent =
            lnSourceFileSize > 0 ? qRound64(100.0 * double(bytes) / double(lnSourceFileSize)) : 100;
        say(" FILE " + lcSourceFile + " TRANSFER IN PROGRESS - " + bytesText(bytes) + " - ( " +
            QString::number(percent).rightJustified(3) + "% )\r\n" + ToAbort);
    }

    QString site_;
    QString lcSourceFile;
    qint64 lnSourceFileSize = 0;
    qint64 lnBytesTransferred = 0;
};

enum class Transfer { Done, Failed, Cancelled, OtherSize };

// Answers whether it went wrong. A failure has been told where it happened.
bool tellUnlessDone(Transfer transfer) {
    asking().clearNotice();
    if (transfer == Transfer::Cancelled)
        asking().tell("TRANSFER ABORTED!",
                      "CTRL-X key pressed or user cancelled transfer.  File transfer aborted!");
    if (transfer == Transfer::OtherSize)
        asking().tell("FILE SIZE DOES NOT MATCH BYTES TRANSFERRED!",
                      "It appears that there was a problem encountered when transferring the file "
                      "and the ENTIRE file was not properly transferred.\n\nYou might want to try "
                      "and transfer the file again or call Halvik at " +
                          installationSetting("Maker/Telephone") + " for assistance.");
    return transfer != Transfer::Done;
}

bool tellNoConnection(const QString& title, const QString& consequence) {
    asking().tell(title, "Since the connection to the FTP site failed, " + consequence + '!');
    return true;
}

Transfer sendFile(myFTP& ftp, const QString& file, const QString& target) {
    const qint64 size = QFileInfo(file).size();
    ftp.begin(file, size);
    asking().noticeAndWait(ftp.preparing(), 1s);
    for (int sends = 0; sends < MostSends; ++sends) {
        const bool isSent = ftp.upload(file, target) == 0;
        if (ftp.isCancelled) return Transfer::Cancelled;
        if (isSent) return ftp.isWhole() ? Transfer::Done : Transfer::OtherSize;
        ftp.begin(file, size);
        ftp.say(ftp.preparing());
    }
    asking().clearNotice();
    asking().tell("TRY TO TRANSFER AGAIN?",
                  ftp.failure("Unable to transfer file to") + "The transfer will be aborted?",
                  Icon::Stop);
    return Transfer::Failed;
}

Transfer fetchFile(myFTP& ftp, const QString& remoteFolder, const myFTP::Entry& entry,
                   const QString& folder) {
    const QString unfinished = platform::temporaryPath(folder);
    const auto atTheEnd = qScopeGuard([&] { QFile::remove(unfinished); });
    ftp.begin(entry.name, entry.size);
    while (ftp.download(remoteFolder + entry.name, unfinished, entry.size) != 0 &&
           !ftp.isCancelled) {
        if (!ftp.agrees("TRY TO TRANSFER AGAIN?", "Unable to transfer file to",
                        "transfer the file again"))
            return Transfer::Failed;
        ftp.begin(entry.name, entry.size);
        ftp.say(ftp.preparing());
    }
    if (ftp.isCancelled) return Transfer::Cancelled;
    if (!ftp.isWhole()) return Transfer::OtherSize;
    tables::File::open(unfinished)->flush();
    tables::renameOver(unfinished,
                       tables::actualPath(platform::withSeparator(folder) + entry.name));
    return Transfer::Done;
}

bool isPlainName(const QString& name) {
    const QString path = platform::pathBelowFolder(name);
    return !path.isEmpty() && !path.contains('/');
}

}  // namespace

bool FTP_UPLOAD(const platform::FtpAccount& account, const QString& lcFile2Trf,
                const QString& lcFTPTarget, const UploadOptions& options) {
    myFTP ftp;
    if (!ftp.connectTo(account))
        return tellNoConnection("UNABLE TO SEND FILE TO FTP SITE!",
                                "the file could not be transferred");
    ftp.announce("FOR FILE TRANSFER");
    ftp.remove(lcFTPTarget);
    ftp.bindCancelKey();
    ftp.isAscii = options.lcFTPBinary == "A";
    const Transfer transfer = sendFile(ftp, lcFile2Trf, lcFTPTarget);
    ftp.cancelKey.reset();
    ftp.isCancelled = false;
    if (transfer != Transfer::Done) ftp.remove(lcFTPTarget);
    if (tellUnlessDone(transfer)) return true;
    if (options.llQuietMode) return false;

    const QString count = QString("%1 OF %2").arg(options.lnSent).arg(options.lnTotalToSend);
    if (options.llMulti && options.lnSent != options.lnTotalToSend)
        asking().noticeAndWait(count + " files successfully transferred!", 2s);
    else
        asking().tell(
            "FILE SUCCESSFULLY TRANSFERRED!",
            options.llMulti ? count + " files were SUCCESSFULLY transferred!" : ftp.success());
    return false;
}

bool FTP_DOWNLOAD(const platform::FtpAccount& account, const QString& lcPath2DLoad,
                  const QString& lcFile2DLoad, const QString& lcTargetPath, bool llQuietMode,
                  bool llExtraQuiet) {
    myFTP ftp;
    if (!ftp.connectTo(account))
        return tellNoConnection("UNABLE TO DOWNLOAD FILES FROM FTP SITE!",
                                "no files could be downloaded");
    ftp.announce("FOR FILE TRANSFER");
    ftp.bindCancelKey();
    const auto entries = ftp.list(lcPath2DLoad + lcFile2DLoad);
    if (ftp.isCancelled) return tellUnlessDone(Transfer::Cancelled);
    if (entries.empty()) {
        if (!llExtraQuiet)
            asking().tell("NO FILES FOUND TO DOWNLOAD!",
                          "There were NO files found to download at this time.");
        return true;
    }
    asking().noticeAndWait(
        " PREPARING TO TRANSFER FILE " + lcPath2DLoad + entries.front().name + ToAbort, 1s);
    QStringList skipped;
    for (const myFTP::Entry& entry : entries) {
        if (!isPlainName(entry.name))
            skipped += entry.name;
        else if (tellUnlessDone(fetchFile(ftp, lcPath2DLoad, entry, lcTargetPath)))
            return true;
    }
    if (!skipped.isEmpty())
        asking().tell("FILES NOT DOWNLOADED!",
                      "The following files were NOT downloaded because no file on your computer "
                      "can have such a name:\n\n" +
                          firstLines(skipped, 20));
    else if (!llQuietMode)
        asking().noticeAndWait(entries.size() == 1 ? ftp.success()
                                                   : QString::number(entries.size()) +
                                                         " files successfully downloaded!",
                               2s);
    return !skipped.isEmpty();
}

bool FTP_DELETE(const platform::FtpAccount& account, const QString& lcPath2DFrom,
                const QString& lcFile2Delete, bool llQuietMode) {
    myFTP ftp;
    if (!ftp.connectTo(account))
        return tellNoConnection("UNABLE TO DELETE FILES FROM FTP SITE!",
                                "no files could be deleted");
    ftp.announce("TO DELETE FILE(S)");
    const auto entries = ftp.list(lcPath2DFrom + lcFile2Delete);
    if (entries.empty()) {
        if (!llQuietMode)
            asking().tell("NO FILES TO DELETE!",
                          "No files are available at this time for deletion!");
        return true;
    }
    const QString preparing = " PREPARING TO DELETE FILE ";
    asking().noticeAndWait(preparing + lcPath2DFrom + entries.front().name, 1s);
    for (const myFTP::Entry& entry : entries) {
        while (ftp.remove(lcPath2DFrom + entry.name.section('/', -1)) != 0) {
            if (!ftp.agrees("TRY TO DELETE AGAIN?", "Unable to DELETE file from",
                            "DELETE the file again"))
                return true;
            ftp.say(preparing + entry.name);
        }
    }
    if (!llQuietMode)
        asking().noticeAndWait(
            entries.size() == 1 ? "The file " + entries.front().name + " was SUCCESSFULLY deleted!"
                                : QString::number(entries.size()) + " files SUCCESSFULLY deleted!",
            2s);
    return false;
}

std::optional<QString> FTP_FILE_DATE(const platform::FtpAccount& account,
                                     const QString& lcPath2DLoad, const QString& lcFile2DLoad) {
    myFTP ftp;
    if (!ftp.connectTo(account)) return {};
    ftp.bindCancelKey();
    const auto entries = ftp.list(lcPath2DLoad + lcFile2DLoad);
    if (entries.empty()) return {};
    return entries.front().name;
}

platform::FtpAccount ftpAccount(const QString& host, const QString& user, const QString& password) {
    return {installationSetting(host), installationSetting(user),
            passwordFromStored(installationSetting(password)).value_or(QString())};
}

QString bytesText(qint64 bytes) {
    return QLocale(QLocale::English, QLocale::UnitedStates).toString(bytes);
}

}  // namespace core
