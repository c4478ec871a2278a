// What the screens have in common that classify many accounts at once: the grid in which they are marked,
// its buttons, and the steps of Assign and Remove. A screen adds what fills the grid and what is assigned.
#pragma once

#include <QBoxLayout>

#include "classes/a_form.h"
#include "classification/assign/mark_grid.h"
#include "core/asking.h"

namespace classification {

class AssignScreen : public classes::a_form {
    Q_OBJECT

   protected:
    // The columns stand between the account's name and its mark.
    AssignScreen(const char* name, const QString& caption,
                 const std::vector<classes::ShownRows::Column>& columns,
                 const QString& markCaption = "Mark to Assign");

    struct Parts {
        QLayout* above;  // the grid
        QString explanation =
            "Accounts in the grid that are MARKED, will be assigned the Group Code you select "
            "below.";
        QString rangeNote =
            "NOTE - To select a range of accounts, click checkbox for the first account in the "
            "range, then press SHIFT-CLICK on the checkbox for the last account.";
        QLayout* choice;  // of what is assigned; Assign follows it
        QWidget* cmdRemove = nullptr;
    };
    void place(const Parts& parts);
    static const QString RangeByClicks;  // the other note

    void refill(const QByteArray& codeField, const tables::Filter& only = {});
    virtual void assign() = 0;

    // False: nothing is marked, which was said with one of these.
    bool hasMarks(const core::Message& ifEmpty, const QString& ifUnmarked);
    static core::Message noAccountsTo(const QString& what = "assign your group code");
    // What the marked accounts get.
    struct Assigned {
        const char* column;  // that shows it
        QByteArray field;
        QString value;
    };
    // Shows it for the accounts that `write` has changed. False: another user has changed some since they were listed;
    // that is shown now, and the person has been told.
    using Write = std::function<std::vector<bool>(const std::vector<accounts::ListedAccount>&)>;
    bool apply(const Assigned& assigned, const Write& write);
    void clearIfWanted();  // after Assign

    void shown() override { grdAccounts->setFocus(); }

    const QString stem;
    const tables::Table COA;
    MarkedAccounts listed;
    MarkGrid* const grdAccounts;
    classes::a_commandbutton* const cmdAssign;

   private:
    void markAll(bool isMarked);
    QStringList renewMarked(const Assigned& assigned);

    classes::a_checkbox* const chkClearGrid;
};

}  // namespace classification
