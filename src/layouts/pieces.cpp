#include "layouts/pieces.h"

#include <algorithm>
#include <span>

namespace layouts {

namespace {

QString sectionOf(const Row& row) {
    return row.text("ACCOUNT_TYPE") == "BS" ? "Balance Sheet Accounts"
                                            : "Income Statement Accounts";
}

QString departmentOf(const Row& row) {
    const QString department = row.text("DEPARTMENT").trimmed();
    return department.isEmpty() ? "No Department" : "Department " + department;
}

Line outOfBalance(const Layout& layout) {
    Line line = totals(layout, Style::Warning, text("OUT OF BALANCE"));
    QByteArrayList amounts;
    for (Cell& cell : std::span(line.cells).subspan(1)) {
        amounts += cell.column;
        cell.when = [column = cell.column](const Scope& scope) {
            return !scope.sum(column).isZero();
        };
    }
    line.when = [amounts](const Scope& scope) {
        return std::ranges::any_of(
            amounts, [&](const QByteArray& column) { return !scope.sum(column).isZero(); });
    };
    return line;
}

}  // namespace

Content textOf(std::function<QString(const Row&)> make) {
    return [make = std::move(make)](const Scope& scope) { return make(scope.row()); };
}

Line across(const Layout& layout, Style style, Content content, When when) {
    return {style,
            {{layout.columns.front().name, std::move(content), int(layout.columns.size())}},
            std::move(when)};
}

Line totals(const Layout& layout, Style style, Content caption) {
    const auto& columns = layout.columns;
    const int before = int(std::ranges::find_if(columns, &Column::holdsAmounts) - columns.begin());
    Line line{style, {{columns.front().name, std::move(caption), before}}};
    for (const Column& column : columns)
        if (column.holdsAmounts()) line.cells.push_back({column.name, sum(column.name)});
    return line;
}

void addSections(Layout& layout, const Values& values) {
    const bool isByDepartment = values.flag("llGrpByDept") && !values.flag("llAllDepts");
    Group department{.by = "DEPARTMENT",
                     .head = {across(layout, Style::Heading, textOf(departmentOf))},
                     .newPage = true};
    Group section{.by = "ACCOUNT_TYPE",
                  .head = {across(layout, isByDepartment ? Style::Subheading : Style::Heading,
                                  textOf(sectionOf))}};

    if (std::ranges::any_of(layout.columns, &Column::holdsAmounts)) {
        const auto total = [&](Style style, QString (*of)(const Row&)) {
            return totals(layout, style,
                          textOf([of](const Row& row) { return "Total " + of(row); }));
        };
        section.foot = {total(isByDepartment ? Style::Subtotal : Style::Total, sectionOf)};
        department.foot = {total(Style::Total, departmentOf)};
        layout.foot = {totals(layout, Style::GrandTotal,
                              text(isByDepartment ? "Total All Departments" : "Total"))};
        if (values.flag("llShowOutofBal")) {
            department.foot.push_back(outOfBalance(layout));
            layout.foot.push_back(outOfBalance(layout));
        }
    }

    if (values.flag("llGrpByDept") && !isByDepartment) layout.headings += "All Departments";
    if (isByDepartment) layout.groups.push_back(department);
    layout.groups.push_back(section);
}

}  // namespace layouts
