// Files as tests write them, read them and put them back.
#pragma once

#include <QByteArray>
#include <QString>
#include <map>
#include <utility>

#include "tables/file.h"

void writeFile(const QString& path, const QByteArray& bytes);
QByteArray readFile(const QString& path);  // "(missing)" where there is none

// All files of a folder, hidden ones too, by their names.
using Content = std::map<QString, QByteArray>;
Content contentOf(const QString& folder);
void restore(const QString& folder, const Content& content);  // other files there go

// Nothing waits for the disk while it lives.
class Quickly {
   public:
    Quickly() : before_(std::exchange(tables::File::withoutFlush, true)) {}
    ~Quickly() { tables::File::withoutFlush = before_; }
    Quickly(const Quickly&) = delete;

   private:
    const bool before_;
};
