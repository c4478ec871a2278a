// An accountant who tries everything that is there: menus, toolbars, screens, questions, and what only
// support opens. She fills in what fits a box, as a rule, and mostly goes on with what she has begun; now
// and then she strikes any key. The same seed makes her do the same wherever the program answers the same.
#pragma once

#include <QFileDialog>
#include <QPointer>
#include <random>

#include "classes/a_form.h"
#include "classes/messages/box.h"
#include "support/typist.h"

class Person : public Typist {
   public:
    struct Wanted {
        unsigned seed;
        QString folder;  // with all files that she may choose
        int steps;       // then the system ends the program
        int diesAt;      // at this change of a file it is killed; 0: never
    };
    explicit Person(const Wanted& wanted);

   private:
    void act();
    void note(const QString& what);

    // One thing to do in each.
    void beginsCommand();
    void runsErrand();
    void opensCommonClient();
    void asksSupport();
    void isInPopup(QWidget& popup);
    void choosesFile(QFileDialog& chooser);
    void answers(classes::Box& box);
    void worksIn(QWidget& window);
    void leaves(QWidget& window);
    void fillsIn();
    void walksIn(QAbstractItemView& list);
    void pressesButton(QWidget& window);
    void strikesAnyKey();
    void handlesMainWindow();

    void clicks(QWidget& widget, QPoint place, bool twice = false);
    void clicks(QWidget& widget) { clicks(widget, widget.rect().center()); }

    int below(int limit) { return int(random_() % unsigned(limit)); }
    bool inPercent(int chance) { return below(100) < chance; }
    template <class List>
    auto& oneOf(const List& list) {
        return list[below(int(std::size(list)))];
    }
    template <class Item>
    Item likely(const std::vector<std::pair<Item, int>>& weighted);

    QString text();
    QString amount();
    QString date();
    QString accountNumber();
    QString callForSupport();
    QString fitting(const QString& box);  // by its name

    const Wanted wanted_;
    std::mt19937 random_;
    int step_ = 0;
    int changes_ = 0;  // of files
    int changesNoted_ = 0;
    QString last_;                 // what she did
    QPointer<QWidget> front_;      // the window in which she is,
    QString frontName_;            // its name
    int stepsInFront_ = 0;         // and for how long
    QStringList names_;            // all that support can open, in her order
    std::map<QString, int> done_;  // how often, by bars of menus and buttons
};
