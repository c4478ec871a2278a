// Entries that a client's year no longer holds once its end is moved by hand.
#pragma once

#include <QDate>
#include <QString>

namespace core {

// Before the client's year gets this end. False: it keeps the one that it has, since cash transactions or journal
// entries would lie outside.
bool agreeToYearEnd(const QString& stem, const QDate& YR_END);

}  // namespace core
