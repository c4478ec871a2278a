#include "classes/controls/a_cntdatepicker.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QRegularExpression>

#include "classes/controls/calendar.h"
#include "classes/look.h"
#include "core/dates.h"

namespace classes {

namespace {

QDate dateIn(const QString& text) {
    // 123124 and 12312024 do without the strokes.
    static const QRegularExpression digits("^(\\d\\d)(\\d\\d)(\\d\\d|\\d\\d\\d\\d)$");
    return core::typedDate(text.trimmed().replace(digits, "\\1/\\2/\\3"));
}

}  // namespace

a_datebox::a_datebox(const char* name) : a_textbox(name, 0, OneValue) {
    takesOnlyItsOwn_ = true;
    setRoom(20, "99/99/9999");  // a date may be typed over a part of another
    setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9/. -]*"), this));
    setDate({});
}

QDate a_datebox::date() const {
    const QDate whole = dateIn(text());
    return whole.isValid() ? whole : dateIn(typedOver());
}

QString a_datebox::typedOver() const {
    const qsizetype typed = text().size() - inFront_.size() - behind_.size();
    const bool isThere = typed > 0 && text().startsWith(inFront_) && text().endsWith(behind_);
    return isThere ? text().mid(inFront_.size(), typed) : QString();
}

void a_datebox::setDate(const QDate& date) { setText(core::DTOSL(date)); }

void a_datebox::enterDate(const QDate& date) {
    put(core::DTOSL(date));
    emit textEdited(text());
}

tables::Value a_datebox::entry() const {
    const QDate typed = date();
    return typed.isValid() ? tables::Value(typed) : tables::Value();
}

void a_datebox::setEntry(const tables::Value& value) {
    const QDate* date = std::get_if<QDate>(&value);
    setDate(date ? *date : QDate());
}

QString a_datebox::atRest() const {
    const QDate typed = date();
    if (typed.isValid()) return core::DTOSL(typed);
    static const QRegularExpression nothing("^[/. -]*$");
    return nothing.match(text()).hasMatch() ? QString() : text();
}

bool a_datebox::isComplete() const { return text().isEmpty() || core::Valid_Date(text()); }

void a_datebox::takePasted(const QString& pasted) {
    for (const QString& text : {withPasted(pasted), pasted})
        if (const QDate date = dateIn(text); date.isValid()) return replaceBy(core::DTOSL(date));
    core::Valid_Date(pasted);  // says that it is none
}

// A name that was typed here by mistake, or 12/3o/24.
bool a_datebox::tellRefused() const {
    return !core::Valid_Date(selectedText() == text() ? refused() : text() + refused());
}

void a_datebox::keyPressEvent(QKeyEvent* event) {
    if (goesOnBehindRefused(*event)) return refuse(event->text());
    if (!isModified()) {
        const int start = hasSelectedText() ? selectionStart() : cursorPosition();
        inFront_ = text().left(start);
        behind_ = text().mid(start + selectedText().size());
    }
    const Qt::KeyboardModifiers keys = event->modifiers() & ~Qt::KeypadModifier;
    const bool up = event->key() == Qt::Key_Up, down = event->key() == Qt::Key_Down;
    char period = 0, factor = up ? 'A' : 'S';
    if ((up || down) && keys == Qt::ControlModifier) period = 'M';
    if ((up || down) && keys == Qt::AltModifier) period = 'Y';
    if (event->text() == "+" || event->text() == "=") period = 'D', factor = 'A';
    if (event->text() == "-") period = 'D';
    // A comma, or a dash within a date, parts its figures: 1-2-2024. Any other dash goes back a day.
    const bool isWithin = !date().isValid() || (isModified() && typedOver().size() <= 2);
    const bool parts = event->text() == "," || (event->text() == "-" && isWithin);
    if (!period && !parts) return a_textbox::keyPressEvent(event);
    if (isReadOnly()) return;
    if (parts && !text().isEmpty()) insert("/");
    if (parts || !date().isValid()) return;
    enterDate(core::IDD(date(), period, factor, 1, 'Y'));
    selectAll();
}

a_cntdatepicker::a_cntdatepicker(const char* name, a_datebox* box)
    : a_container(name), txtDate(box), cmdCalendar(new a_lookup_button("cmdCalendar", "e_arrow")) {
    turn_on_off = true;
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFocusProxy(txtDate);
    auto* places = new QHBoxLayout(this);
    places->setContentsMargins(0, 0, 0, 0);
    places->setSpacing(look::SmallGap);
    places->addWidget(txtDate);
    places->addWidget(cmdCalendar);
    cmdCalendar->fillsIn = txtDate;
    cmdCalendar->setFocusPolicy(Qt::NoFocus);
    cmdCalendar->setToolTip("Calendar (F4)");
    connect(cmdCalendar, &QPushButton::clicked, this, [this] {
        const QDate picked = CALENDAR::pick(*cmdCalendar, txtDate->date());
        txtDate->setFocus();  // a search box empties itself then
        // Without a date, what was typed stays.
        if (picked.isValid()) txtDate->enterDate(picked);
        txtDate->selectAll();
    });
}

void a_cntdatepicker::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_F4 ? cmdCalendar->click() : a_container::keyPressEvent(event);
}

}  // namespace classes
