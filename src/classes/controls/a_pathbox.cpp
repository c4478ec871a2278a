#include "classes/controls/a_pathbox.h"

#include <QEvent>
#include <QScopedValueRollback>

#include "core/stored_paths.h"

namespace classes {

namespace {
constexpr int LongestInFullType = 80;
}

a_pathbox::a_pathbox(const char* name, const QString& path)
    : a_textbox(name, 0, OneValue), fullSize_(font().pointSize()) {
    setReadOnly(true);
    setRoom(QString(50, 'n'));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    connect(this, &QLineEdit::textChanged, this, [this] {
        setToolTip(text());
        fitType();
    });
    setText(path);
}

tables::Value a_pathbox::entry() const { return core::storedPath(text()); }

void a_pathbox::setEntry(const tables::Value& value) {
    const auto* stored = std::get_if<QString>(&value);
    setText(stored ? core::pathFromStored(*stored) : QString());
}

void a_pathbox::showEvent(QShowEvent* event) {
    a_textbox::showEvent(event);
    fitType();
}

void a_pathbox::changeEvent(QEvent* event) {
    a_textbox::changeEvent(event);
    if (event->type() != QEvent::FontChange || isFitting_) return;
    fullSize_ = font().pointSize();
    fitType();
}

void a_pathbox::fitType() {
    // A screen notes the full size while it is laid out unseen.
    if (!isVisible() || window()->testAttribute(Qt::WA_DontShowOnScreen)) return;
    const QScopedValueRollback fitting(isFitting_, true);
    QFont type = font();
    type.setPointSize(text().size() > LongestInFullType ? fullSize_ * 4 / 5 : fullSize_);
    setFont(type);
}

}  // namespace classes
