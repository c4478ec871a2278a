#include "shell/follow_client.h"

#include "core/asking.h"
#include "core/client/follow_profile.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "shell/command.h"

namespace shell {

using core::asking;

void showClient() {
    runCommand([] { asking().updateStatusPanel(); });
}

void followClient() {
    const QString companyBefore = core::selectedClient().gcCompany;
    const QDate yearBefore = core::selectedClient().gdYr_End;
    if (!core::followProfile()) return;
    showClient();
    const QString company = core::selectedClient().gcCompany;
    const QDate year = core::selectedClient().gdYr_End;
    if (company != companyBefore)
        asking().tell("THE COMPANY HAS CHANGED!",
                      "Another user has changed the selected file.  It belongs to " +
                          company.trimmed() + " now, and no longer to " + companyBefore.trimmed() +
                          ".");
    else if (year != yearBefore)
        asking().tell("THE YEAR-END HAS CHANGED!",
                      "Another user has changed the year-end of this file from " +
                          core::SayDate(yearBefore, 9) + " to " + core::SayDate(year, 9) +
                          ".  What you enter from now on belongs to that year.");
}

}  // namespace shell
