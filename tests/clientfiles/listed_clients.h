// What the tests of the File Listing share: clients in folders, the list as texts, a colleague.
#pragma once

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QDir>
#include <QFile>

#include "classes/lists/shown_rows.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_files.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/processes.h"

struct ListedClients : AtDesk {
    QString folder(const QString& name) {
        QDir(user.folder.path()).mkpath(name);
        return user.path(name) + '/';
    }
    QString makeIn(const QString& folder, const QString& name, const QString& company = "Miller") {
        const QString before = std::exchange(core::settings().gcDataDir, folder);
        const QString stem = user.makeClient(name, company);
        core::settings().gcDataDir = before;
        return stem;
    }
    static QStringList listed(const char* field = "FILENAME", const char* tag = "FILENAME") {
        QStringList texts;
        const tables::RowList rows = clientfiles::FileListTable().rows(tag);
        for (const auto& row : rows)
            texts += classes::shownText(row, rows.column(field));
        return texts;
    }
    static void setWritten(const QString& path, const QDateTime& time) {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::ReadWrite | QFile::ExistingOnly));
        ASSERT_TRUE(file.setFileTime(time, QFile::FileModificationTime));
    }

    const Quickly quickly;
    const QString data = core::settings().gcDataDir;
};

// Another process that has a table open while this lives.
class Colleague {
   public:
    explicit Colleague(const QString& table, const tables::OpenOptions& options = {}) {
        int ready[2];
        EXPECT_EQ(pipe(ready), 0);
        process_ = tables::startProcess([&] {
            const tables::Table open(table, options);
            if (write(ready[1], "!", 1) == 1) pause();
        });
        close(ready[1]);
        char sign;
        EXPECT_EQ(read(ready[0], &sign, 1), 1);
        close(ready[0]);
    }
    ~Colleague() {
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    Colleague(const Colleague&) = delete;

   private:
    pid_t process_;
};
