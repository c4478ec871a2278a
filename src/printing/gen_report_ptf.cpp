#include "printing/gen_report_ptf.h"

#include <QDir>

namespace printing {

using classes::a_commandbutton;

GEN_REPORT_PTF::GEN_REPORT_PTF(const FileOptions& proposed)
    : FileOptionsScreen("GEN_REPORT_PTF", "Print to File Options", proposed) {
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    addButtons({cmdOK});
    connect(cmdOK, &QPushButton::clicked, this, [this] {
        if (!check_settings()) return;
        save(QDir::currentPath());
        llOk2Continue = true;
        release();
    });
}

void GEN_REPORT_PTF::giveUp() {
    llOk2Continue = false;
    release();
}

}  // namespace printing
