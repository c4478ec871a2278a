#include "update_lines.h"

#include <QDir>
#include <QProcess>
#include <QRandomGenerator>
#include <QScopeGuard>
#include <QSettings>

#include "core/configuration/settings.h"
#include "nobody.h"
#include "platform/folders.h"
#include "tables/structure.h"
#include "tables/unit.h"
#include "updater/main_flow.h"
#include "updater/package/release.h"

namespace bench {

namespace {

struct Nodding : Nobody {
    core::Button show(const core::Message&) override { return core::Button::Ok; }
};

class Update {
   public:
    explicit Update(const QString& folder) : folder_(folder) {}
    ~Update() {
        server_.closeWriteChannel();
        server_.waitForFinished();
    }

    std::int64_t ours() {
        const QString program = emptied("ours");
        QFile::copy(folder_ + "made/ZRV_SETTINGS.INI", program + "ZRV_SETTINGS.INI");
        Nodding person;
        const auto asBefore =
            qScopeGuard([asking = core::setAsking(&person), working = QDir::currentPath(),
                         shipped = platform::programFolder(), settings = core::settings()] {
                core::setAsking(asking);
                QDir::setCurrent(working);
                platform::setProgramFolder(shipped);
                core::settings() = settings;
            });
        QDir::setCurrent(program);
        updater::xfrm window;
        startClock();
        updater::runUpdater({folder_ + "system/"}, window);
        stopClock();
        return bytesIn(program);
    }

    std::int64_t theirs() {
        const QString program = emptied("theirs"), package = folder_ + "fetched.zip";
        startClock();
        QProcess::execute("curl", {"-s", "--noproxy", "*", "-u", "ann:s3cret pw", "-o", package,
                                   "ftp://" + host_ + "/www/zrv_updates/upd_zrv06.exe"});
        QProcess::execute("unzip", {"-q", "-o", package, "-d", program});
        stopClock();
        return bytesIn(program);
    }

   private:
    QString emptied(const char* name) {
        if (host_.isEmpty()) prepare();
        QDir(folder_ + name).removeRecursively();
        QDir().mkpath(folder_ + name);
        return folder_ + name + '/';
    }

    static std::int64_t bytesIn(const QString& folder) {
        std::int64_t bytes = 0;
        for (const QFileInfo& file : QDir(folder).entryInfoList(QDir::Files))
            bytes += file.size();
        return bytes;
    }

    // Twenty libraries, which pack to about half their size, as programs do.
    void layOutProgram(const QString& made) const {
        QRandomGenerator random(1);
        QByteArray bytes(4'400'000, '\0');
        for (int number = 0; number < 20; ++number) {
            for (char& byte : bytes)
                byte = char(random.bounded(16));
            QFile file(made + (number == 0 ? "ZRV" : QString("%1.DLL").arg(number)));
            if (file.open(QFile::WriteOnly)) file.write(bytes);
        }
        QFile::copy(SHIPPED_DATA "/ZRV_SETTINGS.INI", made + "ZRV_SETTINGS.INI");
        QFile::copy(SHIPPED_DATA "/ZRV.HTM", made + "UPDATER.EXE");
    }

    void prepare() {
        for (const char* name : {"made", "system"})
            QDir().mkpath(folder_ + name);
        layOutProgram(folder_ + "made/");
        updater::makeKeyPair(folder_ + "key");
        updater::makeRelease(folder_ + "made", folder_ + "key", {"zrv", "06"},
                             folder_ + "files/www/zrv_updates");
        server_.start("/usr/bin/python3", {FTP_SERVER, folder_});
        while (!server_.canReadLine() && server_.waitForReadyRead()) {
        }
        host_ = "127.0.0.1:" + server_.readLine().trimmed();

        QSettings own(folder_ + "system/ZRV_SETTINGS.INI", QSettings::IniFormat);
        own.setValue("Update/Host1", host_);
        own.setValue("Update/User1", "ann");
        own.setValue("Update/Password1", "s3cret pw");
        tables::createTable(folder_ + "system/ZRV06.CFG", *tables::Layout::parse("DL_LAST T"));
        const tables::Table table(folder_ + "system/ZRV06.CFG");
        tables::Unit::run(table,
                          [&](tables::Unit& unit) { unit.append(table, table.newRecord()); });
    }

    const QString folder_;
    QProcess server_;
    QString host_;
};

}  // namespace

std::vector<Line> updateLines(const QString& folder) {
    const auto update = std::make_shared<Update>(QDir(folder).absolutePath() + '/');
    return {{"update of 50 MB, beside curl and unzip", 1.5, [=] { return update->ours(); },
             [=] { return update->theirs(); }}};
}

}  // namespace bench
