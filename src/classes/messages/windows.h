// What the program says and asks, as windows on the screen. The screens and the status panel that
// core::Asking names are the business of those who have them.
#pragma once

#include "classes/messages/notice.h"
#include "core/asking.h"

class QDialog;

namespace classes {

class Windows : public core::Asking {
   public:
    explicit Windows(QMainWindow& main);  // answers from now on
    ~Windows() override;

    core::Button show(const core::Message& message) override;
    std::optional<QString> askText(const core::TextQuestion& question) override;
    QString chooseFile(const core::FileQuestion& question) override;
    QString chooseFolder(const core::FolderQuestion& question) override;
    QString choosePrinter(const QString& current) override;

    void notice(const QString& text, core::Asking::Notice kind) override;
    void clearNotice() override;
    void noticeAndWait(const QString& text, std::optional<std::chrono::seconds> time) override;

    // The system ends the program. What is open closes, and its command is abandoned; nobody is asked
    // from then on, everything is answered as if its window had been closed.
    void end();
    bool hasEnded() const { return hasEnded_; }

   private:
    QWidget* parent() const;
    bool accepted(QDialog& dialog);
    void abandonWhenEnded() const;

    QMainWindow& main_;
    classes::Notice notice_;
    bool hasEnded_ = false;
};

}  // namespace classes
