#include "reports/documents/housekeeping_fix_doc_paths_batch_confirm.h"

#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "reports/documents/path_grid.h"

namespace reports {

using namespace classes;

HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM::HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM(
    const DocumentLinks& proposed)
    : a_form("HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM", "Confirm Changes"),
      CONFIRMPATHS("DOCPATH1 C(75), NEWPATH C(75), MISSING L") {
    for (const DocumentLink& link : proposed)
        llbadpaths |= CONFIRMPATHS.add(link.DOCPATH1, link.NEWPATH, isMissingDocument(link.NEWPATH))
                          .flag("MISSING");
    auto* grdConfirm = new PathGrid("grdConfirm", CONFIRMPATHS,
                                    {{"DOCPATH1", "Current Path"}, {"NEWPATH", "New Path"}});
    grdConfirm->setSelectionMode(QAbstractItemView::NoSelection);  // a marked row would not be red
    grdConfirm->isRed = [this](const QModelIndex& cell) {
        return cell.column() == 1 && CONFIRMPATHS[std::size_t(cell.row())].flag("MISSING");
    };
    auto* lblBadPaths = new a_label(
        "The files shown in red do not exist in the specified location!", "lblBadPaths");
    QPalette red = lblBadPaths->palette();
    red.setColor(QPalette::WindowText, look::Red);
    lblBadPaths->setPalette(red);
    auto* cmdApply = new a_commandbutton("cmdApply", "&Apply");
    connect(cmdApply, &QPushButton::clicked, this, [this] { apply(); });

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new a_label(
        "The following files will be updated with a new path.  Review the list carefully and click "
        "Apply if the new file paths are correct, or click Cancel to make corrections."));
    lines->addWidget(grdConfirm);
    Buttons* buttons = dialogButtons({cmdApply});
    cmdCancel->setObjectName("cmdQuit");
    buttons->insertWidget(0, lblBadPaths);
    lines->addLayout(buttons);
    lblBadPaths->setVisible(llbadpaths);
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM::apply() {
    llOk2Continue = !llbadpaths ||
                    core::asking().agree("FILES DO NOT EXIST",
                                         "Some of the files do not exist in the new location!  Are "
                                         "you sure you want to continue and apply the new paths?");
    release();
}

}  // namespace reports
