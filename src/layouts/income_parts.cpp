#include "layouts/income_parts.h"

namespace layouts {

using enum IncomePart;

namespace {

Figure resultOf(IncomePart last, const PartTotal& total) {
    return [=](const Scope& scope, const QByteArray& column) {
        Money result;
        for (const IncomePart part : {Revenues, Costs, Expenses, Other, Taxes}) {
            if (part > last) break;
            const Money amount = total(scope, column, part);
            result += part == Revenues || part == Other ? amount : -amount;
        }
        return result;
    };
}

QString nameOfResult(IncomePart last, bool anyProfit, bool anyLoss) {
    const QString profit = last == Costs ? "Profit" : "Income";
    const QString outcome = !anyLoss ? profit : anyProfit ? profit + " (Loss)" : "Loss";
    if (last == Costs) return "Gross " + outcome;
    if (last == Expenses) return outcome + " from Operations";
    return last == Other ? outcome + " before Income Taxes" : "Net " + outcome;
}

}  // namespace

IncomePart IS_PART(const Row& row) {
    const int part = row.text("IS_PART").toInt();
    return part >= int(Revenues) && part <= int(Taxes) ? IncomePart(part) : Other;
}

QString nameOf(IncomePart part) {
    static const QStringList names{"Revenues", "Cost of Goods Sold", "Operating Expenses",
                                   "Other Income (Expenses)", "Income Taxes"};
    return names[int(part) - 1];
}

PartTotal totalOfRows(PartOf partOf) {
    // Every result asks for them again, and each is a pass over all rows.
    using Works = std::map<std::pair<QByteArray, IncomePart>, std::shared_ptr<const Scope::Work>>;
    return [partOf, works = std::make_shared<Works>()](const Scope& scope, const QByteArray& column,
                                                       IncomePart part) {
        std::shared_ptr<const Scope::Work>& work = (*works)[{column, part}];
        if (!work)
            work = std::make_shared<const Scope::Work>([=](const Scope& all) {
                return all.sum(column, [=](const Row& row) { return partOf(row) == part; });
            });
        return scope.report().once(work);
    };
}

PartTotal totalHandedOver(const Values& values) {
    const std::vector<Money> totals{values.money("lnREVENUES"), values.money("lnCOGS"),
                                    values.money("lnEXPENSES"), values.money("lnOTHER"),
                                    -values.money("lnTAXES")};
    return [totals](const Scope&, const QByteArray&, IncomePart part) {
        return totals[int(part) - 1];
    };
}

Line resultAfter(IncomePart part, const Layout& layout, const PartTotal& total) {
    const Figure result = resultOf(part, total);
    const Content caption = [part, result, columns = layout.columns](const Scope& scope) {
        bool anyProfit = false, anyLoss = false;
        for (const Column& column : columns) {
            const Money amount = column.holdsAmounts() ? result(scope, column.name) : Money();
            anyProfit |= amount > Money();
            anyLoss |= amount < Money();
        }
        return nameOfResult(part, anyProfit, anyLoss);
    };
    return figures(layout, part == Taxes ? Style::GrandTotal : Style::Total, caption, result);
}

Group incomeParts(const Layout& layout, PartOf partOf, const PartTotal& total) {
    const auto name = [partOf](const Row& row) { return nameOf(partOf(row)); };
    const auto ofPart = [=](const Scope& scope, const QByteArray& column) {
        return total(scope, column, partOf(scope.row()));
    };
    return {
        .by = "",
        .head = {across(layout, Style::Subheading, textOf(name))},
        .foot = {figures(layout, Style::Subtotal,
                         textOf([name](const Row& row) { return "Total " + name(row); }), ofPart)},
        .key = [partOf](const Row& row) { return tables::valueOf(int(partOf(row))); }};
}

void addResults(Layout& layout, PartOf partOf, const PartTotal& total) {
    const auto result = [&](IncomePart last, IncomePart beside) {
        Line line = resultAfter(last, layout, total);
        line.when = [=](const Scope& scope) { return partOf(scope.row()) == beside; };
        return line;
    };
    Group& parts = layout.groups.front();
    parts.foot.push_back(result(Costs, Costs));
    parts.head.insert(parts.head.begin(), {result(Expenses, Other), result(Other, Taxes)});
    layout.foot = {resultAfter(Taxes, layout, total)};
}

}  // namespace layouts
