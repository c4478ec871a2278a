// The box for a payer or payee, which offers earlier ones beside it while a person types. The arrows and a
// click take an offer; Tab and Enter leave what stands in the box, so nobody has to look. A click elsewhere
// does what it always does, and the offers go.
#pragma once

#include <QListWidget>
#include <QPointer>

#include "classes/controls/a_textbox.h"
#include "transactions/cash/payees.h"

namespace transactions {

class PayeeBox : public classes::a_textbox {
    Q_OBJECT

   public:
    explicit PayeeBox(const char* name);
    ~PayeeBox() override;

    void readPayees() { payees_.read(); }          // when an add or an edit begins
    void remember() { payees_.remember(text()); }  // when its entry has been saved

   protected:
    void keyPressEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    void offer();
    void makeList();
    void pick(int row);  // -1: what was typed
    bool isOffering() const { return lstPayees && lstPayees->isVisible(); }
    void withdraw();

    Payees payees_;
    QString typed_;
    QPointer<QListWidget> lstPayees;
};

}  // namespace transactions
