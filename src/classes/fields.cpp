#include "classes/fields.h"

#include "classes/controls.h"
#include "classes/look.h"

namespace classes {

namespace {

constexpr int BelowAll = 100;  // the row that takes the room which is left
constexpr int ColumnGap = 28;

bool grows(const QWidget& field) {
    return field.sizePolicy().horizontalPolicy() & QSizePolicy::ExpandFlag;
}
bool isHigh(const QWidget& field) {
    return field.sizePolicy().verticalPolicy() & QSizePolicy::ExpandFlag;
}

}  // namespace

Fields::Fields(QWidget* parent) : QHBoxLayout(parent) {
    setSpacing(ColumnGap);
    nextColumn();
}

void Fields::nextColumn() {
    addLayout(column_ = new QGridLayout);
    column_->setHorizontalSpacing(look::Gap);
    column_->setVerticalSpacing(look::LineGap);
    column_->setColumnStretch(1, 1);
    column_->setRowStretch(BelowAll, 1);
    row_ = 0;
}

void Fields::addCaption(const QString& caption, QWidget* field) {
    auto* label = new a_label_right_justified(caption, field);
    // Beside a field of several lines it stands at the first one.
    if (isHigh(*field)) label->setContentsMargins(0, 4, 0, 0);
    column_->addWidget(label, row_, 0,
                       isHigh(*field) ? Qt::AlignRight | Qt::AlignTop : Qt::Alignment());
}

void Fields::add(QWidget* field) {
    if (isHigh(*field)) column_->setRowStretch(row_, BelowAll);
    column_->addWidget(field, row_++, 1, grows(*field) ? Qt::Alignment() : Qt::AlignLeft);
}

void Fields::add(const QString& caption, QWidget* field) {
    addCaption(caption, field);
    add(field);
}

void Fields::add(const QString& caption, std::initializer_list<QWidget*> besideEachOther) {
    addCaption(caption, *besideEachOther.begin());
    auto* line = new QHBoxLayout;
    line->setSpacing(look::SmallGap);
    bool growing = false;
    for (QWidget* field : besideEachOther) {
        line->addWidget(field);
        growing |= grows(*field);
    }
    if (!growing) line->addStretch();
    column_->addLayout(line, row_++, 1);
}

void Fields::addWide(QWidget* part) { column_->addWidget(part, row_++, 0, 1, 2); }

Buttons::Buttons(std::initializer_list<QWidget*> buttons) {
    setContentsMargins(0, look::Gap, 0, 0);  // apart from the fields above
    addStretch();
    for (QWidget* button : buttons)
        addWidget(button);
}

}  // namespace classes
