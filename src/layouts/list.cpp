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
    Line line{Style::Plain,
              {{.column = "CODE", .when = [](const Scope& scope) { return scope.isFirst(); }},
               {"SCODE"}}};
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

}  // namespace

Names listLayouts() {
    return {
        {"journals_listing", journals},
        {"groups_listing", groups},
        {"Filelisting", clientFiles},
        {"Filelisting2", clientFilesInDetail},
        {"CLIENTINFO_ALLOCATIONS", allocations},
    };
}

}  // namespace layouts
