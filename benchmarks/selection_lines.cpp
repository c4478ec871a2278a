#include "selection_lines.h"

#include <QFile>
#include <stdexcept>

#include "core/asking.h"
#include "core/client_files.h"
#include "core/configuration.h"
#include "core/selected_client.h"
#include "core/selection.h"
#include "core/settings.h"
#include "platform/folders.h"
#include "tables/unit.h"

namespace bench {

namespace {

// Nothing is to be asked here.
class Nobody : public core::Asking {
   public:
    core::Button show(const core::Message& message) override { refuse(message.text); }
    std::optional<QString> askText(const core::TextQuestion& question) override {
        refuse(question.prompt);
    }
    QString chooseFile(const core::FileQuestion& question) override { refuse(question.prompt); }
    QString chooseFolder(const core::FolderQuestion& question) override { refuse(question.prompt); }
    QString choosePrinter(const QString& current) override { refuse(current); }
    bool FILE_ASK2UPDATE(const QString& stem) override { refuse(stem); }
    void FILE_CLIENT_INFORMATION() override { refuse("Client Information"); }
    bool FILE_ARCHIVE_TEMP_MSG() override { refuse("archive copy"); }
    void showStatusPanel(bool) override {}
    void updateStatusPanel() override {}
    void notice(const QString&, Notice) override {}
    void clearNotice() override {}
    void noticeAndWait(const QString&, std::optional<std::chrono::seconds>) override {}

   private:
    [[noreturn]] static void refuse(const QString& text) {
        throw std::runtime_error(text.toStdString());
    }
};

constexpr char Company[] = "Miller & Sons";

// Goes from one client to the other.
std::int64_t select(const QString& stem, const QString& other) {
    const core::SelectedClient& client = core::selectedClient();
    core::SELECT_FILE(client.gcFileSelected == stem ? other : stem, false);
    return client.gcCompany == Company;
}

std::int64_t readTables(const QString& stem) {
    static QByteArray block(1 << 20, '\0');
    bool isFound = false;
    for (const core::MemberTable& table : core::memberTables()) {
        QFile file(stem + table.extension);
        if (!file.open(QFile::ReadOnly | QFile::Unbuffered)) return 0;
        for (qint64 length; (length = file.read(block.data(), block.size())) > 0;)
            if (table.member == core::Member::COPRO)
                isFound |= QByteArrayView(block.constData(), length).contains(Company);
    }
    return isFound;
}

}  // namespace

std::vector<Line> selectionLines(const QString& folder, const QString& stem) {
    static Nobody nobody;
    core::setAsking(&nobody);
    platform::setProgramFolder(SHIPPED_DATA);
    qputenv("USERPROFILE", folder.toUtf8());
    core::settings().gcSysFiles = platform::withSeparator(folder);
    core::MAKE_CFG();

    tables::Table profile = core::openMember(stem, core::Member::COPRO);
    tables::Record record = profile.newRecord();
    record.set(profile.field("COMPANY"), Company);
    record.set(profile.field("NO_BOOKS"), 1);
    tables::append(profile, record);
    profile.close();
    const QString other = stem + " 2";
    core::copyClientFile(stem, other);
    return {{"select a client; beside it: read its tables", 2, [=] { return select(stem, other); },
             [=] { return readTables(stem); }}};
}

}  // namespace bench
