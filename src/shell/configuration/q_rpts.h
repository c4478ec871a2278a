// The favourite reports, which the Quick Access pane offers: chosen from the Reports menu and put in order,
// in the pending configuration.
#pragma once

#include "classes/a_form.h"
#include "core/configuration/pending_configuration.h"
#include "core/configuration/settings.h"

class QTreeWidgetItem;

namespace shell {

class Q_RPTS : public classes::a_form {
    Q_OBJECT

   public:
    explicit Q_RPTS(core::PendingConfiguration& pending);

   private:
    using Favorite = core::Settings::FavoriteReport;
    enum class Towards { Up, Down };
    enum class By { One, All };

    QLayout* listButtons();
    void add(const QTreeWidgetItem& report);
    void move(Towards direction, By steps);
    void remove();
    void removeAll();
    void sort();
    void keepList(int row);  // which is selected then; -1: none
    void update_cursor(int row);

    core::PendingConfiguration& pending_;
    QList<Favorite> favorites_;
    classes::a_listbox* const lstQ_Rpts;
};

}  // namespace shell
