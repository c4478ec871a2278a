#include "exchange/export/export_file.h"

#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>

#include "core/client/at_one_moment.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/files.h"
#include "core/progress_note.h"
#include "core/trouble.h"
#include "exchange/export/export_formats.h"
#include "exchange/export/proseries.h"
#include "tables/cursor.h"
#include "tables/file.h"

namespace exchange {

namespace {

// The book to which a field of the chart belongs; 0 for those that describe the account.
int bookOfField(const QByteArray& name) {
    static const QRegularExpression ofBook("^(BB|TR|JE|EB|PY\\d+|WPREF)[123]$");
    return ofBook.match(name).hasMatch() ? name.back() - '0' : 0;
}

ExportFields chosenFields(const tables::Table& COA, const ExportChoices& choices) {
    ExportFields fields;
    for (const tables::Field& field : COA.layout().fields()) {
        const int book = bookOfField(field.name);
        const bool isAlways =
            field.name == "ACNO" || field.name == "ACNA" || field.name.startsWith("EB");
        if ((book == 0 || choices.llBT[book]) && (choices.llAllFields || isAlways))
            fields.push_back(&field);
    }
    return fields;
}

QByteArray exportedChart(const ExportChoices& choices) {
    const QString& stem = core::selectedClient().gcFileSelected;
    const tables::Table COA = core::openMember(stem, core::Member::COA);
    const tables::Field& ACNO = COA.field("ACNO");
    const auto eachInRange = [&](const auto& work) {
        for (tables::Cursor account(COA); account.next();)
            if (choices.holds(account.text(ACNO), ExportChoices::Reach::OfBound))
                work(account.record());
    };
    const auto format = core::atOneMoment(stem, [&] {
        std::unique_ptr<ExportFormat> format;
        const ExportFields fields = chosenFields(COA, choices);
        if (choices.lnExportType == ExportType::Xls) {
            std::size_t count = 0;
            eachInRange([&](const tables::Record&) { ++count; });
            format = worksheetFormat(fields, count);
        } else {
            format = choices.lnExportType == ExportType::Csv ? commaSeparatedFormat(fields)
                                                             : fixedWidthFormat(fields);
        }
        eachInRange([&](const tables::Record& account) { format->add(account); });
        return format;
    });
    return format->finish();
}

void swapIn(const QString& path, const QByteArray& bytes) {
    const QString made = core::folderOf(path) + ".~" + QFileInfo(path).fileName();
    tables::removeFile(made);  // what a killed program has left
    auto tidy = qScopeGuard([&] { QFile::remove(made); });
    {
        const auto file = tables::File::create(made, path);
        file->write(0, bytes.data(), std::size_t(bytes.size()));
        file->flush();
    }
    tables::renameOver(made, path);
    tidy.dismiss();
}

core::Button askAboutExistingFile() {
    return core::asking().show(
        {"FILE EXISTS, OVERWRITE (YES) OR APPEND (NO)?",
         "File already EXISTS!\n\nDo you wish to APPEND the export to the existing file OR "
         "OVERWRITE "
         "the existing file?\n\nSelect NO (APPEND) if you want to include data from more than ONE "
         "book in the export file.\n\nSelect YES (OVERWRITE) if this is the first book (or only "
         "book) that will be included in the export file.",
         core::Icon::Question, core::Buttons::YesNoCancel});
}

}  // namespace

void writeExportFile(const ExportChoices& choices, Existing existing) {
    const QString path = tables::actualPath(choices.path());
    const QString appendTo = existing == Existing::AppendedTo ? path : QString();
    swapIn(path, !choices.isForProSeries() ? exportedChart(choices)
                 : choices.lnExportType == ExportType::ProSeriesDbf
                     ? proSeriesTable(proSeriesLines(choices), appendTo)
                     : proSeriesText(proSeriesLines(choices), appendTo));
}

void create_export_file(const ExportChoices& choices) {
    const core::Button overwrites = choices.isForProSeries() && core::exists(choices.path())
                                        ? askAboutExistingFile()
                                        : core::Button::Yes;
    if (overwrites == core::Button::Cancel) return;
    try {
        const core::ProgressNote note(" EXPORTING ACCOUNTS ... PLEASE WAIT ");
        writeExportFile(choices, overwrites == core::Button::Yes ? Existing::Overwritten
                                                                 : Existing::AppendedTo);
    } catch (const tables::TableError& error) {
        if (core::isBeyondTryingAgain(error)) return core::tellTrouble(error);
        return core::asking().tell("EXPORT FILE COULD NOT BE CREATED!",
                                   "Your data could NOT be exported.  Please try again or call "
                                   "HALVIK for assistance.\n\n( " +
                                       QString::fromStdString(error.what()) + " )",
                                   core::Icon::Stop);
    }
    core::asking().tell(
        "EXPORT FILE SUCCESSFULLY CREATED!",
        "Your chart of accounts was successfully exported in the following folder and assigned the "
        "name shown here.\n\nFolder export file saved in:  " +
            choices.lcExportFolder +
            "\n\nName of export file:  " + tables::actualPath(choices.path()));
}

}  // namespace exchange
