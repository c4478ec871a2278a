// The model of a start for a new application. It takes the steps of this program's own (shell/program.h), but
// has no folder for all users, no toolbar, panel or pane, and selects no client.
#pragma once

#include <QString>

namespace shell {

struct NewApplication {
    QString name = "New Application", version = "1.0";
    QString gcVerPrefix = "app";  // names its system folder, and has to be changed before it starts
};

// Comes back when the menu works. False: it has not started, because the prefix is still the model's or
// another copy runs.
bool startup(const NewApplication& application = {});

}  // namespace shell
