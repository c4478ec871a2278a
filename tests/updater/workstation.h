// A computer with a small program folder of 2024, and a maker who has a release of 2025 for it.
#pragma once

#include <QDirIterator>
#include <QSettings>

#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/configuration/encipherment.h"
#include "folders.h"
#include "platform/folders.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/desktop.h"
#include "support/files.h"
#include "updater/install.h"
#include "updater/main_flow.h"
#include "updater/package/release.h"

class Workstation {
   public:
    Workstation() {
        core::MAKE_CFG();
        core::putInConfiguration({{"DL_LAST", longAgo}});
        answers.texts.clear();
        core::stopClockAt(now);
        updater::makeKeyPair(key);
        layOut(program, "old", oldTime, {"ZRV", "UPDATER.EXE", "Table.dbf", "Pages/a.htm", "kept"});
        updater::makeRelease(program, key, names, user.path("first"));
        layOut(made, "new", newTime, {"ZRV", "UPDATER.EXE", "TABLE.DBF", "PAGES/A.HTM", "more/b"});
        updater::makeRelease(made, key, names, release);
        QDir().mkpath(shared);
        QDir::setCurrent(program);
        updater::patienceWithProgram = {};
    }
    ~Workstation() {
        QDir::setCurrent(workingFolder_);
        platform::setProgramFolder(SHIPPED_DATA);
        core::stopClockAt({});
    }

    static void layOut(const QString& folder, const QByteArray& version, const QDateTime& time,
                       const QStringList& files) {
        for (const QString& name : files) {
            QDir().mkpath(QFileInfo(folder + name).path());
            writeFile(folder + name, version + ' ' + name.toUtf8());
            setTime(folder + name, time);
        }
        QFile::setPermissions(folder + "ZRV", QFile::permissions(folder + "ZRV") | QFile::ExeOwner);
        writeFile(folder + "ZRV_SETTINGS.INI", readFile(SHIPPED_DATA "/ZRV_SETTINGS.INI"));
    }
    static void setTime(const QString& path, const QDateTime& time) {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::ReadWrite) &&
                    file.setFileTime(time, QFile::FileModificationTime));
    }
    void putReleaseInto(const QString& folder) const {
        for (const QString& name : {names.package(), names.descriptor()})
            writeFile(folder + name, readFile(release + name));
    }
    void choose(int option, const QString& folder) const {
        core::putInConfiguration({{"DL_OPTION", tables::valueOf(option)}, {"DL_SOURCE", folder}});
    }
    void setOwn(const QString& setting, const QString& value) const {
        QSettings(system + "ZRV_SETTINGS.INI", QSettings::IniFormat).setValue(setting, value);
    }
    void run() {
        updater::runUpdater(arguments, window);
        core::settings().gcSysFiles = system;
    }

    // "old" or "new" when the folder holds all of the one and nothing else; else all that it holds.
    std::string version() const {
        QStringList files;
        QDirIterator all(program, QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                         QDirIterator::Subdirectories);
        while (all.hasNext()) {
            const QString name = all.next().mid(program.size());
            if (name != "ZRV_SETTINGS.INI")
                files += all.fileInfo().isDir() ? name : name + '=' + readFile(all.filePath());
        }
        files.sort();
        const std::string found = files.join(',').toStdString();
        const QFileInfo file(program + "ZRV");
        if (found ==
                "Pages,Pages/a.htm=old Pages/a.htm,Table.dbf=old Table.dbf,UPDATER.EXE=old "
                "UPDATER.EXE,UPDATER.NEW=old UPDATER.EXE,ZRV=old ZRV,kept=old kept" &&
            file.isExecutable())
            return "old";
        if (found ==
                "Pages,Pages/a.htm=new PAGES/A.HTM,Table.dbf=new TABLE.DBF,UPDATER.EXE=new "
                "UPDATER.EXE,UPDATER.NEW=new UPDATER.EXE,ZRV=new ZRV,kept=old kept,more,more/b=new "
                "more/b" &&
            file.isExecutable() && file.lastModified() == newTime.addSecs(-1))
            return "new";
        return found;
    }
    QDateTime stamp() const {
        const tables::Table table = core::openConfiguration();
        return table.record(1).time(table.field("DL_LAST"));
    }
    static std::string updateFilesIn(const QString& folder) {  // "exe mem"
        return QDir(folder)
            .entryList({"upd_*"})
            .replaceInStrings("upd_zrv06.", "")
            .join(' ')
            .toStdString();
    }

    NewUser user;
    Answers answers;
    NotedDesktop desktop;
    const Quickly quickly;
    updater::xfrm window;

    const updater::UpdateNames names{"zrv", "06"};
    const QString system = core::settings().gcSysFiles, program = user.path("program/"),
                  shared = user.path("shared/"), key = user.path("key"), made = user.path("made/"),
                  release = user.path("release/");
    const QDateTime longAgo{{2020, 1, 1}, {1, 0}}, oldTime{{2024, 5, 6}, {0, 10}},
        newTime{{2025, 7, 8}, {12, 30, 41}},  // a ZIP knows even seconds only
        now{{2026, 2, 3}, {9, 15}};
    QStringList arguments{system};

   private:
    const QString workingFolder_ = QDir::currentPath();
};
