// A screen with a tree of topics on the left, the chosen topic's page under its name on the right, and
// buttons below. A screen fills its pages, adds its buttons, and then reads the topics:
//
//     auto* fields = new Fields(page(2));
//     addButtons({cmdOK});
//     fillTopics("ZRV_CLIENT.DBF");
#pragma once

#include "classes/a_form.h"

namespace classes {

class a_topics;

class TopicsForm : public a_form {
    Q_OBJECT

   public:
    // Page 1 is shown under `heading` until a topic is chosen.
    TopicsForm(const char* name, const QString& caption, const QString& heading, int pages);

   protected:
    QWidget* page(int number) const { return pgfPages->page(number); }
    void addButtons(std::initializer_list<QWidget*> buttons);  // and Cancel
    // From this table of those that ship with the program. Opens on its selected topic, or on `topic`.
    void fillTopics(const QString& table, const QString& topic = {});

    // For a check that fails: chooses the topic on whose page the control is, and sets the cursor there.
    void goTo(QWidget& control);

   private:
    a_pageframe* const pgfPages;
    a_topics* oleTree;
};

}  // namespace classes
