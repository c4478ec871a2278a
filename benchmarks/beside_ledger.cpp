#include "beside_ledger.h"

#include <QDir>
#include <QMainWindow>
#include <QProcess>
#include <QTextStream>

#include "classes/desk.h"
#include "classes/screens.h"
#include "client.h"
#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/ledger/stored_entries.h"
#include "full_client.h"
#include "platform/folders.h"
#include "support/typist.h"

namespace bench {

namespace {

QByteArray bytesOfFile(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) throw std::runtime_error("no file " + path.toStdString());
    return file.readAll();
}

template <class Control>
Control& onTop(const char* name) {
    auto* control = classes::Desk::desk().top()->findChild<Control*>(name);
    if (!control) throw std::runtime_error(std::string("the screen has no ") + name);
    return *control;
}

}  // namespace

std::shared_ptr<QMainWindow> mainWindow() {
    static std::weak_ptr<QMainWindow> living;
    if (auto window = living.lock()) return window;
    const auto window = std::make_shared<QMainWindow>();
    window->setCentralWidget(new classes::Desk);
    window->resize(1280, 900);
    living = window;
    return window;
}

void closeScreens(Typist& typist, std::function<void()> done) {
    typist.then([&typist, done] {
        if (!classes::Desk::desk().top()) return done();
        classes::Desk::desk().top()->release();
        closeScreens(typist, done);
    });
}

BesideLedger::BesideLedger(const QString& sample, bool quick)
    : stem(sample + " BOOKS"), window_(mainWindow()) {
    makeFullClient(sample, stem, quick ? Lines / 10 : Lines);
    writeJournal();
}

void BesideLedger::writeJournal() const {
    QFile file(stem + "-journal");
    if (!file.open(QFile::WriteOnly)) throw std::runtime_error("the journal cannot be written");
    QTextStream journal(&file);
    for (const auto& account : core::accountRows(stem, {"BB1"}))
        journal << "2023/12/31 " << account.text("ACNA") << "\n    (" << account.text("ACNO")
                << ")  $" << account.money("BB1").toString() << "\n\n";
    for (const core::EntryKind kind : {core::EntryKind::Receipt, core::EntryKind::JournalEntry}) {
        const core::StoredEntries stored(stem, kind);
        for (const core::Entry& entry : stored.entries()) {
            if (!countsFor(entry, 1)) continue;
            journal << entry.DATE.toString("yyyy/MM/dd") << " (" << entry.REFNO << ") "
                    << (entry.PAYEE.isEmpty() ? entry.DESC : entry.PAYEE)
                    << (isCash(kind) ? "\n    ; :cash:\n" : "\n    ; :journal:\n");
            for (const core::EntryLine& line : entry.lines)
                journal << "    " << line.ACNO << "  $" << line.AMT.toString() << "\n";
            journal << "\n";
        }
    }
}

Work BesideLedger::ledger(const QStringList& arguments) const {
    return [stem = stem, arguments] {
        QProcess process;
        process.setStandardOutputFile(stem + "-ledger");
        process.start("ledger", QStringList{"--args-only", "-f", stem + "-journal"} + arguments);
        if (!process.waitForFinished(-1) || process.exitCode() != 0)
            throw std::runtime_error("ledger has failed: " +
                                     process.readAllStandardError().toStdString());
        return 0;
    };
}

QByteArray BesideLedger::theirs() const { return bytesOfFile(stem + "-ledger"); }

Work BesideLedger::atScreen(const char* screen, std::function<void(Typist&)> steps) const {
    return [*this, screen, steps] {
        core::SelectedClient& client = core::selectedClient();
        client.gcFileSelected = stem;
        client.glFileSelected = true;
        core::COPRO2MEM(core::profileOf(stem));
        client.gcR2D_Folder = platform::withSeparator(stem + "-reports");
        window_->show();

        Typist typist;
        classes::Loop loop;
        typist.then(startClock);
        typist.then([&] { classes::runNamed(screen); });
        steps(typist);
        closeScreens(typist, [&] { loop.end(); });
        loop.run();
        return 0;
    };
}

Work BesideLedger::report(const char* screen, const QString& keys, const char* type) const {
    return atScreen(screen, [folder = stem + "-reports", keys, type](Typist& typist) {
        QDir(folder).removeRecursively();
        QDir().mkpath(folder);
        typist.types(keys);
        typist.then([] { onTop<QCheckBox>("chkToFile").click(); });
        typist.then(startClock);
        typist.types("{Alt+P}");
        typist.then([type] {
            auto& types = onTop<classes::a_combobox>("cboPTFType");
            types.setEntry(QString(type));
            types.changed();
        });
        typist.types("{Alt+P}");
        typist.then(stopClock);
    });
}

QByteArray BesideLedger::ours() const {
    const QDir folder(stem + "-reports");
    return bytesOfFile(folder.filePath(folder.entryList(QDir::Files).value(0, "(none)")));
}

}  // namespace bench
