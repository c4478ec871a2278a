#include "support/answers.h"

#include <gtest/gtest.h>

using core::Button;

Answers::~Answers() {
    core::setAsking(before_);
    for (const Expected& expected : expected_)
        ADD_FAILURE() << "never asked: " << expected.title.toStdString();
}

void Answers::expect(const QString& title, Answer answer) {
    expected_.push_back({title, std::move(answer)});
}

std::optional<Answers::Answer> Answers::answerTo(const QString& title, const QString& text) {
    texts << text;
    if (expected_.empty() || expected_.front().title != title) {
        ADD_FAILURE() << "not expected: " << title.toStdString() << "\n" << text.toStdString();
        return {};
    }
    const Answer answer = expected_.front().answer;
    expected_.pop_front();
    return answer;
}

std::optional<QString> Answers::textTo(const QString& title, const QString& text) {
    const auto answer = answerTo(title, text);
    if (!answer || *answer == Answer(Button::Cancel)) return {};
    if (!std::holds_alternative<QString>(*answer)) {
        ADD_FAILURE() << "this wants a text for an answer: " << title.toStdString();
        return {};
    }
    return std::get<QString>(*answer);
}

Button Answers::show(const core::Message& message) {
    if (meanwhile) std::exchange(meanwhile, nullptr)();
    static const std::map<core::Buttons, std::vector<Button>> offered = {
        {core::Buttons::Ok, {Button::Ok}},
        {core::Buttons::OkCancel, {Button::Cancel, Button::Ok}},
        {core::Buttons::YesNo, {Button::No, Button::Yes}},
        {core::Buttons::YesNoCancel, {Button::Cancel, Button::Yes, Button::No}}};
    messages.push_back(message);
    const std::vector<Button>& buttons = offered.at(message.buttons);
    const auto answer = answerTo(message.title, message.text);
    if (!answer) return buttons.front();
    for (Button button : buttons)
        if (*answer == Answer(button)) return button;
    ADD_FAILURE() << "there is no such button: " << message.title.toStdString();
    return buttons.front();
}

std::optional<QString> Answers::askText(const core::TextQuestion& question) {
    return textTo(question.title, question.prompt);
}

QString Answers::chooseFile(const core::FileQuestion& question) {
    files.push_back(question);
    return textTo(question.title, question.prompt).value_or(QString());
}

QString Answers::chooseFolder(const core::FolderQuestion& question) {
    folders.push_back(question);
    return textTo(question.title, question.prompt).value_or(QString());
}

QString Answers::choosePrinter(const QString& current) {
    return textTo("", current).value_or(QString());
}

bool Answers::FILE_ASK2UPDATE(const QString& stem) {
    return answerTo("FILE_ASK2UPDATE", stem) == Answer(Button::Yes);
}
void Answers::FILE_CLIENT_INFORMATION() { answerTo("FILE_CLIENT_INFORMATION", ""); }
bool Answers::FILE_ARCHIVE_TEMP_MSG() {
    return answerTo("FILE_ARCHIVE_TEMP_MSG", "") == Answer(Button::Yes);
}

void Answers::notice(const QString& text, Notice) { texts << (standingNotice = text); }
void Answers::clearNotice() { standingNotice.clear(); }
void Answers::noticeAndWait(const QString& text, std::optional<std::chrono::seconds>) {
    texts << text;
}
