#include "core/client/follow_profile.h"

#include "core/client/selected_client.h"
#include "tables/error.h"

namespace core {

void followProfile() {
    const SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return;
    static QString seenOf;
    static std::string seen;
    try {
        const tables::NoQuestions meanwhile;
        const tables::Record profile = profileOf(client.gcFileSelected);
        if (seenOf == client.gcFileSelected && seen == profile.bytes()) return;
        COPRO2MEM(profile);
        seenOf = client.gcFileSelected;
        seen = profile.bytes();
    } catch (const tables::TableError&) {
        // The command that needs the file says what is wrong with it.
    }
}

bool followYearEnd() {
    SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return false;
    try {
        const tables::NoQuestions meanwhile;
        const tables::Record profile = profileOf(client.gcFileSelected);
        const QDate yearEnd = profile.date(profile.layout().field("YR_END"));
        if (yearEnd == client.gdYr_End) return false;
        client.gdYr_End = yearEnd;
        for (int year = 1; year <= client.gcPYPrompt.count; ++year)
            client.gcPYPrompt[year] =
                profile.text(profile.layout().field("PY" + QByteArray::number(year) + "PROMPT"));
        return true;
    } catch (const tables::TableError&) {
        return false;  // as above
    }
}

}  // namespace core
