// What a client file remembers of its consolidation: the files that are added to it (CONSOLFILES, its
// .B9), and name and folder of the result in its profile. Every change is written at once, and no table
// stays open. All of this throws TableError.
#pragma once

#include <QDate>
#include <vector>

#include "tables/record.h"

namespace exchange {

class ConsolidationList {
   public:
    static constexpr int PathWidth = 120, TargetWidth = 100;  // as stored

    explicit ConsolidationList(const QString& stem);  // makes the table when there is none

    struct File {
        tables::RecordNumber number;
        QString stem;
        QString COMPANY;  // when it was added to the list
        bool INCLUDE;
    };
    std::vector<File> files() const;      // in the order in which they were added
    bool has(const QString& stem) const;  // however it is written

    void add(const QString& stem);
    void remove(tables::RecordNumber number);
    void include(tables::RecordNumber number, bool INCLUDE);

    struct Target {
        QString CONSOLNAME, CONSOLLOC;
        QString stem() const;
        friend bool operator==(const Target&, const Target&) = default;
    };
    Target target() const;
    void setTarget(const Target& target);

    QDate CONSOLLAST() const;
    void noteConsolidated();  // today

   private:
    const QString stem_;
};

void makeEmptyList(const QString& stem);  // which has none

}  // namespace exchange
