#include "layouts/statement.h"

#include "report_writer/report.h"

namespace layouts {

QString nameAmongStatements(const Values& values, const QString& statement) {
    return (statement + ' ' + values.text("lcDepartment")).trimmed();
}

Layout statement(const Values& values, const char* pageBefore, Column amount) {
    Layout layout;
    layout.statement = true;
    layout.name = nameAmongStatements(values, values.text("lcRT_STATEMENT"));
    layout.title = values.text("lcRT_COMPANY");
    layout.headings = {values.text("lcRT_STATEMENT"), values.text("lcRT_YEAR_END")};
    layout.pageFoot = values.text("lcRT_MEMO");
    layout.firstPage = values.integer(pageBefore) + 1;
    amount.kind = Kind::RoundAmount;
    layout.columns = {{.name = "CAPTION", .grows = true}, std::move(amount)};
    return layout;
}

Line statementItem(const Layout& layout, Content caption, int indent) {
    return statementLine(layout, Style::Plain, std::move(caption), {}, indent);
}

Line statementLine(const Layout& layout, Style style, Content caption, Content amount, int indent) {
    return {
        .style = style,
        .cells = {{"CAPTION", std::move(caption)}, {layout.columns.back().name, std::move(amount)}},
        .indent = indent};
}

Layout justified(Layout layout, const Values& values) {
    if (!values.flag("llRJustify")) return layout;
    const auto justify = [](Lines& lines) {
        for (Line& line : lines)
            if (isTotal(line.style)) line.cells.front().align = Align::Right;
    };
    justify(layout.head);
    for (Group& group : layout.groups) {
        justify(group.head);
        justify(group.foot);
    }
    justify(layout.foot);
    return layout;
}

Named rounded(const char* name, StatementMaker make) {
    return {name, [make = std::move(make)](const Values& values) {
                Layout layout = make(values, true);
                layout.wholeUnits = true;
                return layout;
            }};
}

Named notRounded(const char* name, StatementMaker make) {
    return {name, [make = std::move(make)](const Values& values) { return make(values, false); }};
}

}  // namespace layouts
