// Takes clients off the list of those that were selected last, in the pending configuration. The one who is
// selected stays.
#pragma once

#include "classes/a_form.h"
#include "core/configuration/pending_configuration.h"

namespace shell {

class RECENT_CLIENTS : public classes::a_form {
    Q_OBJECT

   public:
    explicit RECENT_CLIENTS(core::PendingConfiguration& pending);

   private:
    struct Client {
        QString stem, company;
        bool isSelected() const;
    };
    void remove();
    void removeAll();
    void keepList();
    void update_listbox();
    void closeEmptied();

    core::PendingConfiguration& pending_;
    QList<Client> clients_;
    classes::a_listbox* const lstRClients;
};

}  // namespace shell
