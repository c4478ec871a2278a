#include "exchange/export/export_choices.h"

#include <QFileInfo>

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "platform/folders.h"
#include "tables/cursor.h"

namespace exchange {

namespace {
QString rangeKey(const QString& ACNO) {
    return core::accountKey(core::accountMask().bare(ACNO.trimmed()));
}
}  // namespace

QStringList exportCaptions() {
    return {"Excel spreadsheet (XLS extension)", "Comma Separated Values file (CSV extension)",
            "Fixed length ASCII text file (TXT extension)",
            "Proseries Import File - dbase format (DBF extension)",
            "Proseries Import file - ASCII format (TXT extension)"};
}

ExportChoices ExportChoices::proposed() {
    ExportChoices choices{.lcExportFolder = core::settings().gcDataDir};
    choices.lcFilename = proposedName(choices.lnExportType);
    choices.followChart();
    return choices;
}

void ExportChoices::followChart() {
    // Not by the index: there a number with a blank before it comes first, and would shut others out.
    const tables::Table COA =
        core::openMember(core::selectedClient().gcFileSelected, core::Member::COA);
    const tables::Field &ACNO = COA.field("ACNO"), &ACNA = COA.field("ACNA");
    std::optional<QString> least, most;
    Bound lowest, highest;
    for (tables::Cursor account(COA); account.next();) {
        const QString number = account.text(ACNO), key = rangeKey(number);
        if (!least || key < *least) least = key, lowest = {number, account.text(ACNA)};
        if (!most || key > *most) most = key, highest = {number, account.text(ACNA)};
    }
    if (!first.isPicked) first = lowest;
    if (!last.isPicked) last = highest;
}

QString ExportChoices::proposedName(ExportType type) {
    return QFileInfo(core::selectedClient().gcFileSelected).fileName() +
           (isForProSeries(type) ? "_PROSERIES"
                                 : "_EXPORT_COA_" + core::today().toString("yyyyMMdd"));
}

QString ExportChoices::path() const {
    constexpr const char* Extensions[] = {".XLS", ".CSV", ".TXT", ".DBF", ".TXT"};
    return platform::withSeparator(lcExportFolder) + lcFilename.trimmed() +
           Extensions[int(lnExportType) - 1];
}

bool ExportChoices::holds(const QString& ACNO, Reach reach) const {
    const QString number = rangeKey(ACNO);
    const auto compared = [&](const Bound& with) {
        const QString bound = rangeKey(with.ACNO);
        const qsizetype length =
            reach == Reach::OfBound ? bound.size() : std::min(bound.size(), number.size());
        return QStringView(number).left(length).compare(QStringView(bound).left(length));
    };
    return compared(first) >= 0 && compared(last) <= 0;
}

}  // namespace exchange
