// The editor of one of the two mail profiles, with their test. It stores nothing itself: its OK and its
// close box leave what was typed in the pending configuration.
#pragma once

#include "classes/a_form.h"
#include "shell/configuration/config_controls.h"

namespace shell {

class CFG_WIZARD_SMTP : public classes::a_form {
    Q_OBJECT

   public:
    explicit CFG_WIZARD_SMTP(core::PendingConfiguration& pending, int smtp_number = 1);

   protected:
    void QueryUnload() override;

   private:
    QByteArray field(char letter) const;  // of this profile
    bool takeEntries();                   // false: one of them can't be stored, which was told
    void moreSettings();
    void test();

    const int smtp_number;
    ConfigControls controls_;
    classes::a_textbox *txtDescription, *txtPassword;
    QString shownPassword_;
};

class CFG_WIZARD_SMTP_MORE : public classes::a_form {
    Q_OBJECT

   public:
    CFG_WIZARD_SMTP_MORE(const QString& lcSMTP_DESC, const QString& lcSMTP_PORT);

    QString lcSMTP_PORT() const { return txtPort->text().remove(' '); }

   private:
    classes::a_textbox* const txtPort;
};

}  // namespace shell
