#include "exchange/converters/client_file.h"

#include "accounts/group_codes.h"
#include "core/clock.h"
#include "core/progress_note.h"
#include "exchange/readers/foreign_table.h"

namespace exchange {

namespace {

std::vector<ImportRow> accountsIn(const QString& chartFile, bool llImportGroups,
                                  const WorkingChart& chart) {
    const core::ProgressNote note(" READING IMPORT FILE ... PLEASE WAIT ");
    const ForeignTable COA_TEMP(chartFile);
    const tables::Field &ACNO = COA_TEMP.field("ACNO"), &ACNA = COA_TEMP.field("ACNA"),
                        &ACTYPE = COA_TEMP.field("ACTYPE"), &ACTNO = COA_TEMP.field("ACTNO");
    const tables::Field* const CASHFLOW = COA_TEMP.findText("CASHFLOW");  // not in older files
    std::vector<const tables::Field*> codes;
    for (int set = 1; llImportGroups && set <= accounts::GroupSets; ++set)
        for (const QByteArray& name : {accounts::groupOf(set), accounts::subGroupOf(set)})
            codes.push_back(&COA_TEMP.field(name));

    std::vector<ImportRow> rows;
    COA_TEMP.each([&](const tables::Record& account) {
        const auto text = [&](const tables::Field& field) {
            return chart.storable(chart.field(field.name), account.text(field));
        };
        ImportRow row{.place = int(account.number()) - 1,
                      .ACNO = text(ACNO),
                      .ACNA = text(ACNA),
                      .type = {text(ACTYPE), int(account.integer(ACTNO))}};
        if (CASHFLOW) row.CASHFLOW = text(*CASHFLOW);
        for (const tables::Field* code : codes)
            row.codes.push_back({code->name, text(*code)});
        if (!row.ACNO.isEmpty()) rows.push_back(std::move(row));
    });
    return rows;
}

QString inOneLine(const QString& ACNO, const QString& ACNA, const QString& ACTYPE) {
    return ACNO.trimmed() + " - " + ACNA.trimmed() + " - " + ACTYPE.trimmed();
}

}  // namespace

Imported import_zrv_file(const QString& chartFile, ImportTarget& target,
                         const ClientFileDialogs& dialogs) {
    const std::optional<ClientFileOptions> options = dialogs.askOptions();
    if (!options) throw ImportStopped{AfterImport::End};
    if (options->llZapB4Import) {
        if (!target.chart().accounts().empty()) confirmDeleteAll();
        target.removeAccountsAndEntries();
    }

    WorkingChart& chart = target.chart();
    const tables::Field &ACNO = chart.field("ACNO"), &ACNA = chart.field("ACNA"),
                        &ACTYPE = chart.field("ACTYPE"), &SETUP = chart.field("SETUP");
    DuplicateAnswer answer;
    const auto update = [&](tables::Record& account, const ImportRow& row) {
        const QString name = account.text(ACNA), type = account.text(ACTYPE);
        if (answer.llUpdateAsk && (name != row.ACNA || type != row.type.ACTYPE))
            answer = dialogs.askDuplicate(inOneLine(account.text(ACNO), name, type),
                                          inOneLine(row.ACNO, row.ACNA, row.type.ACTYPE));
        if (answer.llOk2Update) {
            account.set(ACNA, row.ACNA);
            core::setType(account, row.type);
            account.set(SETUP, core::today());
        }
        for (const ImportRow::Code& code : row.codes)
            account.set(chart.field(code.field), code.text);
    };

    Imported imported;
    for (const ImportRow& row : accountsIn(chartFile, options->llImportGroups, chart)) {
        tables::Record* account = chart.find(row.ACNO);
        if (account) {
            update(*account, row);
        } else {
            account = &addImported(chart, row, imported);
            account->set(chart.field("CASHFLOW"), row.CASHFLOW);
        }
        if (options->llImportGroups) target.registerCodes(*account);
        imported.balances = ++imported.taken;
    }
    return imported;
}

}  // namespace exchange
