// Memory files (.MEM, also .BA .VTB .AJE .LST .DAT): a saved set of named, typed values. Often only
// the file's presence counts; its content is valid all the same, because older releases read it.
//
// Variables one after the other, then 0x1A. Each: name (11), type (1), 4 bytes 0, size (2), 7 bytes
// 0, kind (1), 6 bytes 0; a small type letter: length and text of the long name; then the value.
#pragma once

#include <QByteArray>
#include <QString>
#include <map>
#include <optional>

#include "tables/value.h"

namespace tables {

class MemoryFile {
   public:
    // A missing file throws NotFound; a damaged one gives the variables before the damage.
    static MemoryFile read(const QString& path);
    // Whole or not at all.
    void write(const QString& path) const;

    // By name, whatever the letter case; `fallback` when it is missing or of another type.
    QString text(QByteArrayView name, const QString& fallback = {}) const;
    double number(QByteArrayView name, double fallback = 0) const;
    bool flag(QByteArrayView name, bool fallback = false) const;
    QDate date(QByteArrayView name) const;
    QDateTime time(QByteArrayView name) const;
    const Value* find(QByteArrayView name) const;

    void set(const QByteArray& name, const Value& value);  // names up to 128 characters

   private:
    struct Variable {
        Value value;
        bool cutName = false;  // older files keep ten characters of a name
    };
    std::map<QByteArray, Variable> variables_;
};

}  // namespace tables
