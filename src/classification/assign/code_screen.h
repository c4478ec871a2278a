// What the screens have in common that assign codes: the code in its box, picked from the registered ones
// or typed as a new one, and Remove beside Assign. They work on group codes unless they say otherwise.
#pragma once

#include "accounts/group_codes.h"
#include "classification/assign/assign_screen.h"
#include "lookups/lookups.h"

namespace classification {

class CodeScreen : public AssignScreen {
    Q_OBJECT

   protected:
    CodeScreen(const char* name, const QString& caption,
               const std::vector<classes::ShownRows::Column>& columns,
               const QString& markCaption = "Mark to Assign");

    QLayout* makeCodeLine(const QString& caption);
    // A button with a picture, which Tab passes over; the key presses it.
    classes::a_lookup_button* makeLookup(const char* name, Qt::Key key, std::function<void()> work);

    virtual int set() const = 0;
    virtual void lookUpCode() = 0;
    virtual bool mayAddCode() { return true; }
    virtual accounts::GroupCode typedCode() const { return {txtCode->text()}; }
    virtual void tellNothingTyped();
    void assign() override;
    virtual void remove();

    // Empty: none was picked, or there is none, which was said.
    static QString pick(const QString& caption, const tables::RowList& codes,
                        const lookups::LookupColumn& column, const QString& first = {});
    QString pickGroupCode(const QString& caption, const QString& first = {}) const;
    static const QString NoneMarkedForGroup;

    void QueryUnload() override;
    void keyPressEvent(QKeyEvent* event) override;

    accounts::GroupCodes codes;
    classes::a_textbox* const txtCode;
    classes::a_commandbutton* const cmdRemove;

   private:
    void beginCode();
    void saveCode();
    void setTyping(bool isTyping);
    bool hasMarksForGroup();

    classes::a_lookup_button* const cmdLU_G1;
    classes::a_commandbutton* const cmdNew;
};

}  // namespace classification
