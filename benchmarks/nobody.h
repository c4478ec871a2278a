#pragma once

#include <stdexcept>

#include "core/asking.h"

namespace bench {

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

}  // namespace bench
