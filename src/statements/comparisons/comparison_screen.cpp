#include "statements/comparisons/comparison_screen.h"

#include "core/client/selected_client.h"

namespace statements {

ComparisonScreen::ComparisonScreen(const char* name, const QString& caption, const QString& suffix,
                                   int usualYears)
    : YearsScreen(name, caption, suffix) {
    addBook();
    addYears(2, usualYears, [](int first) { return 10 - first; });
    addMemo();
}

void ComparisonScreen::multi_year(printing::ReportRun& run, const QString& layoutName,
                                  const core::AccountChoice& choice, PercentRule rule) const {
    run.REPORT_FORM(layout(layoutName),
                    multiYearRows(core::selectedClient().gcFileSelected, choice,
                                  {book(), year(), spnYears->value()}, rule, run.values));
}

void placeBesideOption(classes::a_optiongroup& options, int option,
                       std::initializer_list<QWidget*> lists) {
    int widest = 0;
    for (int n = 1; options.option(n); ++n)
        widest = std::max(widest, options.option(n)->sizeHint().width());
    QAbstractButton* const button = options.option(option);
    button->setMinimumWidth(widest * 9 / 8);  // texts get a tenth more room than they need

    auto* lines = static_cast<QBoxLayout*>(options.layout());
    auto* line = new QHBoxLayout;
    lines->removeWidget(button);
    lines->insertLayout(option - 1, line);
    line->addWidget(button);
    for (QWidget* list : lists)
        line->addWidget(list);
    line->addStretch();
    options.setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

classes::a_combobox* makeCodeList(const char* name) {
    auto* codes = new classes::a_combobox(name);
    codes->setMinimumWidth(codes->fontMetrics().horizontalAdvance(QString(28, 'N')));
    return codes;
}

}  // namespace statements
