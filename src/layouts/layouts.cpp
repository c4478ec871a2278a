#include "layouts/layouts.h"

#include "core/configuration/settings.h"
#include "layouts/definitions.h"

namespace layouts {

using report_writer::Layout;
using report_writer::Values;

namespace {

std::optional<Layout> made(QStringView name, const Values& values) {
    static const Names definitions[] = {
        recordLayouts(),          listLayouts(),       accountLayouts(),
        entryLayouts(),           adjustmentLayouts(), leadScheduleLayouts(),
        groupedBalanceLayouts(),  cashLayouts(),       ledgerLayouts(),
        comparisonLayouts(),      yearLayouts(),       balanceSheetLayouts(),
        incomeStatementLayouts(), scheduleLayouts(),   cashFlowLayouts()};
    for (const Names& names : definitions)
        for (const Named& named : names)
            if (name.compare(QLatin1String(named.name), Qt::CaseInsensitive) == 0)
                return named.make(values);
    return {};
}

void addHeadings(Layout& layout, const Values& values) {
    if (layout.title.isEmpty()) layout.title = values.text("lcRT_TITLE").trimmed();
    layout.headings = QStringList{values.text("lcRT_COMPANY"), values.text("lcRT_BOOK")} +
                      layout.headings +
                      QStringList{values.text("lcRT_CRITERIA"), values.text("lcRT_MEMO")};
    layout.headings.removeAll(QString());
}

}  // namespace

std::optional<Layout> layoutNamed(const QString& name, const Values& values) {
    const bool isAcross = name.endsWith("_l", Qt::CaseInsensitive);
    std::optional<Layout> layout = made(isAcross ? name.chopped(2) : name, values);
    if (!layout) return {};
    layout->landscape |= isAcross;
    layout->shaded &= core::settings().glRShading;
    layout->llShade = values.flag("llShade");
    if (!layout->statement) addHeadings(*layout, values);
    return layout;
}

}  // namespace layouts
