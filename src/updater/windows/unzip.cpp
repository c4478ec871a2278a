#include "updater/windows/unzip.h"

#include <QProgressDialog>

#include "tables/error.h"
#include "updater/package/installation.h"

namespace updater {

bool UNZIP::extract(const Package& package, const QString& programFolder) {
    constexpr int Steps = 100;
    QProgressDialog window("Installing the update ...", "Cancel", 0, Steps, parentWidget());
    window.setWindowTitle("HALVIK Update");
    window.setWindowModality(Qt::ApplicationModal);
    window.setAutoReset(false);
    window.setMinimumWidth(360);
    window.show();
    return installFiles(package.archive(), programFolder, programName_, [&](double done) {
        window.setValue(int(done * Steps));
        return !window.wasCanceled();
    });
}

std::optional<QDateTime> UNZIP::ltDT(const QString& package) const {
    try {
        const platform::ZipArchive archive(package);
        const auto* program = memberNamed(archive, programName_);
        if (!program) return {};
        return readAsUniversal(program->time).addSecs(-program->time.time().second());
    } catch (const tables::TableError&) {
        return {};
    }
}

}  // namespace updater
