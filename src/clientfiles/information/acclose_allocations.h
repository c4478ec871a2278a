// The selected client's closing accounts in a window of their own, for the screens that close the year or
// report on it. They read the accounts again afterwards, and check the total themselves.
#pragma once

#include "classes/a_form.h"

namespace clientfiles {

class AllocationList;

class ACCLOSE_ALLOCATIONS : public classes::a_form {
    Q_OBJECT

   public:
    ACCLOSE_ALLOCATIONS();

   protected:
    void QueryUnload() override;

   private:
    AllocationList* list_;
};

}  // namespace clientfiles
