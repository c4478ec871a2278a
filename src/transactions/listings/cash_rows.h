// The receipts or disbursements of one journal, or of all of that kind, as their listings need them: what
// there is to choose from, and the rows. Each row is a distribution line with its entry; the bank's line
// has none.
#pragma once

#include <QMap>
#include <QStringList>
#include <functional>
#include <optional>

#include "core/dates.h"
#include "core/ledger/entry.h"
#include "lookups/account_range.h"
#include "tables/row_list.h"

namespace transactions {

class CashRows {
   public:
    CashRows(const QString& stem, core::EntryKind kind, const QString& JCODE);

    bool isAllJournals = false;
    QString journalText() const;  // of the one journal: "02 - CASH RECEIPTS ( Cash A/C# 1001 )"

    struct Choices {
        QStringList references, payees;  // each once, ascending
        QDate first, last;  // with all journals: of all cash entries, whatever their kind
    };
    Choices choices() const;

    struct Criteria {
        core::Period dates;
        QString firstReference, lastReference;
        std::optional<QString> PAYEE = {};  // none: all
    };
    enum class Sort { Reference = 1, Date = 2 };
    tables::RowList listing(const Criteria& criteria, Sort sort) const;
    tables::RowList byAccountAndPayee(const lookups::AccountRange& accounts,
                                      const std::optional<QString>& PAYEE) const;

   private:
    struct Journal {
        QString DESC, ACNO;
    };
    using Entries = std::vector<const core::Entry*>;
    bool isListed(const QString& JCODE) const;
    Entries listed(const std::vector<core::Entry>& all, const std::optional<QString>& PAYEE) const;
    tables::RowList rowsOf(const Entries& entries) const;

    const QString stem_;
    const core::EntryKind kind_;
    const QString JCODE_;
    QMap<QString, Journal> journals_;  // of that kind, by their codes
};

}  // namespace transactions
