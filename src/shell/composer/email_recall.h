// The archive of the composer, by recipients: a message is found, read, deleted, or taken to be sent again.
#pragma once

#include <optional>

#include "classes/a_form.h"
#include "classes/controls/a_searchbox.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/record_list.h"
#include "shell/composer/sent_mail.h"

namespace shell {

class EMAIL_RECALL : public classes::a_form {
    Q_OBJECT

   public:
    // Opens on the first message whose recipient begins with `lcDefault`.
    explicit EMAIL_RECALL(const tables::Table& EMAILS_SENT, const QString& lcDefault = {});

    std::optional<ComposedMail> selected;

   private:
    std::optional<ComposedMail> current() const;
    void showCurrent();
    void take();
    void remove();
    void view();

    const tables::Table EMAILS_SENT;
    classes::RecordList rows_;
    classes::a_searchbox* const txtSearch;
    classes::a_grid* const grdEmails;
    classes::a_textbox *txtE_Subj, *txtE_ATTACH;
};

class EMAIL_RECALL_VIEW_MSG : public classes::a_form {
    Q_OBJECT

   public:
    explicit EMAIL_RECALL_VIEW_MSG(const ComposedMail& mail);
};

}  // namespace shell
