#include "updater/windows/main_screen.h"

#include <QAbstractButton>
#include <QBoxLayout>
#include <QEventLoop>
#include <QInputDialog>
#include <QMessageBox>

namespace updater {

namespace {

QMessageBox::Icon iconFor(core::Icon icon) {
    switch (icon) {
        case core::Icon::Stop:
            return QMessageBox::Critical;
        case core::Icon::Question:
            return QMessageBox::Question;
        case core::Icon::Exclamation:
            return QMessageBox::Warning;
        case core::Icon::Information:
            return QMessageBox::Information;
        default:
            return QMessageBox::NoIcon;
    }
}

}  // namespace

MainScreen::MainScreen()
    : xfrm(nullptr, "UPDATER FOR HALVIK APPLICATIONS"), lblNotice(new xlbl("")) {
    Closable = false;
    setWindowFlags(Qt::Window | Qt::CustomizeWindowHint | Qt::WindowTitleHint);
    setFixedSize(650, 350);
    lblNotice->setTextFormat(Qt::PlainText);
    lblNotice->setAlignment(Qt::AlignCenter);
    lblNotice->setWordWrap(true);
    (new QVBoxLayout(this))->addWidget(lblNotice);
}

core::Button MainScreen::show(const core::Message& message) {
    const bool asks = message.buttons == core::Buttons::YesNo;
    QMessageBox box(iconFor(message.icon), message.title, message.text,
                    asks ? QMessageBox::Yes | QMessageBox::No : QMessageBox::Ok,
                    isVisible() ? this : nullptr);
    box.setTextFormat(Qt::PlainText);
    for (QAbstractButton* button : box.buttons())
        button->setIcon({});  // as in the program
    const bool isYes = box.exec() == QMessageBox::Yes;
    return !asks ? core::Button::Ok : isYes ? core::Button::Yes : core::Button::No;
}

std::optional<QString> MainScreen::askText(const core::TextQuestion& question) {
    bool isAnswered = false;
    const QString text = QInputDialog::getText(nullptr, question.title, question.prompt,
                                               QLineEdit::Normal, question.text, &isAnswered);
    return isAnswered ? std::optional(text) : std::nullopt;
}

void MainScreen::notice(const QString& text, Notice) { lblNotice->setText(text); }

void MainScreen::noticeAndWait(const QString& text, std::optional<std::chrono::seconds> time) {
    lblNotice->setText(text);
    QEventLoop loop;
    QTimer::singleShot(time.value_or(std::chrono::seconds(1)), &loop, &QEventLoop::quit);
    loop.exec();
    clearNotice();
}

}  // namespace updater
