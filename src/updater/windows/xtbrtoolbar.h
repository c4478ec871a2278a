// A toolbar for a window that adds and edits records. Its buttons are found by their names; what they do
// is the window's business.
#pragma once

#include "tables/cursor.h"
#include "updater/windows/updater_base.h"

namespace updater {

class xtbrtoolbar : public xtbr {
   public:
    xtbrtoolbar();
    ~xtbrtoolbar() override { hide(); }

    // "BOF" or "EOF" from whoever has found no record before or behind the current one. The active window
    // may have the properties lAllowEdits and lAllowNew.
    void Refresh(const QString& condition = {});

    const tables::Cursor* current = nullptr;

   private:
    void add(const char* name, const QString& icon, const QString& tip);
    void enable(std::initializer_list<const char*> names, bool isEnabled);
};

}  // namespace updater
