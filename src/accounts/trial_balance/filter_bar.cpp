#include "accounts/trial_balance/filter_bar.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <algorithm>

#include "classes/controls/filtering.h"
#include "classes/look.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;

FilterBar::FilterBar(const QString& stem)
    : a_container("cntFilter"),
      stem_(stem),
      cboField(new a_combobox("cboField", {"Account Name", "Account Type"})),
      lblFilterFor(new a_label_right_justified("Filter fo&r")),
      txtFilterValue(new a_textbox("txtFilterValue", 40)),
      cboACType(new AccountTypeList),
      cboGroup(new a_combobox("cboGroup")),
      chkFilter(new a_checkbox("chkFilter", "&Filter ON?")),
      chkSave(new a_checkbox("chkSaveFilter", "&Save filter settings?")) {
    for (const QString& prompt : core::selectedClient().gcGPrompt)
        cboField->add(prompt.trimmed());
    txtFilterValue->setCapitals();
    txtFilterValue->setFixedWidth(36 * fontMetrics().horizontalAdvance('0'));
    chkSave->setEnabled(false);

    auto* values = new QGridLayout;
    for (QWidget* value : std::initializer_list<QWidget*>{txtFilterValue, cboACType, cboGroup})
        values->addWidget(value, 0, 0);
    auto* line = new QHBoxLayout(this);
    line->setContentsMargins(0, 0, 0, 0);
    line->addWidget(new a_label_right_justified("Filter b&y", cboField));
    line->addWidget(cboField);
    line->addWidget(lblFilterFor);
    line->addLayout(values);
    line->addSpacing(look::SmallGap);
    line->addWidget(chkFilter);
    line->addWidget(chkSave);
    for (QWidget* control : std::initializer_list<QWidget*>{cboField, txtFilterValue, cboACType,
                                                            cboGroup, chkFilter, chkSave})
        control->setFocusPolicy(Qt::ClickFocus);

    cboField->changed = [this] { showKind(); };
    followFilter(*chkFilter, {cboField, txtFilterValue, cboACType, cboGroup, chkSave},
                 [this] { changed(); });
    chkFilter->changed = [this] {
        if (!chkFilter->isChecked()) chkSave->setChecked(false);
        chkSave->setEnabled(chkFilter->isChecked());
        changed();
    };
    showKind();
}

bool FilterBar::leadOn(bool next) {
    std::vector<QWidget*> steps{cboField, valueControl()};
    if (!chkFilter->isChecked() || chkFilter->hasFocus()) steps.push_back(chkFilter);
    if (!next) std::ranges::reverse(steps);
    const auto at = std::ranges::find_if(steps, &QWidget::hasFocus);
    if (at == steps.end() || at + 1 == steps.end()) return false;
    at[1]->setFocus(next ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return true;
}

bool FilterBar::focusNextPrevChild(bool next) {
    return leadOn(next) || a_container::focusNextPrevChild(next);
}

void FilterBar::keyPressEvent(QKeyEvent* event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (!isEnter || !leadOn(true)) a_container::keyPressEvent(event);
}

QWidget* FilterBar::valueControl() const {
    const int kind = cboField->currentIndex() + 1;
    if (kind == GridFilter::ByName) return txtFilterValue;
    return kind == GridFilter::ByType ? cboACType : cboGroup;
}

void FilterBar::showKind() {
    txtFilterValue->setText({});
    cboACType->setCurrentIndex(0);
    cboGroup->clear();
    if (valueControl() == cboGroup)
        cboGroup->addItems(codesToFilterBy(stem_, GridFilter{cboField->currentIndex() + 1}.set()));
    for (QWidget* value : std::initializer_list<QWidget*>{txtFilterValue, cboACType, cboGroup})
        value->setVisible(value == valueControl());
    lblFilterFor->setBuddy(valueControl());
}

std::optional<GridFilter> FilterBar::filter() const {
    if (!chkFilter->isChecked()) return {};
    const auto* list = qobject_cast<a_combobox*>(valueControl());
    return GridFilter{cboField->currentIndex() + 1,
                      list ? list->currentText() : txtFilterValue->text()};
}

void FilterBar::restore(const GridFilter& filter, bool isToBeSaved) {
    chkFilter->setChecked(true);
    chkSave->setChecked(isToBeSaved);
    chkSave->setEnabled(true);
    cboField->setCurrentIndex(filter.VTB_FIELD - 1);
    showKind();
    dynamic_cast<Input*>(valueControl())->setEntry(filter.VTB_VALUE);
}

}  // namespace accounts
