// What the maker gets of a logged error: a mail, through an account of his own (ZRV_SETTINGS.INI), or a form
// for the fax.
#pragma once

#include "platform/mail/mail.h"
#include "platform/transfer/zip.h"
#include "shell/error_log.h"
#include "tables/row_list.h"

namespace shell {

struct ErrorReport {
    LoggedError error;
    // Who sends it, and what he has to say.
    QString USERNAME = {}, COMPANY = {}, PHONE = {}, FAX = {}, EMAIL = {}, COMMENTS = {};

    void noteSender() const;  // in the error's row; throws TableError

    QString summary() const;  // for whoever has to write it down
    QString body() const;
    platform::MailResult send(const QStringList& attachments) const;
    tables::RowList forFax() const;
};

// The selected client's files and the logs, in a new archive in the data folder, which it answers. Empty:
// `progress` has stopped it. Throws TableError.
QString packForSupport(const platform::Progress& progress);

}  // namespace shell
