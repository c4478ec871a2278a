// A script in place of the person in front of the program. Whatever is asked must be expected, in that
// order, and has to be asked before the end of the test.
//
//     Answers answers;
//     answers.expect("DELETE?", Button::No);
//     ...
//     EXPECT_EQ(answers.texts.back(), "Delete this account?");
#pragma once

#include <QStringList>
#include <deque>
#include <functional>
#include <variant>
#include <vector>

#include "core/asking.h"

class Answers : public core::Asking {
   public:
    Answers() : before_(core::setAsking(this)) {}
    ~Answers() override;

    // A message or question with this title, or a screen of this name. To be answered by a button, or
    // by a text, path or printer; Button::Cancel leaves a chooser without a choice, and a screen that
    // asks wants Yes or No. Choosing a printer has no title.
    using Answer = std::variant<core::Button, QString>;
    void expect(const QString& title, Answer answer = core::Button::Ok);

    QStringList texts;       // of everything that was asked or told, notices included
    QString standingNotice;  // empty when there is none
    bool isStatusPanelShown = true;
    int statusPanelUpdates = 0;
    std::function<void()> meanwhile;  // once, while the next message or question stands

    // What was asked, in full.
    std::vector<core::Message> messages;
    std::vector<core::FileQuestion> files;
    std::vector<core::FolderQuestion> folders;

    core::Button show(const core::Message& message) override;
    std::optional<QString> askText(const core::TextQuestion& question) override;
    QString chooseFile(const core::FileQuestion& question) override;
    QString chooseFolder(const core::FolderQuestion& question) override;
    QString choosePrinter(const QString& current) override;
    bool FILE_ASK2UPDATE(const QString& stem) override;
    void FILE_CLIENT_INFORMATION() override;
    bool FILE_ARCHIVE_TEMP_MSG() override;
    void showStatusPanel(bool visible) override { isStatusPanelShown = visible; }
    void updateStatusPanel() override { ++statusPanelUpdates; }
    void notice(const QString& text, Notice kind) override;
    void clearNotice() override;
    void noticeAndWait(const QString& text, std::optional<std::chrono::seconds> time) override;

   private:
    std::optional<Answer> answerTo(const QString& title, const QString& text);
    std::optional<QString> textTo(const QString& title, const QString& text);

    struct Expected {
        QString title;
        Answer answer;
    };
    std::deque<Expected> expected_;
    core::Asking* const before_;
};
