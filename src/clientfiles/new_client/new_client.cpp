#include "clientfiles/new_client/new_client.h"

#include <algorithm>

#include "core/client/client_files.h"
#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "tables/unit.h"

namespace clientfiles {

using tables::Record;
using tables::Table;

namespace {

void writeProfile(const Table& COPRO, const NewClient& client, const Record& configuration) {
    Record profile = COPRO.newRecord();
    const auto set = [&](const QByteArray& field, const auto& value) {
        profile.set(COPRO.field(field), value);
    };
    set("SETUP", client.ldSetup);
    set("COMPANY", client.lcCompany);
    set("YR_END", client.ldYr_End);
    set("FID", client.lcFID);
    set("ENTITY", client.lcEntity);
    set("ACLEN", client.lnACLen);
    set("ACPIC", client.lcACPic);
    set("NO_BOOKS", client.lnNO_BOOKS);
    for (int book = 1; book <= client.lcBT.count; ++book) {
        const QByteArray BT = "BT" + QByteArray::number(book);
        const bool isKept = book <= client.lnNO_BOOKS;
        set(BT, client.lcBT[book]);
        set(BT + "D", isKept ? client.lcBTD[book] : QString());
        set(BT + "R", !isKept || client.llBTR[book]);
    }
    for (const char* captions : {"G", "PY"})
        for (int n = 1; n <= 10; ++n) {
            const QByteArray field = captions + QByteArray::number(n) + "PROMPT";
            const QString caption = configuration.text(configuration.layout().field(field));
            set(field, caption.left(COPRO.field(field).width));
        }
    tables::append(COPRO, profile);
}

}  // namespace

bool NewClient::wouldOverwriteUnasked() const {
    const bool isThere = core::exists(memberPath(stem(), core::Member::COPRO)) ||
                         core::exists(memberPath(stem(), core::Member::COA));
    return isThere && !(agreedToLose && agreedToLose->isUnchanged());
}

NewClient::NewClient()
    : lcDataDir(core::settings().gcDataDir),
      ldSetup(core::today()),
      ldYr_End(ldSetup.year(), 12, 31) {
    const Record configuration = core::configurationIn(core::openConfiguration());
    const tables::Layout& fields = configuration.layout();
    lnNO_BOOKS = std::clamp(int(configuration.integer(fields.field("NO_BOOKS"))), 1, lcBT.count);
    for (int book = 1; book <= lcBT.count; ++book) {
        const QByteArray BT = "BT" + QByteArray::number(book);
        lcBT[book] = configuration.text(fields.field(BT));
        lcBTD[book] = configuration.text(fields.field(QByteArray(BT + "D")));
    }
}

void makeClientFile(const NewClient& client) {
    const Record configuration = core::configurationIn(core::openConfiguration());
    core::Make_ZRV_Files(client.stem(), [&](const QString& aside) {
        // From here on nobody else can make one.
        if (client.wouldOverwriteUnasked())
            throw tables::TableError(
                tables::Trouble::Failed, memberPath(client.stem(), core::Member::COPRO),
                "Someone else has just created or changed a file of this name:");
        writeProfile(core::openMember(aside, core::Member::COPRO), client, configuration);
    });
}

}  // namespace clientfiles
