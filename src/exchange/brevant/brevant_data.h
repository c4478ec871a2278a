// Brevant's clients and their figures, in its own data folder. Brevant may have its tables open meanwhile:
// they are shared, and nothing is ever written but the figures of one row that is there. All of this
// throws TableError.
#pragma once

#include <optional>

#include "exchange/brevant/brevant_figures.h"
#include "tables/unit.h"

namespace exchange {

class BrevantData {
   public:
    static bool isDataFolder(const QString& folder);
    explicit BrevantData(const QString& folder);

    struct Client {
        tables::Value PK_CLIENT;  // a text or a number
        QString CLIENT;           // the company, or else the contact, in capitals
    };
    const std::vector<Client>& clients() const { return clients_; }  // by their names

    // The place of the one with this key; without a key, of the one whose name is most like the company's.
    int placeOf(const std::optional<tables::Value>& key, const QString& company) const;

    QStringList years(const Client& client) const;  // the newest first
    std::optional<tables::Record> yearlyRow(const Client& client, const QString& year) const;

    // A figure that has no room in its field, or no field, throws DoesNotFit and names it. Anything but
    // Done: the row's figures are no longer those of `seen`. Nothing is written in either case.
    tables::Written write(const tables::Record& seen, const BrevantAmounts& amounts);

   private:
    std::vector<Client> clients_;
    tables::Table BVRDATA;
};

tables::Money storedFigure(const tables::Record& row, QByteArrayView field);  // 0 where it has none
bool holdsData(const tables::Record& row);

}  // namespace exchange
