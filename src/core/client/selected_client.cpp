#include "core/client/selected_client.h"

#include <algorithm>

#include "core/client/client_tables.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/cursor.h"

namespace core {

QString SelectedClient::priorYear(int year) const {
    const QString& caption = gcPYPrompt[year];
    return caption.trimmed().isEmpty() ? QString("Prior Year #%1").arg(year) : caption;
}

SelectedClient& selectedClient() {
    static SelectedClient selected;
    return selected;
}

tables::Record profileOf(const QString& stem) {
    return profileOf(openMember(stem, Member::COPRO, {.readOnly = true}));
}

tables::Record profileOf(const tables::Table& COPRO) {
    tables::Cursor profile(COPRO);
    if (profile.first()) return profile.record();
    throw tables::TableError(tables::Trouble::Damaged, COPRO.path(), "it has no record");
}

Basis basisOf(const tables::Record& profile) {
    const auto field = [&](const QByteArray& name) -> const tables::Field& {
        return profile.layout().field(name);
    };
    Numbered<QString, 3> books;
    for (int book = 1; book <= books.count; ++book) {
        const QByteArray BT = "BT" + QByteArray::number(book);
        books[book] =
            profile.text(field(BT)).trimmed() + " - " + profile.text(field(BT + "D")).trimmed();
    }
    return {.YR_END = profile.date(field("YR_END")),
            .NO_BOOKS = std::clamp(int(profile.integer(field("NO_BOOKS"))), 1, 3),
            .books = books,
            .ACLEN = int(profile.integer(field("ACLEN"))),
            .ACPIC = profile.text(field("ACPIC"))};
}

void COPRO2MEM(const tables::Record& profile) {
    SelectedClient client = selectedClient();
    const auto field = [&](const QByteArray& name) -> const tables::Field& {
        return profile.layout().field(name);
    };
    const auto text = [&](const QByteArray& name) { return profile.text(field(name)); };
    const auto number = [&](const QByteArray& name) { return int(profile.integer(field(name))); };
    const auto captions = [&](auto& list, const QByteArray& before, const QByteArray& after) {
        for (int n = 1; n <= list.count; ++n)
            list[n] = text(before + QByteArray::number(n) + after);
    };

    client.gcCompany = text("COMPANY").trimmed();
    client.gcEntity = text("ENTITY");
    const Basis basis = basisOf(profile);
    client.profile = profile;
    client.gdYr_End = basis.YR_END;
    client.gdLast_BU = profile.date(field("LAST_BU"));
    client.gnACLEN = basis.ACLEN;
    client.gcACPIC = basis.ACPIC;
    client.gnDeptStart = number("DEPTSTART");
    client.gnDeptLen = number("DEPTLEN");
    client.gnNO_BOOKS = basis.NO_BOOKS;
    captions(client.gcBT, "BT", "");
    captions(client.gcBTD, "BT", "D");
    captions(client.gcGPrompt, "G", "PROMPT");
    captions(client.gcPYPrompt, "PY", "PROMPT");
    client.gcDefaultBook = 1;
    client.glOmitZeroBalAccts = profile.flag(field("ZEROBAL"));
    client.glRpt2Disk = profile.flag(field("RPT2DISK"));
    client.gcR2D_Folder = platform::withSeparator(pathFromStored(text("R2D_FOLDER").trimmed()));
    client.gnDefSort = std::max(number("DEFSORT"), 1);
    client.gnDefBook = std::clamp(number("DEFBOOK"), 1, client.gnNO_BOOKS);
    selectedClient() = client;
}

}  // namespace core
