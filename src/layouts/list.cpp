// A line for each row, with the fields that the columns are named after.
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

Layout list(std::vector<Column> columns) {
    Layout layout;
    layout.columns = std::move(columns);
    layout.shaded = true;
    return layout;
}

Layout journals(const Values&) {
    Layout layout = list({{"JCODE", "Code"},
                          {"TYPE", "Type"},
                          {.name = "DESC", .heading = "Description", .grows = true},
                          AccountNumber,
                          AccountName});
    const Content type = textOf([](const Row& row) {
        static const QStringList types{"Cash Receipts", "Cash Disbursements", "Journal Entries"};
        return types.value(row.integer("TYPE") - 1);
    });
    layout.lines = {{Style::Plain, {{"JCODE"}, {"TYPE", type}, {"DESC"}, {"ACNO"}, {"ACNA"}}}};
    return layout;
}

Layout groups(const Values& values) {
    Layout layout = list({{.name = "CODE", .heading = "Group Code", .grows = true},
                          {.name = "SCODE", .heading = "Sub-Group Code", .grows = true}});
    layout.groups = {{.by = "CODE"}};
    Line line{Style::Plain, {{.column = "CODE", .when = isFirst}, {"SCODE"}}};
    if (values.flag("llAcctCt")) {
        layout.columns.push_back({"COA_CT", "Accounts\nAssigned", Kind::Number});
        layout.columns.push_back({"SUB_CT", "Of These with\na Sub-Group", Kind::Number});
        line.cells.push_back({"COA_CT"});
        line.cells.push_back({.column = "SUB_CT", .when = [](const Scope& scope) {
                                  return scope.row().text("SCODE").trimmed().isEmpty();
                              }});
    }
    layout.lines = {line};
    return layout;
}

Layout clientFiles(const Values& values) {
    Layout layout = list({{.name = "COMPANY", .heading = "Company", .grows = true},
                          {"YR_END", "Year End", Kind::Date},
                          {"NO_BOOKS", "Books"},
                          {"VERSION", "Version"},
                          {"ENTITY", "Entity"},
                          {"ACCOUNTS", "Accounts", Kind::Number},
                          {"LAST_MODI", "Last Modified", Kind::Date},
                          {"FID", "Tax ID"}});
    layout.landscape = true;
    layout.headings = {values.text("lcSortby"), values.text("lcDateTime")};
    return layout;
}

Layout clientFilesInDetail(const Values& values) {
    Layout layout = clientFiles(values);
    layout.landscape = false;
    layout.lines = {wholeRow(layout.columns)};
    const std::pair<QString, const char*> details[] = {{"File Name:  ", "FILENAME"},
                                                       {"Folder:  ", "FOLDER"},
                                                       {"Business Activity:  ", "ENTITY"},
                                                       {"Notes:  ", "NOTES"}};
    for (const auto& detail : details) {
        const Content content = textOf([detail](const Row& row) {
            const QString text = row.text(detail.second);
            return text.isEmpty() ? text : detail.first + text;
        });
        layout.lines.push_back(across(layout, Style::Note, content));
        layout.lines.back().indent = 1;
    }
    return layout;
}

Layout allocations(const Values& values) {
    Layout layout = list({AccountNumber, AccountName, {"PCT", "Percent", Kind::Number}});
    // Sums are of amounts, which have two decimals only.
    const Content total = [lnTotal = values.value("lnTotalPct")](const Scope&) { return lnTotal; };
    layout.foot = {{Style::Total, {{"ACNA", text("Total Percent")}, {"PCT", total}}}};
    return layout;
}

Layout titled(const QString& title, std::vector<Column> columns) {
    Layout layout = list(std::move(columns));
    layout.title = title;
    return layout;
}

Layout foundFiles(const Values& values) {
    Layout layout = list({{"FNAME", "Filename"},
                          {.name = "FPATH", .heading = "Location", .grows = true},
                          {"LASTMOD", "Last Modified"}});
    layout.headings = {values.text("lcRT_STARTPATH"), values.text("lcRT_SORTED")};
    return layout;
}

Layout archiveContents(const Values&) {
    return titled("BACKUP FILE CONTENTS",
                  {{.name = "FILENAME", .heading = "Filename", .grows = true},
                   {"UNCFS", "Size in Bytes", Kind::Number},
                   EntryDate,
                   {"TIME", "Time"}});
}

const Column LastModified{"LAST_MOD", "Modified", Kind::Date};

Layout masterTables(const Values&) {
    return titled("TABLES", {{"TNAME", "Table"},
                             {"TTYPE", "Type"},
                             {"RECSIZE", "Record Size", Kind::Number},
                             LastModified,
                             {.name = "TDESC", .heading = "Description", .grows = true}});
}

Layout byTable(Layout layout) {
    layout.groups = {{.by = "TNAME", .head = {across(layout, Style::Heading, field("TNAME"))}}};
    return layout;
}

Layout masterFields(const Values&) {
    return byTable(titled("TABLE STRUCTURES", {{.name = "FNAME", .heading = "Field", .grows = true},
                                               {"FTYPE", "Type"},
                                               {"FLEN", "Width", Kind::Number},
                                               {"FDEC", "Decimals", Kind::Number},
                                               LastModified}));
}

Layout masterIndexes(const Values&) {
    return byTable(titled("TABLE INDEXES", {{"INAME", "Tag"},
                                            {"ITYPE", "Type"},
                                            {.name = "IKEY", .heading = "Key", .grows = true},
                                            {"IORDER", "Order"},
                                            LastModified}));
}

Layout notPosted(const Values&) {
    Layout layout = list({Reference,
                          {.name = "DESC", .heading = "Description", .grows = true},
                          {.name = "PROBLEM", .heading = "Problem", .grows = true}});
    // The account numbers in it are padded to their full width.
    const Content problem =
        textOf([](const Row& row) { return row.text("PROBLEM").simplified().replace(" ,", ","); });
    layout.lines = {{Style::Plain, {{"REFNO"}, {"DESC"}, {"PROBLEM", problem}}}};
    return layout;
}

Layout newAccounts(bool withTypes, const Values& values) {
    Layout layout = list({AccountNumber, AccountName, {"BB", "Balance", Kind::Amount}});
    if (withTypes) layout.columns.insert(layout.columns.end() - 1, AccountType);
    if (values.flag("llAssignMsg"))
        layout.headings +=
            "Please review the account types of these accounts, and assign those that are missing.";
    return layout;
}

// Over the rows of a balance sheet, which has lines of its own without an account.
Layout withoutCashFlowSection(const Values& values) {
    Layout layout = list({AccountNumber, AccountName, AccountType});
    layout.headings = {values.text("lcRT_STATEMENT"), values.text("lcRT_YEAR_END")};
    layout.hidden = [](const Row& row) {
        return row.text("ACNO").trimmed().isEmpty() || !row.text("CASHFLOW").trimmed().isEmpty();
    };
    return layout;
}

Layout inconsistentGroups(const Values&) {
    return list({AccountNumber, AccountName, AccountType, {"GCODE", "Group Code"}});
}

Layout unknownTypes(const Values&) {
    return titled("ACCOUNTS WITH INCORRECT ACCOUNT TYPES",
                  {AccountNumber, AccountName, AccountType});
}

}  // namespace

Names listLayouts() {
    return {
        {"journals_listing", journals},
        {"groups_listing", groups},
        {"Filelisting", clientFiles},
        {"Filelisting2", clientFilesInDetail},
        {"CLIENTINFO_ALLOCATIONS", allocations},
        {"ZRV_FILES_FILENAME", foundFiles},
        {"ZRV_FILES_MODIFIED", foundFiles},
        {"ZRV_FILES_FOLDER", foundFiles},
        {"ZipRpt", archiveContents},
        {"TABLE_MASTER_TABLES_LISTING", masterTables},
        {"TABLE_MASTER_FIELDS", masterFields},
        {"TABLE_MASTER_INDEXES", masterIndexes},
        {"Journal_Entries_Not_Posted", notPosted},
        {"import_chart_of_accounts_new", std::bind_front(newAccounts, false)},
        {"import_chart_of_accounts_new_ATB", std::bind_front(newAccounts, true)},
        {"import_chart_of_accounts_with_types_new", std::bind_front(newAccounts, true)},
        {"cash_flow_missing_sections", withoutCashFlowSection},
        {"income_statement_compilation_proforma_consistency", inconsistentGroups},
        {"BAD_ATYPES", unknownTypes},
    };
}

}  // namespace layouts
