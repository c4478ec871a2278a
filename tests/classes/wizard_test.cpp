#include "classes/wizard.h"

#include <QTest>
#include <QTimer>

#include "classes/templates/blank_form_wizard_pgf.h"
#include "classes/templates/blank_wizard_form.h"
#include "support/at_desk.h"
#include "support/sizes.h"

namespace classes {

namespace {

struct Wizards : AtDesk {
    // One piece of work for each screen that opens.
    void then(std::vector<std::function<void()>> screens) {
        if (screens.empty()) return;
        QTimer::singleShot(0, desk, [this, screens = std::move(screens)]() mutable {
            const auto steps = std::move(screens.front());
            screens.erase(screens.begin());
            then(std::move(screens));
            steps();
        });
    }
};

}  // namespace

TEST_F(Wizards, AStepShowsItsValuesAgainOnTheWayBack) {
    answers.expect("JOURNAL CODE NOT ENTERED!");
    then({[&] {
              EXPECT_FALSE(control("cmdBack")->isEnabled());
              press("cmdNext");  // refused
              type("txtJCode", "ab");
              press("cmdNext");
          },
          [&] {
              EXPECT_EQ(text("cmdNext"), "&Finished");
              type("cntSetup", "12/31/2025");
              press("cmdBack");
          },
          [&] {
              EXPECT_EQ(text("txtJCode"), "AB");
              type("txtDesc", "Wages");
              QTest::keyClick(control("txtDesc"), Qt::Key_Escape);  // only buttons lead out
              EXPECT_EQ(text("txtDesc"), "");
              type("txtDesc", "Payroll");
              QTest::keyClick(control("txtDesc"), Qt::Key_Return);
              QTest::keyClick(desk->top()->focusWidget(), Qt::Key_Return);  // on Next
          },
          [&] { press("cmdNext"); }});
    NewJournal journal;
    EXPECT_TRUE(runJournalWizard(journal));
    EXPECT_EQ(journal.JCODE + journal.DESC, "ABPayroll");
    EXPECT_EQ(journal.SETUP, QDate(2025, 12, 31));
}

TEST_F(Wizards, EndWhereTheyAreCancelled) {
    for (const bool bySystem : {false, true}) {
        then({[&] {
                  type("txtJCode", "01");
                  press("cmdNext");
              },
              [&] { bySystem ? desk->closeAll() : press("cmdCancel"); }});
        NewJournal journal;
        EXPECT_FALSE(runJournalWizard(journal));
    }
}

TEST_F(Wizards, TheLastStepMayBeginAgain) {
    answers.expect("COUNT AGAIN?", core::Button::Yes);
    then({[&] {
              EXPECT_FALSE(control("cmdPrior")->isVisible());
              EXPECT_EQ(text("lblStep"), "Step 1 of 2");
              press("cmdNext");
          },
          [&] { press("cmdNext"); }, [&] { press("cmdCancel"); }});
    Span span{{2025, 1, 1}, {2025, 12, 31}};
    runSpanWizard(span);
    EXPECT_EQ(answers.texts, QStringList("365 days.\n\nDo you wish to count others?"));
}

TEST_F(Wizards, WorkBetweenTwoStepsMaySendBack) {
    Wizard wizard(2);
    NewJournal journal{.JCODE = "01"};
    QList<int> steps;
    then({[&] { press("cmdNext"); }, [&] { press("cmdCancel"); }});
    wizard.run([&](int step) -> Wizard::Step {
        steps += step;
        if (step == 1) return std::make_unique<blank_form_wizard>(wizard, journal);
        wizard.lnFormNo = 1;
        return nullptr;
    });
    EXPECT_EQ(steps, QList({1, 2, 1}));

    Wizard none(2);
    EXPECT_FALSE(none.run([&](int step) -> Wizard::Step {
        none.lnFormNo = step - 1;
        return nullptr;
    }));
}

TEST_F(Wizards, PagesAreStepsToo) {
    blank_form_wizard_pgf wizard(NewJournal{.JCODE = "01"});
    then({[&] {
        EXPECT_FALSE(control("cmdBack")->isEnabled());
        press("opgPageSelect_2");
        EXPECT_EQ(text("cmdNext").remove('&'), "Finish");
        press("cmdBack");
        EXPECT_EQ(text("cmdNext"), "&Next");
        type("txtDesc", "Payroll");
        press("cmdNext");
        press("cmdNext");
    }});
    wizard.run();
    EXPECT_TRUE(wizard.llFinished);
    EXPECT_EQ(wizard.journal.JCODE + wizard.journal.DESC, "01Payroll");

    answers.expect("CHANGES WERE NOT SAVED!");
    blank_form_wizard_pgf cancelled({});
    then({[&] { press("cmdCancel"); }});
    cancelled.run();
    EXPECT_FALSE(cancelled.llFinished);
}

TEST_F(Wizards, HaveRoom) {
    Wizard wizard(2);
    NewJournal journal;
    Span span;
    for (wizard.lnFormNo = 1; wizard.lnFormNo <= 2; ++wizard.lnFormNo) {
        expectRoomForAll([&]() -> std::unique_ptr<a_form> {
            if (wizard.lnFormNo == 1) return std::make_unique<blank_form_wizard>(wizard, journal);
            return std::make_unique<blank_form_wizard2>(wizard, journal);
        });
        expectRoomForAll([&]() -> std::unique_ptr<a_form> {
            if (wizard.lnFormNo == 1) return std::make_unique<blank_wizard_form>(wizard, span);
            return std::make_unique<blank_wizard_form2>(wizard, span);
        });
    }
    expectRoomForAll([&] { return std::make_unique<blank_form_wizard_pgf>(journal); });
}

}  // namespace classes
