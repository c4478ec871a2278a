#include "housekeeping/archives/file_archive_temp_msg.h"

#include <QGroupBox>

#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "classes/messages/sounds.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;

FILE_ARCHIVE_TEMP_MSG::FILE_ARCHIVE_TEMP_MSG()
    : a_form("FILE_ARCHIVE_TEMP_MSG", "Archived File Selected!") {
    constexpr int Wide = 92;  // letters
    hasCloseBox = false;
    auto* origin = new a_label("This file was created by the auto-archive!");
    origin->setFont(look::bold(font()));
    auto* chkRead = new a_checkbox(
        "chkRead", "I &acknowledge that I have read the above warning and wish to continue.");
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    cmdOK->setEnabled(false);

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(inRed(makeHeading("CAUTION - Please Read Carefully!")));
    lines->addWidget(origin);
    lines->addWidget(makeParagraph(
        "It is NOT intended to be a replacement for your CURRENT data file.  Instead, it "
        "is generally used to determine whether it is the right file to unarchive or to "
        "view the state of the file on a certain day.",
        Wide));
    lines->addWidget(framed(
        "Note:",
        {makeParagraph(
             "1. If you make any changes in this file they will NOT be carried over to your "
             "current data file!",
             Wide),
         makeParagraph(
             "2. To start using this archive file as your permenant file, you will need to "
             "unarchive the file.  To unarchive the file, choose the Archived Files option "
             "under the File menu and click Unarchvie.",
             Wide),
         makeParagraph("2. Your original data file will be selected the next time you start the "
                       "program.",
                       Wide)}));
    lines->addWidget(chkRead);
    lines->addLayout(dialogButtons({cmdOK}));
    connect(chkRead, &QCheckBox::toggled, cmdOK, &QWidget::setEnabled);
    connect(cmdOK, &QPushButton::clicked, this, [this] {
        llCancel = false;
        release();
    });
}

void FILE_ARCHIVE_TEMP_MSG::shown() { Bell(); }

}  // namespace housekeeping
