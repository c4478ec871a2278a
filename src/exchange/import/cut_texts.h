// Accounts of an import file are known by their numbers, or by their names. What is too long for the
// client's accounts is cut. Where two become one, a balance would be lost without a word.
#pragma once

#include <QHash>
#include <QSet>
#include <QStringList>
#include <optional>

namespace exchange {

class CutTexts {
   public:
    explicit CutTexts(const QString& what = "number") : what_(what) {}
    void add(const QString& whole, const QString& cut);
    // This one is told even when it falls on no other of the file. It may still fall on the account of
    // the client that has this name.
    void addTooLong(const QString& whole, const QString& cut, const std::optional<QString>& ACNA);

    // Names them and those that fall together, if any, and asks whether to go on. Throws ImportStopped.
    void ask(int length) const;

   private:
    const QString what_;
    QHash<QString, QString> firstOf_;
    QStringList named_;
    QSet<QString> tooLong_;
    QStringList existing_, new_;  // what becomes of these
};

}  // namespace exchange
