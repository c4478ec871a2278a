// The head of a mail. Whatever a person has typed stays within its field: line breaks never get in.
#pragma once

#include <QByteArrayList>

#include "platform/mail/mail.h"

namespace platform {

// Date, From, To, Cc, Subject and Message-ID, in ASCII and folded where long. Blind copies are no part
// of it.
QByteArrayList headOf(const Mail& mail);

// Of "Ann <ann@firm.example>" the part that the server is told.
QString bareAddress(const QString& address);

}  // namespace platform
