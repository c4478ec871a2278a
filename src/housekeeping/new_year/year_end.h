// The end of a client's year: his file goes into an un-reset archive, and another one, which begins the
// next year, takes its place at once. Nobody else gets to the client file while this lives, so that the
// archive holds exactly what is closed. Nothing is asked; whatever refuses is thrown as TableError.
#pragma once

#include <QDate>
#include <optional>

#include "core/client/client_files.h"
#include "core/ledger/balances.h"
#include "platform/transfer/zip.h"

namespace housekeeping {

struct ResetOptions {
    bool carriesForward = false;  // the balance sheet, and the profit into the closing accounts
    bool removesReferences = false;
};

class YearEnd {
   public:
    // Also throws when balances are to be carried forward and the closing accounts will not do.
    YearEnd(const QString& stem, const ResetOptions& options);

    QDate date() const;  // as the profile has it
    // In the place of an older one of this date, once it is whole. False: stopped.
    bool writeArchive(const platform::Progress& progress = {}) const;
    // Once. `atStep` hears of the steps 2 to 7 as the person knows them.
    void beginNextYear(const std::function<void(int step)>& atStep = [](int) {});

   private:
    const tables::Table& table(core::Member member) const;
    std::vector<core::ClosingAccount> closingAccounts() const;
    void writeChart() const;
    void writeProfile() const;

    const QString stem_;
    const ResetOptions options_;
    std::vector<tables::Table> tables_;  // those that are read; the archived entries last
    tables::Table JTA;                   // none before the first reset
    QStringList files_;                  // for the archive
    std::optional<core::NewClientFile> next_;
    std::optional<core::Balances> balances_;
    core::Balances::Change nextBalances_;
};

}  // namespace housekeeping
