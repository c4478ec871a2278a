#include "layouts/pieces.h"

#include <algorithm>
#include <span>

#include "core/account_rows.h"

namespace layouts {

namespace {

QString sectionOf(const Row& row) {
    return row.text("ACCOUNT_TYPE") == "BS" ? "Balance Sheet Accounts"
                                            : "Income Statement Accounts";
}

QString departmentOf(const Row& row) { return core::departmentName(row.text("DEPARTMENT")); }

bool isByDepartment(const Values& values) {
    return values.flag("llGrpByDept") && !values.flag("llAllDepts");
}

bool isCredit(const Row& row, const QByteArray& column) { return row.money(column).cents() < 0; }

Content sumOfSide(const QByteArray& column, bool credit, tables::RowList::Condition only) {
    return sum(column, [=](const Row& row) {
        return isCredit(row, column) == credit && (!only || only(row));
    });
}

Group totalledGroup(const Layout& layout, Style heading, const QByteArray& by, Content above,
                    Content below) {
    const Style total = heading == Style::Heading ? Style::Total : Style::Subtotal;
    return {
        by, {across(layout, heading, std::move(above))}, {totals(layout, total, std::move(below))}};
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

QString yearBefore(const Values& values) {
    const QString year = values.text("lcPriorYear").trimmed();
    return year.isEmpty() ? "Prior Year" : year;
}

Column balanceBefore(const Values& values) {
    Column column = PriorYear;
    if (values.flag("llPriorYr")) column.heading = "Balance\n" + yearBefore(values);
    return column;
}

Content textOf(std::function<QString(const Row&)> make) {
    return [make = std::move(make)](const Scope& scope) { return make(scope.row()); };
}

Content nameIn(const QByteArray& column, const QString& ifBlank, const QString& before) {
    return textOf([=](const Row& row) {
        const QString name = row.text(column).trimmed();
        return before + (name.isEmpty() ? ifBlank : name);
    });
}

Content accountTitle(const QString& before) {
    return textOf([before](const Row& row) {
        return before + (row.text("ACNO").trimmed() + "  " + row.text("ACNA")).trimmed();
    });
}

bool isFirst(const Scope& scope) { return scope.isFirst(); }

Content debitOf(const QByteArray& column) {
    return [column](const Scope& scope) {
        return isCredit(scope.row(), column) ? tables::Value() : scope.row().value(column);
    };
}

Content creditOf(const QByteArray& column) {
    return [column](const Scope& scope) {
        const Row& row = scope.row();
        return isCredit(row, column) ? tables::valueOf(-row.money(column)) : tables::Value();
    };
}

Content debitsIn(const QByteArray& column, tables::RowList::Condition only) {
    return sumOfSide(column, false, std::move(only));
}

Content creditsIn(const QByteArray& column, tables::RowList::Condition only) {
    return difference(amount({}), sumOfSide(column, true, std::move(only)));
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

Line figures(const Layout& layout, Style style, Content caption, const Figure& figure) {
    Line line = totals(layout, style, std::move(caption));
    for (Cell& cell : std::span(line.cells).subspan(1))
        cell.content = [figure, column = cell.column](const Scope& scope) {
            return tables::valueOf(figure(scope, column));
        };
    return line;
}

Group namedGroup(const Layout& layout, Style heading, const QByteArray& column,
                 const QString& ifBlank) {
    return totalledGroup(layout, heading, column, nameIn(column, ifBlank),
                         nameIn(column, ifBlank, "Total "));
}

Group captionedGroup(const Layout& layout, Style heading, const QByteArray& by,
                     QString (*name)(const Row&)) {
    return totalledGroup(layout, heading, by, textOf(name),
                         textOf([name](const Row& row) { return "Total " + name(row); }));
}

Group typeGroup(const Layout& layout, Style heading) {
    return namedGroup(layout, heading, "ACTYPE", "No Account Type");
}

void addSections(Layout& layout, const Values& values) {
    const bool isInside = isByDepartment(values);
    addDepartments(layout, values);
    Group section{
        .by = "ACCOUNT_TYPE",
        .head = {across(layout, isInside ? Style::Subheading : Style::Heading, textOf(sectionOf))}};

    if (std::ranges::any_of(layout.columns, &Column::holdsAmounts)) {
        const auto total = [&](Style style, QString (*of)(const Row&)) {
            return totals(layout, style,
                          textOf([of](const Row& row) { return "Total " + of(row); }));
        };
        section.foot = {total(isInside ? Style::Subtotal : Style::Total, sectionOf)};
        layout.foot = {
            totals(layout, Style::GrandTotal, text(isInside ? "Total All Departments" : "Total"))};
        if (isInside) layout.groups.back().foot = {total(Style::Total, departmentOf)};
        if (values.flag("llShowOutofBal")) {
            if (isInside) layout.groups.back().foot.push_back(outOfBalance(layout));
            layout.foot.push_back(outOfBalance(layout));
        }
    }
    layout.groups.push_back(section);
}

void addDepartments(Layout& layout, const Values& values) {
    if (isByDepartment(values))
        layout.groups.push_back({.by = "DEPARTMENT",
                                 .head = {across(layout, Style::Heading, textOf(departmentOf))},
                                 .newPage = true});
    else if (values.flag("llGrpByDept"))
        layout.headings += "All Departments";
}

Lines& footOfBalance(Layout& layout, const Values& values) {
    return isByDepartment(values) ? layout.groups.front().foot : layout.foot;
}

void addSpreadAccounts(Layout& layout, std::vector<Cell> closing) {
    Line line{Style::Plain, {{"JE"}, {"REFNO"}}};
    for (const char* column : {"ACNO", "ACNA", "MEMOBAL", "TB", "WPREF"})
        line.cells.push_back({.column = column, .when = isFirst});
    for (Cell& cell : closing) {
        cell.when = isLastOfAccount;
        line.cells.push_back(cell);
    }
    layout.lines = {line};
    layout.groups.push_back({.by = "ACNO, PK", .together = true});
}

bool isLastOfAccount(const Scope& scope) { return scope.row().integer("nCount") >= scope.count(); }

}  // namespace layouts
