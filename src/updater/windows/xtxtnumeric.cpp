#include "updater/windows/xtxtnumeric.h"

#include <QKeyEvent>

#include "core/amount_text.h"

namespace updater {

namespace {
constexpr qsizetype MostDigits = 18;
}

xtxtnumeric::xtxtnumeric(const QString& inputMask)
    : mask_(inputMask),
      nDecimals(inputMask.contains('.') ? int(inputMask.section('.', -1).size()) : 0) {
    setAlignment(Qt::AlignRight);
    setValue({});
}

tables::Decimal xtxtnumeric::value() const {
    return tables::Decimal::parse(QStringView(text().remove(','))).value_or(tables::Decimal());
}

void xtxtnumeric::setValue(const tables::Decimal& value) {
    const tables::Decimal shown = value.rounded(nDecimals).value_or(value);
    setText(mask_.contains(',') ? core::numberText(shown) : shown.toString());
}

void xtxtnumeric::focusInEvent(QFocusEvent* event) {
    xtxt::focusInEvent(event);
    if (!glAutoSel) return;
    llJustEntered = value() != tables::Decimal();
    QPalette colours = palette();
    oldColours_ = colours;
    colours.setColor(QPalette::Text, colours.color(QPalette::HighlightedText));
    colours.setColor(QPalette::Base, colours.color(QPalette::Highlight));
    setPalette(colours);
}

void xtxtnumeric::focusOutEvent(QFocusEvent* event) {
    restoreColours();
    xtxt::focusOutEvent(event);
}

void xtxtnumeric::restoreColours() {
    if (const auto colours = std::exchange(oldColours_, {})) setPalette(*colours);
}

void xtxtnumeric::keyPressEvent(QKeyEvent* event) {
    restoreColours();
    if (!glAutoSel || !take(*event)) return xtxt::keyPressEvent(event);
    if (event->text() != "," && event->text() != ".") setValue({cSoFar.toLongLong(), nDecimals});
}

bool xtxtnumeric::take(const QKeyEvent& key) {
    const QChar typed = key.text().size() == 1 ? key.text().front() : QChar();
    const bool isDigit = typed >= '0' && typed <= '9';
    if (key.key() == Qt::Key_Shift) return false;  // on the way to a sign
    if (std::exchange(llJustEntered, false) && (isDigit || typed == '+' || typed == '-'))
        cSoFar.clear();
    if (isDigit) {
        if (cSoFar.size() < MostDigits) cSoFar += typed;
    } else if (key.key() == Qt::Key_Delete) {
        const bool isAll = hasSelectedText() || key.modifiers().testFlag(Qt::ControlModifier);
        cSoFar.chop(isAll ? cSoFar.size() : 1);
    } else if (typed == '+' || typed == '-') {
        cSoFar.remove('-');
        if (typed == '-') cSoFar.prepend('-');
    } else {
        return typed == ',' || typed == '.';
    }
    return true;
}

}  // namespace updater
