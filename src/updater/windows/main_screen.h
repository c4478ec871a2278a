// The updater's main window, which shows nothing but notices, and its messages and questions.
#pragma once

#include "core/asking.h"
#include "updater/windows/updater_base.h"

namespace updater {

class MainScreen : public xfrm, public core::Asking {
   public:
    MainScreen();
    using xfrm::show;

    core::Button show(const core::Message& message) override;
    std::optional<QString> askText(const core::TextQuestion& question) override;
    void notice(const QString& text, Notice kind) override;
    void clearNotice() override { lblNotice->clear(); }
    void noticeAndWait(const QString& text, std::optional<std::chrono::seconds> time) override;

    // The updater has no choosers and knows no clients.
    QString chooseFile(const core::FileQuestion&) override { return {}; }
    QString chooseFolder(const core::FolderQuestion&) override { return {}; }
    QString choosePrinter(const QString&) override { return {}; }
    bool FILE_ASK2UPDATE(const QString&) override { return false; }
    void FILE_CLIENT_INFORMATION() override {}
    bool FILE_ARCHIVE_TEMP_MSG() override { return false; }
    void showStatusPanel(bool) override {}
    void updateStatusPanel() override {}

   private:
    xlbl* const lblNotice;
};

}  // namespace updater
