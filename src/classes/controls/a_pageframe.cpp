#include "classes/controls/a_pageframe.h"

#include <QTabBar>
#include <QWheelEvent>

namespace classes {

namespace {

struct Tabs : QTabBar {
    explicit Tabs(a_pageframe& pages) : pages(pages) {}
    bool event(QEvent* event) override {
        if (!event->isInputEvent() && event->type() != QEvent::Shortcut)
            return QTabBar::event(event);
        return pages.byPerson.handle([&] { return QTabBar::event(event); });
    }
    // The wheel turns no page: the mouse often lies on the tabs by chance.
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }

    a_pageframe& pages;
};

}  // namespace

a_pageframe::a_pageframe(const char* name) {
    setObjectName(name);
    setTabBar(new Tabs(*this));
    // Tab leads from field to field; pages are turned by their access keys and Ctrl+Tab.
    tabBar()->setFocusPolicy(Qt::ClickFocus);
    connect(this, &QTabWidget::currentChanged, this, [this] {
        const bool isChosen = byPerson.isNow();
        byPerson.leadsTo([this] { emit turned(); });
        if (isChosen) emit entered();
    });
}

QWidget* a_pageframe::addPage(const QString& caption, const char* name) {
    auto* page = new QWidget;
    addTab(page, caption);
    page->setObjectName(*name ? QString(name) : QString("page%1").arg(count()));
    return page;
}

void a_pageframe::hideTabs() {
    tabBar()->hide();
    setDocumentMode(true);
}

}  // namespace classes
