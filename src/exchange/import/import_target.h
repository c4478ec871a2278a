// The selected client while something is imported into him. From the first question about his data to the
// end nobody else gets to his accounts and entries, so what was asked still holds when it is written.
// Everything is changed in memory; write() alone touches the files, and changes all of them or none.
#pragma once

#include <set>

#include "core/numbered.h"
#include "exchange/chart/working_chart.h"
#include "exchange/import/import_choices.h"

namespace exchange {

class ImportTarget {
   public:
    explicit ImportTarget(const QString& stem);

    // Asks what the import may delete and overwrite, and clears that. Throws ImportStopped.
    void prepare(const ImportChoices& choices);

    void removeAccountsAndEntries();
    // Its group codes, as they are in the end, where the client's list lacks them.
    void registerCodes(tables::Record& account) { withNewCodes_.push_back(&account); }

    void write();  // once

    // Those whose balances include what entries have posted. Once the entries are gone, the next re-post
    // changes them.
    QStringList booksWithPostings() const;
    // Accounts whose beginning balance was overwritten by none: the file may lack them.
    QStringList withoutBalance() const;
    // "In book 1 ...", where the accounts of the year do not add up to zero.
    QStringList differencesIn(const core::Numbered<bool, 3>& books, int lnYear) const;

    core::Numbered<bool, 3> llOverWriteBB = {};
    WorkingChart& chart() { return chart_; }

   private:
    const tables::Table& held(core::Member member) const;
    void askAboutEntries();
    void askAboutBeginningBalances(int book);
    void clearBook(int book);

    const QString stem_;
    std::vector<tables::Table> held_;
    WorkingChart chart_;
    std::set<core::Member> emptied_;
    core::Numbered<std::vector<const tables::Record*>, 3> overwritten_;
    std::vector<tables::Record*> withNewCodes_;
};

// Throws ImportStopped when the person does not agree.
void confirmDeleteAll();

}  // namespace exchange
