#include "classes/controls/a_pageframe.h"

#include <QTabBar>
#include <QWheelEvent>

namespace classes {

namespace {

// The wheel turns no page: the mouse often lies on the tabs by chance.
struct Tabs : QTabBar {
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }
};

}  // namespace

a_pageframe::a_pageframe(const char* name) {
    setObjectName(name);
    setTabBar(new Tabs);
    // Tab leads from field to field; pages are turned by their access keys and Ctrl+Tab.
    tabBar()->setFocusPolicy(Qt::ClickFocus);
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
