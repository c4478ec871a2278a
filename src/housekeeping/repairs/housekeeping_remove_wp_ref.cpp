#include "housekeeping/repairs/housekeeping_remove_wp_ref.h"

#include "classes/desk.h"
#include "classes/fields.h"
#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "core/trouble.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;
using core::asking;

void HOUSEKEEPING_REMOVE_WP_REF::bringUp() {
    static QPointer<QDialog> theWindow;
    if (!theWindow) theWindow = new HOUSEKEEPING_REMOVE_WP_REF(Desk::desk().window());
    theWindow->show();
    theWindow->activateWindow();
}

HOUSEKEEPING_REMOVE_WP_REF::HOUSEKEEPING_REMOVE_WP_REF(QWidget* parent) : QDialog(parent) {
    setObjectName("HOUSEKEEPING_REMOVE_WP_REF");
    setWindowTitle("Remove Workpaper Reference Numbers?");
    auto* cmdRemove = new a_commandbutton("cmdRemove", "&Remove");
    a_commandbutton* cmdCancel = cancelButton(this, [this] { reject(); });
    auto* lines = new QVBoxLayout(this);
    lines->setSizeConstraint(QLayout::SetFixedSize);
    lines->addWidget(makeParagraph(
        "This option will remove all workpaper reference numbers from all accounts and books.  "));
    lines->addWidget(
        inRed(makeParagraph("CAUTION: If this option is ran, there will be no way to "
                            "retrieve the removed workpaper reference numbers.")));
    lines->addLayout(new Buttons({cmdRemove, cmdCancel}));
    cmdCancel->setFocus();  // nothing more is asked
    connect(cmdRemove, &QPushButton::clicked, this, &HOUSEKEEPING_REMOVE_WP_REF::remove);
    // A screen may be in the middle of an account.
    connect(&Desk::desk(), &Desk::busy, cmdRemove, &QWidget::setDisabled);
}

void HOUSEKEEPING_REMOVE_WP_REF::remove() {
    if (!core::selectedClient().glFileSelected)
        return asking().tell("YOU DO NOT HAVE A FILE SELECTED!",
                             "You will need to select a file before you can remove its workpaper "
                             "reference numbers.",
                             core::Icon::Stop);
    try {
        const tables::NoQuestions noCommandToAbandon;
        const core::ProgressNote note(" REMOVING WORKPAPER REFERENCE NUMBERS ");
        core::REMOVE_WP_REF();
    } catch (const tables::TableError& error) {
        return core::tellTrouble(error);
    }
    asking().tell("WORKPAPER REFERENCE NUMBERS REMOMVED",
                  "All workpaper reference numbers were removed successfully!",
                  core::Icon::Information);
    accept();
}

}  // namespace housekeeping
