// Account numbers as they stand in entries, journals and closing accounts, and how they change there.
//
// Entries of closed years keep the numbers that held then.
#pragma once

#include <QStringList>
#include <initializer_list>
#include <vector>

#include "core/client/client_tables.h"
#include "core/mask.h"
#include "tables/order.h"
#include "tables/unit.h"

namespace core {

// The records of `table` whose ACNO means this account of the chart. Quick enough to go through a year's
// lines.
tables::Filter namesAccount(const tables::Table& accounts, const QString& ACNO,
                            const tables::Table& table);

// Does a cash transaction or a journal entry name this account?
bool isNamedInLines(const QString& stem, const QString& ACNO,
                    std::initializer_list<Member> lines = {Member::CTD, Member::JTD});

// Or a journal, as its bank account, or one of the closing accounts?
bool isNamedAnywhere(const QString& stem, const QString& ACNO);

// Gives to all that names an account its number as the chart has it. Whoever writes another mask does this
// in the same unit: under that the two may no longer mean one account.
void nameAsInChart(tables::Unit& unit, const QString& stem);

// Typing this number would stop at a character for which the mask has no place. An import tells otherwise
// about those that are only too long.
enum class TooLong { IsMisfit, IsNone };
bool isMisfit(const QString& ACNO, const Mask& mask, TooLong tooLong);

// Tells which accounts of this client can not be typed, if there are any.
void tellMisfits(const QString& stem, TooLong tooLong = TooLong::IsMisfit);
// Before his account numbers get this mask. False: they keep theirs, since some could not be typed.
bool agreeToMisfits(const QString& stem, const Mask& mask);

// Everything in which accounts are named by their numbers. While one lives, nobody else can work with
// these tables, and enter something under a number that is about to change.
class AccountNumbers {
   public:
    explicit AccountNumbers(const QString& stem);

    const tables::Table& accounts() const { return tables_.front(); }

    // The account gets another number, and with it all that names it. False: there is an account with
    // that number, and nothing was changed.
    bool change(tables::RecordNumber account, const QString& newACNO);
    int length() const;  // as the profile has it now
    // Account numbers get another length and mask; when it is shorter, longer ones are cut. Answers the
    // numbers that would then be the same, or of which nothing would be left; nothing was changed.
    QStringList changeLength(int ACLEN, const QString& ACPIC);

   private:
    QStringList clashingAt(int ACLEN) const;

    std::vector<tables::Table> tables_;  // the chart of accounts comes first
    tables::Table profile_;
};

}  // namespace core
