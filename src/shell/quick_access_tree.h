// What the Quick Access pane offers, row by row: the client's details, the favourite reports and the
// recent clients of the settings. The table QATREE in the system folder is a copy of these rows.
#pragma once

#include <QString>
#include <functional>
#include <vector>

namespace shell {

struct TreeRow {
    static inline const QString NoParent = "0_", RecentClients = "5_";  // keys

    QString KEY, PARENT, TEXT;
    QString LAUNCH = {};  // "DO APP_MENU WITH " and a code; groups have none
    bool EXPANDED = true;
};

// Each parent before its children. Recent clients are named as gnQAName says, and shortened until
// their text `fits`.
using Fits = std::function<bool(const QString& text)>;
std::vector<TreeRow> treeRows(const Fits& fits);

QString new_key(const QString& lcOldKey);  // after "7_" comes "8_"

// Recent clients whose company the configuration does not know get it from their profile, where that
// can be read, and the selected client always.
void completeRecentClients();

// Writes the table, unless it has these rows already or cannot be had: with a system folder for all
// users, somebody else may have it open.
void load_tree_dbf(const std::vector<TreeRow>& rows);

}  // namespace shell
