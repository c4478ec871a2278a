// Dates as texts, and steps from a date to another. Names of months and days are English on every
// computer, and a date in figures is month/day/year.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>
#include <optional>

namespace core {

// 5 March 2012 in format
//     1   March 5, 2012            2   Monday March 5, 2012
//     3   Mar. 5, 2012             4   03/05/2012
//     5   Monday, 3/5              6   Mon 5-Mar-2012
//     7   Mon 5-Mar-2012 02:30:15 PM
//     8   5-Mar-2012               9   03/05/2012
//     10  03/05/12
// Any other format is 1. No date gives an empty text.
QString SayDate(const QDateTime& ldDate, int lnFormat);
QString SayDate(const QDate& ldDate, int lnFormat);

// The same as format 4, but years before 1000 get leading zeros.
QString DTOSL(const QDate& ldDateMem);

// The time of day now: 14:30:15, in format 2 02:30:15 PM.
QString SayTime(int lnFormat = 1);

// A date typed in figures: "3/5/12", "03-05-2012". Years from 00 to 49 are 2000 to 2049, from 50 to
// 99 1950 to 1999. No date when it is none.
QDate typedDate(QStringView text);
// Whether it is one; says so when it isn't.
bool Valid_Date(const QString& lcDate);

// The date that lies `id_number` periods after (id_factor 'A') or before `id_date`. Periods are 'D'
// days, 'W' weeks, 'M' months and 'Y' years. A month that is too short gives its last day; with
// id_lday 'Y' the last day of a month leads to the last day of a month. `id_maxday` is the latest
// day of the month that may come out.
QDate IDD(const QDate& id_date, char id_period, char id_factor, int id_number, char id_lday = 'N',
          std::optional<int> id_maxday = {});

// From one day to another, both of them included. An empty one means from the beginning, or to the end.
struct Period {
    QDate first, last;

    bool beginsAfter(const QDate& date) const { return date < first; }
    bool endsBefore(const QDate& date) const { return last.isValid() && date > last; }
    bool holds(const QDate& date) const { return !beginsAfter(date) && !endsBefore(date); }
    QString text(int lnFormat) const;  // "01/01/2024 TO 12/31/2024"
};

bool LDOM(const QDate& last_date);  // the last day of its month

// --- No screen calls this one; it belongs to the system and stays.

int MaxDays(int cmonth, int cyear);  // days of a month

}  // namespace core
