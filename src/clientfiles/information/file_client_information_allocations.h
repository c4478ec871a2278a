// One closing account and its percentage, to be added or changed. It stays open until that is written.
#pragma once

#include "classes/entry_dialog.h"
#include "clientfiles/information/allocations.h"

namespace clientfiles {

class FILE_CLIENT_INFORMATION_ALLOCATIONS : public classes::EntryDialog {
    Q_OBJECT

   public:
    // Without an account it begins with the lookup. Save calls `write`, which may throw TableError.
    using Write = std::function<void(const Allocation&)>;
    FILE_CLIENT_INFORMATION_ALLOCATIONS(const tables::Table& COA, const Allocation& allocation,
                                        Write write);

    bool llSave = false;

   protected:
    void shown() override;

   private:
    void lookUp();
    void save();

    const tables::Table accounts_;
    const Write write_;
    const QString before_;
    classes::a_textbox *const txtACNO, *const txtACNA;
    classes::a_lookup_button* const cmdLookup;
    classes::a_numberbox* const txtPct;
};

}  // namespace clientfiles
