#include "classification/assign/code_screen.h"

#include <QKeyEvent>

#include "classes/entry_dialog.h"
#include "classes/storable_texts.h"

namespace classification {

using namespace classes;
using core::asking;

const QString CodeScreen::NoneMarkedForGroup =
    "No accounts in the grid have been marked to assign to the selected GROUP!";

CodeScreen::CodeScreen(const char* name, const QString& caption,
                       const std::vector<ShownRows::Column>& columns, const QString& markCaption)
    : AssignScreen(name, caption, columns, markCaption),
      codes(stem),
      txtCode(new a_textbox("txtCode", accounts::CodeLength)),
      cmdRemove(new a_commandbutton("cmdRemove", "&Remove")),
      cmdLU_G1(makeLookup("cmdLU_G1", Qt::Key_F4, [this] { lookUpCode(); })),
      cmdNew(new a_commandbutton("cmdNew", "&New")) {
    txtCode->setCapitals();
    cmdCancel = cancelButton(this, [this] {
        txtCode->setText({});
        setTyping(false);
    });
    cmdNew->setToolTip("Add a new group code.");
    cmdCancel->setToolTip(cmdNew->toolTip());
    connect(cmdNew, &QPushButton::clicked, this,
            [this] { tryTo([this] { txtCode->isEnabled() ? saveCode() : beginCode(); }); });
    connect(cmdRemove, &QPushButton::clicked, this, [this] { tryTo([this] { remove(); }); });
    txtCode->setEnabled(false);
    cmdCancel->hide();
}

QLayout* CodeScreen::makeCodeLine(const QString& caption) {
    auto* line = new QHBoxLayout;
    auto* lblGroup = new a_label_right_justified(caption);
    lblGroup->setObjectName("lblGroup");
    for (QWidget* part :
         std::initializer_list<QWidget*>{lblGroup, txtCode, cmdLU_G1, cmdNew, cmdCancel})
        line->addWidget(part);
    return line;
}

a_lookup_button* CodeScreen::makeLookup(const char* name, Qt::Key key, std::function<void()> work) {
    auto* button = new a_lookup_button(name);
    button->setFocusPolicy(Qt::NoFocus);
    button->setShortcut(key);
    button->setToolTip("Lookup (" + QKeySequence(key).toString() + ")");
    connect(button, &QPushButton::clicked, this, [this, work = std::move(work)] { tryTo(work); });
    return button;
}

// --- Picking

QString CodeScreen::pick(const QString& caption, const tables::RowList& codes,
                         const lookups::LookupColumn& column, const QString& first) {
    if (!codes.isEmpty())
        return lookups::LOOKUP_ONE_FIELD(caption, codes, column, first).lcNewValue1;
    asking().tell("NO PRIOR ENTRIES TO LOOKUP!",
                  "There are no prior codes entered for this group code to lookup!");
    return {};
}

QString CodeScreen::pickGroupCode(const QString& caption, const QString& first) const {
    return pick(caption, codes.codes(set()), {"CODE", "Group Code", accounts::CodeLength}, first);
}

// --- A new code

void CodeScreen::setTyping(bool isTyping) {
    cmdNew->setText(isTyping ? "&Save" : "&New");
    if (!isTyping) cmdNew->setFocus();  // what has the cursor is about to go
    txtCode->setEnabled(isTyping);
    if (isTyping) txtCode->setFocus();
    for (QWidget* button : std::initializer_list<QWidget*>{cmdLU_G1, cmdAssign, cmdRemove})
        button->setEnabled(!isTyping);
    cmdCancel->setVisible(isTyping);
}

void CodeScreen::beginCode() {
    if (!mayAddCode()) return;
    txtCode->setText({});
    setTyping(true);
}

void CodeScreen::tellNothingTyped() {
    asking().tell("NO GROUP CODE ENTERED", "You did NOT enter a group code!");
}

void CodeScreen::saveCode() {
    if (!mayAddCode() || !canBeStored({txtCode})) return;
    txtCode->setText(txtCode->text().trimmed());
    if (txtCode->isEmpty()) {
        tellNothingTyped();
    } else if (codes.add(set(), typedCode()) == accounts::GroupCodes::Outcome::Done) {
        setTyping(false);
        return grdAccounts
            ->setFocus();  // where a blank marks one more account, and assigns nothing
    } else {
        asking().tell("CODE ALREADY ENTERED!",
                      "The CODE you entered has already been entered for this group!\n\nEnter a "
                      "different CODE or click the CANCEL button to abort!");
        txtCode->setText({});
    }
    txtCode->setFocus();
}

// Done and the close box ask before they drop a new code that is not saved yet.
void CodeScreen::QueryUnload() {
    const bool isTyped = txtCode->isEnabled() && !txtCode->isEmpty();
    if (!isTyped || agreesToLoseChanges()) return release();
    txtCode->setFocus();
    txtCode->deselect();  // it is typed on, not anew
}

// Esc gives a new code up, not the marks with it.
void CodeScreen::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape && txtCode->isEnabled()) return cmdCancel->click();
    AssignScreen::keyPressEvent(event);
}

// --- Assign and Remove

bool CodeScreen::hasMarksForGroup() {
    return hasMarks({"NO ACCOUNTS ADDED TO GRID - ADD?",
                     "No accounts have been added to the grid!\n\nDo you wish to add the accounts "
                     "that match your keyword and account number selections to the grid?",
                     core::Icon::Exclamation},
                    NoneMarkedForGroup);
}

void CodeScreen::assign() {
    if (txtCode->isEmpty())
        return asking().tell("NO GROUP SELECTED!",
                             "You did not select a GROUP to assign accounts to!");
    if (!hasMarksForGroup()) return;
    const QString CODE = txtCode->text();
    if (apply({"CODE", accounts::groupOf(set()), CODE},
              [&](const auto& marked) { return codes.assign(set(), marked, CODE); }))
        clearIfWanted();
}

void CodeScreen::remove() {
    if (hasMarksForGroup())
        apply({"CODE", accounts::groupOf(set()), {}},
              [&](const auto& marked) { return codes.assign(set(), marked, {}); });
}

}  // namespace classification
