#include "shell/configuration/recent_clients.h"

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/settings.h"
#include "core/stored_paths.h"

namespace shell {

using namespace classes;
using core::asking;
using core::Icon;

namespace {
constexpr int RecentSlots = decltype(core::Settings::gcLastFile)::count;
}

// Wherever he stands: settings may have been loaded since he was selected, or his file renamed.
bool RECENT_CLIENTS::Client::isSelected() const {
    return core::selectedClient().glFileSelected && stem == core::selectedClient().gcFileSelected;
}

RECENT_CLIENTS::RECENT_CLIENTS(core::PendingConfiguration& pending)
    : a_form("RECENT_CLIENTS", "Recent Clients"),
      pending_(pending),
      lstRClients(new a_listbox("lstRClients")) {
    lstRClients->setMinimumWidth(fontMetrics().averageCharWidth() * 75);
    lstRClients->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    lstRClients->setTextElideMode(Qt::ElideMiddle);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(lstRClients);
    lines->addLayout(
        new Buttons({withTip("Delete the selected item from the list",
                             makeButton("cmdRemove", "&Remove", [this] { remove(); })),
                     withTip("Delete all of the items from the list",
                             makeButton("cmdRemoveAll", "Remove &All", [this] { removeAll(); })),
                     makeButton("cmdQuit", "&Quit", [this] { release(); })}));

    for (int slot = 1; slot <= RecentSlots; ++slot) {
        const QByteArray n = QByteArray::number(slot);
        const QString stem = core::stemOfRecent(core::pathFromStored(pending.text("LASTFILE" + n)));
        if (!stem.isEmpty()) clients_.append({stem, pending.text("LASTCOMP" + n)});
    }
    update_listbox();
    if (!clients_.isEmpty()) return;
    asking().tell("CLIENT LIST EMPTY", "The recent clients list is empty so it cannot be edited.",
                  Icon::Stop);
    release();
}

void RECENT_CLIENTS::update_listbox() {
    QStringList stems;
    for (const Client& client : clients_)
        stems += client.stem;
    lstRClients->setTexts(stems);
    lstRClients->setCurrentRow(0);
}

// All slots: with some of them from a list that another user has stored meanwhile, a client could be there
// twice.
void RECENT_CLIENTS::keepList() {
    for (int slot = 1; slot <= RecentSlots; ++slot) {
        const QByteArray n = QByteArray::number(slot);
        const Client client = clients_.value(slot - 1);
        pending_.set("LASTFILE" + n, QString::number(slot) + ". " + core::storedPath(client.stem));
        pending_.set("LASTCOMP" + n, client.company);
    }
    update_listbox();
}

void RECENT_CLIENTS::remove() {
    const int row = lstRClients->currentRow();
    if (row < 0)
        return asking().tell("NO CLIENT SELECTED",
                             "No client is selected.  Select an item to be deleted.", Icon::Stop);
    if (clients_[row].isSelected())
        return asking().tell(
            "CLIENT CANNOT BE REMOVED",
            "The client that you currently have open cannot be removed from the list.", Icon::Stop);
    if (!asking().agree("CONFIRM REMOVE CLIENT",
                        "Are you sure you want to remove the selected client from the list?"))
        return;
    clients_.removeAt(row);
    keepList();
    if (clients_.isEmpty()) closeEmptied();
}

void RECENT_CLIENTS::removeAll() {
    if (!asking().agree("CONFIRM REMOVE ALL",
                        "Are you sure you want to remove all of the clients from the list?"))
        return;
    clients_.removeIf([](const Client& client) { return !client.isSelected(); });
    keepList();
    closeEmptied();
}

void RECENT_CLIENTS::closeEmptied() {
    asking().tell(
        "ALL CLIENTS REMOVED",
        clients_.isEmpty()
            ? "All clients have been removed from the list. Click OK to return to the "
              "configuration screen."
            : "All clients have been removed from the list except for the client you "
              "currently have open. The open client cannot be removed from the list. Click "
              "OK to return to the configuration screen.",
        Icon::None);
    release();
}

}  // namespace shell
