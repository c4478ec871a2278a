#include "updater/run_state.h"

#include <QFileInfo>

#include "platform/programs.h"
#include "tables/file.h"

namespace updater {

QString RunState::programName() const { return platform::programFileName(lcProgPrefix); }
QString RunState::ownPackage() const { return tables::actualPath(gcSysFiles + package()); }
QString RunState::ownDescriptor() const { return tables::actualPath(gcSysFiles + descriptor()); }

QString RunState::updateFoundFlag() const {
    return tables::actualPath(gcSysFiles + QFileInfo(lcprogram).completeBaseName().toUpper() +
                              "_UPDATE_FOUND.MEM");
}

}  // namespace updater
