#include "classes/resizer.h"

#include <QAbstractButton>
#include <QAbstractScrollArea>
#include <QGroupBox>
#include <QLabel>
#include <QLayout>
#include <QTabWidget>
#include <QWindow>
#include <cmath>

namespace classes {

namespace {

constexpr int SmallestFont = 7;

// Whose children are controls of the screen, not parts of a control.
bool isContainer(const QWidget& widget) {
    const QMetaObject* type = widget.metaObject();
    return widget.inherits("classes::a_container") || widget.inherits("QGroupBox") ||
           type == &QWidget::staticMetaObject || type == &QFrame::staticMetaObject;
}

QList<QWidget*> childrenOf(const QWidget& container) {
    return container.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly);
}

// Layouts remember sizes, and learn of a change only while they are on the screen.
void forgetSizes(QLayoutItem& item) {
    if (QLayout* layout = item.layout())
        for (int i = 0; i < layout->count(); ++i)
            forgetSizes(*layout->itemAt(i));
    item.invalidate();
}

// The controls that can have the cursor, as the layouts place them: column by column, line by line.
void collect(QLayoutItem& item, QList<QWidget*>& order) {
    if (QLayout* layout = item.layout())
        for (int i = 0; i < layout->count(); ++i)
            collect(*layout->itemAt(i), order);
    QWidget* widget = item.widget();
    if (!widget) return;
    if (auto* pages = qobject_cast<QTabWidget*>(widget)) {
        for (int i = 0; i < pages->count(); ++i)
            if (QLayout* layout = pages->widget(i)->layout()) collect(*layout, order);
    } else if (isContainer(*widget) && widget->layout()) {
        // One that passes the cursor on to its box is a stop of Qt's, wherever it stands in the order.
        if (widget->focusProxy()) order += widget;
        collect(*widget->layout(), order);
    } else if (widget->focusPolicy() != Qt::NoFocus) {
        order += widget;
    }
}

void giveRoom(QWidget& container) {
    for (QWidget* child : childrenOf(container)) {
        QSizePolicy policy = child->sizePolicy();
        policy.setRetainSizeWhenHidden(true);
        child->setSizePolicy(policy);
        const auto* button = qobject_cast<QAbstractButton*>(child);
        const bool hasText = button ? !button->text().isEmpty() : !!qobject_cast<QLabel*>(child);
        if (hasText) {
            const QSize needed = child->sizeHint() * 1.1 + QSize(2, 0);
            child->setMinimumSize(
                child->minimumSize().expandedTo(needed).boundedTo(child->maximumSize()));
        }
        if (auto* pages = qobject_cast<QTabWidget*>(child))
            for (int i = 0; i < pages->count(); ++i)
                giveRoom(*pages->widget(i));
        else if (isContainer(*child))
            giveRoom(*child);
    }
    if (container.layout()) forgetSizes(*container.layout());
}

}  // namespace

Resizer::Resizer(QWidget& window) : window_(window) {
    giveRoom(window);
    if (QLayout* layout = window.layout()) {
        window.resize(layout->totalSizeHint().expandedTo(window.minimumSize()));
        QList<QWidget*> order;
        collect(*layout, order);
        for (qsizetype i = 1; i < order.size(); ++i)
            QWidget::setTabOrder(order[i - 1], order[i]);
    }
    // Page sets place their pages only when they are shown.
    window.setAttribute(Qt::WA_DontShowOnScreen);
    window.show();
    design_ = laidOutFor_ = window.size();
    record(window);
    window.hide();
    window.setAttribute(Qt::WA_DontShowOnScreen, false);
    // Where a window is known before it is shown, some window managers place it without saying where. Then
    // its lists would drop down elsewhere.
    if (QWindow* known = window.windowHandle()) known->destroy();
    freeSizes();
}

void Resizer::record(QWidget& container) {
    if (QLayout* layout = container.layout()) {
        layout->activate();
        layout->setGeometry(container.contentsRect());
    }
    for (QWidget* child : childrenOf(container)) {
        if (child->isWindow()) continue;
        controls_.push_back({child, child->geometry(), child->font().pointSizeF(), false});
        if (auto* pages = qobject_cast<QTabWidget*>(child)) {
            const int current = pages->currentIndex();
            for (int i = 0; i < pages->count(); ++i) {
                // A page that was never current has no size.
                pages->setCurrentIndex(i);
                QWidget& page = *pages->widget(i);
                controls_.push_back({&page, page.rect(), 0, true});
                record(page);
            }
            pages->setCurrentIndex(current);
        } else if (isContainer(*child)) {
            record(*child);
        }
    }
    delete container.layout();
}

void Resizer::freeSizes() {
    for (const Control& control : controls_) {
        control.widget->setMinimumSize(0, 0);
        control.widget->setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    }
    window_.setMinimumSize(0, 0);
}

QSize Resizer::sizeAt(int percent) const {
    const int height = int(std::lround(design_.height() * percent / 100.0));
    return {height * design_.width() / design_.height(), height};
}

QSize Resizer::proportionate(QSize wanted) const {
    const qint64 w = wanted.width(), h = wanted.height();
    const qint64 w0 = design_.width(), h0 = design_.height();
    const bool isWider = w * h0 > h * w0, isHigher = w * h0 < h * w0;
    // Smaller than designed it fits into what was asked for, else it covers that.
    const bool isSmaller = w < w0 || h < h0;
    if (isSmaller ? isWider : isHigher) return {int(h * w0 / h0), int(h)};
    if (isSmaller ? isHigher : isWider) return {int(w), int(w * h0 / w0)};
    return wanted;
}

void Resizer::layOut() {
    const QSize size = window_.size();
    const double wide = double(size.width()) / design_.width();
    const double high = double(size.height()) / design_.height();
    if (size == laidOutFor_ || (wide <= 0.5 && high <= 0.5)) return;
    laidOutFor_ = size;

    // Sizes are rounded, and tabs do not grow exactly with their page set: whatever holds other
    // controls has factors of its own.
    QHash<const QWidget*, QSizeF> factors;
    for (const Control& control : controls_) {
        if (!control.widget) continue;
        QWidget& widget = *control.widget;
        if (control.isPage) {
            const QSize now = widget.parentWidget()->size();  // its own follows when it is shown
            factors.insert(&widget, {double(now.width()) / control.place.width(),
                                     double(now.height()) / control.place.height()});
            continue;
        }
        const QSizeF factor = factors.value(widget.parentWidget(), {wide, high});
        if (control.fontSize > 0) {
            QFont font = widget.font();
            const double exact = control.fontSize * wide;
            const bool isForTabs = qobject_cast<QTabWidget*>(&widget);
            font.setPointSize(std::max(
                SmallestFont, int(isForTabs ? std::floor(exact) + 1 : std::ceil(exact - 1e-6))));
            widget.setFont(font);
        }
        const auto scaled = [](int length, double by) { return int(std::lround(length * by)); };
        // Rounded at both ends, so that it ends where its container does, as before.
        const int left = scaled(control.place.x(), factor.width());
        const int end = scaled(control.place.x() + control.place.width(), factor.width());
        widget.setGeometry(left, scaled(control.place.y(), factor.height()), end - left,
                           scaled(control.place.height(), factor.height()));
        factors.insert(&widget, {double(widget.width()) / std::max(1, control.place.width()),
                                 double(widget.height()) / std::max(1, control.place.height())});
    }
}

}  // namespace classes
