// The default chart of accounts: of the sample chart that ships with the program those accounts that suit
// a client, numbered in groups from the numbers that he wants.
#pragma once

#include <QString>
#include <array>
#include <optional>
#include <vector>

#include "tables/record.h"

namespace clientfiles {

struct ChartGroup {
    const char* name;  // of its box
    const char* label;
    const char* type;  // its accounts' types begin so...
    bool anywhere;     // ...or contain it
    bool isOfInventory;
    char firstDigit;  // of the number that is proposed
    const char* ending;
};
constexpr std::size_t ChartGroupCount = 11;
extern const std::array<ChartGroup, ChartGroupCount> ChartGroups;

struct ChartChoices {
    static constexpr int MostDigits = 15;
    ChartChoices(const QString& lcEntity, int lnACLen);  // with the numbers that are proposed

    QString lcEntity;
    int digits;
    bool withInventory = true;
    qint64 partners = 2;
    std::array<QString, ChartGroupCount> starts;
    bool has(const ChartGroup& group) const { return withInventory || !group.isOfInventory; }
};

class DefaultChart {
   public:
    DefaultChart();  // reads the sample chart; throws TableError

    qint64 mostPartners() const;  // for whose accounts a chart has keys

    // A number that two accounts would get, and their groups.
    struct Double {
        QString ACNO;
        QString first, second;
        std::size_t group;  // that of the second; ChartGroupCount: it has none
    };
    std::optional<Double> findDouble(const ChartChoices& choices) const;

    // Into the empty chart of a new client file, all of it or nothing. Throws TableError.
    void write(const QString& stem, const ChartChoices& choices) const;

   private:
    struct Account {
        const tables::Record* sample;  // null: that of a further partner
        qint64 PK;
        QString ACNO, ACNA, ACTYPE;
        std::size_t group;
    };
    std::vector<Account> accounts(const ChartChoices& choices) const;

    std::vector<tables::Record> sample_;  // by type and number
    qint64 highestKey_ = 0;
};

}  // namespace clientfiles
