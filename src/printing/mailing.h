// What the e-mailer does with what was typed: the addresses in its boxes, and one mail sent to them as
// a whole, one by one, or in blocks.
#pragma once

#include <functional>

#include "core/configuration/mail_profiles.h"

namespace printing {

constexpr int MostAddresses = 25;  // in one field of a mail; more look like spam

// Commas for semicolons, blanks for line breaks, and no blanks around it.
QString tidyAddresses(QString field);
// What stands between its commas, without blanks around it and without empty ones.
QStringList entriesOf(const QString& field);
// Those entries that have an at sign and a full stop.
QStringList addressesOf(const QString& field);

QString countText(qsizetype count);  // 1,234

// Numbered as the choice window offers them.
enum class EmailOption { AsEntered, OneByOne, InBlocks, NotAtAll };

struct NotSent {
    QStringList to;  // none: everything is done
    bool withCopies = true;
};
// Sends, and tells how it went. Copies go with the first mail that is accepted; `goesOn` is asked before
// each. Answers what is left to be sent; a mail that may have arrived is left only when it was the one
// that was entered.
NotSent sendAndTell(const core::MailProfile& profile, const platform::Mail& mail,
                    EmailOption option, const std::function<bool()>& goesOn);

}  // namespace printing
