// Pages, of which one is shown. They are numbered from 1.
#pragma once

#include <QTabWidget>

#include "classes/controls/by_person.h"

namespace classes {

class a_pageframe : public QTabWidget {
    Q_OBJECT

   public:
    explicit a_pageframe(const char* name);

    // The page, to be filled by a layout of its own.
    QWidget* addPage(const QString& caption, const char* name = "");
    void hideTabs();  // only the screen turns the pages

    int activePage() const { return currentIndex() + 1; }
    void setActivePage(int page) { setCurrentIndex(page - 1); }
    QWidget* page(int page) const { return widget(page - 1); }
    void setPageEnabled(int page, bool enabled) { setTabEnabled(page - 1, enabled); }

    ByPerson byPerson{*this};

   signals:
    void turned();  // another page is shown. Screens that read something then listen to this one
    // After that, by a person, who goes on there; also where something could not be read.
    void entered();
};

}  // namespace classes
