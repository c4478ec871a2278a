// Memory files (.MEM, also .BA .VTB .AJE .LST .DAT): a saved set of named, typed values. Often only
// the file's presence counts; its content is valid all the same, because older releases read it.
//
// Variables one after the other, then 0x1A. Each: name (11), type (1), 4 bytes 0, size (2), 7 bytes
// 0, kind (1), 6 bytes 0; a small type letter: length (2) and text of the long name; then the value.
// Older files add 0x80 to the type letter and keep ten characters of a name.
#pragma once

#include <QByteArray>
#include <QString>
#include <vector>

#include "tables/value.h"

namespace tables {

class MemoryFile {
   public:
    // A missing file throws NotFound; a damaged one gives the variables before the damage.
    static MemoryFile read(const QString& path);
    static MemoryFile parse(QByteArrayView bytes);
    // Whole or not at all. Texts that the file cannot hold (characters outside code page 1252, more
    // than 65,533 bytes) throw DoesNotFit.
    void write(const QString& path) const;

    // By name, whatever the letter case; `fallback` when it is missing or of another type.
    QString text(QByteArrayView name, const QString& fallback = {}) const;
    double number(QByteArrayView name, double fallback = 0) const;
    Money money(QByteArrayView name) const;  // a number as an amount, to the cent
    bool flag(QByteArrayView name, bool fallback = false) const;
    QDate date(QByteArrayView name) const;
    QDateTime time(QByteArrayView name) const;
    const Value* find(QByteArrayView name) const;

    // In the order in which they are set. Names: letters, digits and underscores, up to 128.
    template <class T>
    void set(QByteArrayView name, const T& value) {
        put(name, valueOf(value));
    }

   private:
    void put(QByteArrayView name, const Value& value);

    struct Variable {
        QByteArray name;
        Value value;
        bool older = false;
    };
    std::vector<Variable> variables_;
};

}  // namespace tables
