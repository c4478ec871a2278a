#include "statements/headings.h"

#include "core/client/selected_client.h"
#include "core/dates.h"

namespace statements {

QString companyInCapitals() { return core::selectedClient().gcCompany.trimmed().toUpper(); }

QString yearEndText(int year) {
    const core::SelectedClient& client = core::selectedClient();
    return year == 0 ? core::SayDate(client.gdYr_End, 1) : client.priorYear(year);
}

QString yearEndInCapitals(int year) {
    return year == 0 ? yearEndText(year).toUpper() : yearEndText(year);
}

}  // namespace statements
