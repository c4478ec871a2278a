#include "classes/desk.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QLayout>
#include <QLineEdit>
#include <QMainWindow>
#include <QMdiSubWindow>
#include <QMenu>
#include <QPlainTextEdit>
#include <QScrollBar>
#include <QTabBar>
#include <optional>

#include "classes/toolbars.h"
#include "core/configuration/settings.h"
#include "core/errors.h"

namespace classes {

namespace {

Desk* theDesk = nullptr;

bool isClick(const QEvent& event) {
    return event.type() == QEvent::MouseButtonPress ||
           event.type() == QEvent::MouseButtonDblClick ||
           event.type() == QEvent::MouseButtonRelease || event.type() == QEvent::ContextMenu;
}

// To whom a click gives the cursor, which is how Qt finds it: a scroll bar, a heading and an empty place pass
// it on to the list that they belong to. None: it stays where it is.
const QWidget* takerOfCursor(const QWidget& clicked) {
    const auto takes = [](const QWidget& widget) { return widget.focusPolicy() & Qt::ClickFocus; };
    for (const QWidget* widget = &clicked; widget; widget = widget->parentWidget()) {
        const QWidget* taker = widget;
        while (taker->focusProxy())
            taker = taker->focusProxy();
        if (widget->isEnabled() && takes(*widget) && takes(*taker)) return taker;
        if (widget->isWindow() || taker == widget->window()->focusWidget()) return nullptr;
    }
    return nullptr;
}

// Whoever scrolls a list, or clicks beside its rows, stays in his cell. What is only proposed there would
// be taken for what he wants.
bool staysInCell(const QWidget& holder, const QWidget& taker, const QWidget& clicked,
                 const QPoint& place) {
    const auto* box = qobject_cast<const QLineEdit*>(&holder);
    const auto* list = qobject_cast<const QAbstractItemView*>(&taker);
    if (!box || box->isModified() || !list || !list->isAncestorOf(box)) return false;
    return !clicked.isAncestorOf(box) || !list->indexAt(place).isValid();
}

// Does this key or click take the cursor out of its box, or press a button?
std::optional<LeftBy> leavingBy(const QWidget& holder, const QWidget& receiver,
                                const QEvent& event) {
    // The second click of a pair comes as a double click alone.
    if (event.type() == QEvent::MouseButtonPress || event.type() == QEvent::MouseButtonDblClick) {
        const QWidget* taker = takerOfCursor(receiver);
        const QPoint place = static_cast<const QMouseEvent&>(event).position().toPoint();
        if (taker && staysInCell(holder, *taker, receiver, place)) return {};
        const bool isPressed =
            qobject_cast<const QAbstractButton*>(&receiver) && receiver.isEnabled();
        const bool isLeft = taker ? taker != &holder : isPressed;
        return isLeft ? std::optional(LeftBy::Other) : std::nullopt;
    }
    if (event.type() == QEvent::Shortcut) return LeftBy::Other;  // of a button or a caption
    if (event.type() != QEvent::KeyPress) return {};
    switch (static_cast<const QKeyEvent&>(event).key()) {
        case Qt::Key_Tab:
            return LeftBy::Tab;
        case Qt::Key_Backtab:
            return LeftBy::BackTab;
        case Qt::Key_Return:
        case Qt::Key_Enter:
            return LeftBy::Enter;
        default:
            return {};
    }
}

QString captionOf(const QWidget& widget) {
    const auto* button = qobject_cast<const QAbstractButton*>(&widget);
    return button ? button->text() : QString();
}

// What a person has pressed, while the box that he leaves is checked. The check may ask him something, or open
// a screen: there the mouse button comes up again, and the control would wait for that for ever.
class Pressed {
   public:
    explicit Pressed(QWidget& control) : control_(&control), caption_(captionOf(control)) {
        const auto note = [this] { hasWaited_ = true; };
        QMetaObject::invokeMethod(&meanwhile_, note, Qt::QueuedConnection);
    }

    // Save may have become Add again: nobody has pressed that.
    bool isStillThere() const {
        return control_ && control_->isEnabled() && control_->isVisible() &&
               captionOf(*control_) == caption_;
    }
    // Where the mouse has gone since, or whether its button is still down, is no matter.
    void letGo(const QMouseEvent& press) const {
        if (!hasWaited_) return;  // the mouse button comes up by itself
        QCoreApplication::postEvent(
            control_, new QMouseEvent(QEvent::MouseButtonRelease, press.position(),
                                      press.scenePosition(), press.globalPosition(), press.button(),
                                      Qt::NoButton, press.modifiers()));
    }

   private:
    const QPointer<QWidget> control_;
    const QString caption_;
    QObject meanwhile_;
    bool hasWaited_ = false;  // for the person, or while windows were drawn
};

// A click on the tab of the page that is open, or of one that is switched off.
bool turnsNoPage(const QWidget& receiver, const QEvent& event) {
    const auto* tabs = qobject_cast<const QTabBar*>(&receiver);
    if (!tabs ||
        (event.type() != QEvent::MouseButtonPress && event.type() != QEvent::MouseButtonDblClick))
        return false;
    const int tab = tabs->tabAt(static_cast<const QMouseEvent&>(event).position().toPoint());
    return tab == tabs->currentIndex() || !tabs->isTabEnabled(tab);
}

// To the next page that a person may see, or the one before.
void turn(a_pageframe& pages, int by) {
    if (!pages.tabBar()->isVisible()) return;
    for (int steps = 1; steps < pages.count(); ++steps) {
        const int page = (pages.currentIndex() + pages.count() + steps * by) % pages.count();
        if (pages.isTabEnabled(page) && pages.isTabVisible(page))
            return pages.byPerson.handle([&] { pages.setCurrentIndex(page); });
    }
}

// What has to be seen of the control with the cursor, which may itself be larger than the desk.
QRect placeOfCursor(const QWidget& holder) {
    if (auto* notes = qobject_cast<const QPlainTextEdit*>(&holder))
        return notes->cursorRect().translated(notes->viewport()->pos());
    if (auto* list = qobject_cast<const QAbstractItemView*>(&holder)) {
        const QRect cell = list->visualRect(list->currentIndex()) & list->viewport()->rect();
        if (!cell.isEmpty()) return cell.translated(list->viewport()->pos());
    }
    return holder.rect();
}

// As little as brings `from` to `to` into a view of this length; the beginning where not all fits.
void scrollToShow(QScrollBar& bar, int from, int to, int length) {
    constexpr int Around = 32;
    if (from >= 0 && to <= length) return;
    bar.setValue(bar.value() + std::min(from - Around, std::max(0, to + Around - length)));
}

}  // namespace

// The frame with caption and close box that a screen gets.
class DeskWindow : public QMdiSubWindow {
   public:
    DeskWindow(a_form& screen, QWidget* parent) : QMdiSubWindow(parent), screen_(screen) {
        Qt::WindowFlags flags = Qt::SubWindow | Qt::CustomizeWindowHint | Qt::WindowTitleHint;
        if (screen.hasCloseBox) flags |= Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
        setWindowFlags(flags);
        // "Stay on Top" would hide the screens that this one opens.
        for (QAction* action : systemMenu()->actions())
            if (action->isCheckable()) systemMenu()->removeAction(action);
        setWidget(&screen);
        setOption(QMdiSubWindow::RubberBandResize, false);
        // The cursor stays in the screen: when the frame is clicked on, and when Tab finds no other control.
        setFocusPolicy(Qt::NoFocus);
    }

    QPointer<QWidget> cursorBelow;  // where it stood in the screen from which this one was opened

    QPoint centredAt;  // where it still lies unless somebody has moved it

    void resizeScreen(const QSize& size) {
        const QMargins frame = contentsMargins();
        isRight_ = true;
        resize(size.grownBy(frame));
        isRight_ = false;
    }

   protected:
    // Qt knows which button lies under the mouse only once that has moved. In a screen that opens there it may not have.
    void mousePressEvent(QMouseEvent* event) override {
        QMouseEvent move(QEvent::MouseMove, event->position(), event->globalPosition(),
                         Qt::NoButton, Qt::NoButton, event->modifiers());
        QMdiSubWindow::mouseMoveEvent(&move);
        QMdiSubWindow::mousePressEvent(event);
    }
    void closeEvent(QCloseEvent* event) override {
        event->ignore();
        if (isInUse()) screen_.close();
    }
    void resizeEvent(QResizeEvent* event) override {
        QMdiSubWindow::resizeEvent(event);
        // Dragged by the user, it keeps its proportions.
        if (!isRight_ && isInUse() && screen_.resizer_ && screen_.allow_resize)
            resizeScreen(screen_.resizer_->proportionate(screen_.size()));
    }

   private:
    // It outlives its screen until the click that has closed both is over.
    bool isInUse() const { return widget() != nullptr; }

    a_form& screen_;
    bool isRight_ = false;
};

Desk::Desk(QWidget* parent) : QMdiArea(parent) {
    theDesk = this;
    setBackground(palette().color(QPalette::Mid).lighter(112));
    setHorizontalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* to) {
        followCursorSoon();
        if (to && top() && top()->isAncestorOf(to)) emit cursorMoved(to);
    });
    if (auto* application = dynamic_cast<Application*>(qApp))
        application->storeBefore = [](QObject& receiver, const QEvent& event) {
            return theDesk && theDesk->storeBefore(receiver, event);
        };
}

Desk::~Desk() {
    theDesk = nullptr;
    qApp->disconnect(this);  // its controls lose the cursor when its own members are gone
}

Desk& Desk::desk() {
    Q_ASSERT(theDesk);
    return *theDesk;
}

void Desk::setPanel(QWidget* panel) {
    panel_ = panel;
    panel->setParent(viewport());
    placePanel();
    panel->lower();
    panel->show();
}

// It would stick out around a screen in pieces, and count as something to scroll to. Whether it is
// shown at all is its owner's business.
void Desk::placePanel() {
    if (panel_) panel_->setGeometry(top() ? QRect() : viewport()->rect());
}

void Desk::resizeEvent(QResizeEvent* event) {
    QMdiArea::resizeEvent(event);
    placePanel();
    // Scroll bars that come and go leave the screens where they are.
    if (std::exchange(room_, maximumViewportSize()) != maximumViewportSize()) keepScreensInView();
}

QPoint Desk::middleFor(const QWidget& window) const {
    QSize free = maximumViewportSize() - window.size();
    if (free.height() < 0) free.rwidth() -= verticalScrollBar()->sizeHint().width();
    if (free.width() < 0) free.rheight() -= horizontalScrollBar()->sizeHint().height();
    return {std::max(0, free.width() / 2), std::max(0, free.height() / 2)};
}

void Desk::keepScreensInView() {
    horizontalScrollBar()->setValue(0);
    verticalScrollBar()->setValue(0);
    for (const a_form* screen : std::as_const(screens_)) {
        auto* window = dynamic_cast<DeskWindow*>(screen->parentWidget());
        if (!window) continue;  // its toolbar is there before it
        const QPoint middle = middleFor(*window);
        if (window->pos() == std::exchange(window->centredAt, middle))
            window->move(middle);
        else
            window->move(std::clamp(window->x(), 0, 2 * middle.x()),
                         std::clamp(window->y(), 0, 2 * middle.y()));
    }
    followCursorSoon();
}

// Once the key has done its work. What is being clicked on is in sight, and must stay under the mouse.
void Desk::followCursorSoon() {
    if (top() && QApplication::mouseButtons() == Qt::NoButton)
        QMetaObject::invokeMethod(this, &Desk::followCursor, Qt::QueuedConnection);
}

void Desk::followCursor() {
    const QWidget* holder = top() ? top()->focusWidget() : nullptr;
    if (!holder || !holder->isVisible() || !viewport()->isAncestorOf(holder)) return;
    const QRect place = placeOfCursor(*holder).translated(holder->mapTo(viewport(), QPoint()));
    scrollToShow(*horizontalScrollBar(), place.left(), place.right(), viewport()->width());
    scrollToShow(*verticalScrollBar(), place.top(), place.bottom(), viewport()->height());
}

void Desk::open(a_form& screen) {
    if (isClosed_) throw core::Abandoned();
    screen.resizer_ = std::make_unique<Resizer>(screen);
    // A click on Cancel that is thought better of leaves the cursor in its box, unchecked as that is.
    for (auto* button : screen.findChildren<a_commandbutton*>())
        if (button->givesUp && button->focusPolicy() != Qt::NoFocus)
            button->setFocusPolicy(Qt::TabFocus);
    QWidget* const cursorBelow = top() ? top()->focusWidget() : nullptr;
    if (a_form* below = top())
        setWorking(*below, false);
    else
        emit busy(true);
    screens_ += &screen;
    placePanel();
    if (auto* main = qobject_cast<QMainWindow*>(window()); main && screen.toolbar) {
        main->addToolBar(Qt::TopToolBarArea, screen.toolbar.get());
        screen.toolbar->show();
        main->layout()->activate();  // the screen is centred in what is left
    }

    auto* window = new DeskWindow(screen, this);
    window->cursorBelow = cursorBelow;
    addSubWindow(window);
    screen.show();
    window->show();
    window->resizeScreen(
        screen.resizer_->sizeAt(screen.allow_resize ? core::settings().gnDefSS : 100));
    if (!screen.allow_resize) window->setFixedSize(window->size());
    window->move(window->centredAt = middleFor(*window));
    setActiveSubWindow(window);
    // Or a button would not show that it has the cursor until Tab has been pressed, whatever Enter does.
    this->window()->setAttribute(Qt::WA_KeyboardFocusChange);
    // Access keys work only where the cursor is. It does not begin in a box that can only be read.
    const QWidget* holder = screen.focusWidget();
    if (!holder || !(holder->focusPolicy() & Qt::TabFocus)) screen.focusNextChild();
    screen.Activate();
    followCursorSoon();
}

void Desk::setWorking(a_form& screen, bool works) {
    screen.parentWidget()->setEnabled(works);
    if (screen.toolbar) screen.toolbar->setWorking(works);
}

void Desk::close(a_form& screen) {
    screens_.removeOne(&screen);
    if (auto* main = qobject_cast<QMainWindow*>(window()); main && screen.toolbar) {
        main->removeToolBar(screen.toolbar.get());
        screen.toolbar->setParent(nullptr);
    }
    QPointer<QWidget> cursorBelow;
    if (auto* window = dynamic_cast<DeskWindow*>(screen.parentWidget())) {
        cursorBelow = window->cursorBelow;
        window->setWidget(nullptr);
        screen.setParent(nullptr);
        removeSubWindow(window);
        window->deleteLater();  // it may be in the middle of its own click
    }
    if (a_form* below = top()) {
        setWorking(*below, true);
        setActiveSubWindow(qobject_cast<QMdiSubWindow*>(below->parentWidget()));
        if (cursorBelow) cursorBelow->setFocus();
    } else {
        placePanel();
        emit busy(false);
    }
}

void Desk::closeAll() {
    isClosed_ = true;
    for (auto screen = screens_.rbegin(); screen != screens_.rend(); ++screen)
        (*screen)->release();
}

// Sees the keys and clicks of the whole program. Qt would take Ctrl+Tab to go from screen to screen, of which
// only one works.
bool Desk::eventFilter(QObject* receiver, QEvent* event) {
    const auto* key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event) : nullptr;
    const auto* widget = qobject_cast<QWidget*>(receiver);
    // Qt shows a click to whoever watches the control, and passes it on to what lies below.
    if (widget && !widget->isEnabled() && isClick(*event)) {
        // The cursor leaves its box, if that lets it go. Then no control has it before the next click or Tab.
        if (event->type() == QEvent::MouseButtonPress && top() && top()->isAncestorOf(widget) &&
            top()->write_buffer())
            top()->setFocus(Qt::MouseFocusReason);
        return true;
    }
    if (key && isAncestorOf(widget)) followCursorSoon();
    if (!key || !(key->modifiers() & Qt::ControlModifier) ||
        (key->key() != Qt::Key_Tab && key->key() != Qt::Key_Backtab) || !isAncestorOf(widget))
        return QMdiArea::eventFilter(receiver, event);
    if (auto* pages = top() ? top()->findChild<a_pageframe*>() : nullptr)
        turn(*pages, key->key() == Qt::Key_Tab ? 1 : -1);
    return true;
}

bool Desk::storeBefore(QObject& receiver, const QEvent& event) {
    a_form* screen = top();
    auto* widget = qobject_cast<QWidget*>(&receiver);
    if (!screen || !widget || !screen->isAncestorOf(widget)) return false;
    QWidget* const holder = screen->focusWidget();
    if (auto* button = qobject_cast<const a_commandbutton*>(widget);
        button && (button->givesUp || (holder && button->fillsIn == holder)))
        return false;
    if (turnsNoPage(*widget, event)) return true;  // and would only take the cursor away
    if (!dynamic_cast<Input*>(holder)) return false;
    const std::optional<LeftBy> by = leavingBy(*holder, *widget, event);
    if (!by) return false;
    const Pressed pressed(*widget);
    if (!screen->write_buffer(*by)) return true;
    // What ran meanwhile may have set the cursor to another box: then the key has done its work.
    if (event.type() == QEvent::KeyPress) return screen->focusWidget() != holder;
    if (screen->isReleased() || !pressed.isStillThere()) return true;
    if (event.type() != QEvent::Shortcut) pressed.letGo(static_cast<const QMouseEvent&>(event));
    return false;
}

}  // namespace classes
