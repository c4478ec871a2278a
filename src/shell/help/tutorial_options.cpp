#include "shell/help/tutorial_options.h"

#include <QDir>

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/client/sample_client.h"
#include "core/configuration/settings.h"
#include "shell/help/pages.h"

namespace shell {

using namespace classes;
using core::asking;

tutorial_options::tutorial_options() : a_form("tutorial_options", "Tutorial Options") {
    auto* opgTutorial = new a_optiongroup(
        "opgTutorial", {"Run Tutorial with videos from the Internet.  (Halvik website)",
                        "Run Tutorial without videos from the Zorvane program folder."});
    explainOption(*opgTutorial, 1, makeHint("This option requires internet access."));
    explainOption(*opgTutorial, 2, makeHint("This option will run the tutorial without videos."));
    const auto start = [=, this] {
        opgTutorial->chosen() == 1 ? openAddress(makersPage("tutorials.html?prod=ZRV"))
                                   : openShippedPage("zrv_tutorial_nv.htm");
        release();
    };

    auto* lines = new QVBoxLayout(this);
    lines->setSpacing(look::Gap);
    lines->addWidget(opgTutorial);
    lines->addWidget(new a_line);
    lines->addWidget(
        withTip("Copy sample data files to the default data directory.",
                makeButton("cmdCopy", "Copy Sample Files", [this] { copySampleFiles(); })),
        0, Qt::AlignLeft);
    lines->addWidget(makeHint(
        "Clicking this button will copy the sample data files to your Default Data Folder."));
    lines->addLayout(dialogButtons({makeButton("cmdOK", "&OK", start)}));
}

void tutorial_options::copySampleFiles() {
    const QString folder = core::settings().gcDataDir;
    if (!QFileInfo(folder).isDir())
        asking().tell("SAMPLE FILES NOT COPIED!",
                      "The default data folder does not exist:\n\n" + folder);
    else if (!core::COPY_SAMPLE_DATA_FILES(true))
        asking().tell("SAMPLE FILES NOT COPIED!", "The sample data files have NOT been copied.");
    else
        core::tellWhereTheSampleIs();
}

QString tutorial_options::videoDrive(const QStringList& drives) {
    if (drives.size() == 1) return drives.first();
    for (const QString& drive : drives)
        for (const QFileInfo& zrv :
             QDir(drive).entryInfoList({"zrv"}, QDir::Dirs))  // in any letters
            if (!QDir(zrv.filePath()).entryList({"videos"}, QDir::Dirs).isEmpty()) return drive;
    return {};
}

}  // namespace shell
