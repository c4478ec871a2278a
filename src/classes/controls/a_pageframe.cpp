#include "classes/controls/a_pageframe.h"

#include <QTabBar>

namespace classes {

a_pageframe::a_pageframe(const char* name) {
    setObjectName(name);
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
