#include "shell/running_marker.h"

#include <QFile>

#include "core/configuration/settings.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/error.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace shell {

namespace {

QString markerOf(bool allUsers) {
    const QString all = platform::withSeparator(qEnvironmentVariable("ALLUSERSPROFILE"));
    return (allUsers && !all.isEmpty() ? all : platform::userFolder()) + "ZRVON.MEM";
}

}  // namespace

void setRunningMarker() {
    const QString path = markerOf(!core::settings().gcAllUsers.isEmpty());
    if (core::exists(path)) return;
    tables::MemoryFile marker;
    marker.set("glZRVON", true);
    try {
        marker.write(path);
    } catch (const tables::TableError&) {
    }
}

void eraseRunningMarker() {
    for (bool allUsers : {false, true})
        QFile::remove(tables::actualPath(markerOf(allUsers)));
}

}  // namespace shell
