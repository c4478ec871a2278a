// Lists and pages signal alike that a person has gone to another row or page, and that the program has. What a
// person leads to runs in `tryTo` of the screen, which stays open when something can't be read. Where the program
// goes there itself, it gets what is thrown.
#pragma once

#include <QScopedValueRollback>

#include "classes/controls/going_back.h"

namespace classes {

class ByPerson {
   public:
    explicit ByPerson(QWidget& control) : control_(control) {}

    // Runs what a key or click does to the control.
    template <class Work>
    auto handle(Work work) {
        const QScopedValueRollback now(isNow_, true);
        return work();
    }
    bool isNow() const { return isNow_; }
    // Runs what a signal leads to. False: it failed, and the person has been told.
    bool leadsTo(const std::function<void()>& work) {
        if (!isNow_) return work(), true;
        const QScopedValueRollback byProgram(isNow_, false);
        return tryTo(control_, work);
    }

   private:
    QWidget& control_;
    bool isNow_ = false;
};

}  // namespace classes
