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

}  // namespace

Names listLayouts() {
    return {
        {"journals_listing", journals},
        {"groups_listing", groups},
    };
}

}  // namespace layouts
