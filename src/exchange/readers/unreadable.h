// Files of other programs, and why one of them cannot be read.
#pragma once

#include <QByteArray>
#include <QString>
#include <stdexcept>

#include "tables/error.h"

namespace exchange {

struct Unreadable : std::runtime_error {
    explicit Unreadable(const QString& reason, const QString& file = {})
        : std::runtime_error(reason.toStdString()), reason(reason), file(file) {}
    explicit Unreadable(const tables::TableError& error);

    const QString reason;  // a sentence or two for the person who chose the file
    const QString file;    // empty: the one that he chose
};

// All of it, whatever the letter case of its name. Throws Unreadable.
QByteArray bytesOfFile(const QString& path);

}  // namespace exchange
