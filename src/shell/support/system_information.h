// Facts about the computer and the program's folders, for a call to support; and the keys that support tells
// the caller about, which F3 lists.
#pragma once

#include "classes/a_form.h"
#include "tables/row_list.h"

namespace shell {

class SYSTEM_INFO : public classes::a_form {
    Q_OBJECT

   public:
    SYSTEM_INFO();

   protected:
    void shown() override;
    void QueryUnload() override;
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

   private:
    void print();
    void runConsole();
    void switchStatusBar();
    void showSplash();

    const tables::RowList facts_;  // CAPTION and VALUE
};

}  // namespace shell
