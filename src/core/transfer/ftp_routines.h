// Four jobs on an FTP server. Each connects, shows how far it is, asks whether to try again, and tells what
// came of it. Ctrl+X cancels a transfer. A remote folder ends in its separator.
#pragma once

#include <QString>
#include <optional>

#include "platform/transfer/ftp.h"

namespace core {

struct UploadOptions {
    // Of several files that are sent one by one, only the last is confirmed by a message.
    bool llMulti = false;
    int lnSent = 1;  // with this one
    int lnTotalToSend = 1;
    bool llQuietMode = false;   // success is not told
    QString lcFTPBinary = "B";  // "A": as text
};

// True when it has NOT sent the file.
bool FTP_UPLOAD(const platform::FtpAccount& account, const QString& lcFile2Trf,
                const QString& lcFTPTarget, const UploadOptions& options = {});
// By three installation settings; a password that cannot be read is empty.
platform::FtpAccount ftpAccount(const QString& host, const QString& user, const QString& password);

QString bytesText(qint64 bytes);  // "1,234,567"

// --- No screen calls these; they belong to the system and stay.

// These two answer true when they have NOT done all of their job. A file that is there already stays until
// the new one is complete.
bool FTP_DOWNLOAD(const platform::FtpAccount& account, const QString& lcPath2DLoad,
                  const QString& lcFile2DLoad, const QString& lcTargetPath,
                  bool llQuietMode = false, bool llExtraQuiet = false);
bool FTP_DELETE(const platform::FtpAccount& account, const QString& lcPath2DFrom,
                const QString& lcFile2Delete, bool llQuietMode = false);

// The name of the first file that matches; nothing when none does, or without a connection.
std::optional<QString> FTP_FILE_DATE(const platform::FtpAccount& account,
                                     const QString& lcPath2DLoad, const QString& lcFile2DLoad);

}  // namespace core
