// The composer's messages, and its archive of those that were sent: EMAILS_SENT.DBF, a row for each.
#pragma once

#include "tables/table.h"

namespace shell {

struct ComposedMail {
    static constexpr int LongestLine = 60;

    QString E_TO = {}, E_FROM = {}, E_REA = {};  // recipient; the sender's name, and his address
    QString E_ATTACH = {}, E_SUBJ = {}, E_MSG = {};
};

// In this folder, or in the current one where there is no such folder. It is made when it is missing.
tables::Table openSentMail(const QString& folder);
void archiveSentMail(const tables::Table& EMAILS_SENT,
                     const ComposedMail& mail);  // as far as it fits
ComposedMail sentMailIn(const tables::Record& row);

}  // namespace shell
